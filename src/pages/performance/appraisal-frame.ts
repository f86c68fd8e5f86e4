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
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { formDay, recordDay, recordToday } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import { type AppraisalHeader, appraisalHeader } from '@/records/performance/appraisal';
import { list, record } from '@/records/reader';

/** Something that a form's questions wait for. */
export interface Source {
  isLoading(): boolean;
  failed(): boolean;
  /** What the server said in place of an answer. */
  refusal(): string;
  reload(): unknown;
}

/** The days of an appraisal as its header carries them: applied for, first and last. */
export type Days = Pick<AppraisalHeader, 't2' | 't3' | 't4'>;

/** An appraisal as it is sent, and the request that saves it. */
export interface FilledIn {
  operation: string;
  callSite: number;
  appraisalHeaderData: Partial<AppraisalHeader>;
  arlData: object[];
}

/** More appraisals than anybody has. */
const many = 1000;
const listed = record({ arlData: list(appraisalHeader) });

/**
 * An appraisal around its questions: the days, and the button that saves it. The fields that choose the questions go
 * into the slot "choice". Nothing is saved until the questions are there, or their answers would be lost.
 */
@Component({
  selector: 'app-appraisal-frame',
  imports: [BusySpinner, DateRangeBar, IonButton, IonContent, NoData, TitleBar],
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
        <app-no-data text="" [failed]="true" [refusal]="refusal()" [retry]="retry" />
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
  /** Its screen's. */
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** The saved appraisal; none for a new one. */
  readonly row = input<AppraisalHeader>();
  /** The name under the title. */
  readonly appraisee = input<string>();
  readonly sources = input.required<readonly Source[]>();
  readonly maySave = input(true);
  /**
   * The appraisal with these days, and with the row of a saved one as it is now. Nothing while it can't be sent, which the
   * user has been told.
   */
  readonly filledIn = input.required<(days: Days, now?: AppraisalHeader) => Promise<FilledIn | undefined>>();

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

  protected readonly refusal = computed(
    () =>
      this.sources()
        .find((source) => source.failed() && source.refusal())
        ?.refusal() ?? '',
  );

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
    const isSaved = await this.saving.run(async (left) => {
      const row = this.row();
      const now = row && (await this.read(row));
      const appraisal = row && !now ? undefined : await this.filledIn()(days, now);
      left.throwIfAborted();
      return appraisal && this.overlays.during(this.send(appraisal), this.row() ? 'Updating...' : 'Saving...');
    });
    if (!isSaved) return;
    this.events.publish('saveAPA', true);
    await this.close();
  }

  private send({ operation, callSite, ...appraisal }: FilledIn): Promise<boolean> {
    const send = (body: object) => this.server.post(operation, body, { reply: clearReply });
    const look = (sent: object) => this.isThere((sent as typeof appraisal).appraisalHeaderData);
    return this.saving.save(appraisal, { send, look }, { callSite });
  }

  /** A saved appraisal as it is now: others may have moved it on. Nothing when it can't be read, which the user is told. */
  private async read(row: AppraisalHeader): Promise<AppraisalHeader | undefined> {
    const whose = { n1: row.n1, mstatus: row.n1 === this.user.empSK ? 0 : 1 };
    const asked = { ...whose, fromdate: '', todate: '', pager: { current: 1, size: many } };
    const asking = { reply: listed, callSite: 19 };
    const reply = await this.server.readOrTell('serviceAppraisal/getAPAHeaderByTemplateNDate', asked, asking);
    return reply && (reply.arlData.find(({ syskey }) => syskey === row.syskey) ?? row);
  }

  /** Whether a new appraisal is among the newest of the list. A change leaves no trace there, and may be sent again. */
  private async isThere({ syskey, n1, n3, t3, t4 }: Partial<AppraisalHeader>): Promise<boolean> {
    if (syskey) return false;
    const asked = { n1: this.user.empSK, mstatus: 0, fromdate: '', todate: '', pager: { current: 1, size: 20 } };
    const reply = await this.server.readRows('serviceAppraisal/getAPAHeaderByTemplateNDate', asked, { reply: listed });
    if (!reply) throw new Error('Nobody knows whether the appraisal is there');
    return reply.arlData.some((row) => row.n1 === n1 && row.n3 === n3 && row.t3 === t3 && row.t4 === t4);
  }
}
