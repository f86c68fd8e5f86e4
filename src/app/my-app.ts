import { afterNextRender, Component, ElementRef, inject, viewChild } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { Navigation } from '@/providers/navigation';

/** The root of the app: it draws the stack of screens. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav],
  template: `<ion-app><ion-nav #stack [swipeGesture]="false" /></ion-app>`,
})
export class MyApp {
  private readonly stack = viewChild.required<unknown, ElementRef<HTMLIonNavElement>>('stack', { read: ElementRef });

  constructor() {
    const navigation = inject(Navigation);
    afterNextRender(() => navigation.attach(this.stack().nativeElement));
  }
}
