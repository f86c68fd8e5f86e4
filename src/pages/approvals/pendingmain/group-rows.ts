import { afterRenderEffect, Component, computed, ElementRef, inject, input, linkedSignal, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarOutline, chevronForward } from 'ionicons/icons';
import { LoadMore } from '@/components/lists/load-more';
import { Decider } from '@/pages/approvals/deciding/decider';
import { type Decision, peopleText, type Verdict, verdictsOn, verdictTexts } from '@/pages/approvals/deciding/decision';
import { DecisionBar } from '@/pages/approvals/deciding/decision-bar';
import { areCurrent } from '@/pages/approvals/kinds/approval-kind';
import { growingList } from '@/providers/lists/growing-list';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';
import { toldApart } from '@/providers/texts/namesakes';
import { Spoken } from '@/providers/texts/spoken';
import type { ApprovalBundle } from '@/records/requests/approval';
import type { LeaveRow } from '@/records/requests/leave';
import { statusCode } from '@/records/requests/request';
import type { ApprovalGroup, Loaded } from './inbox';

/** The requests of the open group, and the buttons that decide the ticked ones. */
@Component({
  selector: 'app-group-rows',
  imports: [DecisionBar, IonButton, IonCheckbox, IonIcon, LoadMore, Spoken],
  templateUrl: './group-rows.html',
  styleUrl: './group-rows.css',
})
export class GroupRows {
  private readonly decider = inject(Decider);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);

  readonly group = input.required<ApprovalGroup>();
  readonly loaded = input.required<Loaded>();

  protected readonly icons = { calendarOutline, chevronForward };
  protected readonly records = growingList(computed(() => this.group().data));
  protected readonly rows = computed(() => {
    const { kind } = this.group();
    return this.records.rows().map((record) => {
      const { id, userId, name, lines, excerpt } = kind.row(record);
      const heading = `${id} ~ ${userId ? this.applicants().get(record) : name}`;
      return { record, heading, lines: lines.filter(Boolean), excerpt, leave: kind.leave?.(record) };
    });
  });
  /** Who has asked for what. */
  private readonly applicants = computed(() => {
    const { kind, data } = this.group();
    const rows = data.map((record) => kind.row(record));
    const names = toldApart(rows.map(({ id, userId = id, name }) => ({ id: userId, name })));
    return new Map(data.map((record, place) => [record, names[place]]));
  });

  /** From what the approver has taken the tick, in every group: also while it is closed, and through the next load. */
  readonly unticked = model.required<ReadonlySet<string>>();
  /** Those of all others, drawn or not. */
  protected readonly ticked = computed(
    () => new Set(this.group().data.flatMap(({ syskey }) => (this.unticked().has(this.tickOf(syskey)) ? [] : syskey))),
  );
  protected readonly hasTicks = computed(() => {
    const { bulk } = this.group().kind;
    return !!bulk && !(bulk.hidesRejectedTicks && this.loaded().status === 'rejected');
  });
  protected readonly verdicts = computed(() => {
    const [{ kind, showcount }, { status, bundle }] = [this.group(), this.loaded()];
    return kind.bulk && showcount > 0 ? verdictsOn(status, bundle.admin ? kind.bulk.reversible : []) : [];
  });

  /** What the approver has chosen last. All of the same status again is no other choice. */
  private readonly choice = linkedSignal<Loaded, object>({
    source: this.loaded,
    computation: ({ status, days, choice }, last) =>
      last && !days && !last.source.days && status === last.source.status ? last.value : choice,
  });

  constructor() {
    // Below a long group, which closes, or in place of others, they would begin at their end.
    afterRenderEffect(() => {
      this.choice();
      const group = this.element.parentElement!;
      if (topOf(group) < topOf(group.firstElementChild!)) group.scrollIntoView();
    });
  }

  protected selectList(key: number, isTicked: boolean) {
    const keys = new Set(this.unticked());
    if (isTicked) keys.delete(this.tickOf(key));
    else keys.add(this.tickOf(key));
    this.unticked.set(keys);
  }

  /** Requests of two kinds may have one key. */
  private tickOf(key: number): string {
    return `${this.group().name} ${key}`;
  }

  protected gotoDetail(record: { syskey: number }) {
    const [{ name, kind }, { status, bundle }] = [this.group(), this.loaded()];
    // Not a copy: `asItCame` knows the row itself alone.
    const data = Object.assign(record, { formtype: name });
    const params = { data, paramstapproval: statusCode(status), mayDecide: bundle.admin };
    return this.navigation.push(kind.screen ?? 'PendingdetailPage', params);
  }

  protected getLeavelist(data: LeaveRow) {
    return this.navigation.push('LeavelistPage', { data });
  }

  protected async saveAll(verdict: Verdict) {
    const [ticked, { bundle, status }] = [this.ticked(), this.loaded()];
    // Some kinds send other records than those that show, and can't decide what is not among them.
    const keys = new Set<number>();
    const taken = <T extends { syskey: number }>(rows: T[]) => {
      const found = rows.filter(({ syskey }) => ticked.has(syskey));
      for (const { syskey } of found) keys.add(syskey);
      return found;
    };
    const user = this.session.user()!;
    const deciding = { verdict, user, domain: this.session.tenant().domain };
    const { kind, data } = this.group();
    const { handover, body } = kind.bulk!.decision(bundle, taken, deciding);
    if (keys.size === 0) return this.overlays.toast('Please select data!', 2000);
    const has = (inbox: ApprovalBundle) => {
      const decided = new Set(kind.set(inbox).rows.map(({ syskey }) => syskey));
      return [...keys].every((key) => decided.has(key));
    };
    const rows = data.filter(({ syskey }) => keys.has(syskey));
    const decision: Decision = {
      read: { status, isCurrent: (inbox) => areCurrent(kind, rows, status, inbox) },
      seenIn: { status: verdict, has },
      decides: { kind, keys: [...keys] },
      handover,
      confirmation: `${this.language.text(verdictTexts[verdict])} (${keys.size})?`,
      people: peopleText(rows.map((row) => this.applicants().get(row)!)),
      reason: {},
      operation: 'serviceApproval/approveAll',
      callSite: 210,
      body: (reason) => ({ n5: statusCode(verdict), syskey: user.empSK, ...body(reason) }),
      covers: true,
    };
    await this.decider.decide(decision, verdict);
  }
}

function topOf(element: Element): number {
  return element.getBoundingClientRect().top;
}
