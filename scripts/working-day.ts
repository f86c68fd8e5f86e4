import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright';
import { buildAside } from './build.ts';
import { freePort, newPhone, signIn, type Stage, stage } from './stage.ts';

/** Somebody with a phone, who sees only the screen or the question that is in front. */
class Person {
  readonly page: Page;
  readonly errors: string[] = [];

  constructor(page: Page) {
    this.page = page;
    page.setDefaultTimeout(30_000);
    page.on('pageerror', ({ message }) => this.errors.push(message));
    page.on('console', (said) => said.type() === 'error' && this.errors.push(`${said.text()} ${said.location().url}`));
  }

  static async signedIn(app: Stage, phoneNumber: string): Promise<Person> {
    const person = new Person(await newPhone(app));
    await signIn(person.page, app, phoneNumber);
    return person;
  }

  /** Presses buttons, one after the other. Counts may follow their labels. */
  async presses(...labels: string[]): Promise<void> {
    for (const label of labels) await this.page.getByRole('button', { name: new RegExp(`^${label}`) }).click();
  }

  /** Answers the question that lies over the screen, and waits until it has gone. */
  async answers(label: string): Promise<void> {
    const button = this.page.locator('ion-modal, ion-alert').getByRole('button', { name: label, exact: true });
    await button.click();
    await button.waitFor({ state: 'hidden' });
  }

  text(text: string | RegExp): Locator {
    return this.page.getByText(text).filter({ visible: true }).first();
  }

  async goesHome(): Promise<void> {
    const screens = this.page.locator('ion-nav > .ion-page');
    for (let top = (await screens.count()) - 1; top > 0; top--) {
      await screens.nth(top).locator('ion-back-button').click();
      await screens.nth(top).waitFor({ state: 'detached' });
    }
  }
}

test('a working day in the optimised build, with the real sandbox server', async (day) => {
  const port = await freePort();
  await using app = await stage(await buildAside('working-day', port), port);
  const [employee, officer] = await Promise.all([
    Person.signedIn(app, '+959700000003'),
    Person.signedIn(app, '+959700000002'),
  ]);

  /** Each step begins at the home screen, and no error may show on the way. */
  const step = (name: string, act: () => Promise<void>) =>
    day.test(name, async () => {
      await Promise.all([employee.goesHome(), officer.goesHome()]);
      await act();
      assert.deepEqual([...employee.errors.splice(0), ...officer.errors.splice(0)], []);
    });

  await step('the employee times in at a place that the database knows', async () => {
    await employee.presses('Time In');
    await employee.page.locator('ion-modal').getByText('Head Office, Yangon').waitFor();
    await employee.answers('Time In');
    await employee.text(/^Timed in/).waitFor();
  });

  await step('she asks for a course, and her officer approves it', async () => {
    await employee.presses('My Office', 'Requests', 'Training', 'New request');
    await employee.page.getByLabel(/^Course/).fill('Bookkeeping');
    await employee.presses('Save');
    await employee.page.getByRole('button', { name: /^submitted .*Bookkeeping/ }).waitFor();

    await officer.presses('My Office', 'Approvals', 'Training');
    await officer.text('Bookkeeping').click();
    await officer.presses('Approve');
    await officer.page.getByRole('button', { name: 'Training 2' }).waitFor();

    await employee.goesHome();
    await employee.presses('My Office', 'Requests', 'Training');
    await employee.page.getByRole('button', { name: /^approved .*Bookkeeping/ }).waitFor();
  });

  await step('a message arrives live', async () => {
    for (const person of [employee, officer]) {
      await person.presses('Collaboration');
      await person.text('Sales Team').click();
      await person.page.getByRole('button', { name: 'Earlier messages' }).waitFor();
    }
    await officer.page.locator('page-chat').getByRole('textbox').fill('Your course is booked');
    await officer.presses('Send');
    await employee.page.locator('page-chat').getByText('Your course is booked').waitFor();
  });

  await step('the handbook is drawn', async () => {
    await employee.presses('My Docs', 'Regulations');
    await employee.text('Employee Handbook').click();
    await employee.page.getByRole('group', { name: 'Page 1', exact: true }).locator('canvas').waitFor();
  });

  await step('the administrator sees a chart', async () => {
    const administrator = await Person.signedIn(app, '+959700000001');
    await administrator.presses('Dashboard');
    await administrator.page.locator('app-chart :is(canvas, svg)').first().waitFor();
    assert.deepEqual(administrator.errors, []);
  });

  await step('she times out and signs out', async () => {
    await employee.presses('Time Out');
    await employee.answers('Time Out');
    await employee.text(/^Timed out/).waitFor();
    await employee.presses('Settings');
    await employee.text('Logout demo').click();
    await employee.answers('Yes');
    await employee.page.getByLabel('Enter Email/Mobile').waitFor();
    assert.doesNotMatch(await employee.page.evaluate(() => JSON.stringify(localStorage)), /Aye Chan|session/);
  });
});
