import { listedDay } from '@/pages/attendance/listed-day';
import type { AttendanceRecord, InOut } from '@/records/attendance/attendance';
import { type PlaceText, splitPlace, unregistered } from '@/records/attendance/place-text';

/** The time in or the time out of a record, as it shows. */
export interface Side extends PlaceText {
  day: string;
  time: string;
  /** The type of its place. */
  type: string;
  lat: number;
  lng: number;
  photo: string;
}

/** The day of a side that a record lacks. */
export const noDay = '00/00/0000';

export function sidesOf(record: AttendanceRecord): Record<InOut, Side> {
  const { t1, t2, locationin, typeIn, inlat, inlng, inupload } = record;
  const { t3, t4, locationout, typeOut, outlat, outlng, outupload } = record;
  return {
    In: { ...place(locationin), day: listedDay(t1), time: t2, type: typeIn, lat: inlat, lng: inlng, photo: inupload },
    Out: {
      ...place(locationout),
      day: listedDay(t3),
      time: t4,
      type: typeOut,
      lat: outlat,
      lng: outlng,
      photo: outupload,
    },
  };
}

/** A place that has a remark alone keeps no name, so that it is given none by an update of something else. */
function place(text: string): PlaceText {
  return splitPlace(text || unregistered);
}
