import { computed } from '@angular/core';
import type { Choice } from '@/components/forms/choice-list';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { okrPeriod } from '@/records/performance/okr';

export const task = '3';
export const deal = '4';

export const types: Choice<string>[] = [
  { name: 'Objective', data: '1' },
  { name: 'Key Result', data: '2' },
  { name: 'KPI', data: '5' },
  { name: 'Task', data: task },
  { name: 'Deal', data: deal },
];

export const complete = 1;
export const inProgress = 3;

const statuses = (givenUp: string, done: string): Choice<number>[] => [
  { name: 'New', data: 2 },
  { name: 'WIP', data: inProgress },
  { name: givenUp, data: 4 },
  { name: done, data: complete },
  { name: 'Pending', data: 5 },
];
export const taskStatuses = statuses('Exclude', 'Complete');
export const dealStatuses = statuses('Lost', 'Won');

/** The statuses of a type of item; objectives, key results and KPIs have none. */
export function statusesOf(type: string): Choice<number>[] | undefined {
  return type === task ? taskStatuses : type === deal ? dealStatuses : undefined;
}

/** The name of a unit; empty for none. */
export function unitName(code: number): string {
  return ['', 'MMK', 'USD', 'SGD', 'EUR', 'Times', '%'][code] ?? '';
}

/** The choice of no period, objective or key result. */
export const none: Choice<number> = { name: '-', data: 0 };

/** The tenant's planning periods, read when `isWanted` says so and again whenever what it looks at changes. */
export function okrPeriods(isWanted: () => boolean) {
  const pager = { current: 1, prev: 1, last: 1, next: 2, start: 1, end: 10, size: 10, totalcount: 0 };
  const fields = { pager, search: [], searchVal: '', tableName: 'OKRPeriod', currentpage: 1 };
  const list = serverList(() =>
    isWanted()
      ? { operation: 'serviceOKR/getSetUplist', fields, reply: rowsIn('data', okrPeriod), callSite: 502 }
      : undefined,
  );
  const named = computed(() => list.rows().map(({ t1, syskey }) => ({ name: t1, data: syskey })));
  return { ...list, choices: computed(() => [none, ...named()]) };
}
