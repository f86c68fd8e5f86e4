import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Directory, Filesystem } from '@capacitor/filesystem';
import type { ScreenName } from '@/app/screens';
import { Downloads } from '@/platform/files/downloads';
import { StagedFiles } from '@/platform/files/staged-files';
import { SqlDatabase } from '@/platform/storage/sql-database';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { SignOut } from '@/providers/session/sign-out';
import { LocalDatabase } from '@/providers/storage/local-database';
import { employee, openScreen } from '@/testing/open-screen';
import { atRest } from '@/testing/tour';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

/** A day in every area. The screens are all still open when their user leaves. */
const day: ScreenName[] = [
  'ProfilePage',
  'NotiListPage',
  'HomePaperlessPage',
  'RequestleavePage',
  'LeavesummaryPage',
  'RequestclaimPage',
  'GenerallistPage',
  'RequestlatearrivalPage',
  'PendingmainPage',
  'AttendTrackingTabPage',
  'UnregAndIncompListPage',
  'RequestpayslipPage',
  'MyteamorgPage',
  'CheckSummaryPage',
  'AdminPage',
  'LocationlistPage',
  'InfographicPage',
  'CreatejobListPage',
  'ChatGroupTrackingreportTabsPage',
  'AppraisalListPage',
  'HandbooklistPage',
  'ReservationListPage',
  'SupertabsPage',
  'ChatPage',
];

const storedKeys = () => Object.keys(localStorage).flatMap((key) => /^CapacitorStorage\.(.*)/.exec(key)?.[1] ?? []);

async function filledTables(): Promise<string[]> {
  const database = TestBed.inject(SqlDatabase);
  const tables = await database.select<{ name: string }>(
    "SELECT name FROM sqlite_master WHERE name NOT LIKE 'sqlite%'",
  );
  const contents = await Promise.all(tables.map(({ name }) => database.select(`SELECT 1 FROM ${name}`)));
  return tables.filter((_, index) => contents[index].length > 0).map(({ name }) => name);
}

async function filesIn(directory: Directory, path: string): Promise<string[]> {
  const { files } = await Filesystem.readdir({ directory, path }).catch(() => ({ files: [] }));
  return files.map(({ name }) => name);
}

it('leaves nothing of a day in every area on the phone but what is unsent', { timeout: 180_000 }, async () => {
  const { server } = await openScreen('HomePage');
  await TestBed.inject(CheckinLocations).getLocationList(2);
  for (const name of day) {
    await visit(name, rows[name], server, TestBed.inject(Injector));
    await atRest(server);
  }
  server.files.set('order/letter.pdf', new Blob(['A warning']));
  await TestBed.inject(Downloads).download(server.files.address('order/letter.pdf'), {
    folder: 'order',
    name: 'letter.pdf',
  });
  for (const name of ['time.jpg', 'log.jpg', 'abandoned.jpg'])
    await TestBed.inject(StagedFiles).save(new File(['.'], name));
  await TestBed.inject(LocalDatabase).insert('checkin_data1', [{ t1: employee, t6: 'time.jpg' }]);
  await TestBed.inject(LocalDatabase).insert('dailyLog', [{ t18: 'log.jpg' }]);
  const passing = { directory: Directory.Cache, data: 'aW1hZ2U=', recursive: true };
  await Filesystem.writeFile({ ...passing, path: 'IMG_1.jpg' });
  await Filesystem.writeFile({ ...passing, path: 'WebView/index' });
  expect(storedKeys().length).toBeGreaterThan(25);
  expect(await filledTables()).toEqual(expect.arrayContaining(['location_checkin', 'MessageHeader', 'MessageDetail']));

  await TestBed.inject(SignOut).logOut();
  await atRest(server);

  // Which charts are off outlives the sign-out.
  expect.soft(storedKeys().sort()).toEqual(['dashboardConfig', 'firstlogin']);
  expect.soft(await filledTables()).toEqual(['checkin_data1', 'dailyLog']);
  expect.soft((await filesIn(Directory.External, 'zelkPhotos')).sort()).toEqual(['log.jpg', 'time.jpg']);
  expect.soft(await filesIn(Directory.LibraryNoCloud, 'downloads')).toEqual([]);
  expect.soft(await filesIn(Directory.Cache, '')).toEqual(['WebView']);
});
