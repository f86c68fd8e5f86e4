// Every area, as a function from the world to its answers. No operation is answered by two of them.
export { account } from './account.ts';
export { chat } from './chat.ts';
export { checkin } from './checkin.ts';
export { configuration } from './configuration.ts';
export { dailyLog } from './daily-log.ts';
export { files } from './files.ts';
export { general } from './general.ts';
export { holidayList } from './holiday-list.ts';
export { home } from './home.ts';
export { leave } from './leave.ts';
export { locations } from './locations.ts';
export { overtime } from './overtime.ts';
export { requestCounts } from './request-counts.ts';
export { shell } from './shell.ts';
export { team } from './team.ts';
export { training } from './training.ts';
export { travel } from './travel.ts';
