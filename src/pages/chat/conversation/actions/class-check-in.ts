import { inject, Service, signal } from '@angular/core';
import { Position, type PositionFailure } from '@/platform/position/position';
import { Attendance } from '@/providers/attendance/attendance';
import { type CheckInPlace, CheckInRecords, placeAt } from '@/providers/attendance/check-in-records';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { LoadingBarProgress } from '@/providers/screens/loading-bar';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Sender } from '@/pages/chat/conversation/state/sender';
import { paddedTimeOf } from '@/providers/texts/time-texts';

/** How long the question waits for its answer, in milliseconds: the position would no longer be true. */
const patience = 40_000;

/** A member of a class records that they are here, and tells the class. */
@Service({ autoProvided: false })
export class ClassCheckIn {
  private readonly attendance = inject(Attendance);
  private readonly channel = inject(Channel);
  private readonly currentPosition = inject(CurrentPosition);
  private readonly isInFront = inFront();
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly position = inject(Position);
  private readonly progress = inject(LoadingBarProgress);
  private readonly records = inject(CheckInRecords);
  private readonly sender = inject(Sender);

  private readonly current = signal<'locating' | 'asking' | 'sending' | undefined>(undefined);

  /** How far a check-in has come; nothing while there is none. */
  readonly step = this.current.asReadonly();

  async goTrack(): Promise<void> {
    if (this.step()) return;
    try {
      const place = await this.locate();
      if (place && this.isInFront() && (await this.confirm(place))) await this.send(place);
    } finally {
      this.current.set(undefined);
    }
  }

  /** Where the phone is: at the place of any group, or else at its bare position. */
  private async locate(): Promise<Required<CheckInPlace> | undefined> {
    this.current.set('locating');
    this.progress.start();
    let callSite = 453;
    try {
      const fix = await this.position.fix();
      callSite = 454;
      return placeAt(fix, await this.locations.match(fix, { n5: 1 }));
    } catch (failure) {
      if (!this.isInFront()) return undefined;
      void this.currentPosition.explain(failure as PositionFailure);
      await this.overlays.networkFailure(failure, callSite);
      return undefined;
    } finally {
      this.progress.complete();
    }
  }

  private async confirm({ name: locname, latitude: lat, longitude: lng }: Required<CheckInPlace>): Promise<boolean> {
    this.current.set('asking');
    const prompt = { question: 'Attendance?', serverTime: paddedTimeOf(new Date()), locname, lat, lng };
    const answer = await this.navigation.dialog('PopoverGroupCheckinPage', prompt, patience);
    if (!answer) void this.attendance.tellNotRecorded('checkIn');
    return answer === 'yes';
  }

  private async send(place: CheckInPlace): Promise<void> {
    this.current.set('sending');
    const { channelkey: key, t2: name } = this.channel.data();
    const message = this.records.groupMessage({ key, name }, place, name, 452);
    const told = { ...message, receivers: this.sender.receivers() };
    if (await this.records.save(place, 455, { n16: key, message: told })) this.sender.sending.next();
  }
}
