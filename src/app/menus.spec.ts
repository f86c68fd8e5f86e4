import { TestBed } from '@angular/core/testing';
import { homeTiles, menuKey, subMenu } from '@sandbox/company/access/menus';
import { page } from 'vitest/browser';
import { type ScreenName, screens } from '@/app/screens';
import { Speech } from '@/platform/media/speech';
import { Navigation } from '@/providers/screens/navigation';
import { administrator, openScreen } from '@/testing/open-screen';
import { rows } from '@/tour/rows';

/** The screen that each label leads to. */
type Ways = Record<string, ScreenName>;

/** The screens that tiles know by another name. */
const renamed: Ways = {
  AppraiserPage: 'AppraisalListPage',
  CheckinPage: 'AttendTrackingTabPage',
  CheckinQrFixPage: 'ScanQrPage',
  CheckSummary: 'CheckSummaryPage',
  IncomAndUnregTabPage: 'UnregAndIncompListPage',
  MyteammainPage: 'MyteamorgPage',
  SurveyResultPage: 'SurveyPage',
  TabsPage: 'SupertabsPage',
};

const speech = { listen: vi.fn<() => Promise<string[]>>() };
const circumstances = { as: administrator, providers: [{ provide: Speech, useValue: speech }] };

const press = (label: string) => page.getByRole('button', { name: new RegExp(`^${label}\\b`) }).click();
const inFront = async () => (await document.querySelector('ion-nav')!.getActive())?.component;

/** Goes each way, and back again. */
async function follow(ways: Ways, go: (label: string) => Promise<unknown>) {
  for (const [label, screen] of Object.entries(ways)) {
    await go(label);
    await expect.poll(inFront, { message: label }).toBe(await screens[screen]());
    await TestBed.inject(Navigation).pop();
  }
}

describe('the ways through the app', { timeout: 120_000 }, () => {
  it.each([
    ['HomePage', ''],
    ['HomePaperlessPage', 'myofficesys'],
    ['RequestmainPage', 'requestsys'],
    ['AdminPage', 'adsyskey'],
  ] as const)('lead from each tile of %s', async (menu, parameter) => {
    const syskey = menuKey(menu);
    const { server } = await openScreen(menu, parameter ? { [parameter]: syskey } : {}, circumstances);
    // Without its settings the office's code closes at once.
    await TestBed.runInInjectionContext(() => rows.ScanQrPage.before!(server));
    const tiles = parameter ? subMenu(syskey) : homeTiles(true).filter(({ t4 }) => t4 !== 'ELearningPage');
    await follow(Object.fromEntries(tiles.map(({ t1, t4 }) => [t1, renamed[t4] ?? (t4 as ScreenName)])), press);
  });

  it('lead from the footer', async () => {
    await openScreen('HomePage', {}, circumstances);
    await follow({ eID: 'EmployeeCardPage' }, press);
    await follow({ Emotion: 'EmotionPage', Health: 'HealthPage', Facilities: 'DoorLockPage' }, pressInSecondRow);
  });

  it('lead from the side menu', async () => {
    await openScreen('HomePage', {}, circumstances);
    await expect.element(page.getByRole('button', { name: 'Dashboard' })).toBeVisible();
    const ways: Ways = {
      'My QR code': 'CheckinQrPage',
      'My Day': 'AttendTrackingTabPage',
      Collaboration: 'SupertabsPage',
      Notifications: 'NotiListPage',
    };
    await follow(ways, async (label) => {
      // It is drawn once the phone is idle, or after three seconds.
      const menu = await vi.waitUntil(() => document.querySelector('ion-menu'), { timeout: 10_000 });
      await menu.open();
      // Some count what waits behind them.
      await page
        .elementLocator(menu)
        .getByRole('button', { name: new RegExp(`^${label}`) })
        .click();
    });
  });

  it('lead from what is said', async () => {
    await openScreen('HomePage', {}, circumstances);
    const ways: Ways = {
      admin: 'AdminPage',
      approval: 'PendingmainPage',
      attendance: 'CheckSummaryPage',
      collaboration: 'SupertabsPage',
      dashboard: 'InfographicPage',
      'leave outstanding': 'LeavesummaryPage',
      'my day': 'AttendTrackingTabPage',
      'my office': 'HomePaperlessPage',
      'my team': 'MyteamorgPage',
      payroll: 'PayslipotpPage',
      regulations: 'HandbooklistPage',
      'request claim': 'RequestclaimnewPage',
      'request general': 'GeneralPage',
      'request leave': 'RequestleavenewPage',
      'request overtime': 'RequestovertimenewPage',
      'request training': 'RequestTrainingNewPage',
      'request travel': 'RequestTravelNewPage',
      requests: 'RequestmainPage',
    };
    await follow(ways, async (phrase) => {
      speech.listen.mockResolvedValue([phrase]);
      await pressInSecondRow('Voice');
    });
  });

  it.each(['HomePage', 'HomePaperlessPage', 'RequestmainPage', 'AdminPage'] as const)(
    'do not lead from %s to whatever screen a server names',
    async (menu) => {
      const tiles = [{ t1: 'Stray', t4: 'UrlformPage', n5: 0 }];
      await openScreen(
        menu,
        {},
        {
          prepare: (server) => {
            server.on('serviceLogin/loginservices', () => ({ state: true, menudata: tiles }));
            server.on('servicemenu/getSubMenuList1', () => ({ menuList: tiles }));
          },
        },
      );
      const push = vi.spyOn(TestBed.inject(Navigation), 'push');
      await press('Stray');
      expect(push).not.toHaveBeenCalled();
    },
  );
});

/** Each answer to the home screen brings the footer's first row back, also between two presses. */
function pressInSecondRow(label: string) {
  const entry = (name: string) => page.getByRole('button', { name, exact: true });
  return vi.waitFor(
    () => {
      const wanted = entry(label).query();
      ((wanted ?? entry('More').element()) as HTMLElement).click();
      expect(wanted).not.toBeNull();
    },
    { timeout: 10_000 },
  );
}
