import { afterNextRender, Component, ElementRef, inject, signal, viewChild } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { screens } from '@/app/screens';
import { SideMenu } from '@/app/side-menu';
import { AppLife } from '@/platform/app-life';
import { Navigation } from '@/providers/screens/navigation';
import { ThemeSettingProvider } from '@/providers/screens/theme';

/** The root of the app: it draws the stack of screens, in the active theme, and the menu beside it. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav, SideMenu],
  template: `
    <ion-app [class]="theme()">
      @if (hasScreen()) {
        @defer (on idle(3000); when awaitsMenu()) {
          <app-side-menu />
        }
      }
      <ion-nav #stack id="stack" [swipeGesture]="false" (ionNavDidChange)="hasScreen.set(true)" />
    </ion-app>
  `,
})
export class MyApp {
  private readonly stack = viewChild.required<unknown, ElementRef<HTMLIonNavElement>>('stack', { read: ElementRef });

  protected readonly theme = inject(ThemeSettingProvider).activeTheme;
  /** The menu's code waits for the first screen, and does not hold it up. A busy phone may never be idle. */
  protected readonly hasScreen = signal(false);
  protected readonly awaitsMenu = inject(Navigation).awaitsMenu;

  constructor() {
    const appLife = inject(AppLife);
    const navigation = inject(Navigation);
    afterNextRender(() => navigation.attach(this.stack().nativeElement, screens));
    appLife.onBackButton(
      async () => navigation.closeOverlay() || closeFabList() || (await navigation.pop()) || appLife.exit(),
    );
    // Ionic's own listener comes next.
    addEventListener('pointerdown', ({ target }) => showPress(target as Element), { capture: true });
    addEventListener('click', ({ target }) => closeSlid(target as Element));
    document.addEventListener('ionInputDidLoad', (load) => dropEmptyPattern((load as CustomEvent).detail));
  }
}

/** Ionic leaves a row that has slid open dead to taps: they fall on what lies under it. */
function closeSlid(tapped: Element): void {
  if (tapped.matches('ion-item-options')) void tapped.closest('ion-item-sliding')?.close();
}

/** Ionic closes no list of a floating button for the back button. */
function closeFabList(): boolean {
  // The list itself shows a moment after the press.
  const fabs = document.querySelectorAll<HTMLIonFabElement>('.ion-page:not(.ion-page-hidden) ion-fab');
  const open = [...fabs].find(({ activated }) => activated);
  void open?.close();
  return !!open;
}

/** Angular's forms hand each text box a list of patterns. No text fits an empty one, and screen readers would call all invalid. */
async function dropEmptyPattern(box: HTMLIonInputElement): Promise<void> {
  await box.getInputElement();
  if (box.pattern?.length === 0) box.pattern = undefined;
}

/** Ionic marks what a finger presses, and takes the mark off when that begins to scroll: now plain buttons as well. */
function showPress(pressed: Element): void {
  pressed.closest('button')?.classList.add('ion-activatable');
}
