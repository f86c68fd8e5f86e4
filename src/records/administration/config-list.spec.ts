import { configChange, configEntries, configListEntry, configValue } from '@/records/administration/config-list';

const entry = (syskey: number, fields: object) =>
  configListEntry({ syskey, title: 'T', t1: 'N', t2: 'a', t3: 'b', ...fields });
const chart = 'Chart By Cost Center';
const list = [
  entry(1, { n1: 0, n2: 0, n3: 0 }),
  entry(2, { n1: '1' }),
  entry(3, { n1: 0, n2: 1 }),
  entry(4, {}),
  entry(5, { n1: 0, n2: 1 }),
  entry(6, { t1: chart, n1: 0 }),
  entry(7, { t1: chart, n1: 1 }),
];

describe('the configuration list', () => {
  it.each([
    ['payslip', 'mail'],
    ['checkin', 'global'],
    ['daterange', 'pay'],
    ['breakmode', true],
    ['costCenterChart', true],
    ['branchChart', undefined],
  ] as const)('reads %s as %s', (section, value) => {
    expect(configValue(list, section)).toBe(value);
    expect(configValue([], section)).toBeUndefined();
  });

  it('keeps the places of what follows a missing entry', () => {
    const entries = configEntries([null, { syskey: 2, n1: 1 }]);
    expect(configValue(entries, 'payslip')).toBeUndefined();
    expect(configValue(entries, 'checkin')).toBe('global');
  });

  it.each([
    ['payslip', 'pass', { syskey: 1, t3: 'b', n2: 1 }],
    ['checkin', 'general', { syskey: 2, n2: 1 }],
    ['daterange', 'tran', { syskey: 3, t3: 'b', n3: 1 }],
    ['breakmode', true, { syskey: 4, n1: 1 }],
    ['QR', 'autoqr', { syskey: 5, n1: 1 }],
    ['costCenterChart', false, { syskey: 7, t1: chart, t2: '', t3: '' }],
  ] as const)('sets %s to %s', (section, value, fields) => {
    const others = { title: 'T', t1: 'N', t2: 'a', n1: 0, n2: 0, n3: 0, n4: 0, n5: 0 };
    expect(configChange(list, section, value)).toStrictEqual({ ...others, ...fields });
    expect(configChange([], section, value)).toBeUndefined();
  });
});
