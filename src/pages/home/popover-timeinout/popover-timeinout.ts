import { Component, computed, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircleOutline, calendarOutline } from 'ionicons/icons';
import { CameraChoice } from '@/components/pictures/camera-choice';
import { PlaceChoice } from '@/components/places/place-choice';
import { PlaceLink } from '@/components/places/place-link';
import { texts } from '@/providers/texts/language';
import { closer, handBack, type Unfinished } from '@/providers/screens/navigation';
import { recordToday, shownDay, timeFormat } from '@/providers/texts/time-texts';
import type { InOut } from '@/records/attendance/attendance';
import type { MatchedPlace } from '@/records/attendance/locations';

/** What a time in or out is confirmed with; "previous" asks for the form of a missed time out instead. */
export type TimeInOutAnswer =
  'cancel' | 'previous' | Unfinished | { locname: string; locsyskey: string; checkPhoto: boolean };

/** Asks to confirm a time in or a time out, or says why there can be none. It records nothing itself. */
@Component({
  selector: 'page-popover-timeinout',
  templateUrl: './popover-timeinout.html',
  styleUrl: './popover-timeinout.css',
  imports: [CameraChoice, IonButton, IonIcon, PlaceChoice, PlaceLink],
})
export class PopoverTimeinoutPage {
  readonly close = closer<TimeInOutAnswer>();

  readonly inouttext = input.required<InOut>();
  /** The server's time of day, "HH:mm". */
  readonly serverTime = input.required<string>();
  /** What the phone's clock says, when it is another time: that is what will be recorded. */
  readonly phoneTime = input<string>();
  /** Latitude and longitude, with a comma between. */
  readonly showplace = input.required<string>();
  /** How many registered places the phone knows. */
  readonly countparam = input(0);
  /** The registered places around that position. */
  readonly mylocdata = input.required<readonly MatchedPlace[]>();
  /** The name of the place as the user has typed it before, for a time that was not recorded. */
  readonly typed = input('');
  /** Whether a photo may be taken. */
  readonly flag = input(false);
  /** True when the app asks by itself. */
  readonly reminder = input(false);
  /** The day whose time out is missing, "yyyyMMdd", when it can be made up for. */
  readonly previousDay = input<string>();
  /** Why nothing can be recorded now. */
  readonly refusal = input<string>();

  private readonly choice = viewChild(PlaceChoice);
  protected readonly checkPhoto = signal(false);

  protected readonly icons = { missed: calendarOutline, alert: alertCircleOutline };
  protected readonly textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    phoneTime: ['Recorded by your phone’s clock:', 'သင့်ဖုန်းနာရီအတိုင်း မှတ်တမ်းတင်မည့် အချိန် -'],
    remind: ['Remind', 'သတိပေးချက်'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
    missed: ['Time out of', 'ကျန်ခဲ့သော အလုပ်ဆင်းချိန် ဖြည့်မည် -'],
    earlier: ['I left earlier', 'ယခုမတိုင်မီ ဆင်းခဲ့သည်'],
    today: ['Time out today', 'ယနေ့ ဆင်းမည်'],
  });
  protected readonly title = computed(() => {
    const title = this.textData()[this.inouttext()];
    return this.reminder() ? `${title} ${this.textData().remind}` : title;
  });
  protected readonly time = computed(() => timeFormat(this.serverTime()));
  protected readonly missed = computed(() => this.previousDay() && shownDay(this.previousDay()!));
  /** True when the missing time out is an earlier day's: that, not today's, is what the user has to do. */
  protected readonly isOverdue = computed(() => !!this.missed() && this.previousDay() !== recordToday());

  constructor() {
    handBack(() => this.choice()?.typed() ?? '');
  }

  protected cancel() {
    return this.close('cancel');
  }

  protected goPrevious() {
    return this.close('previous');
  }

  protected save() {
    return this.close({ ...this.choice()!.chosen(), checkPhoto: this.checkPhoto() });
  }
}
