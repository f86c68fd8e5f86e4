import { format, subHours } from 'date-fns';
import { noticeKinds, type Notification } from '../../src/records/home/notification.ts';
import { store, type World } from './world.ts';

const { approval, attendance, chat } = noticeKinds;
const texts: [notitype: Notification['notitype'], t3: string][] = [
  [approval, 'Ma Aye Chan requests 2 days of annual leave.'],
  [chat, 'Ko Htet Naing: See you at the gate at nine.'],
  [attendance, 'You have not timed out yesterday.'],
  [approval, 'ခွင့်တောင်းခံမှုကို အတည်ပြုပြီးပါပြီ။'],
];

const told = store(() => new Map<number, Notification[]>());

/** What a person has been told, latest first. */
export function notificationsOf(world: World, empSK?: number): Notification[] {
  if (!empSK) return [];
  if (!told(world).has(empSK)) told(world).set(empSK, notifications());
  return told(world).get(empSK)!;
}

/** What a person is told at first: a new one every few hours, the latest four of them unread. */
export function notifications(count = 34): Notification[] {
  const now = new Date();
  return Array.from({ length: count }, (_, index) => {
    const [notitype, t3] = texts[index % texts.length];
    const time = subHours(now, 5 * index);
    return {
      n1: count - index,
      n2: index < 4 ? 0 : 1,
      t3,
      t4: format(time, 'HH:mm'),
      t5: format(time, 'yyyyMMdd'),
      notitype,
    };
  });
}
