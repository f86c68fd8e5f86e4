import { Component, computed, input, output, type Signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { pencil } from 'ionicons/icons';
import { AddButton } from '@/components/lists/add-button';
import { DeleteOption } from '@/components/lists/delete-option';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { growingList } from '@/providers/lists/growing-list';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { shownDay, timeFormat } from '@/providers/texts/time-texts';
import type { ClassScheduleEntry } from '@/records/chat/group-tracking';
import { weekdays } from './plan';

/** A time as a timetable shows it: with two digits for the hour before noon, and as few as it needs after. */
export function convertTime(time: string): string {
  return /^\d\d:\d\d/.test(time) ? timeFormat(time).replace(/^\d:\d\d AM/, '0$&') : time;
}

/** The entries of a timetable. They fill a screen below its title. */
@Component({
  selector: 'app-entry-rows',
  templateUrl: './entry-rows.html',
  styles: ':host { display: contents }',
  imports: [
    AddButton,
    DeleteOption,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    Spoken,
  ],
})
export class EntryRows {
  readonly list = input.required<Omit<LoadedList, 'rows'> & { rows: Signal<ClassScheduleEntry[]> }>();
  /** What leads to an entry's form: nothing, a pencil, or the row, which then also slides open to be deleted. */
  readonly editBy = input<'pencil' | 'row'>();
  /** The names of the days, from Sunday on. */
  readonly dayNames = input(weekdays);
  readonly busy = input(false);

  /** An entry is to be changed, or (blank) added. */
  readonly edit = output<ClassScheduleEntry | ''>();
  readonly remove = output<ClassScheduleEntry>();

  protected readonly icons = { pencil };
  protected readonly textData = texts({ none: ['No Schedule Found', 'အချိန်ဇယားမရှိပါ'] });
  protected readonly drawn = growingList(computed(() => this.list().rows()));
  protected readonly rows = computed(() =>
    this.drawn.rows().map((entry) => ({
      entry,
      day: `${this.dayNames()[entry.n3 - 1] ?? ''} (${shownDay(entry.t1)})`,
      times: [entry.t3, entry.t4].map(convertTime).join(' ~ '),
    })),
  );
}
