import { page } from 'vitest/browser';
import { Camera } from '@/platform/media/camera';
import { choose } from './choose';
import { press } from './controls';

/** Opens the calendar or the clock of a field and takes a day, as "yyyy-MM-dd", or a time, as "HH:mm". */
export async function pick(label: string, value: string): Promise<void> {
  await page.getByLabelText(label).last().click();
  const picker = () => document.querySelector<HTMLIonDatetimeElement>('ion-modal.show-modal ion-datetime');
  await expect.poll(picker).not.toBeNull();
  picker()!.value = value;
  await picker()!.confirm(true);
  await expect.poll(picker).toBeNull();
}

/** Opens a request of the team from its list, by a text of its row. */
export async function openOfTeam(row: RegExp): Promise<void> {
  await press('Filters');
  await choose('Requests of', 'Team Members');
  await page.getByText(row).click();
}

/** A camera that always has a picture. */
export const readyCamera = {
  provide: Camera,
  useValue: {
    takePhoto: async () =>
      new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'IMG.svg', { type: 'image/svg+xml' }),
  },
};

export async function takePhoto(): Promise<void> {
  await page.getByRole('button', { name: /^Choose Files?$/ }).click();
  await press('Take Photo');
  await expect.element(page.getByText('Take Photo')).not.toBeInTheDocument();
}
