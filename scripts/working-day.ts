import assert from 'node:assert/strict';
import type { TestContext } from 'node:test';
import { Person } from './person.ts';
import type { Stage } from './stage.ts';

/** A working day of an employee, her officer and the administrator. */
export async function workingDay(day: TestContext, app: Stage): Promise<void> {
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
    await employee.page.locator('app-message-list').getByText('Your course is booked').waitFor();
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
}
