import { lightFormat } from 'date-fns';

/*
 * How days and times of day are written: records carry days as "yyyyMMdd", forms hold them as "yyyy-MM-dd" and lists
 * show them as "dd/MM/yyyy"; times travel as "HH:mm" and show as "h:mm AM". A text that is no day stays as it is. The
 * first screen needs this file, so it does without the part of date-fns that knows words.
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

/** The day of a moment, as records carry it. */
export function recordDayOf(moment: Date): string {
  return lightFormat(moment, 'yyyyMMdd');
}

/** The day of a moment, as forms hold it. */
export function formDayOf(moment: Date): string {
  return formDay(recordDayOf(moment));
}

/** Today by the phone's clock, as records carry it. */
export function recordToday(): string {
  return recordDayOf(new Date());
}

/** The day after a day of a record. */
export function dayAfter(yyyyMMdd: string): string {
  return recordDayOf(new Date(`${formDay(yyyyMMdd)}T24:00`));
}

/** The last day of a span once its first one was chosen: it moves along when that passes it. */
export function endFrom(start: string, end: string): string {
  return end && end < start ? start : end;
}

/** Today by the phone's clock, as forms hold it. */
export function formToday(): string {
  return formDayOf(new Date());
}

/** The time of a moment, as it travels: "21:05". */
export function clockTimeOf(moment: Date): string {
  return lightFormat(moment, 'HH:mm');
}

/** The time of a moment, as it shows: "9:05 PM". */
export function shownTimeOf(moment: Date): string {
  return lightFormat(moment, 'h:mm a');
}

/** The time of a moment, as the check-ins of a chat group have it: "09:05 PM". */
export function paddedTimeOf(moment: Date): string {
  return lightFormat(moment, 'hh:mm a');
}

/** A day and a time of it, as forms hold them. */
export type Moment = readonly [day: string, time: string];

/** The phone's day and time, as forms hold them. */
export function formNow(): Moment {
  const now = new Date();
  return [formDayOf(now), clockTimeOf(now)];
}

/** The seconds since midnight of a time on either clock: "9:05 AM", "21:05" or "21:05:30". */
export function secondsOf(time: string): number | undefined {
  const [, hour, minute, second = 0, half] = /^(\d\d?):(\d\d?)(?::(\d\d))?\s*([ap]m)?/i.exec(time.trim()) ?? [];
  if (!hour) return undefined;
  const hours = half ? (Number(hour) % 12) + (half.toUpperCase() === 'PM' ? 12 : 0) : Number(hour);
  return (hours * 60 + Number(minute)) * 60 + Number(second);
}

/** The "HH:mm" that lies so many minutes after midnight. */
export function timeAt(minute: number): string {
  return [Math.floor(minute / 60), minute % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

/** The "HH:mm" of a time on either clock; empty for a text that is none. */
export function clockTime(time: string): string {
  const seconds = secondsOf(time);
  return seconds === undefined ? '' : timeAt(Math.floor(seconds / 60));
}

/** The 12-hour text of a time; minutes beyond 59 carry into the hour. */
export function changeTimeFormat(hours: number, minutes: number): string {
  const total = 60 * hours + minutes;
  const hour = Math.floor(total / 60);
  return `${hour > 12 ? hour - 12 : hour || 12}:${String(total % 60).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** The minutes since midnight of a time on either clock, which may lack its colon: "8:05 AM", "08:05" or "080500". */
export function minutesOf(time: string): number {
  // What travels as a number has lost its first zero.
  const digits = time.length % 2 ? `0${time}` : time;
  const seconds = secondsOf(time) ?? secondsOf(`${digits.slice(0, 2)}:${digits.slice(2, 4)}`) ?? 0;
  return Math.floor(seconds / 60);
}

/** The 12-hour text of a time as `minutesOf` reads it. */
export function timeFormat(text: string): string {
  return changeTimeFormat(0, minutesOf(text));
}

/**
 * The "HH:mm" text of a 12-hour text; one that doesn't say "AM" is read as past noon. No control offers this at present.
 */
export function changeTimeFormat24to12hr(text: string): string {
  const [time, marker] = text.split(' ');
  const [hour, minute] = time.split(':');
  const hours = (Number(hour) % 12) + (marker === 'AM' ? 0 : 12);
  return `${String(hours).padStart(2, '0')}:${minute}`;
}

const shortMonths = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "Mar" for the month "3" or "03"; a text that is no month stays as it is. */
export function shortMonth(month: string): string {
  return shortMonths[Number(month) - 1] ?? month;
}

const words = {
  eng: {
    weekdays: ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'],
    months: [
      ...['January', 'February', 'March', 'April', 'May', 'June'],
      ...['July', 'August', 'September', 'October', 'November', 'December'],
    ],
  },
  myanmar: {
    weekdays: ['တနင်္ဂနွေ', 'တနင်္လာ', 'အင်္ဂါ', 'ဗုဒ္ဓဟူး', 'ကြာသပတေး', 'သောကြာ', 'စနေ'],
    months: [
      ...['ဇန်နဝါရီ', 'ဖေဖော်ဝါရီ', 'မတ်', 'ဧပြီ', 'မေ', 'ဇွန်'],
      ...['ဇူလိုင်', 'ဩဂုတ်', 'စက်တင်ဘာ', 'အောက်တိုဘာ', 'နိုဝင်ဘာ', 'ဒီဇင်ဘာ'],
    ],
  },
};

/** A day of a record in words. Many phones do not know the Myanmar ones. */
export function dayInWords(yyyyMMdd: string, language: keyof typeof words): string {
  const day = new Date(`${formDay(yyyyMMdd)}T00:00`);
  const [weekday, month] = [words[language].weekdays[day.getDay()], words[language].months[day.getMonth()]];
  return language === 'myanmar'
    ? `${weekday}နေ့၊ ${month}လ ${day.getDate()} ရက်`
    : `${weekday} ${day.getDate()} ${month}`;
}
