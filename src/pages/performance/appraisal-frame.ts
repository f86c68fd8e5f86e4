import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { NoData } from '@/components/lists/no-data';
import { Events } from '@/providers/events';
import { Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';
import { formDay, recordDay, recordToday } from '@/providers/texts/time-texts';
import type { AppraisalHeader } from '@/records/performance/appraisal';

/** Something that a form's questions wait for. */
export interface Source {
  isLoading(): boolean;
  failed(): boolean;
  reload(): unknown;
}

/** The days of an appraisal as its header carries them: applied for, first and last. */
export type Days = Pick<AppraisalHeader, 't2' | 't3' | 't4'>;

/**
 * An appraisal around its questions: the days, and the button that saves it. The fields that choose the questions go
 * into the slot "choice". Nothing is saved until the questions are there, or their answers would be lost.
 */
@Component({
  selector: 'app-appraisal-frame',
  imports: [BusySpinner, DateRangeBar, IonButton, IonContent, NoData, TitleBar],
  providers: [Saving],
  template: `
    <app-title-bar [text]="textData().title" [subtitle]="appraisee()">
      @if (maySave()) {
        <ion-button class="uni" [disabled]="isBusy() || failed()" (click)="submit()">
          {{ row() ? textData().update : textData().save }}
        </ion-button>
      }
    </app-title-bar>
    <ion-content>
      <app-busy-spinner [busy]="isBusy()" />
      <div class="form" [inert]="saving.isBusy()">
        <app-date-range-bar [(start)]="startDate" [(end)]="endDate" />
        <ng-content select="[slot=choice]" />
      </div>
      @if (failed()) {
        <app-no-data text="" [failed]="true" [retry]="retry" />
      } @else {
        <div [inert]="isBusy()"><ng-content /></div>
      }
    </ion-content>
  `,
  styles: ':host { display: contents }',
})
export class AppraisalFrame {
  private readonly close = closer();
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);

  /** The saved appraisal; none for a new one. */
  readonly row = input<AppraisalHeader>();
  /** The name under the title. */
  readonly appraisee = input<string>();
  readonly sources = input.required<readonly Source[]>();
  readonly maySave = input(true);
  /** Sends the appraisal, and answers true when it is saved; otherwise the user has been told. */
  readonly save = input.required<(days: Days, left: AbortSignal) => Promise<boolean>>();

  protected readonly textData = texts({
    title: ['Appraisal', 'အကဲဖြတ်ချက်'],
    save: ['Save', 'သိမ်းမည်'],
    update: ['Update', 'ပြင်ဆင်မည်'],
  });
  protected readonly startDate = linkedSignal(() => formDay(this.row()?.t3 ?? recordToday()));
  protected readonly endDate = linkedSignal(() => formDay(this.row()?.t4 ?? recordToday()));

  protected readonly isBusy = computed(
    () => this.saving.isBusy() || this.sources().some((source) => source.isLoading()),
  );
  protected readonly failed = computed(() => this.sources().some((source) => source.failed()));

  protected readonly retry = () => {
    for (const source of this.sources()) if (source.failed()) source.reload();
  };

  protected async submit() {
    if (this.isBusy() || this.failed()) return;
    const days = {
      t2: this.row()?.t2 ?? recordToday(),
      t3: recordDay(this.startDate()),
      t4: recordDay(this.endDate()),
    };
    if (days.t3 > days.t4) return this.overlays.toast('Invalid Date');
    if (!(await this.saving.run((left) => this.save()(days, left)))) return;
    this.events.publish('saveAPA', true);
    await this.close();
  }
}
