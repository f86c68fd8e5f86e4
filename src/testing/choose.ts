import { page } from 'vitest/browser';

/** Opens a choice list by its label and takes an entry, which closes the list. */
export async function choose(label: string, entry: string): Promise<void> {
  // The labelled button lies under what is seen of the list.
  await page.getByRole('button', { name: new RegExp(`^${label}`) }).click({ force: true });
  const choice = page.getByRole('radio', { name: entry });
  await choice.click();
  await expect.element(choice).not.toBeInTheDocument();
}
