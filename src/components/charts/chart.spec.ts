import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { getInstanceByDom } from 'echarts/core';
import { Chart } from './chart';
import type { Figure } from './figure';
import { shortened, tooltip } from './plot-options';

const name = '<img src=x>';
const series = [
  { name, data: [3] },
  { name: 'Female', data: [1] },
];
const figure = (fields: Partial<Figure>): Figure => ({
  kind: 'columns',
  title: '',
  caption: 'Staff',
  series,
  ...fields,
});
const groups = figure({
  kind: 'groups',
  categories: ['Q1', 'Q2'],
  series: [
    { name, data: [7, 1500] },
    { name: 'Lost', data: [2, null] },
  ],
});

describe('a chart', () => {
  it('draws its figure, reads it out, and follows a change', async () => {
    const shown = signal(figure({ kind: 'pie' }));
    const chart: HTMLElement = TestBed.createComponent(Chart, {
      bindings: [inputBinding('figure', shown)],
    }).nativeElement;
    const texts = (selector: string) => () =>
      [...chart.querySelectorAll(selector)].map((one) => one.textContent.trim());
    await expect.poll(texts('svg text')).toEqual([`${name} : 3`, '75.0%', 'Female : 1', '25.0%']);
    expect(texts('li')()).toEqual([`${name}: 3 (75.0%)`, 'Female: 1 (25.0%)']);

    shown.set(figure({ inHours: true, max: 100, series: [{ name, data: [7.5] }] }));
    await expect.poll(texts('svg text')).toEqual(expect.arrayContaining(['Staff', '0', '50', '100', '7.5hr']));

    shown.set(figure({ series: Array.from({ length: 17 }, (_, place) => ({ name: `Unit ${place}`, data: [5] })) }));
    await expect.poll(texts('svg text')).toContain('5 Unit 16');

    shown.set(groups);
    await expect.poll(texts('li')).toEqual([`${name}: Q1 7; Q2 1,500`, 'Lost: Q1 2']);
  });

  it.each<[Figure, number, string[]]>([
    [figure({}), 0, [`${name}: 3`]],
    [figure({ inHours: true }), 0, [`${name}: 3 h`]],
    [figure({ series: [{ name: 'Sales', data: [8], person: [name, 'Su'] }] }), 0, [`${name}: 8h`, 'Su: 8h']],
    [figure({ kind: 'pie' }), 0, [name, 'Staff: 75.0%']],
    [figure({ kind: 'pie', series: [{ name, data: [0] }] }), 0, [name, 'Staff: 0.0%']],
    [groups, 1, ['Q2', `${name}: 1,500`]],
  ])('takes the names of tooltip %# as text', (figure, dataIndex, lines) => {
    expect([...tooltip(figure, { dataIndex }).children].map((line) => line.textContent)).toEqual(lines);
  });

  it.each<[string, Figure, number]>([
    ['of a column at the edge', figure({ series: Array(40).fill({ name: 'Retail', data: [5e6] }) }), 20],
    ['with many people', figure({ series: [{ name, data: [8], person: Array(30).fill('Aung') }] }), 0],
  ])('shows a tooltip %s where it can be read', async (_, figure, seriesIndex) => {
    const chart: HTMLElement = TestBed.createComponent(Chart, {
      bindings: [inputBinding('figure', () => figure)],
    }).nativeElement;
    chart.style.width = '312px';
    await expect.poll(() => chart.querySelector('svg path')).toBeTruthy();
    getInstanceByDom(chart.querySelector('app-plot')!)!.dispatchAction({ type: 'showTip', seriesIndex, dataIndex: 0 });
    const plot = chart.querySelector('.plot')!.getBoundingClientRect();
    const isInView = () => {
      const box = chart.querySelector('b')?.closest('app-plot > div')?.getBoundingClientRect();
      return !!box && box.left >= plot.left && box.right <= plot.right && box.bottom <= plot.bottom;
    };
    await expect.poll(isInView).toBe(true);
  });

  it('shortens the large values of an axis', () => {
    expect([0, 999, 1500, 2e6, 3.25e9, 4e12].map(shortened)).toEqual(['0', '999', '1.5 K', '2 M', '3.25 B', '4 T']);
  });
});
