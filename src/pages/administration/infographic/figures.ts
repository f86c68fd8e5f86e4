import { format, isValid, parse } from 'date-fns';
import type { Figure } from '@/components/charts/figure';
import { shortMonth } from '@/providers/texts/time-texts';
import { type ChartRow, chartRow, type PipelineGroup, pipelineGroup } from '@/records/administration/dashboard';
import { asItCame, list, type Reader, reader, record } from '@/records/reader';

/** A reply as its chart shows it, with the rows that it was made of; nothing when it has none. */
export type Shaped = { figure: Omit<Figure, 'title'>; rows: object[] } | undefined;

const pink = 'rgba(255, 99, 132, 1)';
const blue = 'rgba(54, 162, 235, 1)';
const yellow = 'rgba(255, 206, 86, 1)';
const teal = 'rgba(75, 192, 192, 1)';
const purple = 'rgba(153, 102, 255, 1)';
const orange = 'rgba(255, 159, 64, 1)';
const lime = 'rgba(218, 247, 166, 1)';
const rose = 'rgba(224,130,131, 1)';

const columnColours = [pink, blue, yellow, teal, purple, orange, lime, rose];
const pieColours = [blue, rose, pink, yellow, teal, purple, orange, lime];
const stageColours = [yellow, teal, purple, orange, lime, blue, rose, pink];

/** What a row is called, its value, and who has reached that. */
type RowMapping = (row: ChartRow) => { name: string; value: string; person?: string[] };

export const counts: RowMapping = ({ t2, n1 }) => ({ name: t2, value: n1 });
export const amounts: RowMapping = ({ t2, t3 }) => ({ name: t2, value: t3 });
export const hours: RowMapping = ({ t2, t3, t4 }) => ({ name: `${t2}(${t4})`, value: t3 });
export const maxima: RowMapping = (row) => ({ ...amounts(row), person: row.empNameArl.filter(Boolean) });

interface ColumnLook extends Pick<Figure, 'caption' | 'inHours' | 'max' | 'unlabelled'> {
  /** True when the rows say which days they cover. */
  dated?: boolean;
}

/** A column for each row. */
export function columns(mapping: RowMapping, { dated, ...look }: ColumnLook): Reader<Shaped> {
  return ofRows((rows) => ({
    kind: 'columns',
    ...look,
    subtitle: dated ? period(rows) : undefined,
    series: rows.map(mapping).map(({ name, value, person }, place) => ({
      name,
      color: columnColours[place],
      data: [decimal(value)],
      person,
    })),
  }));
}

/** A slice for each row, under the total of them all. */
function slices(nameField: 't2' | 't3', colours: string[], caption: string): Reader<Shaped> {
  return ofRows((rows) => ({
    kind: 'pie',
    caption,
    subtitle: `Total : ${sum(rows.map(({ n1 }) => n1))}`,
    series: rows.map((row, place) => ({ name: row[nameField], color: colours[place], data: [decimal(row.n1)] })),
  }));
}

export const headCounts = slices('t3', pieColours, 'Staff Count');

/** Customers by their kind, and staff by cost center. No server has an operation for either yet. */
export const customerCounts = slices('t2', stageColours, 'Count');
export const costCenterCounts = columns(counts, { caption: 'Staff Count', max: 350 });

/** A line through the months. */
export const yearlySalary = ofRows((rows) => ({
  kind: 'line',
  caption: 'Salary',
  categories: rows.map(({ t2 }) => shortMonth(t2)),
  series: [{ name: 'Salary', color: blue, data: rows.map(({ t3 }) => decimal(t3)) }],
}));

/** For each group a column of every stage that it has. The groups come as a bare list. */
export const pipeline = shaping(list(pipelineGroup), (groups) => {
  const rows = groups.flatMap(({ datalist }) => datalist);
  if (rows.length === 0) return undefined;
  const series = [...new Set(rows.map(({ t2 }) => t2))].map((name, place) => ({
    name,
    color: stageColours[place],
    data: groups.map((group) => amountOf(name, group)),
  }));
  const categories = groups.map(({ t1 }) => t1);
  return { rows, figure: { kind: 'groups', caption: 'Amount', subtitle: period(rows), categories, series } };
});

function amountOf(stage: string, { datalist }: PipelineGroup): number | null {
  const amounts = datalist.filter(({ t2 }) => t2 === stage).map(({ t1 }) => t1);
  return amounts.length > 0 ? sum(amounts) : null;
}

function ofRows(figureOf: (rows: ChartRow[]) => Omit<Figure, 'title'>): Reader<Shaped> {
  return shaping(record({ datalist: list(chartRow) }), ({ datalist }) =>
    datalist.length > 0 ? { figure: figureOf(datalist), rows: datalist.map(asItCame) } : undefined,
  );
}

function shaping<R>(reply: Reader<R>, shape: (reply: R) => Shaped): Reader<Shaped> {
  return reader((value) => shape(reply(value)), reply.fits, reply.bringsList);
}

/** The number that a text begins with, whose digits may stand in groups; 0 when it begins with none. */
function decimal(text: string): number {
  const value = parseFloat(text.replaceAll(',', ''));
  return Number.isFinite(value) ? value : 0;
}

function sum(texts: string[]): number {
  return texts.reduce((total, text) => total + decimal(text), 0);
}

/** The days that the last row covers; none when it does not tell both. */
function period(rows: ChartRow[]): string | undefined {
  const { t5, t6 } = rows.at(-1)!;
  const days = [t5, t6].map((day) => parse(day, 'yyyyMMdd', new Date()));
  return days.every(isValid) ? days.map((day) => format(day, 'dd MMM  yyyy')).join(' - ') : undefined;
}
