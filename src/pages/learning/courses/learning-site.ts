import { inject, Service } from '@angular/core';
import { Global } from '@/providers/global';
import { OutsideServer } from '@/providers/servers/outside-server';
import { type Reader, reader } from '@/records/reader';

/** The learning site's public course interface. Its operations are a course's key, or nothing for the catalogue. */
@Service()
export class LearningSite extends OutsideServer {
  protected readonly base = `${inject(Global).elearningAddress}api/courses/v1/courses/`;
}

/** The tenant's learning service may answer null where there is nothing. */
export function orNothing<T>(read: Reader<T>): Reader<T> {
  return reader(read, (reply) => reply === null || read.fits(reply), read.bringsList);
}

export const noCourseData = { none: ['No data found!', 'အချက်အလက်မရှိပါ။'] } as const;
