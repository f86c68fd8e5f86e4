import { Component, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { CameraChoice } from '@/components/pictures/camera-choice';
import { PlaceChoice } from '@/components/places/place-choice';
import { PlaceLink } from '@/components/places/place-link';
import { keepWritten } from '@/providers/forms/saving';
import { texts } from '@/providers/texts/language';
import { closer, handBack, type Unfinished } from '@/providers/screens/navigation';
import type { MatchedPlace } from '@/records/attendance/locations';

/** How the user wants to be checked in: at once, or ("more") by way of the daily-log form. */
export interface CheckInAnswer {
  button: 'checkin' | 'more';
  description: string;
  checkPhoto: boolean;
  locname: string;
  /** The key of a registered place. */
  locsyskey?: string;
}

/** Asks to confirm a check-in for oneself. It records nothing. */
@Component({
  selector: 'page-popover-checkin',
  templateUrl: './popover-checkin.html',
  imports: [CameraChoice, IonButton, IonInput, PlaceChoice, PlaceLink],
})
export class PopoverCheckinPage {
  readonly close = closer<CheckInAnswer | Unfinished | 'cancel'>();

  /** The time that shows, such as "9:05 AM". */
  readonly serverTime = input.required<string>();
  readonly locname = input.required<string>();
  /** The phone's position, when it is known. */
  readonly lat = input<number>();
  readonly lng = input<number>();
  /** The registered places around that position. */
  readonly locdata = input<readonly MatchedPlace[]>([]);
  /** The details as the user has typed them before, for a check-in that was not recorded. */
  readonly typed = input('');
  /** Whether a photo may be taken. */
  readonly flag = input(false);

  private readonly choice = viewChild(PlaceChoice);
  protected readonly description = linkedSignal(this.typed);
  protected readonly checkPhoto = signal(false);

  protected readonly textData = texts({
    title: ['Check In', 'ရောက်ရှိမှတ်တမ်း'],
    details: ['Details', 'အသေးစိတ်'],
    write: ['Write details here...', 'ဤနေရာတွင် ရေးပါ...'],
    more: ['More', 'ပို၍'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
    checkin: ['Check In', 'မှတ်တမ်းတင်မည်'],
  });

  constructor() {
    keepWritten(() => this.description() !== this.typed());
    handBack(this.description);
  }

  protected Cancel() {
    return this.close('cancel');
  }

  protected save(button: CheckInAnswer['button']) {
    const place = this.choice()?.chosen() ?? { locname: this.locname() };
    const answer = { button, description: this.description(), checkPhoto: this.checkPhoto(), ...place };
    return this.close(answer);
  }
}
