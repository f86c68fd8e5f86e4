import { TestBed } from '@angular/core/testing';
import { LocalDatabase } from '@/providers/storage/local-database';
import { administrator, openScreen } from '@/testing/open-screen';
import type { Sandbox } from '@sandbox/sandbox';

const open = (prepare?: (server: Sandbox) => void) =>
  openScreen('LocationlistPage', {}, { as: administrator, prepare });

const places = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    syskey: index + 1,
    t1: `Place ${index + 1}`,
    n2: 16,
    n3: 96,
    n5: '1',
  }));

describe('the list of places', () => {
  it('finds places, and forgets the search when one is deleted', async () => {
    const { page, server } = await open();
    await expect.element(page.getByText('Total : 5')).toBeVisible();

    await page.getByRole('searchbox').fill('warehouse');
    await expect.element(page.getByText('Total : 1')).toBeVisible();
    await page.getByRole('button', { name: 'Delete' }).click();
    await page.getByRole('button', { name: 'Yes' }).click();

    await expect.element(page.getByText('Deleted successfully.')).toBeVisible();
    await expect.element(page.getByText('Total : 4')).toBeVisible();
    await expect.element(page.getByRole('searchbox')).toHaveValue('');
    const database = TestBed.inject(LocalDatabase);
    await expect.poll(async () => (await database.rows('location_checkin')).length).toBe(4);

    const release = server.hold('serviceAttendance/deleteLocation');
    const remove = page.getByRole('button', { name: 'Delete' }).last();
    await remove.click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await remove.click();
    expect(page.getByRole('button', { name: 'Yes' }).elements()).toEqual([]);
    release();
    await expect.element(page.getByText('Total : 3')).toBeVisible();

    server.on('serviceAttendance/deleteLocation', () => ({ state: false, msgDesc: 'It is in use.' }));
    await page.getByRole('button', { name: 'Delete' }).first().click();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText('It is in use.')).toBeVisible();
    await expect.element(page.getByText('Total : 3')).toBeVisible();
  });

  it('draws the rows near the screen of a list of any length, and shows what is found from the top', async () => {
    const { page } = await open((server) =>
      server.on('serviceAdmin/getLocationDataAdmin', ({ searchVal }) => {
        const dataList = searchVal === 'nowhere' ? [] : places(searchVal ? 100 : 5000);
        return { dataList, totalCount: dataList.length };
      }),
    );
    await expect.element(page.getByText('Place 1', { exact: true })).toBeVisible();
    const content = document.querySelector('page-locationlist ion-content') as HTMLIonContentElement;
    await content.scrollToBottom();
    await expect.element(page.getByText('Place 5000')).toBeVisible();
    await expect.element(page.getByText('No more data is available!')).toBeVisible();
    expect(content.querySelectorAll('li').length).toBeLessThan(50);

    await page.getByRole('searchbox').fill('place');
    await expect.element(page.getByText('Total : 100')).toBeInViewport();

    await page.getByRole('searchbox').fill('nowhere');
    await expect.element(page.getByText('No result found')).toBeVisible();
  });
});
