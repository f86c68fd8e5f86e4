import { Component } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';

/** The menu of a timetable. It answers 0 to delete all of it, and 1 to add to it. */
@Component({
  selector: 'page-popover-for-schedule',
  imports: [IonItem, IonLabel, IonList],
  template: `
    <ion-list lines="none">
      <ion-item button (click)="close(0)"
        ><ion-label class="uni">{{ textData().deleteAll }}</ion-label></ion-item
      >
      <ion-item button (click)="close(1)"
        ><ion-label class="uni">{{ textData().add }}</ion-label></ion-item
      >
    </ion-list>
  `,
})
export class PopoverForSchedulePage {
  readonly close = closer<0 | 1>();

  protected readonly textData = texts({
    deleteAll: ['Delete All', 'အားလုံးဖျက်ရန်'],
    add: ['Add Schedule', 'အချိန်ဇယားထပ်ထည့်ရန်'],
  });
}
