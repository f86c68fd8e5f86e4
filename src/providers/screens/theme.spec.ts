import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { ThemeSettingProvider } from '@/providers/screens/theme';

describe('theme', () => {
  it.each([
    ['metro-theme', 'metro-theme'],
    [' ', 'default-theme'],
    [undefined, 'default-theme'],
  ])('starts, with %s stored, in the %s', async (stored, theme) => {
    await TestBed.inject(KeyValueStore).set('theme', stored!);
    const themes = TestBed.inject(ThemeSettingProvider);
    await themes.restore();
    expect(themes.activeTheme()).toBe(theme);
  });
});
