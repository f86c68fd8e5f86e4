import { TestBed } from '@angular/core/testing';
import { placesAtHeadOffice } from '@sandbox/company/places';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { Language } from '@/providers/texts/language';
import { administrator, employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';

const { style } = document.documentElement;

describe('where there is little room', () => {
  afterEach(async () => {
    style.cssText = '';
    await page.viewport(390, 844);
  });

  it('a small window scrolls between the status bar and the keyboard, its parts as high as ever', async () => {
    await page.viewport(390, 508);
    style.setProperty('--safe-area-inset-top', '59px');
    const { server } = await openScreen('HomePage');
    const shown = { serverTime: '8:52 AM', locname: '', locdata: placesAtHeadOffice(server), lat: 16.8, lng: 96.1 };
    void TestBed.inject(Navigation).dialog('PopoverCheckinPage', { ...shown, flag: true });
    await expect.element(page.getByRole('button', { name: 'More' }).last()).toBeInTheDocument();

    const edges = () =>
      [...document.querySelectorAll('ion-modal > .ion-page > *')]
        .map((part) => part.getBoundingClientRect())
        .filter(({ height }) => height > 0)
        .map(({ top, bottom }) => [top, bottom]);
    await expect.poll(() => edges()[0][0]).toBeGreaterThan(59);
    expect(edges().flat()).toEqual(
      edges()
        .flat()
        .toSorted((a, b) => a - b),
    );
  });

  it('no entry of a choice lies under the status bar', async () => {
    await page.viewport(390, 480);
    style.setProperty('--safe-area-inset-top', '92px');
    await openScreen('RequestleavenewPage');
    await page.getByRole('button', { name: /^Leave Type/ }).click({ force: true });
    const first = page.getByRole('radio', { name: 'Annual Leave' });
    await expect.element(first).toBeVisible();
    expect(first.element().getBoundingClientRect().top).toBeGreaterThan(92);
  });

  it('a long list of choices opens where there is room for it', async () => {
    // Whose hours are assigned chooses among the half-hours of a day.
    await openScreen('RequestovertimenewPage', {}, { as: 1005 });
    const field = page.getByRole('button', { name: /^End Time/ });
    const { bottom } = (await field.findElement()).getBoundingClientRect();
    await page.viewport(390, Math.round(bottom) + 40);
    await field.click({ force: true });
    await expect.element(page.getByRole('radio').first()).toBeInTheDocument();
    const list = document.querySelector('ion-popover')!.shadowRoot!.querySelector('.popover-content')!;
    expect(list.getBoundingClientRect().height).toBeGreaterThan(150);
  });

  it('what is searched for shows from its first row on, wherever one was in the list', async () => {
    await page.viewport(390, 400);
    const prepare = (server: Sandbox) =>
      server.on('serviceLogin/LoginUserList1', ({ pager, searchVal: t2 = 'V' }) => {
        const { start } = pager as { start: string };
        return {
          dataList: Array.from({ length: 10 }, (_, row) => ({ syskey: (t2 === 'V' ? 1000 : 2000) + +start + row, t2 })),
        };
      });
    await openScreen('LoginUserPage', {}, { as: administrator, prepare });
    const rows = () => document.querySelectorAll('ion-item-sliding');
    await scrollToEnd(() => expect(rows().length).toBeGreaterThan(15));
    await page.getByRole('searchbox').fill('Aung');
    await page.getByRole('button', { name: 'Search', exact: true }).click();
    await expect.poll(() => rows()[0].textContent).toContain('Aung');
    await expect.poll(() => rows().length).toBeGreaterThan(5);
    await expect.element(rows()[0]).toBeInViewport();
  });

  it('the label of a tile breaks between syllables', async () => {
    await page.viewport(320, 740);
    await openScreen('HomePage');
    await TestBed.inject(Language).setLanguage('myanmar');
    await expect.element(page.getByRole('button', { name: 'နေ့စဉ်မှတ်တမ်း' })).toBeVisible();
    const syllables = page.getByText('နေ့စဉ်မှတ်တမ်း').element().querySelectorAll('span');
    const lines = () => Array.from(syllables, (syllable) => [...syllable.getClientRects()].map(({ top }) => top));
    // Its font comes late.
    await expect.poll(() => new Set(lines().flat()).size).toBe(2);
    expect(lines().map(({ length }) => length)).toEqual([1, 1, 1, 1]);
  });

  it('the labels of tiles grow with the letters, and stay in their tiles', async () => {
    await page.viewport(360, 740);
    await openScreen('HomePage');
    await expect.element(page.getByRole('button', { name: 'Collaboration' })).toBeVisible();
    const size = () => parseFloat(getComputedStyle(document.querySelector('app-tile-grid .word')!).fontSize);
    const before = size();
    style.fontSize = '200%';
    expect(size()).toBeGreaterThan(1.5 * before);
    for (const word of document.querySelectorAll('app-tile-grid .word'))
      expect(word.getBoundingClientRect().width).toBeLessThan(word.closest('button')!.clientWidth);
  });

  it('a list keeps its part of the screen beside large letters', async () => {
    await page.viewport(360, 740);
    style.fontSize = '200%';
    const menuList = ['Leave', 'Daily', 'Assets', 'Appraisal'].map((t1) => ({ t1 }));
    const prepare = (server: Sandbox) => server.on('servicemenu/getSubMenuList1', () => ({ menuList }));
    await openScreen('MyteaminfoPage', { empSK: employee }, { as: officer, prepare });
    await expect.element(page.getByRole('button', { name: 'Appraisal' })).toBeVisible();
    await expect.element(page.getByText(/V-003\s+Ma Aye Chan/)).toBeVisible();
    expect(document.querySelector('page-myteaminfo ion-content')!.clientHeight).toBeGreaterThan(180);

    const route = page.getByRole('button', { name: /^Route of/ }).first();
    await expect.element(route).toBeVisible();
    const older = page.getByRole('button', { name: 'The week before' }).element().getBoundingClientRect();
    expect(route.element().getBoundingClientRect().right).toBeLessThanOrEqual(older.left);
  });
});
