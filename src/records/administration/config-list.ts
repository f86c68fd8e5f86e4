import { asItCame, list, number, optional, reader, record, text } from '../reader.ts';

/** An entry of the tenant's configuration list. Five stand at fixed places; those of the charts go by their names. */
export const configListEntry = record({
  syskey: number,
  title: text,
  /** The entry's name. */
  t1: text,
  t2: text,
  t3: text,
  /** 1 marks the chosen option. A break mode without `n1` is on. */
  n1: optional(number),
  n2: number,
  n3: number,
  n4: number,
  n5: number,
});
export type ConfigListEntry = ReturnType<typeof configListEntry>;

/** The whole list. A missing entry keeps its place, since the others go by theirs. */
export const configEntries = reader(
  (value) => (Array.isArray(value) ? value.map(configListEntry) : list(configListEntry)(value)),
  list(configListEntry).fits,
);

/** The entries that offer a choice: their place in the list, and the options that `n1`, `n2` and `n3` stand for. */
const choices = {
  payslip: { place: 0, options: ['phno', 'pass', 'mail'] },
  checkin: { place: 1, options: ['global', 'general'] },
  daterange: { place: 2, options: ['leave', 'pay', 'tran'] },
  breakmode: { place: 3, options: [true, false] },
  QR: { place: 4, options: ['autoqr', 'generated'] },
} as const;

/** The entries that switch charts of the dashboard, by their names. */
const chartSwitches = {
  branchChart: 'Chart By Branch',
  costCenterChart: 'Chart By Cost Center',
  otDepartmentChart: 'Chart By OT Department',
  leaveDepartmentChart: 'Chart By Leave Department',
  crmChart: 'customer/sales/project',
} as const;

type ChoiceSection = keyof typeof choices;
export type ChartSection = keyof typeof chartSwitches;

/** What can be set, with the values that it takes. */
export type Config = { [S in ChoiceSection]: (typeof choices)[S]['options'][number] } & Record<ChartSection, boolean>;
export type ConfigSection = keyof Config;

/** What a list says of a section; nothing when it lacks the entry. */
export function configValue<S extends ConfigSection>(
  list: readonly ConfigListEntry[],
  section: S,
): Config[S] | undefined;
export function configValue(list: readonly ConfigListEntry[], section: ConfigSection) {
  const entry = entryOf(list, section);
  if (!entry) return undefined;
  if (isChart(section)) return entry.n1 === 1;
  if (section === 'breakmode') return entry.n1 !== 0;
  const { options } = choices[section];
  return options[[entry.n1, entry.n2].indexOf(1)] ?? options.at(-1);
}

/** The fields that set a section to a value; nothing when the list lacks the entry. */
export function configChange<S extends ConfigSection>(
  list: readonly ConfigListEntry[],
  section: S,
  value: Config[S],
): object | undefined {
  const entry = entryOf(list, section);
  if (!entry) return undefined;
  const { syskey, title, t1, t2, t3 } = asItCame(entry) as ConfigListEntry;
  const unset = { syskey, title, t1, n1: 0, n2: 0, n3: 0, n4: 0, n5: 0 };
  if (isChart(section)) return { ...unset, t2: '', t3: '', n1: Number(value) };
  const options: readonly unknown[] = choices[section as ChoiceSection].options;
  return { ...unset, t2, ...(options.length > 2 && { t3 }), [`n${options.indexOf(value) + 1}`]: 1 };
}

function entryOf(entries: readonly ConfigListEntry[], section: ConfigSection): ConfigListEntry | undefined {
  const entry = isChart(section)
    ? entries.findLast(({ t1 }) => t1 === chartSwitches[section])
    : entries[choices[section].place];
  // A null among them only keeps its place.
  const isThere = entry && (entry.syskey || entry.n1 !== undefined || entry.n2 || entry.n3);
  return isThere ? entry : undefined;
}

function isChart(section: ConfigSection): section is ChartSection {
  return section in chartSwitches;
}
