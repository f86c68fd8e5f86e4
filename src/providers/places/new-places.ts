import { inject, Service } from '@angular/core';
import type { Saving } from '@/providers/forms/saving';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { isOlder, savedBefore } from '@/providers/requests/requests';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import type { CheckinLocation } from '@/records/attendance/locations';
import { flag, having, optional, record, text } from '@/records/reader';

/** What a form sends of a place, as its fields are typed. */
export interface PlaceFields {
  /** The key of a place to change. */
  syskey?: number | '';
  t1: string;
  t6?: string;
  n1?: number;
  n2: string;
  n3: string;
  n4: number | string;
}

/** Without a `state` nobody knows whether the place is registered. */
const reply = having(record({ state: optional(flag), msgDesc: text }), ({ state }) => state !== undefined);

/** Registers places, each of them once. */
@Service()
export class NewPlaces {
  private readonly locations = inject(CheckinLocations);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  private readonly textData = texts({ savedBefore });

  /** Answers whether the server has taken a place, or nothing when that is not known. The user has been told. */
  async save(operation: string, place: PlaceFields, saving: Saving): Promise<boolean | undefined> {
    const send = (body: object) => this.server.post(operation, body, { reply });
    // The one that is equal in all that was sent is the one that was saved.
    const look = async (sent: object) =>
      (await this.locations.read()).dataList.some((registered) => isSame(registered, sent as PlaceFields));
    const answer = await saving.make(place, { send, look }, 62);
    if (!answer) return undefined;
    const { state, msgDesc } = 'found' in answer ? { state: true, msgDesc: '' } : answer;
    if (!state) await this.overlays.refusal(msgDesc);
    else if (isOlder(answer, place)) await this.overlays.toast(this.textData().savedBefore, 5000);
    else void this.overlays.saved(msgDesc);
    return state;
  }
}

function isSame(place: CheckinLocation, { syskey, t1, t6, n1, n2, n3, n4 }: PlaceFields): boolean {
  const isSameType = n1 === undefined || place.n1 === n1;
  const isSameAddress = t6 === undefined || (place.t6 ?? t6) === t6;
  const numbers = [n2, n3, n4].map(Number);
  const isSamePosition = [place.n2, place.n3, place.n4].every((value, index) => value === numbers[index]);
  return (
    (!syskey || place.syskey === syskey) &&
    place.t1.trim() === t1.trim() &&
    isSameType &&
    isSameAddress &&
    isSamePosition
  );
}
