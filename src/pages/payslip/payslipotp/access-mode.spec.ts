import { configListEntry } from '@/records/administration/config-list';
import { accessMode } from './access-mode';

it.each([
  [[{ n1: '1', n2: 1 }], 'phoneuse', undefined],
  [[{ n1: 0, n2: 1, n3: 1 }], 'passuse', 'passuse'],
  [[{ n1: 0, n2: 0, n3: 0 }], undefined, 'mailuse'],
  [[], undefined, undefined],
])('with %j asks a phone user for %s and an e-mail user for %s', (entries, byPhone, byEmail) => {
  const modes = ['+959700000003', 'a@demo.example'].map((id) => accessMode(entries.map(configListEntry), id));
  expect(modes).toEqual([byPhone, byEmail]);
});
