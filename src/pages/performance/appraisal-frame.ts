import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { NoData } from '@/components/lists/no-data';
import { Events } from '@/providers/events';
import { Proposal } from '@/providers/forms/proposal';
import { type Kept, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { sameIn } from '@/providers/requests/request-kind';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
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

/** An appraisal as it is sent. */
export interface FilledIn {
  appraisalHeaderData: Partial<AppraisalHeader>;
  arlData: object[];
}

/** A saved appraisal as it is now, with its questions `Q`; the list of appraisals has none. */
export interface SavedAppraisal<Q> {
  syskey: number;
  header: AppraisalHeader;
  questions?: Q;
}

/** What a form of appraisals has of its own. */
export interface AppraisalForm<Q> {
  /** The operation that saves, and its number for support. */
  operation: string;
  callSite: number;
  /** The questions of the saved appraisal as they are answered now. */
  read(): Promise<Q>;
  /** The appraisal with these days; of a saved one, what the user has changed. */
  fill(days: Days, now?: SavedAppraisal<Q>): FilledIn;
  /** The answers as they are sent. */
  answers(questions: Q): object[];
  /** Whether others have moved a saved appraisal on, past what the user may change. */
  isDecided(now: SavedAppraisal<Q>): boolean;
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
        <app-no-data [failed]="true" [refusal]="refusal()" [retry]="retry" />
      } @else {
        <div [inert]="isBusy()"><ng-content /></div>
      }
    </ion-content>
  `,
  styles: ':host { display: contents }',
})
export class AppraisalFrame<Q> {
  private readonly close = closer();
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  /** Its screen's. */
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();
  private readonly user = inject(Session).user()!;

  /** The saved appraisal; none for a new one. */
  readonly row = input<AppraisalHeader>();
  /** The name under the title. */
  readonly appraisee = input<string>();
  readonly sources = input.required<readonly Source[]>();
  readonly maySave = input(true);
  readonly form = input.required<AppraisalForm<Q>>();

  protected readonly textData = texts({
    title: ['Appraisal', 'အကဲဖြတ်ချက်'],
    save: ['Save', 'သိမ်းမည်'],
    update: ['Update', 'ပြင်ဆင်မည်'],
  });
  private readonly today = inject(Proposal).day;
  protected readonly startDate = linkedSignal(() => formDay(this.row()?.t3 ?? this.today()));
  protected readonly endDate = linkedSignal(() => formDay(this.row()?.t4 ?? this.today()));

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
    if (this.startDate() > this.endDate()) return this.overlays.toast('Invalid Date');
    const isSaved = await this.saving.run(() =>
      this.overlays.during(this.save(), this.row() ? 'Updating...' : 'Saving...'),
    );
    if (isSaved) await this.close();
  }

  private save() {
    const { operation, callSite, fill, answers, isDecided } = this.form();
    const stored = this.row();
    const kept: Kept<SavedAppraisal<Q>, FilledIn> = {
      rows: () => (stored ? this.read(stored) : this.readNewest()),
      isSame: ({ header, questions }, { appraisalHeaderData: sent, arlData }) =>
        sameIn<AppraisalHeader>('n1', 'n3', 't3', 't4')(header, sent) &&
        (!questions || inWords(answers(questions)) === inWords(arlData)),
      send: (appraisal) => this.server.change(operation, appraisal, { reply: clearReply }),
    };
    return this.saving.saveRow(kept, (now) => fill(this.days(now?.header), now), {
      stored: stored && { syskey: stored.syskey, header: stored },
      isDecided: (now, earlier) => !earlier && isDecided(now),
      callSite,
      tell: () => this.events.publish('saveAPA', true),
    });
  }

  private days(now?: AppraisalHeader): Days {
    const entered = { period: [this.startDate(), this.endDate()] };
    const valuesOf = ({ t3, t4 }: AppraisalHeader) => ({ period: [formDay(t3), formDay(t4)] });
    const [first, last] = this.touched(entered, valuesOf, { stored: this.row(), now }).period;
    return { t2: now?.t2 ?? recordToday(), t3: recordDay(first), t4: recordDay(last) };
  }

  /** A saved appraisal as others have left it; none when it is gone. */
  private async read({ syskey, n1 }: AppraisalHeader): Promise<SavedAppraisal<Q>[]> {
    const find = async (whose: number, mstatus: 0 | 1) =>
      (await this.list(many, whose, mstatus)).find((header) => header.syskey === syskey);
    // Somebody else's may have been opened from either list.
    const findHeader = async () => (n1 !== this.user.empSK && (await find(n1, 1))) || (await find(this.user.empSK, 0));
    const [header, questions] = await Promise.all([findHeader(), this.form().read()]);
    return header ? [{ syskey, header, questions }] : [];
  }

  /** A new appraisal stands among the newest of the user's list. */
  private async readNewest(): Promise<SavedAppraisal<Q>[]> {
    return (await this.list(20, this.user.empSK, 0)).map((header) => ({ syskey: header.syskey, header }));
  }

  private async list(size: number, n1: number, mstatus: 0 | 1): Promise<AppraisalHeader[]> {
    const asked = { n1, mstatus, fromdate: '', todate: '', pager: { current: 1, size } };
    const asking = { reply: refusable(listed), isLook: true };
    return (await this.server.post('serviceAppraisal/getAPAHeaderByTemplateNDate', asked, asking)).arlData;
  }
}

/** What answers say; a blank at an end is not kept everywhere. */
function inWords(answers: object[]): string {
  return JSON.stringify(answers, (_, value: unknown) => (typeof value === 'string' ? value.trim() : value));
}
