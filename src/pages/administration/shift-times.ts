/** "HH:mm" of hours and minutes. */
export function clockText(hours: number, minutes: number): string {
  return [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':');
}

/** The "HH:mm" text of a stored time, which counts 24 hours unless it says AM or PM. Empty for what is no time. */
export function convertTime(time: string): string {
  const [, hour, minute, half] = /^\s*(\d\d?):(\d\d?)(?::\d\d)?\s*([AP]M)?/.exec(time.toUpperCase()) ?? [];
  if (!hour) return '';
  return clockText(half ? (Number(hour) % 12) + (half === 'PM' ? 12 : 0) : Number(hour), Number(minute));
}

export interface WorkingTime {
  hours: number;
  minutes: number;
  text: string;
}

/** What a break leaves of a shift; none when the shift would pass midnight or is shorter than its break. */
export function workingTime(start: string, end: string, pause: string): WorkingTime | undefined {
  const span = countedMinutes(end) - countedMinutes(start);
  if (span === 0) return { hours: 0, minutes: 0, text: '00 hours 00 mins' };
  const net = span - countedMinutes(pause);
  const [hours, minutes] = [Math.floor(net / 60), net % 60];
  return net >= 0 ? { hours, minutes, text: `${hours} hours ${minutes} mins` } : undefined;
}

/** Minutes count in whole tens only. */
function countedMinutes(time: string): number {
  const [hours, minutes] = time.split(':').map(Number);
  return 60 * hours + minutes - (minutes % 10);
}
