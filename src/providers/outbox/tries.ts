/** How often something was tried without a clear answer, and since when. */
export interface Tries {
  count: number;
  since: number;
  /** When it was counted last. Older versions have not kept that. */
  last?: number;
}

/** After so many tries, and a day, nothing more is expected. */
const many = 12;
const hour = 60 * 60 * 1000;
const day = 24 * hour;
/** How long the second try of a file is followed by none. Each later one doubles that: it may cost its user megabytes. */
const pause = 30_000;

export function oneMore(tries?: Tries): Tries {
  const last = Date.now();
  return { count: (tries?.count ?? 0) + 1, since: tries?.since ?? last, last };
}

/** As `oneMore`, for what is tried all the time: all that a server answers while it is down for minutes counts once. */
export function oneMoreHour(tries?: Tries): Tries {
  return tries && ageOf(tries.last ?? tries.since) < hour ? tries : oneMore(tries);
}

export function isHopeless({ count, since }: Tries): boolean {
  return count >= many && ageOf(since) >= day;
}

/** Whether it is time to try a file again. */
export function isFileDue({ count, since, last = since }: Tries = { count: 0, since: 0 }): boolean {
  return count < 2 || ageOf(last) >= pause * 2 ** (count - 2);
}

/** The last try of a file comes more than eight hours after the first. */
export function isFileHopeless({ count }: Tries): boolean {
  return count >= many;
}

/** How long ago a moment is. The phone's clock may have been put back. */
function ageOf(moment: number): number {
  return Math.abs(Date.now() - moment);
}
