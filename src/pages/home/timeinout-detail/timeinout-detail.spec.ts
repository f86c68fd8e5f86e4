import { openScreen } from '@/testing/open-screen';

it.each([
  ['13:05:00', '1:05 PM'],
  ['24:00', '12:00 AM'],
  ['9:05 AM', '9:05 AM'],
])('shows a time in of %s with its photo', async (time, shown) => {
  const { page } = await openScreen('TimeinoutDetailPage', {
    obj: { time, inouttext: 'In', imagename: 'desk.jpg', locname: 'Head Office', lat: 16.8, lng: 96.1 },
  });
  await expect.element(page.getByText(shown)).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'View photo' })).toBeVisible();
  expect(document.querySelector('img')?.src).toMatch(/timein\/desk\.jpg$|imgErr\.png$/);
});
