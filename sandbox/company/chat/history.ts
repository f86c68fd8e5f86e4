import { subMinutes } from 'date-fns';
import { type ChatMessage, messageKinds } from '../../../src/records/chat/chat.ts';
import { firstAidReference } from '../references.ts';
import type { World } from '../world.ts';
import type { Founding, MeetingPlace } from './conversations.ts';
import { sampleFiles } from './sample-files.ts';

type Line = Partial<ChatMessage> & { at: Date };

/** A conversation with what was said in it. Who is not named as `unreadBy` has read it all. */
interface Past extends Founding {
  lines: Line[];
  unreadBy?: number[];
}

const [thiri, zawMin, ayeChan, htetNaing, suMon] = [7001, 7002, 7003, 7004, 7005];
const everybody = [thiri, zawMin, ayeChan, htetNaing, suMon];
const [hour, day] = [60, 24 * 60];

const trainingRoom = meetingPlace(5003, 'Sales Training Room', 16.8256, 96.1291);
const showroom = meetingPlace(5004, 'Downtown Showroom', 16.7795, 96.1589);

const smallTalk = [
  'Good morning! Who visits Hledan today?',
  'ကျွန်တော် သွားပါမယ်။',
  'The customer asks for twenty more boxes.',
  'ဟုတ်ကဲ့၊ ဂိုဒေါင်ကို ပြောထားပါမယ်။',
  'Please send your reports before five.',
  'Done.',
  'Traffic is heavy on Pyay Road, I will be a little late.',
];

const smallGroups: [name: string, members: number[], last: string][] = [
  ['Lunch', [ayeChan, htetNaing, suMon], 'Mohinga at twelve?'],
  ['Month-end Closing', [suMon, thiri, zawMin, ayeChan], 'Receipts by Friday, please.'],
  ['သင်္ကြန်ပွဲ ကော်မတီ', everybody, 'မဏ္ဍပ် နေရာ ရပါပြီ။'],
  ['Key Accounts', [zawMin, ayeChan], 'The contract is signed.'],
  ['Warehouse Orders', [htetNaing, ayeChan, zawMin], 'The truck leaves at two.'],
  ['Ferry, Route 3', [thiri, ayeChan, suMon], 'Ten minutes earlier tomorrow.'],
  ['Mandalay Trip', [ayeChan, zawMin, htetNaing], 'The hotel is booked.'],
  ['Badminton', [htetNaing, ayeChan, suMon, thiri], 'Court 2, at six.'],
  ['New Price List', [zawMin, ayeChan, suMon], 'It holds from the first of the month.'],
  ['Donation Day', [...everybody, 7006, 7007, 7008], 'Thank you all!'],
  ['My Notes', [ayeChan], 'Call the printer about the leaflets.'],
];

/** What was said before the sandbox began. Ma Aye Chan and Ma Su Mon have never written to each other. */
export function history(world: World): Past[] {
  for (const [path, file] of sampleFiles()) world.files.set(`chat/${path}`, file);
  const line = (minutesAgo: number, t5: number, t2: string, more: Partial<ChatMessage> = {}): Line => ({
    at: subMinutes(world.now(), minutesAgo),
    t5,
    t2,
    ...more,
  });
  const attendance = (minutesAgo: number, member: number, t20: number, t16: string, t2 = '') =>
    line(minutesAgo, member, t2, { t4: `+95970000000${member - 7000}`, t16, t20 });
  const reactions = (...chosen: [usersyskey: number, emojistatus: number][]) => ({
    emojiData: { data: chosen.map(([usersyskey, emojistatus]) => ({ usersyskey, emojistatus })) },
  });
  const { checkIn, timeIn, timeOut } = messageKinds;
  const sales = [zawMin, ayeChan, htetNaing];

  return [
    {
      key: 501,
      name: 'First Aid Training',
      members: [suMon, ayeChan, htetNaing],
      admin: suMon,
      instructors: [htetNaing],
      isClass: true,
      place: { ...trainingRoom },
      reference: firstAidReference,
      lines: [
        line(2 * day, htetNaing, 'We begin at nine. Please check in when you are here.'),
        attendance(day + 9 * hour, suMon, timeIn, 'Head Office, Yangon&16.8253,96.1289'),
        attendance(day + 8 * hour, ayeChan, checkIn, 'Sales Training Room&16.8256,96.1291', 'First Aid Training'),
        attendance(day + 7 * hour, htetNaing, checkIn, 'Unknown Location&0,0', 'First Aid Training'),
        attendance(day, suMon, timeOut, 'Head Office, Yangon&16.8253,96.1289'),
      ],
    },
    {
      key: 502,
      name: 'Sales Meeting',
      members: [zawMin, htetNaing],
      admin: zawMin,
      instructors: [zawMin],
      isClass: true,
      place: { ...showroom },
      lines: [attendance(3 * day, htetNaing, checkIn, 'Downtown Showroom&16.7795,96.1589', 'Sales Meeting')],
    },
    {
      key: 503,
      name: 'English Class',
      members: [ayeChan, thiri, suMon, htetNaing],
      admin: ayeChan,
      instructors: [thiri],
      isClass: true,
      isInactive: true,
      place: { ...trainingRoom },
      lines: [line(20 * day, thiri, 'We take a break until the next term.')],
    },
    {
      key: 504,
      name: 'Sales Team',
      members: sales,
      admin: zawMin,
      lines: [
        ...Array.from({ length: 63 }, (_, index) =>
          line((66 - index) * 3 * hour, sales[index % sales.length], smallTalk[index % smallTalk.length]),
        ),
        line(5 * hour, zawMin, 'price-list.csv'),
        line(4 * hour, htetNaing, 'The new shelf at Hledan', {
          t3: 'shelf.svg',
          ...reactions([zawMin, 6], [ayeChan, 2]),
        }),
        line(3 * hour, htetNaing, '', { t14: 'delivery.webm' }),
        line(2 * hour, zawMin, '', { t13: 'greeting.m4a', t21: 4 }),
        line(hour, ayeChan, 'The catalogue is online:\nhttps://shop.example.org/catalogue', reactions([zawMin, 6])),
      ],
    },
    {
      key: 505,
      members: [zawMin, ayeChan],
      lines: [
        line(day + hour, zawMin, 'Can you take over the visit to Sule tomorrow?'),
        line(day, ayeChan, 'ဟုတ်ကဲ့ ရပါတယ်။ မနက် ဆယ်နာရီ သွားပါမယ်။', reactions([zawMin, 6])),
      ],
    },
    {
      key: 506,
      members: [htetNaing, ayeChan],
      lines: [line(50, ayeChan, 'Where do we meet tomorrow?'), line(20, htetNaing, 'See you at the gate at nine.')],
      unreadBy: [ayeChan],
    },
    { key: 507, members: [thiri, ayeChan], lines: [line(6 * day, thiri, 'Your new staff card is ready.')] },
    {
      key: 508,
      members: [thiri, zawMin],
      lines: [line(90, thiri, 'The appraisals of your team are due next week.')],
      unreadBy: [zawMin],
    },
    ...smallGroups.map(([name, members, last], index) => ({
      key: 511 + index,
      name,
      members: [...members],
      admin: members[0],
      lines: [line((index + 2) * day + index * hour, members.at(-1)!, last)],
    })),
  ];
}

function meetingPlace(key: number, name: string, latitude: number, longitude: number): MeetingPlace {
  return { key, name, latitude, longitude, allowance: 0.002 };
}
