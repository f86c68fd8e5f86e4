import { TestBed } from '@angular/core/testing';
import { afterglow } from '@/providers/screens/late-taps';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { openScreen } from '@/testing/open-screen';

const stack = () => [...document.querySelectorAll('ion-nav > *')].map(({ localName }) => localName);

describe('Navigation', () => {
  it('opens a screen once, however often it is asked while it opens', async () => {
    const { page } = await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    await Promise.all([navigation.push('RegisterPage'), navigation.push('RegisterPage')]);
    await expect.element(page.getByText('Vantor Zelk').last()).toBeVisible();
    expect(await navigation.pop()).toBe(true);
    expect(await navigation.pop()).toBe(false);
  });

  it('asks a screen before the user leaves it, by its arrow or the back button, and once at a time', async () => {
    const { page } = await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    await navigation.push('ThemePage');
    let answer!: (mayLeave: boolean) => void;
    const mayLeave = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)));
    navigation.guard(document.querySelector('page-theme')!, mayLeave);

    await navigation.push('RegisterPage');
    await navigation.pop();
    expect(mayLeave).not.toHaveBeenCalled();

    await page.getByRole('button', { name: 'back' }).click();
    await navigation.pop();
    expect(mayLeave).toHaveBeenCalledOnce();
    answer(false);
    await new Promise((after) => setTimeout(after));
    expect(stack()).toEqual(['page-home', 'page-theme']);

    const leaving = navigation.pop();
    await expect.poll(() => mayLeave).toHaveBeenCalledTimes(2);
    answer(true);
    await leaving;
    expect(stack()).toEqual(['page-home']);
  });

  it('ends the time of a small window only while nobody types there, and hands back what is typed', async () => {
    const { page } = await openScreen('ThemePage');
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], shouldAdvanceTime: true });
    const answer = TestBed.inject(Navigation).dialog('PopoverApproveConfirmPage', {}, 60_000);
    const reason = page.getByRole('textbox');
    for (const typed of ['No', 'No seats']) {
      await reason.fill(typed);
      await vi.advanceTimersByTimeAsync(50_000);
      await expect.element(reason).toHaveValue(typed);
    }
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await answer).toEqual({ unfinished: 'No seats' });
  });

  it('takes the focus to the title of a new screen, and back to what opened it', async () => {
    const { page } = await openScreen('HomePage');
    await page.getByRole('button', { name: /^My Office/ }).click();
    await expect.element(page.getByRole('heading', { name: 'My Office' })).toHaveFocus();
    await page.getByRole('button', { name: 'back' }).click();
    await expect.element(page.getByRole('button', { name: /^My Office/ })).toHaveFocus();

    // As a button does that is disabled while its window is open.
    (document.activeElement as HTMLElement).blur();
    void TestBed.inject(Navigation).dialog('ThemePage');
    await expect.poll(() => document.querySelector('ion-modal.show-modal')).not.toBeNull();
    await document.querySelector('ion-modal')!.dismiss();
    await expect.element(page.getByRole('button', { name: /^My Office/ })).toHaveFocus();

    let endWait!: () => void;
    void TestBed.inject(Overlays).during(new Promise<void>((end) => (endWait = end)));
    await expect.poll(() => document.activeElement?.localName).toBe('ion-loading');
    await TestBed.inject(Navigation).push('ThemePage');
    await vi.waitUntil(() => document.querySelector('page-theme ion-title[tabindex]'));
    endWait();
    await expect.element(page.getByRole('heading', { name: 'Theme' })).toHaveFocus();
  });

  it('gives the focus back to the field whose window closes', async () => {
    const { page } = await openScreen('RequestdailylognewPage', { status: 1, fromPage: 'myDay' });
    await page.getByLabelText('Start Time').click();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect.element(page.getByLabelText('Start Time')).toHaveFocus();
  });

  it('goes back to a named screen, and opens one directly above the root', async () => {
    await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    for (const name of ['ThemePage', 'RegisterPage', 'EmployeeCardPage'] as const) await navigation.push(name);
    expect(await navigation.backTo('ProfilePage')).toBe(false);
    expect(stack()).toHaveLength(4);
    expect(await navigation.backTo('ThemePage')).toBe(true);
    expect(stack()).toEqual(['page-home', 'page-theme']);

    const asked = navigation.ask('RegisterPage');
    await expect.element(document.querySelector<HTMLElement>('page-theme')).not.toBeVisible();
    await navigation.pushAboveRoot('EmployeeCardPage');
    expect(stack()).toEqual(['page-home', 'page-employee-card']);
    expect(await asked).toBeUndefined();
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

  it('closes one screen only when that closes itself just as the user leaves it, and takes no tap on it', async () => {
    await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    for (const name of ['EmployeeCardPage', 'ThemePage'] as const) await navigation.push(name);
    const screen = document.querySelector<HTMLElement>('page-theme')!;
    const isUnderFinger = () => screen.contains(document.elementFromPoint(innerWidth / 2, innerHeight / 2));
    expect(isUnderFinger()).toBe(true);
    const closing = Promise.all([navigation.close(screen), navigation.close(screen), navigation.pop()]);
    expect(isUnderFinger()).toBe(false);
    await closing;
    expect(stack()).toEqual(['page-home', 'page-employee-card']);
  });

  it('brings an open screen back in place of a second one, unless a screen over it holds the user', async () => {
    await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    await navigation.push('NotiListPage');
    await navigation.push('ThemePage');
    const mayLeave = vi.fn(() => false);
    const release = navigation.guard(document.querySelector('page-theme')!, mayLeave);
    await navigation.show('NotiListPage');
    await navigation.goHome();
    expect(mayLeave).toHaveBeenCalledTimes(2);
    expect(stack()).toEqual(['page-home', 'page-noti-list', 'page-theme']);

    release();
    await navigation.show('NotiListPage');
    await navigation.show('NotiListPage');
    expect(stack()).toEqual(['page-home', 'page-noti-list']);
    await navigation.show('EmployeeCardPage');
    expect(stack()).toHaveLength(3);
  });

  it('knows which screen is in front', async () => {
    await openScreen('HomePage');
    const navigation = TestBed.inject(Navigation);
    const isInFront = (name: string) => navigation.isInFront(document.querySelector<HTMLElement>(name)!);
    await navigation.push('ThemePage');
    expect(['page-home', 'page-theme'].map(isInFront)).toEqual([false, true]);
    const question = TestBed.inject(Overlays).confirm('Sure?');
    await expect.poll(() => isInFront('page-theme')).toBe(false);
    await document.querySelector('ion-alert')!.dismiss();
    await question;
    expect(isInFront('page-theme')).toBe(true);
    const left = document.querySelector<HTMLElement>('page-theme')!;
    await navigation.pop();
    expect([navigation.isInFront(left), isInFront('page-home')]).toEqual([false, true]);
  });

  it('lets the taps fall nowhere that come right after a change of screen', async () => {
    const { page } = await openScreen('HomePage', {}, { providers: [{ provide: afterglow, useValue: 2000 }] });
    const navigation = TestBed.inject(Navigation);
    for (const name of ['EmployeeCardPage', 'ThemePage'] as const) await navigation.push(name);
    const arrow = page.getByRole('button', { name: 'back' }).last();
    await arrow.click();
    const { x, y } = arrow.element().getBoundingClientRect();
    const under = () => document.elementFromPoint(x + 9, y + 9)!;
    await expect.poll(stack).toHaveLength(2);
    expect(under().closest('ion-nav')).toBeNull();
    // An impatient finger goes on.
    await new Promise((resolve) => setTimeout(resolve, 1200));
    under().dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    await new Promise((resolve) => setTimeout(resolve, 1000));
    expect(under().closest('ion-nav')).toBeNull();
    await expect.poll(() => under().closest('ion-nav')).not.toBeNull();
    expect(stack()).toEqual(['page-home', 'page-employee-card']);
  });

  it('lets a second tap fall nowhere that closed the menu', async () => {
    await openScreen('HomePage', {}, { providers: [{ provide: afterglow, useValue: 1000 }] });
    await expect.poll(() => document.querySelector('ion-menu')?.open()).toBe(true);
    const under = () => document.elementFromPoint(innerWidth - 9, innerHeight / 2)!;
    await expect.poll(() => under().closest('ion-menu')).not.toBeNull();
    await document.querySelector('ion-menu')!.close();
    expect(under().closest('ion-nav')).toBeNull();
    await expect.poll(() => under().closest('ion-nav')).not.toBeNull();
  });
});
