import { format, parseISO } from 'date-fns';

/*
 * How days and times of day are written: records carry days as "yyyyMMdd", forms hold them as "yyyy-MM-dd" and lists
 * show them as "dd/MM/yyyy"; times travel as "HH:mm" and show as "h:mm AM". A text that is no day stays as it is.
 */

/** A day of a record, as lists show it. */
export function shownDay(yyyyMMdd: string): string {
  return yyyyMMdd.replace(/^(\d{4})(\d\d)(\d\d)$/, '$3/$2/$1');
}

/** A day of a record, as forms hold it. */
export function formDay(yyyyMMdd: string): string {
  return yyyyMMdd.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3');
}

/** A day of a form, as records carry it. */
export function recordDay(day: string): string {
  return day.replaceAll('-', '');
}

/** The 12-hour text of a time; minutes beyond 59 carry into the hour. */
export function changeTimeFormat(hours: number, minutes: number): string {
  const total = 60 * hours + minutes;
  const hour = Math.floor(total / 60);
  return `${hour > 12 ? hour - 12 : hour || 12}:${String(total % 60).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** The 12-hour text of a time written as "HH:mm" or "HHmm". */
export function timeFormat(text: string): string {
  const digits = text.replace(':', '');
  return changeTimeFormat(Number(digits.slice(0, 2)), Number(digits.slice(2, 4)));
}

/** The "HH:mm" text of a 12-hour text; one that doesn't say "AM" is read as past noon. */
export function changeTimeFormat24to12hr(text: string): string {
  const [time, marker] = text.split(' ');
  const [hour, minute] = time.split(':');
  const hours = (Number(hour) % 12) + (marker === 'AM' ? 0 : 12);
  return `${String(hours).padStart(2, '0')}:${minute}`;
}

const weekdays = ['တနင်္ဂနွေ', 'တနင်္လာ', 'အင်္ဂါ', 'ဗုဒ္ဓဟူး', 'ကြာသပတေး', 'သောကြာ', 'စနေ'];
const months = [
  ...['ဇန်နဝါရီ', 'ဖေဖော်ဝါရီ', 'မတ်', 'ဧပြီ', 'မေ', 'ဇွန်'],
  ...['ဇူလိုင်', 'ဩဂုတ်', 'စက်တင်ဘာ', 'အောက်တိုဘာ', 'နိုဝင်ဘာ', 'ဒီဇင်ဘာ'],
];

/** A day of a record in words. Many phones do not know the Myanmar ones. */
export function dayInWords(yyyyMMdd: string, language: 'eng' | 'myanmar'): string {
  const day = parseISO(yyyyMMdd);
  return language === 'eng'
    ? format(day, 'EEEE d MMMM')
    : `${weekdays[day.getDay()]}နေ့၊ ${months[day.getMonth()]}လ ${day.getDate()} ရက်`;
}
