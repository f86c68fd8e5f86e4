import {
  columns,
  costCenterCounts,
  customerCounts,
  headCounts,
  hours,
  maxima,
  pipeline,
  yearlySalary,
} from './figures';

describe('the figures of the charts', () => {
  it("put each amount of the pipeline under its own group, and add a stage's rows up", () => {
    const stage = (t2: string, t1: unknown) => ({ t2, t1 });
    const reply = [
      { t1: 'Q1', datalist: stage('Lead', '10') },
      { t1: 'Q2', datalist: [stage('Won', 5), stage('Lead', '20'), stage('Won', '1.5')] },
    ];
    expect(pipeline(reply)?.figure).toMatchObject({
      categories: ['Q1', 'Q2'],
      subtitle: undefined,
      series: [
        { name: 'Lead', data: [10, 20] },
        { name: 'Won', data: [null, 6.5] },
      ],
    });
    expect(pipeline({ state: false, msgDesc: 'No' })).toBeUndefined();
  });

  it('count what is no number as nothing', () => {
    const datalist = [{ n1: '1,203 people' }, { n1: 'many' }, { n1: 1 }, {}];
    expect(headCounts({ datalist })?.figure.subtitle).toBe('Total : 1204');
  });

  it.each([
    ['employees', headCounts, { kind: 'pie', series: [{ name: 'Third', data: [3] }] }],
    ['customers', customerCounts, { kind: 'pie', subtitle: 'Total : 3', series: [{ name: 'Second', data: [3] }] }],
    ['cost centers', costCenterCounts, { kind: 'columns', max: 350, series: [{ name: 'Second', data: [3] }] }],
  ])('name the counts of %s by their own field', (_, read, figure) => {
    expect(read({ datalist: [{ t2: 'Second', t3: 'Third', n1: '3' }] })?.figure).toMatchObject(figure);
  });

  it("name hours with their second label and their people, under the last row's period", () => {
    const datalist = [
      { t2: 'Sales', t3: '7.50', t4: 12, t5: '20250101', t6: '20250131', empNameArl: ['Su', '', null] },
      { t2: 'IT', t3: 8, t4: '1', t5: '20250201', t6: '20250228' },
    ];
    const look = { caption: '', dated: true };
    expect(columns(hours, look)({ datalist })?.figure).toMatchObject({
      subtitle: '01 Feb  2025 - 28 Feb  2025',
      series: [{ name: 'Sales(12)', data: [7.5] }, { name: 'IT(1)' }],
    });
    expect(columns(maxima, look)({ datalist })?.figure.series[0]).toMatchObject({ name: 'Sales', person: ['Su'] });
  });

  it('name the months of each reply anew', () => {
    const monthsOf = (...months: unknown[]) =>
      yearlySalary({ datalist: months.map((t2) => ({ t2 })) })?.figure.categories;
    expect([monthsOf('11', 12, '1'), monthsOf(13)]).toEqual([['Nov', 'Dec', 'Jan'], ['13']]);
  });
});
