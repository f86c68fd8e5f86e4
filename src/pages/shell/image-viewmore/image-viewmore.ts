import { Component, input } from '@angular/core';
import { TitleBar } from '@/components/frame/title-bar';
import { ZoomPhoto } from '@/components/pictures/zoom-photo';

/** One photo, to look at closely. */
@Component({
  selector: 'page-image-viewmore',
  imports: [TitleBar, ZoomPhoto],
  template: `
    <app-title-bar text="Photo" />
    <app-zoom-photo [address]="data()" />
  `,
})
export class ImageViewmorePage {
  /** The photo's address. */
  readonly data = input.required<string>();
}
