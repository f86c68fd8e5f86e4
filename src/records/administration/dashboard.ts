import type { MenuItem } from '../home/menu.ts';
import { flag, inAnyState, key, list, record, text } from '../reader.ts';

/** A chart of the dashboard's menu, known by its English title. */
export interface DashboardChartEntry extends MenuItem {
  /** False when the user has switched it off. */
  toggle: boolean;
}

/** An organisation, a sub-division or a branch, named by `t2`. */
const unitEntry = record({ syskey: key, t2: text });
export type UnitEntry = ReturnType<typeof unitEntry>;

/** There may be none: its server says so by a false `state`. */
export const unitList = inAnyState(record({ datalist: list(unitEntry) }));

/** How the tenant is divided: with a true `state` into organisations, otherwise into branches. */
export const organisationCheck = inAnyState(
  record({
    state: flag,
    /** Whether the user may choose among all organisations. */
    allorgAdmin: flag,
    orglist: unitList,
  }),
);

/** A row of a chart. Which fields name it and which hold its value differs from chart to chart. */
export const chartRow = record({
  t1: text,
  t2: text,
  t3: text,
  t4: text,
  /** The first and the last day that it covers, "yyyyMMdd". */
  t5: text,
  t6: text,
  n1: text,
  /** The employees who have reached a maximum. */
  empNameArl: list(text),
});
export type ChartRow = ReturnType<typeof chartRow>;

/** A group of the sales pipeline, named by `t1`, with a row for each stage. */
export const pipelineGroup = record({ t1: text, datalist: list(chartRow) });
export type PipelineGroup = ReturnType<typeof pipelineGroup>;

/** Where the last rows of some charts are stored. */
export type ChartCopyKey = `chartData${
  | `${'Department' | 'EmployeeCount' | 'Leave' | 'MF' | 'OTHour' | 'OTHourByBranch'}List`
  | 'OTHourCostCenter'
  | `MaxOTHourBy${'Branch' | 'CostCenter' | 'Department'}`}`;
