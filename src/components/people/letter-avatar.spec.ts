import { ColorGenerator } from '@/components/people/letter-avatar';

describe('letter avatar', () => {
  const colors = new ColorGenerator();

  it.each([
    ['', '#e57373'],
    ['a', '#d4e157'],
    ['ab', '#ff8a65'],
    ['abc', '#a1887f'],
    ['Hello world', '#90a4ae'],
  ])('always gives "%s" the same colour', (name, color) => {
    expect(colors.getColor(name)).toBe(color);
  });
});
