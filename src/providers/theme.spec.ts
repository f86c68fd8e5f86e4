import { TestBed } from '@angular/core/testing';
import { ThemeSettingProvider } from '@/providers/theme';

describe('theme', () => {
  it.each([
    ['"metro-theme"', 'metro-theme'],
    ['" "', 'default-theme'],
    [undefined, 'default-theme'],
  ])('starts, with %s stored, in the %s', async (stored, theme) => {
    if (stored) localStorage.setItem('theme', stored);
    const themes = TestBed.inject(ThemeSettingProvider);
    await themes.restore();
    expect(themes.activeTheme()).toBe(theme);
    localStorage.clear();
  });
});
