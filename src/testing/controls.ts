import { page } from 'vitest/browser';

export const button = (name: string | RegExp) => page.getByRole('button', { name });

/** Presses buttons one after the other; of several with one name, the one in front. */
export async function press(...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await button(name).last().click();
}

/** Waits until a text is to be seen. */
export const says = (text: string | RegExp) => expect.element(page.getByText(text)).toBeVisible();

/** Waits until the next window stands: its time limit begins only then. */
export const windowOpens = () =>
  new Promise((open) => document.addEventListener('ionModalDidPresent', open, { once: true }));
