/**
 * Everything that differs between organisations that build this app: server addresses, keys, store links, fixed codes
 * and names. `npm start` and the tests use the sandbox's values; `npm run build` says which release values are missing.
 */
export interface Settings {
  /** The app type sent to the servers, the same on both platforms. */
  appType: string;
  /** The app's identifier on the servers: a short numeric text. */
  appID: string;
  /** The version as it is shown, and as sign-in sends it: "Version " and the number. */
  version: string;
  /** The number alone, as the version check sends it and the phones' stores show it. */
  version1: string;
  /** The app's name in the chat pushes that it asks for. */
  packageName: string;
  /** Base address of the default tenant server, without a slash at its end. */
  vantorLink: string;
  /** Base address of the tenant directory, without a slash at its end; usually the default tenant server's. */
  checkinLink: string;
  /** Base address of the chat server, with a slash at its end. */
  msgLink: string;
  /** Base address of the chat server's files, with a slash at its end. */
  msgImglink: string;
  /** Base address of the live event server, without a slash at its end. */
  liveEvents: string;
  /** Base address of the learning site, with a slash at its end. */
  elearningAddress: string;
  /**
   * Base addresses of the facilities' controller, from outside and in its own network. They end in "/module001/". A phone
   * keeps those that it has once used, also when an update has others.
   */
  g_cloudurl: string;
  g_localurl: string;
  /** 1 reaches the controller by `g_cloudurl`, any other number by `g_localurl`. */
  urlFlag: number;
  /**
   * Address of the map service's script, whose server `src/index.html` allows, and the key that it is asked with. The key's
   * project needs billing, the "Maps JavaScript API" and the "Geocoding API", without which no place of a chat opens. A key
   * for some pages alone must allow "https://localhost/*", for Android, and "capacitor://localhost/*", for iPhones; where
   * these draw no map all the same, restrict it to the two APIs instead.
   */
  mapScript: string;
  mapKey: string;
  /** The keys of the place types that automatic reminders of a time in or out are for. */
  reminderPlaceTypes: readonly number[];
  /** The app's identifier in both stores, such as "org.example.vantor". */
  storeID: string;
  /** The app's pages in the two stores. */
  storeUrl: { android: string; ios: string };
  /** Address of the public map's search, which takes a position as its query `q`. */
  mapSearch: string;
  /** Address of the public map's page for a place; latitude, comma and longitude follow it. */
  placePage: string;
  /** Base address of the second web product, without a slash at its end. */
  secondProduct: string;
  /** The six-digit number that tenant servers expect with an attendance that an administrator has scanned. */
  scannedAttendanceKey: string;
  /**
   * The text that payslip passwords are enciphered with, the same as the tenant servers'. Its first 24 UTF-8 bytes are
   * the TripleDES key, with no derivation.
   */
  payslipKey: string;
  /**
   * True lets phones reach servers by plain http, which anybody on the way can read and change: for organisations that have
   * no better server yet. Apple's reviewers want to be told why.
   */
  plainHttpAllowed: boolean;
  /**
   * The address of the default tenant server before `vantorLink`, and the code of the tenant that moved from there. Both stay
   * empty where none has moved.
   */
  formerLink: string;
  movedTenant: string;
  /** The tenant code that goes with a server address when the user gives none. */
  urlTenant: string;
  /** The code of the demo tenant, which a new install starts with. */
  demoTenant: string;
  /** The one sign-in id at the demo tenant that gets no message: its one-time code never changes. */
  demoAccount: { id: string; code: string };
  /** Who may open the members of a coordination group: users whose name holds one of these. */
  coordinationViewers: readonly string[];
  /** The maker's name, on the employee cards of its own tenant. */
  makerName: string;
  /** The maker's own tenant code, whose phones also hear `makerTopic`. */
  makerTenant: string;
  makerTopic: string;
  /** The tenant code that the dashboard asks for the status of projects with, whoever is signed in. */
  projectStatusTenant: string;
  /** The push topic that every install hears. */
  everybodyTopic: string;
}

/** The app's version, which stands nowhere else: users, servers and stores are told this one. */
const versionNumber = '2.1.71';

/**
 * What releases share with the sandbox: the maker's own tenant, topics and keys. Another organisation sets its own in `release`:
 * the sandbox knows these.
 */
const common = {
  appType: 'android',
  version: `Version ${versionNumber}`,
  version1: versionNumber,
  packageName: 'vantor',
  urlFlag: 1,
  makerTenant: 'zeb001',
  urlTenant: 'Zeb001',
  demoTenant: 'demo',
  makerTopic: 'rezovu',
  projectStatusTenant: 'zeb001',
  reminderPlaceTypes: [203650, 203651],
  everybodyTopic: 'ZereZireze',
};

/** The values of a release; an empty text is still to be filled in. */
export const release: Settings = {
  ...common,
  appID: '006',
  vantorLink: '',
  checkinLink: '',
  msgLink: '',
  msgImglink: '',
  liveEvents: '',
  elearningAddress: '',
  g_cloudurl: '',
  g_localurl: '',
  mapScript: 'https://maps.googleapis.com/maps/api/js',
  mapKey: '',
  storeID: '',
  storeUrl: { android: '', ios: '' },
  mapSearch: 'https://maps.google.com/',
  placePage: 'https://www.google.com/maps/place/',
  secondProduct: '',
  scannedAttendanceKey: '',
  payslipKey: '',
  plainHttpAllowed: false,
  formerLink: '',
  movedTenant: '',
  demoAccount: { id: '', code: '' },
  coordinationViewers: [],
  makerName: '',
};

/** The values for the sandbox, which listens beside the served app. */
export function sandbox(host: string, port: number): Settings {
  const server = `http://${host}:${port}`;
  return {
    ...common,
    appID: '001',
    vantorLink: `${server}/demo`,
    checkinLink: `${server}/directory`,
    msgLink: `${server}/chat/`,
    msgImglink: `${server}/chat-files/`,
    liveEvents: server,
    elearningAddress: `${server}/learning/`,
    g_cloudurl: `${server}/controller/module001/`,
    g_localurl: `${server}/controller/module001/`,
    mapScript: `${server}/map-service.js`,
    mapKey: 'sandbox',
    storeID: 'org.example.vantor',
    storeUrl: { android: `${server}/store/android`, ios: `${server}/store/ios` },
    mapSearch: `${server}/map/`,
    placePage: `${server}/map/`,
    secondProduct: server,
    scannedAttendanceKey: '123456',
    payslipKey: 'OnlyForTheSandboxPayslips',
    plainHttpAllowed: true,
    formerLink: `${server}/former`,
    movedTenant: 'harbour',
    demoAccount: { id: 'guest@demo.example', code: '12345' },
    coordinationViewers: ['Khin Thiri', 'Zaw Min'],
    makerName: 'Vantor',
  };
}
