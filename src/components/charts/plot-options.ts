import type { BarSeriesOption, LineSeriesOption, PieSeriesOption } from 'echarts/charts';
import type { GridComponentOption, TooltipComponentOption } from 'echarts/components';
import type { ComposeOption } from 'echarts/core';
import { colourOf, distinctColours, type Figure, shareOf, valueText } from './figure';

type Options = ComposeOption<
  BarSeriesOption | GridComponentOption | LineSeriesOption | PieSeriesOption | TooltipComponentOption
>;

/** What the user points at. */
interface Point {
  seriesIndex?: number;
  dataIndex: number;
}

/** A line of a tooltip. */
interface Line {
  name: string;
  value: string;
  colour?: string;
}

/** The colour of the text around the plot, and so that of the theme. */
const ink = 'currentColor';
const faintLine = { lineStyle: { color: ink, opacity: 0.15 } };
const upright = { rotate: 90, align: 'left', verticalAlign: 'middle', fontSize: 10 } as const;

/** How many letters fit side by side over the plot of a narrow phone. */
const lettersAcross = 36;
/** How many letters of a column's label stand above it. */
const longestLabel = 22;

/** How the charting library is to draw a figure. */
export function plotOptions(figure: Figure): Options {
  return {
    color: figure.series.map(colourOf),
    textStyle: { fontFamily: getComputedStyle(document.body).fontFamily },
    animationDuration: 400,
    tooltip: {
      position: besideFinger,
      trigger: figure.categories ? 'axis' : 'item',
      axisPointer: { type: figure.kind === 'groups' ? 'shadow' : 'line' },
      extraCssText: 'max-width: min(90%, 75vw); text-align: start; white-space: normal',
      textStyle: { color: '#1a1a1a' },
      formatter: (points) => tooltip(figure, [points].flat()[0]),
    },
    ...(figure.kind === 'pie' ? pie(figure) : { ...axes(figure), series: alongAxes(figure) }),
  };
}

/** Where a tooltip stands: in the part that is in view, where a drawing moves sideways. */
const besideFinger: TooltipComponentOption['position'] = ([x, y], _point, box, _shape, { contentSize, viewSize }) => {
  const { scrollLeft, clientWidth } = (box as HTMLElement).closest('.plot')!;
  const beside = (finger: number, size: number, start: number, end: number) =>
    Math.max(start, finger + 20 + size > end ? finger - 20 - size : finger + 20);
  return [beside(x, contentSize[0], scrollLeft, scrollLeft + clientWidth), beside(y, contentSize[1], 0, viewSize[1])];
};

/** A value on an axis: 1500 is "1.5 K". */
export function shortened(value: number): string {
  const step = [1e3, 1e6, 1e9, 1e12].findLastIndex((least) => Math.abs(value) >= least);
  return step < 0 ? String(value) : `${Number((value / 1000 ** (step + 1)).toFixed(2))} ${'KMBT'[step]}`;
}

/** Made of elements, never of markup: the names come from outside. */
export function tooltip(figure: Figure, point: Point): HTMLElement {
  const [heading, lines] = tooltipTexts(figure, point);
  const box = document.createElement('div');
  // Many lines are higher than the plot, which cuts them, and a tooltip as such takes no touch.
  if (lines.length > 5) box.style.cssText = 'max-height: 240px; overflow-y: auto; pointer-events: auto';
  if (heading) box.append(element('small', heading));
  for (const { name, value, colour } of lines) {
    const line = element('div', `${name}: `);
    if (colour) line.style.cssText = `margin-top: 2px; padding-left: 6px; border-left: 8px solid ${colour}`;
    line.append(element('b', value));
    box.append(line);
  }
  return box;
}

function tooltipTexts(figure: Figure, { seriesIndex = 0, dataIndex }: Point): [heading: string, lines: Line[]] {
  const { kind, series, caption, categories = [] } = figure;
  if (kind === 'pie') {
    const { name, data } = series[dataIndex];
    return [name, [{ name: caption, value: shareOf(data[0] ?? 0, figure) }]];
  }
  if (kind === 'groups') {
    const lines = series.flatMap((one, place) => {
      const value = one.data[dataIndex];
      return value === null ? [] : { name: one.name, value: valueText(value, figure), colour: colourOf(one, place) };
    });
    return [categories[dataIndex], lines];
  }
  const { name, data, person } = series[seriesIndex];
  const value = data[dataIndex] ?? 0;
  return person?.length
    ? ['', person.map((name) => ({ name, value: `${value}h` }))]
    : ['', [{ name, value: valueText(value, figure) }]];
}

function element(tag: string, textContent: string): HTMLElement {
  return Object.assign(document.createElement(tag), { textContent });
}

/** What stands above each column. Beyond so many that their colours repeat, each bears its name. */
function columnLabels({ kind, series, inHours, unlabelled }: Figure): string[] {
  const isNamed = series.length > distinctColours;
  if (kind !== 'columns' || (unlabelled && !isNamed)) return [];
  return series.map(({ name, data }) => {
    const value = unlabelled ? '' : `${data[0]}${inHours ? 'hr' : ''}`;
    return isNamed ? `${value} ${name}`.trim().slice(0, longestLabel) : value;
  });
}

/** The room above the plot that labels need which stand upright. */
function heightOf(labels: string[]): number {
  return Math.max(48, ...labels.map(({ length }) => 6 * length));
}

/** True when labels would run into each other on a narrow phone, and so stand upright. */
function isCrowded(labels: string[]): boolean {
  return labels.some(({ length }) => length * labels.length > lettersAcross);
}

function axes(figure: Figure): Options {
  const { caption, categories, max, series } = figure;
  const labels = columnLabels(figure);
  const top = isCrowded(labels) ? heightOf(labels) : 24;
  return {
    grid: { top, right: 8, bottom: 8, left: 0, outerBoundsMode: 'same', outerBoundsContain: 'all' },
    xAxis: {
      type: 'category',
      show: !!categories,
      data: categories ?? [''],
      axisLabel: { color: ink, interval: 0, rotate: categories && categories.length > 4 ? 50 : 0 },
      axisLine: faintLine,
    },
    yAxis: {
      type: 'value',
      minInterval: series.every(({ data }) => data.every((value) => Number.isInteger(value ?? 0))) ? 1 : 0,
      name: caption,
      nameLocation: 'middle',
      nameTextStyle: { color: ink },
      axisLabel: { color: ink, formatter: shortened },
      splitLine: faintLine,
      ...(max && { min: 0, max, interval: 50 }),
    },
  };
}

function alongAxes(figure: Figure): (BarSeriesOption | LineSeriesOption)[] {
  const { kind, series } = figure;
  const labels = columnLabels(figure);
  // Named by their places, so that namesakes keep their own colours.
  return series.map(({ data }, place) =>
    kind === 'line'
      ? { type: 'line', name: String(place), data, smooth: true, symbolSize: 8, showAllSymbol: true }
      : {
          type: 'bar',
          name: String(place),
          data,
          barMaxWidth: 56,
          barCategoryGap: kind === 'columns' ? '8%' : '25%',
          label: {
            show: labels.length > 0,
            position: 'top',
            color: ink,
            formatter: () => labels[place],
            ...(isCrowded(labels) && upright),
          },
          labelLayout: { hideOverlap: true },
        },
  );
}

function pie(figure: Figure): Options {
  const slices = figure.series.map(({ name, data }) => ({ name, value: data[0] ?? 0 }));
  const label = ({ dataIndex }: Point) => {
    const { name, value } = slices[dataIndex];
    return `${name} : ${value}\n${shareOf(value, figure)}`;
  };
  return {
    series: {
      type: 'pie',
      radius: '88%',
      selectedMode: 'single',
      stillShowZeroSum: false,
      data: slices.map(({ value }, place) => ({ name: String(place), value })),
      itemStyle: { borderColor: '#ffffff', borderWidth: 1 },
      label: { position: 'inside', color: '#1a1a1a', fontSize: 13, fontWeight: 600, lineHeight: 18, formatter: label },
    },
  };
}
