/** The place of an attendance message; only one with a position can be shown on a map. */
export interface MessagePlace {
  name: string;
  position?: { lat: string; lng: string };
}

/** Reads a message's `t16`. The name may hold an "&" of its own. */
export function placeOf(t16: string): MessagePlace {
  const [, name = t16, rest = ''] = /^(.*)&(.*)$/s.exec(t16) ?? [];
  const [, lat, lng] = /^\s*(-?\d+(?:\.\d+)?)\s*,\s*(-?\d+(?:\.\d+)?)\s*$/.exec(rest) ?? [];
  return Number(lat) || Number(lng) ? { name, position: { lat, lng } } : { name };
}
