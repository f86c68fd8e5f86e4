import type { Locator, Page } from 'playwright';
import { newPhone, signIn, type Stage } from './stage.ts';

/** What lies over a screen until it is answered. */
const questions = 'ion-modal, ion-alert, ion-action-sheet, ion-popover';

/** Somebody with a phone, who sees only the screen or the question that is in front. */
export class Person {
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
    await person.page.goto(app.address);
    await signIn(person.page, phoneNumber);
    return person;
  }

  /** Presses buttons, one after the other. Counts may follow their labels. */
  async presses(...labels: string[]): Promise<void> {
    for (const label of labels) await this.page.getByRole('button', { name: new RegExp(`^${label}`) }).click();
  }

  /** Answers the question that lies over the screen, and waits until it has gone. */
  async answers(label: string): Promise<void> {
    const button = this.page.locator(questions).getByRole('button', { name: label, exact: true });
    await button.click();
    await button.waitFor({ state: 'hidden' });
  }

  /** Chooses from the list of a field. */
  async chooses(field: string, choice: string | RegExp): Promise<void> {
    await this.page
      .locator('ion-select')
      .filter({ has: this.page.getByLabel(field, { exact: true }) })
      .click();
    await this.page.locator(questions).getByRole('radio', { name: choice }).click();
    await this.isAskedNothing();
  }

  /** Chooses the day that comes so many days after today. */
  async choosesDay(field: string, later: number): Promise<void> {
    await this.page.getByRole('combobox', { name: field }).click();
    const today = new Date();
    const day = new Date(today.getFullYear(), today.getMonth(), today.getDate() + later);
    const calendar = this.page.locator('ion-datetime').filter({ visible: true });
    if (day.getMonth() !== today.getMonth()) await calendar.getByRole('button', { name: 'Next month' }).click();
    const name = day.toLocaleDateString('en-US', { weekday: 'long', month: 'long', day: 'numeric' });
    await calendar.getByRole('button', { name: new RegExp(`${name}$`) }).click();
    await calendar.waitFor({ state: 'hidden' });
  }

  /** Turns to another tab of the screen. */
  async turnsTo(tab: string): Promise<void> {
    await this.page
      .locator('ion-segment-button')
      .filter({ has: this.page.getByRole('tab', { name: tab }) })
      .click();
  }

  /** All that shows, as a screen reader tells it: what to look at when something is missing. */
  async sees(): Promise<string> {
    const shown = this.page.locator(`ion-nav > .ion-page:not(.ion-page-hidden), ion-toast, ${questions}`);
    const parts = await Promise.all(
      (await shown.all()).map((part) => part.ariaSnapshot({ timeout: 1000 }).catch(() => '')),
    );
    return parts.filter(Boolean).join('\n');
  }

  text(text: string | RegExp): Locator {
    return this.page.getByText(text).filter({ visible: true }).first();
  }

  /** Waits until nothing lies over the screen. */
  async isAskedNothing(): Promise<void> {
    await this.page.locator(questions).filter({ visible: true }).first().waitFor({ state: 'hidden' });
  }

  /** Leaves screen after screen, by its arrow or in another way. */
  async goesHome(leave = (screen: Locator) => screen.locator('ion-back-button').click()): Promise<void> {
    const screens = this.page.locator('ion-nav > .ion-page');
    for (let top = (await screens.count()) - 1; top > 0; top--) {
      await leave(screens.nth(top));
      await screens.nth(top).waitFor({ state: 'detached' });
    }
  }
}
