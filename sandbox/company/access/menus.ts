/*
 * Builds the menus of the home screen and the menus beneath them from fixed tables of labels,
 * icons and targets. Every table row passes through one function that turns it into a menu item,
 * and the footers then move the icon to another field. The numeric keys are worked out once from
 * the position of the rows in the joined tables, and a submenu is found by turning such a key back
 * into its target. The key table has to be built before the footer entry of My Day, which makes an
 * item while the module loads.
 */
import type { MenuItem } from '../../../src/records/home/menu.ts';

/** An entry's labels, icon and target key. */
type Entry = [t1: string, t2: string, t7: string, t4: string];

/**
 * The position of a row decides its key: these seven count from 101 to 107. A row inserted here or
 * in a menu below shifts the keys of those after it. Where a target occurs twice the later
 * position wins, so the PayslipotpPage tile has 114, from its row under HomePaperlessPage, and not
 * 105.
 */
const tiles: Entry[] = [
  ['My Team', 'ကျွန်ုပ်အဖွဲ့', 'ios-contacts-outline', 'MyteammainPage'],
  ['My Office', 'ကျွန်ုပ်ရုံး', 'ios-briefcase-outline', 'HomePaperlessPage'],
  ['My Day', 'နေ့စဉ်မှတ်တမ်း', 'ios-calendar-outline', 'CheckinPage'],
  ['Collaboration', 'ဆွေးနွေးခြင်း', 'ios-chatboxes-outline', 'TabsPage'],
  ['My Finance', 'ကျွန်ုပ်လစာ', 'ios-cash-outline', 'PayslipotpPage'],
  ['My Docs', 'စာရွက်စာတမ်းများ', 'ios-paper-outline', 'HandbooklistPage'],
  ['e-Learning', 'သင်ယူခြင်း', 'ios-school-outline', 'ELearningPage'],
];

/**
 * These take 108 and 109. They are counted for everybody, so the keys of the later entries are the
 * same whether or not the user is an administrator.
 */
const administratorTiles: Entry[] = [
  ['Admin', 'စီမံခန့်ခွဲမှု', 'ios-cog-outline', 'AdminPage'],
  ['Dashboard', 'ဒက်ရှ်ဘုတ်', 'ios-stats-outline', 'InfographicPage'],
];

/**
 * Without a target these rows have no key in the table and are numbered by their place, 1 to 9.
 * Time In has to stay first, because the menu under the footer entry of My Day is cut to the first
 * row.
 */
const footer: Entry[] = [
  ['Time In', 'ဝင်', 'ios-pin', ''],
  ['Check In', 'ရောက်ရှိ', 'ios-locate-outline', ''],
  ['QR', 'ကျူအာ', 'md-qr-scanner', ''],
  ['eID', 'ကတ်', 'ios-card-outline', ''],
  ['Voice', 'အသံ', 'md-mic', ''],
  ['Map', 'မြေပုံ', 'md-globe', ''],
  ['Emotion', 'စိတ်ခံစားမှု', 'ios-happy-outline', ''],
  ['Health', 'ကျန်းမာရေး', 'ios-heart-outline', ''],
  ['Facilities', 'အဆောက်အဦး', 'ios-home-outline', ''],
];

/** The footer of a member's details. Two of its entries have a picture in place of an icon. */
const memberFooter: Entry[] = [
  ['Team', 'အဖွဲ့', 'ios-contacts-outline', ''],
  ['Leave', 'ခွင့်', 'ios-calendar-outline', ''],
  ['Daily', 'နေ့စဉ်', 'assets/icons/today-outline.svg', ''],
  ['Assets', 'ပစ္စည်းများ', 'assets/icons/cube-outline.svg', ''],
  ['Appraisal', 'အကဲဖြတ်ခြင်း', '', ''],
];

/** What each entry leads to, by its target key. */
const subMenus: Record<string, Entry[]> = {
  HomePaperlessPage: [
    ['My Day', 'နေ့စဉ်မှတ်တမ်း', 'ios-calendar-outline', 'RequestdailylogPage'],
    ['Requests', 'တောင်းဆိုခြင်း', 'ios-albums-outline', 'RequestmainPage'],
    ['Approvals', 'ခွင့်ပြုခြင်း', 'md-checkbox-outline', 'PendingmainPage'],
    ['Feedback', 'အကြံပြုချက်', 'ios-chatbubbles-outline', 'FeedbacklistPage'],
    ['Payslip', 'လစာစာရွက်', 'ios-cash-outline', 'PayslipotpPage'],
    ['Reservations', 'ကြိုတင်မှာယူခြင်း', 'ios-car-outline', 'ReservationListPage'],
    ['Appraisals', 'အကဲဖြတ်ခြင်း', 'ios-ribbon-outline', 'AppraiserPage'],
    ['Surveys', 'စစ်တမ်း', 'ios-list-box-outline', 'SurveyPage'],
  ],
  RequestmainPage: [
    ['Leave', 'ခွင့်', 'md-calendar', 'RequestleavePage'],
    ['Claim', 'ငွေတောင်းခံခြင်း', 'md-cash', 'RequestclaimPage'],
    ['Overtime', 'အချိန်ပို', 'md-alarm', 'RequestovertimePage'],
    ['General', 'အထွေထွေ', 'ios-cog', 'GenerallistPage'],
    ['Travel', 'ခရီးသွား', 'ios-plane-outline', 'RequestTravelPage'],
    ['Training', 'သင်တန်း', 'ios-bookmarks', 'RequestTrainingPage'],
    ['Early Out', 'စောပြန်ခြင်း', 'md-walk', 'RequestearlyoutPage'],
    ['Late Arrival', 'နောက်ကျခြင်း', 'ios-walk-outline', 'RequestlatearrivalPage'],
    ['Correction', 'ပြင်ဆင်ခြင်း', 'ios-remove-circle-outline', 'IncomAndUnregTabPage'],
  ],
  PendingmainPage: [
    ['Overtime', 'အချိန်ပို', '', ''],
    ['Claim', 'ငွေတောင်းခံခြင်း', '', ''],
    ['Leave', 'ခွင့်', '', ''],
    ['Travel', 'ခရီးသွား', '', ''],
    ['Training', 'သင်တန်း', '', ''],
    ['Early Out', 'စောပြန်ခြင်း', '', ''],
    ['Late Arrival', 'နောက်ကျခြင်း', '', ''],
    ['Incomplete', 'မပြည့်စုံ', '', ''],
    ['Unregister', 'နေရာမမှန်', '', ''],
    ['Dailylog', 'နေ့စဉ်မှတ်တမ်း', '', ''],
  ],
  InfographicPage: [
    ['Total Employee', 'ဝန်ထမ်းစုစုပေါင်း', '', ''],
    ['Department', 'ဌာန', '', ''],
    ['Branches', 'ရုံးခွဲများ', '', ''],
    ['Customers', 'ဖောက်သည်များ', '', ''],
    ['Sales Pipeline', 'အရောင်းအလားအလာ', '', ''],
    ['Function', 'လုပ်ငန်းတာဝန်', '', ''],
    ['Leave Taken', 'ယူထားသောခွင့်', '', ''],
    ['Leave Taken by Department', 'ဌာနအလိုက် ခွင့်', '', ''],
    ['Leave Taken by Branch', 'ရုံးခွဲအလိုက် ခွင့်', '', ''],
    ['OT Hours by Department', 'ဌာနအလိုက် အချိန်ပို', '', ''],
    ['OT Hours by Branch', 'ရုံးခွဲအလိုက် အချိန်ပို', '', ''],
    ['OT Hours by Cost Center', 'ကုန်ကျစရိတ်ဌာနအလိုက် အချိန်ပို', '', ''],
    ['Max OT Hours of Employee by Department', 'ဌာနအလိုက် အများဆုံးအချိန်ပို', '', ''],
    ['Max OT Hours of Employee by Branch', 'ရုံးခွဲအလိုက် အများဆုံးအချိန်ပို', '', ''],
    ['Max OT Hours of Employee by Cost Center', 'ကုန်ကျစရိတ်ဌာနအလိုက် အများဆုံးအချိန်ပို', '', ''],
    ['Salary by Department', 'ဌာနအလိုက် လစာ', '', ''],
    ['Salary by Branch', 'ရုံးခွဲအလိုက် လစာ', '', ''],
    ['Yearly Salary', 'တစ်နှစ်တာလစာ', '', ''],
    ['Project Status', 'စီမံကိန်းအခြေအနေ', '', ''],
  ],
  AdminPage: [
    ['Employees', 'ဝန်ထမ်းများ', 'ios-people-outline', 'MyteamorgPage'],
    ['Check In Summary', 'တက်ရောက်မှု အကျဉ်းချုပ်', 'ios-clipboard-outline', 'CheckSummary'],
    ['Locations', 'တည်နေရာများ', 'ios-pin-outline', 'LocationlistPage'],
    ['Admin QR', 'Admin QR', 'md-qr-scanner', 'CheckinQrFixPage'],
    ['Emotion Summary', 'ခံစားချက်စာရင်း', 'ios-happy-outline', 'EmotionGraphPage'],
    ['Survey Result', 'စစ်တမ်းရလဒ်', 'ios-list-box-outline', 'SurveyResultPage'],
    ['Login User', 'Login စာရင်း', 'ios-contacts-outline', 'LoginUserPage'],
    ['Configuration', 'ဆက်တင်များ', 'ios-settings-outline', 'ConfigurationsetupPage'],
    ['Reporting Officer', 'RO စာရင်း', 'ios-git-network-outline', 'RosetuplistPage'],
    ['Holiday', 'ပိတ်ရက်များ', 'ios-sunny-outline', 'HolidaysetuplistPage'],
    ['Working Hours', 'အလုပ်ချိန်', 'ios-clock-outline', 'WorkingHoursPage'],
    ['Reference', 'ညွန်းဆိုချက်', 'ios-briefcase-outline', 'CreatejobListPage'],
    ['Schedule', 'အချိန်ဇယား', 'ios-calendar-outline', 'SchedulelistPage'],
  ],
};

/** The keys of the entries that lead to another menu. */
const keys = Object.fromEntries(
  [...tiles, ...administratorTiles, ...Object.values(subMenus).flat()].map(([, , , t4], index) => [t4, 101 + index]),
);

/**
 * Administrators get their two tiles after the common ones, so the common tiles keep their places.
 */
export function homeTiles(admin: boolean): MenuItem[] {
  return items(admin ? [...tiles, ...administratorTiles] : tiles);
}

export function homeFooter(): MenuItem[] {
  return footerItems(footer);
}

/** The entry that the footer of My Day stands under. */
export const myDayFooter: MenuItem = { ...items([['Footer', 'အောက်ခြေ', '', '']])[0], syskey: 90 };

/** The menu under the entry with the given key. One tenant lists no charts for its dashboard. */
export function subMenu(syskey: unknown, domain?: unknown): MenuItem[] {
  // This has to come before the general lookup, which would find the charts. The key may arrive as
  // text, since `Number` turns '109' into 109, and a call without a domain never matches the
  // tenant.
  if (Number(syskey) === keys['InfographicPage'] && String(domain).toLowerCase() === 'zeb001') return [];
  // 90 lies below the keys that start at 101 and above the place numbers, of which the longest
  // menu uses 19. It is in no table, so it needs its own answer: the Time In entry alone.
  if (Number(syskey) === myDayFooter.syskey) return homeFooter().slice(0, 1);
  // MyteammainPage has no row in `subMenus`; its menu is the members' footer, which needs the
  // icons in the footer's field.
  if (Number(syskey) === keys['MyteammainPage']) return footerItems(memberFooter);
  // Turns the key back into a target: 111 gives RequestmainPage, whose nine entries carry the keys
  // 118 to 126.
  const target = Object.keys(keys).find((t4) => keys[t4] === Number(syskey));
  // An unknown key, or one that leads to a plain screen such as CheckinPage, gives an empty list
  // and no error.
  return items(subMenus[target ?? ''] ?? []);
}

/**
 * A footer carries its icon in `t3` and leaves `t7` blank, the reverse of a tile, so the rows are
 * made into items first and the icon is moved afterwards.
 */
function footerItems(entries: Entry[]): MenuItem[] {
  return items(entries).map((item) => ({ ...item, t3: item.t7, t7: '' }));
}

/**
 * A row with a target takes its key from `keys`, and one without takes its place in the list,
 * counted from 1. Place numbers are therefore unique only within one menu. The empty target is
 * tested first because the rows without a target also leave a key under the empty string in
 * `keys`, and all of them would otherwise share it.
 */
function items(entries: Entry[]): MenuItem[] {
  return entries.map(([t1, t2, t7, t4], index) => ({
    syskey: (t4 && keys[t4]) || index + 1,
    t1,
    t2,
    t3: '',
    t4,
    t5: t4 === 'ELearningPage' ? 'https://learning.example/courses/' : '',
    t7,
    n5: 0,
    n7: t4 === 'ELearningPage' ? 1 : 0,
  }));
}

/** The key of the entry that leads to a screen. */
export function menuKey(target: string): number {
  // The target must be one that a table above names, since `keys` holds no others. PayslipotpPage
  // gives 114, the same key that its tile carries.
  return keys[target];
}
