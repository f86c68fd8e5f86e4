import { type SchemaPath, validate } from '@angular/forms/signals';
import { type Fix, rounded } from '@/platform/position/position';
import { texts } from '@/providers/texts/language';

/** Where the phone is, as position fields hold it: latitude, comma and longitude. */
export function positionText(fix: Fix): string {
  const { latitude, longitude } = rounded(fix);
  return `${latitude},${longitude}`;
}

/** The latitude and the longitude that a position field holds; nothing unless they are two numbers in range. */
export function typedPosition(text: string): [latitude: string, longitude: string] | undefined {
  const [, latitude, longitude] = /^\s*(-?\d+\.?\d*)\s*,\s*(-?\d+\.?\d*)\s*$/.exec(text) ?? [];
  return Math.abs(Number(latitude)) <= 90 && Math.abs(Number(longitude)) <= 180 ? [latitude, longitude] : undefined;
}

/** Refuses what a position field holds when that is no position. */
export function holdsPosition(field: SchemaPath<string>): void {
  const textData = texts({
    wanted: ['Enter latitude and longitude, such as 16.8253,96.1289', 'လတ္တီတွဒ်နှင့် လောင်ဂျီတွဒ် ထည့်ပါ။ ဥပမာ - 16.8253,96.1289'],
  });
  validate(field, ({ value }) =>
    value() && !typedPosition(value()) ? { kind: 'position', message: textData().wanted } : undefined,
  );
}
