/** Somebody who works for the sandbox's tenants. */
export interface Person {
  empSK: number;
  /** The ID that people write. */
  userId: string;
  userName: string;
  phone: string;
  email: string;
  position: string;
  department: string;
  /** The `empSK` of the reporting officer. */
  officer: number;
  ro: boolean;
  admin: boolean;
  /** File name of the photo. */
  t2: string;
  /** Has registered the place where they live. */
  hasHome?: boolean;
  /** Asked for a one-time code at sign-in. */
  needsCode: boolean;
  /** The id of the only device that they may sign in on, once an administrator has chosen one. */
  boundTo?: string;
}

/** The keys of the people that tests and the tour sign in as. */
export const administrator = 1001;
export const officer = 1002;
export const employee = 1003;

export const people: Person[] = [
  {
    empSK: 1001,
    userId: 'V-001',
    userName: 'Daw Khin Thiri',
    phone: '+959700000001',
    email: 'thiri@demo.example',
    position: 'HR Manager',
    department: 'Human Resources',
    officer: 1001,
    ro: true,
    admin: true,
    t2: 'khinthiri.svg',
    needsCode: false,
  },
  {
    empSK: 1002,
    userId: 'V-002',
    userName: 'U Zaw Min',
    phone: '+959700000002',
    email: 'zawmin@demo.example',
    position: 'Sales Manager',
    department: 'Sales',
    officer: 1001,
    ro: true,
    admin: false,
    t2: 'zawmin.svg',
    needsCode: false,
  },
  {
    empSK: 1003,
    userId: 'V-003',
    userName: 'Ma Aye Chan',
    phone: '+959700000003',
    email: 'ayechan@demo.example',
    position: 'Sales Executive',
    department: 'Sales',
    officer: 1002,
    ro: false,
    admin: false,
    t2: 'ayechan.svg',
    needsCode: false,
  },
  {
    empSK: 1004,
    userId: 'V-004',
    userName: 'Ko Htet Naing',
    phone: '+959700000004',
    email: 'htetnaing@demo.example',
    position: 'Sales Executive',
    department: 'Sales',
    officer: 1002,
    ro: false,
    admin: false,
    t2: 'htetnaing.svg',
    needsCode: true,
  },
  {
    empSK: 1005,
    userId: 'V-005',
    userName: 'Ma Su Mon',
    phone: '+959700000005',
    email: 'sumon@demo.example',
    position: 'Accountant',
    department: 'Finance',
    officer: 1001,
    ro: false,
    admin: false,
    t2: 'sumon.svg',
    needsCode: false,
  },
];
