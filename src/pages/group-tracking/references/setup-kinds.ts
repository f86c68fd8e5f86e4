import { computed, inject } from '@angular/core';
import { type ListReader, rowsIn } from '@/providers/lists/server-list';
import { Language, type TextPair } from '@/providers/texts/language';
import {
  type JobReference,
  jobReference,
  type ReferenceSchedule,
  referenceSchedule,
} from '@/records/chat/group-tracking';
import { number } from '@/records/reader';
import { periodFields, periodOf } from './schedule/period';

/** An operation, with its number in the network-failure toast. */
type Request = readonly [operation: string, callSite: number];

/** What differs between the things that an administrator sets up here. */
export interface SetupKind<R = { syskey: number }> {
  title: TextPair;
  /** Tells the list that one was saved or deleted. */
  changed: 'getjoblist' | 'getschedulelist';
  search: { operation: string; reply: ListReader<R, { totalCount: number }>; callSite: number };
  save: Request;
  /** What the form sends of a row that it leaves as it is. */
  fieldsOf(row: R): Record<string, unknown>;
  /** Those of them that only make sense together. */
  together?: string[][];
  delete: Request;
  deleteQuestion: string;
  /** The number in the toast when the registered places cannot be read after a save. */
  refillSite: number;
}

export const referenceKind: SetupKind<JobReference> = {
  title: ['Reference', 'ညွန်းဆိုချက်'],
  changed: 'getjoblist',
  search: {
    operation: 'serviceJob/searchJob',
    reply: rowsIn('jobArl', jobReference, { totalCount: number }),
    callSite: 87,
  },
  save: ['serviceJob/saveJob', 79],
  fieldsOf: ({ t1, t2, t3 }) => ({ t1, t2, t3 }),
  delete: ['serviceJob/deleteJob', 80],
  deleteQuestion: 'Delete job?',
  refillSite: 81,
};

export const scheduleKind: SetupKind<ReferenceSchedule> = {
  title: ['Schedule', 'အချိန်ဇယား'],
  changed: 'getschedulelist',
  search: {
    operation: 'serviceSchedule/searchSchedule',
    reply: rowsIn('dataArl', referenceSchedule, { totalCount: number }),
    callSite: 348,
  },
  save: ['serviceSchedule/saveSchedule', 346],
  fieldsOf: ({ t1, n1, t6, n3, ...row }) => ({ t1, n1, ...periodFields(periodOf(row)), t6: t6 || undefined, n3 }),
  // The reference, the period and the place.
  together: [
    ['t1', 'n1'],
    ['t2', 't3', 't4', 't5'],
    ['t6', 'n3'],
  ],
  delete: ['serviceSchedule/deleteSchedule', 344],
  deleteQuestion: 'Delete? schedule',
  refillSite: 347,
};

/** The title of a kind's screens, in the language and the font mode of the moment. */
export function titleOf(kind: () => SetupKind) {
  const language = inject(Language);
  return computed(() => language.changelanguageText(language.font(), language.text(kind().title)));
}
