import { Directive, effect, ElementRef, inject, input } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { SpokenNames } from '@/providers/texts/spoken';

/** Names a search field and its cross for screen readers. Ionic calls every one of them "search text" and "reset". */
@Directive({ selector: 'ion-searchbar[appSearchName]' })
export class SearchName {
  readonly appSearchName = input.required<string>();

  constructor() {
    const bar = inject(IonSearchbar);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const spoken = inject(SpokenNames);
    effect(async () => {
      const [field, cross] = [this.appSearchName(), spoken.say('Clear')];
      (await bar.getInputElement()).setAttribute('aria-label', field);
      element.querySelector('.searchbar-clear-button')!.setAttribute('aria-label', cross);
    });
  }
}
