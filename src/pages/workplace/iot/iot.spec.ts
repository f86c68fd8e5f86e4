import { TestBed } from '@angular/core/testing';
import { facilities } from '@sandbox/areas/workplace/controller';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { openScreen } from '@/testing/open-screen';
import { atTick } from './detectors';

const toggle = (name: string) => page.getByRole('switch', { name }).click();

/** Starts the watch, whose ticks the test then makes by hand. */
async function startWatch() {
  const watches = new Map<number, () => void>();
  const [set, clear] = [window.setInterval, window.clearInterval];
  vi.spyOn(window, 'setInterval').mockImplementation(((run: () => void, period: number) => {
    const timer = set(period === 3000 ? () => undefined : run, period);
    if (period === 3000) watches.set(timer, run);
    return timer;
  }) as typeof setInterval);
  vi.spyOn(window, 'clearInterval').mockImplementation((timer) => {
    watches.delete(timer as number);
    clear(timer);
  });
  const { server } = await openScreen('DoorLockPage');
  await toggle('Start Timer');
  await expect.poll(() => watches.size).toBe(1);
  const tick = async () => {
    watches.forEach((run) => run());
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  return { server, tick, watches, ...facilities(server) };
}

describe('the facilities', () => {
  it.each([
    ['TRUE', true, true, true],
    ['TRUE', false, true, false],
    ['FALSE', true, false, false],
    ['BROKEN', true, false, undefined],
    [21, true, true, true],
    [20, true, false, undefined],
    [20, false, false, false],
  ])('makes of %s, driving its light: %s', (reading, drives, alarm, light) => {
    expect(atTick(reading, 20, drives)).toEqual({ alarm, light });
  });

  it('lights the lamp of a wet detector a tick later, and puts it out at the stop', async () => {
    const { server, tick, sensors, lights } = await startWatch();
    sensors.water = 'TRUE';
    await toggle('Water');
    await page.getByRole('button', { name: 'Water light' }).click();
    await tick();
    await expect.element(page.getByRole('img', { name: 'Water: Alert' })).toBeVisible();
    expect(lights).toEqual({ 1: false, 2: false, 3: false });
    await tick();
    expect(lights[1]).toBe(true);
    await toggle('Start Timer');
    await expect.poll(() => lights[1]).toBe(false);
    expect(server.requests[0].query).toEqual({ chval: '6', flag: '1' });
  });

  it('ignores a temperature that is no number, and one that comes after the stop', async () => {
    const { server, tick, sensors } = await startWatch();
    await toggle('Temperature');
    await tick();
    sensors.temperature = 'ERROR';
    await tick();
    await expect.element(page.getByText(/^27 °C/)).toBeVisible();
    sensors.temperature = '30';
    const release = server.hold('service001/gettemperature');
    await tick();
    await toggle('Start Timer');
    release();
    await tick();
    await expect.element(page.getByText(/^0 °C/)).toBeVisible();
  });

  it('opens the door for a while', async () => {
    await startWatch();
    await toggle('Open the door');
    await expect.element(page.getByRole('img', { name: 'The door is open' })).toBeVisible();
    await expect.element(page.getByRole('switch', { name: 'Open the door' }), { timeout: 5000 }).not.toBeChecked();
  });

  it('says once that the controller is out of reach, and ends watch and lights with its screen', async () => {
    const { tick, sensors, lights, watches } = await startWatch();
    sensors.reachable = 'FALSE';
    await tick();
    await toggle('Open the door');
    await expect.element(page.getByText('The controller does not answer')).toBeVisible();
    await expect.element(page.getByRole('switch', { name: 'Open the door' })).not.toBeChecked();
    expect(document.querySelectorAll('ion-toast')).toHaveLength(1);
    sensors.reachable = 'TRUE';
    lights[2] = true;
    await TestBed.inject(Navigation).setRoot('ReservationListPage');
    expect(watches.size).toBe(0);
    await expect.poll(() => lights[2]).toBe(false);
  });
});
