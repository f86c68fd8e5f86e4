import { TestBed } from '@angular/core/testing';
import { Position } from './position';

describe('position', () => {
  it.each([
    [1, 'refused'],
    [2, 'unavailable'],
    [3, 'timeout'],
    ['OS-PLUG-GLOC-0003', 'refused'],
    ['OS-PLUG-GLOC-0010', 'timeout'],
    ['OS-PLUG-GLOC-0017', 'unavailable'],
  ])('tells why there is no fix: %s is "%s"', async (code, reason) => {
    vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_found, failed) =>
      failed!({ code } as GeolocationPositionError),
    );
    await expect(TestBed.inject(Position).fix()).rejects.toMatchObject({ reason });
  });

  it('tells that the phone does not look for it, whatever the fix failed of', async () => {
    vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_found, failed) =>
      failed!({ code: 2 } as GeolocationPositionError),
    );
    vi.spyOn(navigator.permissions, 'query').mockRejectedValue({ code: 'OS-PLUG-GLOC-0007' });
    await expect(TestBed.inject(Position).fix()).rejects.toMatchObject({ reason: 'switched off' });
  });

  it('gives a phone that had to be switched on first its whole time', async () => {
    const coords = { latitude: 16.8, longitude: 96.1, accuracy: 5 } as GeolocationCoordinates;
    const look = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found, failed, options) => {
      if (options!.timeout === 30_000) found({ coords } as GeolocationPosition);
      else failed!({ code: 3 } as GeolocationPositionError);
    });
    vi.spyOn(navigator.permissions, 'query').mockRejectedValueOnce({ code: 'OS-PLUG-GLOC-0007' });
    await expect(TestBed.inject(Position).fix()).resolves.toEqual(coords);
    expect(look).toHaveBeenCalledTimes(2);
  });

  it('ends a watch only once no fix is looked for: an iPhone forgets the search with its last watch', async () => {
    const coords = { latitude: 16.8, longitude: 96.1, accuracy: 5 } as GeolocationCoordinates;
    const look = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockReturnValue();
    vi.spyOn(navigator.geolocation, 'watchPosition').mockReturnValue(7);
    const end = vi.spyOn(navigator.geolocation, 'clearWatch').mockReturnValue();
    const position = TestBed.inject(Position);
    const stop = position.watch(() => undefined);
    const fix = position.fix();
    await vi.waitFor(() => expect(look).toHaveBeenCalled());
    stop();
    await new Promise((later) => setTimeout(later, 50));
    expect(end).not.toHaveBeenCalled();
    look.mock.lastCall![0]({ coords } as GeolocationPosition);
    await expect(fix).resolves.toEqual(coords);
    await vi.waitFor(() => expect(end).toHaveBeenCalledWith(7));
  });
});
