import { claimKind } from '@/pages/claims-overtime/claim-kind';
import { overtimeRow } from '@/records/requests/overtime';

it('tells of a payment while one can come, and of one that was made', () => {
  const notice = (n5: number, n15: string) => claimKind.row(overtimeRow({ n5, n15 })).notice?.text;
  const [submitted, rejected] = [1, 3];
  expect(notice(submitted, '0')).toBe('Payment ~ pending');
  expect(notice(rejected, '0')).toBeUndefined();
  expect(notice(rejected, '1')).toBe('Payment ~ paid');
});
