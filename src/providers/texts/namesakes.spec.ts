import { toldApart } from './namesakes';

it('adds their IDs to people whose names look the same', () => {
  const people = [
    { id: 'V-003', name: 'Aung Aung' },
    { id: 'V-003', name: 'Aung Aung' },
    { id: 'V-004', name: 'Aung  Aung ' },
    { id: 'V-005', name: 'Aung Kyaw' },
  ];
  const names = ['Aung Aung (V-003)', 'Aung Aung (V-003)', 'Aung Aung (V-004)', 'Aung Kyaw'];
  expect(toldApart(people)).toEqual(names);
});
