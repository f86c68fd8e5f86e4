import { inject, Service, signal } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { text } from '@/records/reader';

export type ThemeName = 'default-theme' | 'light-theme' | 'metro-theme';

/** The theme that the whole app is drawn in: the root component carries its name as a class. */
@Service()
export class ThemeSettingProvider {
  private readonly store = inject(KeyValueStore);
  private readonly active = signal<ThemeName>('default-theme');

  readonly activeTheme = this.active.asReadonly();

  /** Takes up the stored theme at the start of the app; without one, or with a blank, the default theme stays. */
  async restore(): Promise<void> {
    const stored = text(await this.store.get('theme')).trim();
    if (stored) this.active.set(stored as ThemeName);
  }

  async setActiveTheme(name: ThemeName): Promise<void> {
    this.active.set(name);
    await this.store.save('theme', name);
  }
}
