import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';

/** The server address of a scanned code that is good for nothing else here. */
@Component({
  selector: 'page-qrblankpage',
  imports: [IonContent, TitleBar],
  template: `
    <app-title-bar text="Scan Result" />
    <ion-content>
      <p class="card">{{ showqrdata().urlname }}</p>
    </ion-content>
  `,
  styles: `
    p {
      overflow-wrap: anywhere;
      user-select: text;
    }
  `,
})
export class QrblankpagePage {
  /** The scanned text, which is JSON. */
  readonly data = input.required<string>();

  protected readonly showqrdata = computed(() => JSON.parse(this.data()) as { urlname: string });
}
