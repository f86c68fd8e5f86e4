import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { type ThemeName, ThemeSettingProvider } from '@/providers/screens/theme';

const themes: Record<ThemeName, { name: string; colour: string }> = {
  'default-theme': { name: 'Classic Theme', colour: '#3b5998' },
  'light-theme': { name: 'Gray Theme', colour: '#000000' },
  'metro-theme': { name: 'Metro Theme', colour: '#3073ad' },
};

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
  protected readonly themes = Object.entries(themes).map(([value, look]) => ({ value: value as ThemeName, ...look }));

  protected toggleAppTheme(theme: ThemeName) {
    return this.theme.setActiveTheme(theme);
  }
}
