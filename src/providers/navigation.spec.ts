import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/navigation';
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
});
