import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/app/screens';
import { Navigation } from '@/providers/screens/navigation';
import { press, says } from '@/testing/controls';
import { drawApp, employee, signIn } from '@/testing/open-screen';
import { atRest } from '@/testing/tour';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

const forms: ScreenName[] = [
  'AttendanceVoidUpdatePage',
  'ChangeGroupNamePage',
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

  void TestBed.inject(Navigation).pop();
  await says('Leave without saving?');
  await press('No');
  await expect.element(page.elementLocator(field!)).toHaveValue('7');
});
