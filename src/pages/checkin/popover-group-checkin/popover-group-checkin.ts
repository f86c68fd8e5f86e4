import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PlaceLink } from '@/components/places/place-link';
import { texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';

/** Asks whether the user is where they are for a group that meets there. */
@Component({
  selector: 'page-popover-group-checkin',
  template: `
    <h2 class="uni">{{ question() ?? className() + ' ' + textData().attendance }}</h2>
    <p class="clock">{{ serverTime() }}</p>
    <strong class="uni">{{ locname() }}</strong>
    @if (lat() && lng()) {
      <app-place-link [position]="lat() + ',' + lng()" />
    }
    <div class="halves">
      <ion-button class="uni" fill="outline" (click)="answer('no')">{{ textData().no }}</ion-button>
      <ion-button class="uni" (click)="answer('yes')">{{ textData().yes }}</ion-button>
    </div>
  `,
  imports: [IonButton, PlaceLink],
})
export class PopoverGroupCheckinPage {
  readonly close = closer<'no' | 'yes'>();

  readonly className = input('');
  /** What is asked, in place of the group's name and "Attendance". */
  readonly question = input<string>();
  /** The time that shows, such as "09:05 AM". */
  readonly serverTime = input.required<string>();
  readonly locname = input.required<string>();
  readonly lat = input.required<number>();
  readonly lng = input.required<number>();

  protected readonly textData = texts({
    attendance: ['Attendance', 'တက်ရောက်မှု'],
    no: ['No', 'မလုပ်ပါ'],
    yes: ['Yes', 'လုပ်မည်'],
  });

  protected answer(answer: 'no' | 'yes') {
    return this.close(answer);
  }
}
