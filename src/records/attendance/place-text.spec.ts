import { joinPlace, splitPlace } from './place-text';

describe('place texts', () => {
  it.each([
    ['', '', ''],
    ['Market', 'Market', ''],
    ['Market|rain', 'Market', 'rain'],
    ['Market|rain|late bus|', 'Market', 'rain|late bus|'],
    ['|rain', '', 'rain'],
  ])('splits "%s" and joins it again without a loss', (text, name, remark) => {
    expect(splitPlace(text)).toEqual({ name, remark });
    expect(joinPlace({ name, remark })).toBe(text);
  });

  it('keeps a name whole that holds the dividing sign', () => {
    expect(splitPlace(joinPlace({ name: 'Gate A|B', remark: 'rain' }))).toEqual({ name: 'Gate A/B', remark: 'rain' });
  });
});
