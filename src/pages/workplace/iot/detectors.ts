import { cubeOutline, thermometerOutline, waterOutline } from 'ionicons/icons';

/** What a detector says: "TRUE" or "FALSE", or degrees Celsius. */
export type Reading = string | number;

/** The detectors by their channels on the controller, each with the channel of the light that it can drive. */
export const detectors = [
  { name: 'Water', icon: waterOutline, operation: 'detect', chval: 6, light: 1, atRest: 'FALSE' },
  { name: 'Item', icon: cubeOutline, operation: 'detect', chval: 7, light: 2, atRest: 'FALSE' },
  { name: 'Temperature', icon: thermometerOutline, operation: 'gettemperature', chval: 0, light: 3, atRest: 0 },
] as const;
export type Detector = (typeof detectors)[number];

/** Whether a reading gives the alarm; undecided at the threshold itself, and for a status that is not known. */
export function isAlarm(reading: Reading, threshold: number): boolean | undefined {
  if (typeof reading === 'number') return reading === threshold ? undefined : reading > threshold;
  return ['TRUE', 'FALSE'].includes(reading) ? reading === 'TRUE' : undefined;
}

/** What a tick makes of the reading that it finds: the alarm, and what the light is told, if anything. */
export function atTick(reading: Reading, threshold: number, drivesLight: boolean): { alarm: boolean; light?: boolean } {
  const alarm = isAlarm(reading, threshold);
  return { alarm: !!alarm, light: drivesLight && alarm };
}
