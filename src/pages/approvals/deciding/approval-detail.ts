import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { calendarOutline, star } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { areCurrent, type ApproverChanges, type DetailKind } from '@/pages/approvals/kinds/approval-kind';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { serverList } from '@/providers/lists/server-list';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { ApprovalBundle } from '@/records/requests/approval';
import type { LeaveRow } from '@/records/requests/leave';
import { requestStatus } from '@/records/requests/request';
import { Decider } from './decider';
import { type Decision, type Verdict, verdictsOn } from './decision';
import { DecisionBar } from './decision-bar';

/** How long a decided request stays in view, in milliseconds. */
const lingering = 1000;

/** One request in full, with the buttons that decide it. What is put inside stands above its fields. */
@Component({
  selector: 'app-approval-detail',
  imports: [
    AttachmentStrip,
    BusySpinner,
    ChoiceList,
    DateField,
    DecisionBar,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonTextarea,
    IonToolbar,
    Spoken,
    TextBox,
    TitleBar,
  ],
  providers: [Decider, Saving],
  templateUrl: './approval-detail.html',
  styles: `
    :host {
      display: contents;
    }

    [slot='label'] ion-icon {
      display: inline-block;
      color: var(--ion-color-primary);
    }
  `,
})
export class ApprovalDetail<R extends { syskey: number }, L> {
  private readonly close = closer();
  protected readonly decider = inject(Decider);
  protected readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly user = this.session.user()!;

  readonly kind = input.required<DetailKind<R, L>>();
  readonly data = input.required<R>();
  /** The code of the status under which the request was listed. */
  readonly status = input.required<number | string>();
  /** True when the approver may reverse a decision. */
  readonly mayReverse = input(false);

  /** What the kind has looked up for this request. */
  readonly lookup = serverList(() => this.kind().lookup?.(this.data(), this.user));

  private readonly changes = signal<ApproverChanges>({});
  private readonly shown = computed(() => ({
    status: requestStatus(Number(this.status())),
    listed: this.lookup.rows(),
    changes: this.changes(),
  }));
  protected readonly icons = { calendarOutline, star };
  protected readonly lines = computed(() =>
    this.kind()
      .fields(this.data(), this.shown())
      .map((line) => line.filter((field) => !!field))
      .filter((line) => line.length > 0),
  );
  protected readonly attachments = computed(() => this.kind().attachments?.(this.data()));
  protected readonly verdicts = computed(() =>
    verdictsOn(this.shown().status, this.mayReverse() ? this.kind().reversible : []),
  );

  private readonly isClosing = signal(false);
  protected readonly isLocked = computed(() => this.decider.isDeciding() || this.isClosing());

  constructor() {
    const isWritten = () => this.verdicts().length > 0 && Object.keys(this.changes()).length > 0;
    keepWritten(() => isWritten() && !this.isClosing());
  }

  protected change(changes: ApproverChanges | undefined) {
    this.changes.update((before) => ({ ...before, ...changes }));
  }

  protected async decide(verdict: Verdict) {
    if (this.isLocked()) return;
    const deciding = { verdict, user: this.user, domain: this.session.tenant().domain };
    const decision = this.kind().decision(this.data(), deciding, this.shown());
    const { syskey } = this.data();
    const sent = this.openFields(this.data(), this.changes());
    const has = (bundle: ApprovalBundle) =>
      !!this.kind()
        .set?.(bundle)
        .rows.some((row) => row.syskey === syskey && this.openFields(row) === sent);
    const about = { seenIn: { status: verdict, has }, decides: { kind: this.kind(), keys: [syskey] } };
    const outcome = await this.decider.decide({ ...decision, ...about, read: this.read() }, verdict);
    if (!outcome || (outcome === 'refused' && !this.kind().closesWhenRefused)) return;
    this.isClosing.set(true);
    // Words that have stood here for a while would go with the screen.
    setTimeout(() => void this.close(), outcome === 'outdated' ? 0 : lingering);
  }

  /** What the fields hold that an approver can change: another officer may have decided the request with other words. */
  private openFields(row: R, changes: ApproverChanges = {}): string {
    const fields = this.kind().fields(row, { status: 'submitted', listed: [], changes }).flat();
    return JSON.stringify(fields.flatMap((field) => (field && field.change ? String(field.value).trim() : [])));
  }

  /** What the approver has read, where the inbox lists such requests. */
  private read(): Decision['read'] {
    const [kind, data, { status }] = [this.kind(), this.data(), this.shown()];
    return kind.set && status && { status, isCurrent: (bundle) => areCurrent(kind, [data], status, bundle) };
  }

  protected getLeavelist(data: LeaveRow) {
    return this.navigation.push('LeavelistPage', { data });
  }
}
