import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { userEvent } from 'vitest/browser';
import { type ScreenName, screens } from '@/app/screens';
import { isFramed } from '@/components/frame/screen-frame';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';

const heard: string[] = [];

@Component({
  selector: 'page-part',
  template: `<input [attr.aria-label]="name()" />
    <p>{{ isFramed ? 'framed' : 'alone' }}</p>`,
})
class Part {
  readonly name = input.required<string>();
  protected readonly isFramed = isFramed();

  ionViewWillEnter() {
    heard.push(`enter ${this.name()}`);
  }

  ionViewWillLeave() {
    heard.push(`leave ${this.name()}`);
  }
}

@Component({ selector: 'page-whole', imports: [ScreenTabs], template: `<app-screen-tabs [tabs]="tabs" />` })
class Whole {
  protected readonly tabs = ['one', 'two'].map((name) => ({
    title: `Tab ${name}`,
    screen: 'Part' as ScreenName,
    params: { name },
  }));
}

describe('tabs', () => {
  it('keep their screens, which hear when they come into view and go out of it', async () => {
    const { page } = await openScreen('ThemePage');
    const navigation = TestBed.inject(Navigation);
    const withOurs = { ...screens, Part: async () => Part, Whole: async () => Whole };
    navigation.attach(document.querySelector('ion-nav')!, withOurs);
    const hears = async (...moves: string[]) => {
      await expect.poll(() => heard.toSorted()).toEqual(moves.toSorted());
      heard.length = 0;
    };

    await navigation.push('Whole' as ScreenName);
    await hears('enter one');
    await expect.element(page.getByText('framed')).toBeVisible();
    await page.getByRole('textbox', { name: 'one' }).fill('typed');

    await page.getByText('Tab two').click({ force: true });
    await hears('leave one', 'enter two');
    await navigation.push('RegisterPage');
    await hears('leave two');
    await navigation.pop();
    await hears('enter two');

    const panel = page.getByRole('tabpanel');
    const swipe = { sourcePosition: { x: 100, y: 200 }, targetPosition: { x: 300, y: 200 }, steps: 8 };
    await userEvent.dragAndDrop(panel, panel, swipe);
    await hears('leave two', 'enter one');
    await expect.element(page.getByRole('textbox', { name: 'one' })).toHaveValue('typed');
    await navigation.pop();
    await hears('leave one');
  });
});
