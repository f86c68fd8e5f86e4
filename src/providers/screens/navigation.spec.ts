import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';

describe('Navigation', () => {
  it('opens a screen once, however often it is asked while it opens', async () => {
    const { page } = await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    await Promise.all([navigation.push('RegisterPage'), navigation.push('RegisterPage')]);
    await expect.element(page.getByText('Vantor Zelk').last()).toBeVisible();
    expect(await navigation.pop()).toBe(true);
    expect(await navigation.pop()).toBe(false);
  });

  it('ends the very screen that asks for it, not one like it that the user has opened since', async () => {
    await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    const open = async () => {
      await navigation.push('ThemePage');
      return document.querySelector<HTMLElement>('page-theme')!;
    };
    const left = await open();
    await navigation.pop();
    const current = await open();
    await navigation.close(left);
    expect(current.isConnected).toBe(true);
    await navigation.close(current.querySelector('ion-content')!);
    expect(current.isConnected).toBe(false);
  });
});
