import { inject, Service } from '@angular/core';
import type { Outcome, Save, Saving } from '@/providers/forms/saving';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clearReply } from '@/records/account/session';
import type { CheckinLocation } from '@/records/attendance/locations';
import { number, record } from '@/records/reader';

/** What a form sends of a place, as its fields are typed. */
interface PlaceFields {
  /** The key of a place to change. */
  syskey?: number | '';
  t1: string;
  t6?: string;
  n1?: number | '';
  n2: string;
  n3: string;
  n4: number | string;
}

/** The key of the place. */
const keyReply = record({ msgCode: number });

interface Change extends Partial<Save> {
  stored?: CheckinLocation;
  rows?: () => Promise<CheckinLocation[]>;
}

/** Registers places, and each of them once. */
@Service()
export class NewPlaces {
  private readonly locations = inject(CheckinLocations);
  private readonly server = inject(TenantServer);

  /**
   * There is an outcome once the server has a place; the user has been told how it stands. A `stored` one is changed as it
   * is `now`, among the `rows` that an administrator sees.
   */
  save(
    operation: string,
    fill: (now?: CheckinLocation) => PlaceFields,
    saving: Saving,
    { rows = async () => (await this.locations.read({ isLook: true })).dataList, ...telling }: Change = {},
  ): Promise<Outcome<PlaceFields> | undefined> {
    const send = async (body: PlaceFields) => {
      const answer = await this.server.change(operation, body, { reply: clearReply });
      return { ...answer, key: keyReply(answer).msgCode || undefined };
    };
    return saving.saveRow({ rows, isSame, send }, fill, { callSite: 62, ...telling });
  }
}

/** A place that is equal in all that was sent is the one that was saved. */
function isSame(place: CheckinLocation, { t1, t6, n1, n2, n3, n4 }: PlaceFields): boolean {
  const isSameType = n1 === undefined || n1 === '' || place.n1 === n1;
  const isSameAddress = t6 === undefined || (place.t6 ?? t6).trim() === t6.trim();
  const numbers = [n2, n3, n4].map(Number);
  const isSamePosition = [place.n2, place.n3, place.n4].every((value, index) => value === numbers[index]);
  return place.t1.trim() === t1.trim() && isSameType && isSameAddress && isSamePosition;
}
