import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ThemeSettingProvider } from '@/providers/screens/theme';

/** The choice of the theme that the whole app is drawn in. */
@Component({
  selector: 'page-theme',
  imports: [IonContent, TitleBar],
  template: `
    <app-title-bar text="Theme" />
    <ion-content>
      <h2 id="choose">Choose Your Theme</h2>
      <div role="group" aria-labelledby="choose">
        @for (theme of themes; track theme.value) {
          <button
            type="button"
            [style.--colour]="theme.colour"
            [attr.aria-pressed]="theme.value === active()"
            (click)="toggleAppTheme(theme.value)"
          >
            {{ theme.name }}
          </button>
        }
      </div>
    </ion-content>
  `,
  styles: `
    h2 {
      margin: var(--app-space-xl) var(--app-space-l);
      font-size: var(--app-text-l);
      text-align: center;
    }

    div {
      display: grid;
      gap: var(--app-space-l);
      padding: 0 var(--app-space-xl);
    }

    button {
      min-height: 52px;
      border: 2px solid var(--colour);
      border-radius: 26px;
      background: none;
      color: var(--colour);
      font: 600 var(--app-text-m) var(--ion-font-family);
    }

    button[aria-pressed='true'] {
      background: var(--colour);
      color: #ffffff;
    }
  `,
})
export class ThemePage {
  private readonly theme = inject(ThemeSettingProvider);

  protected readonly active = this.theme.activeTheme;
  protected readonly themes = [
    { name: 'Classic Theme', value: 'default-theme', colour: '#3b5998' },
    { name: 'Gray Theme', value: 'light-theme', colour: '#000000' },
    { name: 'Metro Theme', value: 'metro-theme', colour: '#3073ad' },
  ] as const;

  protected toggleAppTheme(theme: (typeof this.themes)[number]['value']) {
    return this.theme.setActiveTheme(theme);
  }
}
