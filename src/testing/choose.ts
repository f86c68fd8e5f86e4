import { page } from 'vitest/browser';

/** Opens a choice list by its label and takes an entry. */
export async function choose(label: string, entry: string): Promise<void> {
  // The labelled button lies under what is seen of the list.
  await page.getByRole('button', { name: new RegExp(`^${label}`) }).click({ force: true });
  await page.getByRole('radio', { name: entry }).click();
}
