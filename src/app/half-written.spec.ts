import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/app/screens';
import { Navigation } from '@/providers/screens/navigation';
import { SessionEnded } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { press, says } from '@/testing/controls';
import { drawApp, employee, openScreen, signIn } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import { atRest } from '@/testing/tour';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

const forms: ScreenName[] = [
  'AttendanceVoidUpdatePage',
  'ChangeGroupNamePage',
  'ChangePasswordPage',
  'CheckinadminPage',
  'CreateJobPage',
  'EmailSummaryPage',
  'GlobalPolicyNewPage',
  'ProfilePage',
  'RequestleavenewPage',
  'ReservationNewPage',
  'TodoPage',
];

@Component({ selector: 'app-ground', template: 'Ground' })
class Ground {}

const isGone = (text: string) => expect.element(page.getByText(text)).not.toBeInTheDocument();
const goBack = () => document.dispatchEvent(new Event('backbutton'));

it.each(forms)('%s asks before what was written there is lost', async (name) => {
  const { server } = await drawApp({});
  await signIn(server, rows[name].as === 'nobody' ? employee : (rows[name].as ?? employee));
  await document.querySelector('ion-nav')!.setRoot(Ground);
  await visit(name, rows[name], server, TestBed.inject(Injector));
  await atRest(server);
  const field = page
    .getByRole('textbox')
    .elements()
    .find((element) => element.matches(':enabled:not([readonly])'));
  await page.elementLocator(field!).fill('7');

  goBack();
  await says('Leave without saving?');
  goBack();
  await isGone('Leave without saving?');
  await expect.element(page.elementLocator(field!)).toHaveValue('7');
});

const tapBeside = () =>
  document.querySelector('ion-modal')!.shadowRoot!.querySelector<HTMLElement>('ion-backdrop')!.click();

it.each([
  ['PopoverApproveConfirmPage', {}],
  ['PopoverCheckinPage', { serverTime: '8:52 AM', locname: 'Unknown Location' }],
  ['PopoverContactAddPage', {}],
  ['PopoverCreateGroupPage', {}],
  ['PopoverTimeinoutPage', { inouttext: 'In', serverTime: '08:52', showplace: '16.8,96.1', mylocdata: [] }],
] as const)('%s asks too, but not where its user cancels or signs out', async (name, params) => {
  await openScreen('ThemePage');
  const navigation = TestBed.inject(Navigation);
  const open = async () => {
    const answer = navigation.dialog(name, params);
    const field = page.getByRole('textbox').first();
    await expect.element(field).toBeVisible();
    return { answer, field };
  };
  const { answer, field } = await open();
  for (const leave of [goBack, tapBeside]) {
    await field.fill('7');
    leave();
    await says('Leave without saving?');
    await press('No');
    await isGone('Leave without saving?');
    await expect.element(field).toHaveValue('7');
  }
  await press('Cancel');
  expect(await answer).toBe('cancel');

  const other = await open();
  goBack();
  expect(await other.answer).toBeUndefined();

  const last = await open();
  await last.field.fill('7');
  goBack();
  await says('Leave without saving?');
  const ended = expect(last.answer).rejects.toBeInstanceOf(SessionEnded);
  await TestBed.inject(SignOut).leave();
  await ended;
  await isGone('Leave without saving?');
});

it.each(['arrives', 'fails'])('a form asks while it is being saved, until that %s', async (end) => {
  const { server } = await openScreen('ThemePage');
  await TestBed.inject(Navigation).push('TodoPage');
  const field = page.getByRole('textbox', { name: /^Description/ });
  await field.fill('Stocktaking');
  const operation = 'serviceDailyLog/saveToDoList';
  if (end === 'fails') server.on(operation, outOfReach);
  const release = server.hold(operation);
  await press('Save');
  goBack();
  await says('Still sending. Leave all the same?');
  release();
  await isGone('Still sending. Leave all the same?');
  if (end === 'fails') await expect.element(field).toHaveValue('Stocktaking');
  else await expect.poll(() => document.querySelector('page-todo')).toBeNull();
});
