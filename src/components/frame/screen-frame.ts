import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, resource, ViewEncapsulation } from '@angular/core';
import { Navigation } from '@/providers/screens/navigation';

/** Draws a screen, by its name, as a part of another one: the content of a tab. */
@Component({
  selector: 'app-screen-frame',
  imports: [NgComponentOutlet],
  template: `
    @if (screen.value(); as component) {
      <ng-container [ngComponentOutlet]="component" />
    }
  `,
  styles: `
    app-screen-frame,
    app-screen-frame > * {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
  // The screen inside takes part in the layout.
  encapsulation: ViewEncapsulation.None,
})
export class ScreenFrame {
  private readonly navigation = inject(Navigation);

  readonly name = input.required<string>();

  protected readonly screen = resource({
    params: () => this.name(),
    loader: ({ params }) => this.navigation.component(params),
  });
}
