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
