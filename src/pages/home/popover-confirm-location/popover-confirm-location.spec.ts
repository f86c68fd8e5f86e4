import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { noneInWords, outOfReach } from '@/testing/servers';
import type { Sandbox } from '@sandbox/sandbox';

it.each([
  ['', undefined],
  [', also the first place of all where a server has words for none', noneInWords],
])('registers the home, refills the places and stays open until the server has answered%s', async (_, none) => {
  const prepare = (server: Sandbox) => none && server.on('serviceAttendance/getLocation', () => none);
  const { page, server } = await openScreen('HomePage', undefined, { prepare });
  const save = server.answerTo('serviceLocationWFH/savelocation');
  server.on('serviceLocationWFH/savelocation', outOfReach);
  const name = '#WFH - Ma Aye Chan';
  const closed = TestBed.inject(Navigation).dialog('PopoverConfirmLocationPage', {
    name,
    latitude: '16.866123',
    longitude: '96.195123',
  });
  const button = page.getByRole('button', { name: 'Save' });
  await button.click();
  await expect.element(page.getByText("Can't connect right now. [005-62]")).toBeVisible();

  server.on('serviceLocationWFH/savelocation', save);
  await button.click();
  await closed;
  const [place] = server.requests.filter(({ operation }) => operation === 'serviceLocationWFH/savelocation').reverse();
  expect(place.body).toMatchObject({ t1: name, n1: 203652, n2: '16.866123', n3: '96.195123', n4: 0.002, n6: 1003 });
  await expect.poll(() => server.requests.map(({ operation }) => operation)).toContain('serviceAttendance/getLocation');
});
