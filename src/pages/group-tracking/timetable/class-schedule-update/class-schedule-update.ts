import { Component, computed, inject, input, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { DateField } from '@/components/forms/date-field';
import { DeleteButton } from '@/components/forms/delete-button';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { timeError, whileEditing } from '@/pages/group-tracking/timetable/plan';
import { type EntryTime, Timetable } from '@/pages/group-tracking/timetable/timetable';
import { timetableTexts } from '@/pages/group-tracking/timetable/timetable-texts';
import { Proposal } from '@/providers/forms/proposal';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';
import { formDay } from '@/providers/texts/time-texts';
import type { ClassScheduleEntry } from '@/records/chat/group-tracking';

const wording = { ...whileEditing, sameTime: 'Start Time and  end Time could not be same!' };

/** One entry of a timetable: a new one, or one to move or delete. */
@Component({
  selector: 'page-class-schedule-update',
  providers: [Proposal, Saving],
  templateUrl: './class-schedule-update.html',
  styles: `
    /* Large letters grow as far as a Wednesday has room with its year. */
    .form > app-date-field {
      font-size: min(1rem, 5vw);
    }
  `,
  imports: [BusySpinner, DateField, DeleteButton, ErrorLine, FormField, FormFooter, IonContent, TitleBar],
})
export class ClassScheduleUpdatePage {
  protected readonly close = closer();
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly timetable = inject(Timetable);
  private readonly touched = touchedFields();

  /** The entry to change; blank for a new one. */
  readonly schedule = input<ClassScheduleEntry | ''>('');
  /** The key of the group. */
  readonly gpsk = input.required<number>();

  protected readonly textData = texts({ ...timetableTexts, save: ['Save', 'သိမ်းမည်'], update: ['Update', 'ပြင်မည်'] });
  protected readonly errTime = signal<string | undefined>(undefined);

  private readonly stored = computed(() => this.schedule() || undefined);
  private readonly entered = inject(Proposal).values(this.stored, (stored, [date, time]) =>
    stored ? timeOf(stored) : { date, startTime: time, endTime: time },
  );
  protected readonly entry = form(this.entered);

  constructor() {
    keepWritten(() => this.entry().dirty());
  }

  protected async goSave() {
    const [entered, stored] = [this.entered(), this.stored()];
    this.errTime.set(timeError(entered, wording));
    if (this.errTime()) return;
    const together = [['startTime', 'endTime']] as const;
    const fill = (now?: ClassScheduleEntry) => this.touched(entered, timeOf, { stored, now, together });
    await this.send(() => this.timetable.save(this.gpsk(), fill, this.saving, stored));
  }

  protected async deleteSchedule() {
    if (!(await this.overlays.confirm(this.textData().delete))) return;
    await this.send(() => this.timetable.delete(this.gpsk(), this.stored()?.syskey ?? 0, 65));
  }

  private async send(change: () => Promise<boolean>) {
    if (await this.saving.run(change)) await this.close();
  }
}

function timeOf({ t1, t3, t4 }: Pick<ClassScheduleEntry, 't1' | 't3' | 't4'>): EntryTime {
  return { date: formDay(t1), startTime: t3.slice(0, 5), endTime: t4.slice(0, 5) };
}
