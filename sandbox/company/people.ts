import type { EmployeeListItem } from '../../src/records/account/employee.ts';
import { branches } from './organisations.ts';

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
  /** The keys of the organisation and of its branch. */
  organisation: number;
  branch: number;
  /** The days of the week without work; 0 is Sunday. */
  daysOff: number[];
  /** The `empSK` of the reporting officer. */
  officer: number;
  ro: boolean;
  admin: boolean;
  /** File name of the photo. */
  t2: string;
  /** Has registered the place where they live. */
  hasHome?: boolean;
  /** Has no account on the chat server yet. */
  isNewToChat?: boolean;
  /** Sees the phone's address book among their contacts. */
  hasPhoneBook?: boolean;
  /** Asked for a one-time code at sign-in. */
  needsCode: boolean;
  /** The id of the only device that they may sign in on, once an administrator has chosen one. */
  boundTo?: string;
}

/** The keys of the people that tests and the tour sign in as. */
export const administrator = 1001;
export const officer = 1002;
export const employee = 1003;

/** Has forgotten to time out yesterday. */
export const forgetful = 1005;

/** Is known by her e-mail address, not by a phone number. */
export const knownByEmail = 1045;

type Entry = [userName: string, position: string, department: string, branch: number, officer: number];

/** In the order of their keys, from 1001. */
const staff: Entry[] = [
  ['Daw Khin Thiri', 'HR Manager', 'Human Resources', 21, 1001],
  ['U Zaw Min', 'Sales Manager', 'Sales', 21, 1001],
  ['Ma Aye Chan', 'Sales Executive', 'Sales', 21, 1002],
  ['Ko Htet Naing', 'Sales Executive', 'Sales', 21, 1002],
  ['Ma Su Mon', 'Accountant', 'Finance', 21, 1001],
  ['Ko Kyaw Swar', 'Senior Sales Executive', 'Sales', 21, 1002],
  ['Ma Hnin Wai', 'Sales Executive', 'Sales', 21, 1002],
  ['Ko Nay Lin', 'Sales Representative', 'Sales', 21, 1002],
  ['မသီတာအောင်', 'Sales Representative', 'Sales', 21, 1002],
  ['Saw Eh Doh', 'Sales Representative', 'Sales', 22, 1002],
  ['Ma Phyu Phyu Win', 'Sales Coordinator', 'Sales', 21, 1002],
  ['Ma Ei Mon', 'HR Officer', 'Human Resources', 21, 1001],
  ['Ko Thura', 'Recruiter', 'Human Resources', 21, 1001],
  ['Daw Mya Sandar', 'Finance Manager', 'Finance', 21, 1001],
  ['Ko Wai Yan', 'Accountant', 'Finance', 21, 1014],
  ['Nang Kham Noom', 'Cashier', 'Finance', 21, 1014],
  ['U Tun Tun Oo', 'IT Manager', 'IT', 21, 1001],
  ['Ko Pyae Sone', 'Software Engineer', 'IT', 21, 1017],
  ['Ma Yoon Nadi Kyaw Zin Thant', 'Business Systems Analyst', 'IT', 21, 1017],
  ['Ko Min Khant', 'Support Technician', 'IT', 21, 1017],
  ['U Myint Soe', 'Warehouse Manager', 'Logistics', 22, 1001],
  ['Ko Aung Ko', 'Storekeeper', 'Logistics', 22, 1021],
  ['ကိုစိုးမိုးနိုင်', 'Driver', 'Logistics', 22, 1021],
  ['Ko Ye Yint', 'Driver', 'Logistics', 22, 1021],
  ['Ma Khaing Zar', 'Stock Clerk', 'Logistics', 22, 1021],
  ['Ko Than Htike', 'Forklift Operator', 'Logistics', 22, 1021],
  ['Ma Nwe Nwe', 'Packer', 'Logistics', 22, 1021],
  ['U Hla Win', 'Security Guard', 'Logistics', 22, 1021],
  ['Daw Nilar Kyi', 'General Manager', 'Management', 23, 1001],
  ['U Sai Lao', 'Store Manager', 'Retail', 23, 1029],
  ['Ma Thinzar', 'Sales Assistant', 'Retail', 23, 1030],
  ['Ko Zin Ko', 'Sales Assistant', 'Retail', 23, 1030],
  ['မမေသူခိုင်', 'Cashier', 'Retail', 23, 1030],
  ['Ko Bo Bo', 'Merchandiser', 'Retail', 23, 1030],
  ['Ma Wut Yee', 'Customer Care Officer', 'Retail', 23, 1030],
  ['Ko Lin Htut', 'Driver', 'Logistics', 23, 1030],
  ['Ma Cho Mar', 'Accountant', 'Finance', 23, 1029],
  ['Ma Shwe Sin', 'HR Officer', 'Human Resources', 23, 1029],
  ['Daw Ohnmar', 'Store Manager', 'Retail', 24, 1029],
  ['Ko Kaung Myat', 'Sales Assistant', 'Retail', 24, 1039],
  ['Ma Moe Pwint', 'Sales Assistant', 'Retail', 24, 1039],
  ['Salai Thang', 'Merchandiser', 'Retail', 24, 1039],
  ['Ma Seng Ja', 'Cashier', 'Retail', 24, 1039],
  ['Ko Phone Myint', 'Storekeeper', 'Logistics', 24, 1039],
  ['Ma Yamin', 'Trainee', 'Retail', 24, 1039],
];

/** The people of the sandbox as they are at its start. */
export function people(): Person[] {
  return staff.map(([userName, position, department, branch, officer], index) => {
    const empSK = 1001 + index;
    const number = String(index + 1).padStart(3, '0');
    const short =
      userName
        .replace(/^(Daw Khin(?= Thiri)|Daw|Ko|Ma|U) /, '')
        .replace(/[^a-z]/gi, '')
        .toLowerCase() || `staff${number}`;
    return {
      empSK,
      userId: `V-${number}`,
      userName,
      phone: `+959700000${number}`,
      email: `${short}@demo.example`,
      position,
      department,
      organisation: branches.find(({ syskey }) => syskey === branch)!.organisation,
      branch,
      // The warehouse and the stores are open every day: their people take turns.
      daysOff: ['Logistics', 'Retail'].includes(department) ? [index % 7] : [6, 0],
      officer,
      ro: staff.some(([, , , , theirs]) => theirs === empSK),
      admin: empSK === administrator,
      t2: `${short}.svg`,
      needsCode: empSK === 1004,
      isNewToChat: empSK === 1045,
      hasPhoneBook: empSK === 1005,
    };
  });
}

/** Somebody as the lists to choose an employee from have them. */
export function listed({ userId, userName, empSK, position, department }: Person): EmployeeListItem {
  return { empID: userId, fullname: userName, empsyskey: empSK, position, department };
}
