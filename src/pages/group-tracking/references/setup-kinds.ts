import { computed, inject } from '@angular/core';
import { Language, type TextPair } from '@/providers/texts/language';

/** An operation, with its number in the network-failure toast. */
type Request = readonly [operation: string, callSite: number];

/** What differs between the things that an administrator sets up here. */
export interface SetupKind {
  title: TextPair;
  /** Tells the list that one was saved or deleted. */
  changed: 'getjoblist' | 'getschedulelist';
  save: Request;
  delete: Request;
  deleteQuestion: string;
  /** The number in the toast when the registered places cannot be read after a save. */
  refillSite: number;
}

export const referenceKind: SetupKind = {
  title: ['Reference', 'ညွန်းဆိုချက်'],
  changed: 'getjoblist',
  save: ['serviceJob/saveJob', 79],
  delete: ['serviceJob/deleteJob', 80],
  deleteQuestion: 'Delete job?',
  refillSite: 81,
};

export const scheduleKind: SetupKind = {
  title: ['Schedule', 'အချိန်ဇယား'],
  changed: 'getschedulelist',
  save: ['serviceSchedule/saveSchedule', 346],
  delete: ['serviceSchedule/deleteSchedule', 344],
  deleteQuestion: 'Delete? schedule',
  refillSite: 347,
};

/** The title of a kind's screens, in the language and the font mode of the moment. */
export function titleOf(kind: () => SetupKind) {
  const language = inject(Language);
  return computed(() => language.changelanguageText(language.font(), language.text(kind().title)));
}
