import { TestBed } from '@angular/core/testing';
import { Browser, isOwn } from '@/platform/browser';

describe('the browser', () => {
  const phone = { hostname: 'localhost', origin: 'https://localhost', protocol: 'https:' };

  it.each([
    ['https://localhost/_capacitor_file_/data/cat.svg', true],
    ['HTTPS://LOCALHOST:8443/cat.svg', true],
    ['https://user@localhost/cat.svg', true],
    ['https://localhost.example/cat.svg', false],
    ['http://localhost:4300/map/', false],
    ['https://site.example/?to=https://localhost', false],
    ['geo://?q=16.8,96.1', false],
    ['maps://?q=', false],
  ])('takes %s on a phone for the app itself: %s', (address, expected) => {
    expect(isOwn(address, phone, true)).toBe(expected);
  });

  it('opens pages, and neither scripts nor the app', () => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    const { origin } = location;
    for (const address of ['javascript:alert(1)', 'file:///etc', `${origin}/cat.svg`, 'https://site.example/']) {
      TestBed.inject(Browser).open(address);
    }
    expect(open.mock.calls.map(([address]) => address)).toEqual(['https://site.example/']);
  });
});
