import { Component, input } from '@angular/core';
import { toString as draw } from 'qrcode';
import { resource } from '@/providers/resource';
import { Spoken } from '@/providers/texts/spoken';

/** A text as a QR code, black on white. */
@Component({
  selector: 'app-qr-code',
  imports: [Spoken],
  template: `
    @if (picture.hasValue()) {
      <img [alt]="'QR' | spoken" [src]="picture.value()" [width]="size()" [height]="size()" />
    }
  `,
  styles: `
    :host {
      display: inline-block;
    }

    img {
      display: block;
    }
  `,
})
export class QrCode {
  readonly text = input.required<string>();
  /** The width and height in pixels. */
  readonly size = input(250);

  protected readonly picture = resource({
    params: this.text,
    loader: async ({ params }) => `data:image/svg+xml,${encodeURIComponent(await draw(params, { type: 'svg' }))}`,
  });
}
