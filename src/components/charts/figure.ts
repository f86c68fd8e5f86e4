import { thousandSeparator } from '@/providers/texts/number-texts';

/** A column, a slice or a line; in a chart with categories, one value for each of them. */
export interface ChartSeries {
  name: string;
  /** Without one it takes a spare colour. */
  color?: string;
  /** A category that the series has nothing for holds null. */
  data: (number | null)[];
  /** Who has reached the value: the tooltip names them in place of the series. */
  person?: string[];
}

/** What a chart shows. */
export interface Figure {
  /** Columns and the slices of a pie are one for each series; groups and lines run along the categories. */
  kind: 'columns' | 'groups' | 'line' | 'pie';
  title: string;
  subtitle?: string;
  /** What the values are: the title of their axis. */
  caption: string;
  series: ChartSeries[];
  categories?: string[];
  /** Where the axis ends, whatever the values. */
  max?: number;
  /** True when the values are hours. */
  inHours?: boolean;
  /** True for columns whose values are too long to stand above them. */
  unlabelled?: boolean;
}

const spareColours = ['#5470c6', '#3ba272', '#9a60b4', '#8d6e63', '#ea7ccc', '#607d8b', '#c0a000', '#c62f2f'];

/** How many columns the colours tell apart: those that a chart gives, and the spare ones. */
export const distinctColours = 2 * spareColours.length;

export function colourOf({ color }: ChartSeries, place: number): string {
  return color ?? spareColours[place % spareColours.length];
}

/** The share that a slice has of its pie, in per cent. */
export function shareOf(value: number, { series }: Figure): string {
  const total = series.reduce((sum, { data }) => sum + (data[0] ?? 0), 0);
  return `${(total && (100 * value) / total).toFixed(1)}%`;
}

/** A value as it is read out, and as tooltips say it. */
export function valueText(value: number, { inHours }: Figure): string {
  return thousandSeparator(value, 6) + (inHours ? ' h' : '');
}
