import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { complete, inProgress, none, okrPeriods, statusesOf, task } from '@/pages/performance/okr-codes';
import { itemsOf } from '@/pages/performance/own-items';
import { Events } from '@/providers/events';
import { limit } from '@/providers/forms/limit';
import { Proposal } from '@/providers/forms/proposal';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { sameIn } from '@/providers/requests/request-kind';
import { closer } from '@/providers/screens/navigation';
import { refusable, replyValue } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { formDay, formNow, type Moment, recordDay } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import type { OkrItem } from '@/records/performance/okr';
import { list, number, record, text } from '@/records/reader';

const parents = rowsOf(list(record({ syskey: number, t2: text })), (rows) => rows);
/** The body of a reply with the status 400. */
const objection = record({ message: text });
/** A new item gets its ID from the server. */
const isSame = sameIn<OkrItem>('t2', 't3', 't4', 't7', 't8', 'n4', 'n7');

/** Where an item stands in a list: its status, and its days as "yyyyMMdd". */
interface SavedItem {
  status: number;
  first: string | null;
  last: string | null;
}

/** One objective, key result, KPI, task or deal to change, or a new task or deal. Every field may stay blank. */
@Component({
  selector: 'page-okr',
  providers: [Proposal, Saving],
  templateUrl: './okr.html',
  imports: [BusySpinner, ChoiceList, DateField, FormField, FormFooter, IonContent, IonInput, TextBox, TitleBar],
})
export class OkrPage {
  /** Hands back what was saved. */
  readonly close = closer<SavedItem>();
  private readonly events = inject(Events);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();
  protected readonly user = inject(Session).user()!;

  /** The item; none for a new one. */
  readonly data = input<OkrItem | ''>();
  /** The type of a new item. */
  readonly type = input(task);

  protected readonly textData = texts({ title: ['Task', 'မှတ်စု'] });
  protected readonly item = computed(() => this.data() || undefined);
  protected readonly statuses = computed(() => statusesOf(this.item()?.n4 ?? this.type()));
  protected readonly isCompleted = computed(() => !!this.statuses() && this.item()?.n7 === complete);

  protected readonly objectives = parentChoices('serviceOKR/getObjectiveList', 500);
  protected readonly keyResults = parentChoices('serviceOKR/getKeyResultList', 501);
  protected readonly periods = okrPeriods(() => !!this.item());

  protected readonly fields = form(inject(Proposal).values(this.item, valuesOf), ({ reference }) =>
    limit(reference, () => (this.item() ? undefined : 500)),
  );

  constructor() {
    keepWritten(() => this.fields().dirty());
  }

  protected saveOkr() {
    return this.saving.submit(this.fields, async () => {
      const tell = () => this.events.publish('okrchange', 'okrchange');
      const telling = { callSite: 379, stored: this.item(), tell };
      if (!(await this.saving.saveRow(this.kept, (now) => this.filledIn(now), telling))) return false;
      const { n7: status, t3: first, t4: last } = this.filledIn();
      await this.close({ status, first, last });
      return true;
    });
  }

  private readonly send = (item: object) =>
    this.server
      .change('serviceOKR/saveOKR', item, { reply: clearReply })
      .then(({ state, msgDesc }) => ({ state, msgDesc: state ? msgDesc : 'Save fail!' }), objectionIn);

  private readonly kept: Kept<OkrItem, ReturnType<typeof this.filledIn>> = {
    rows: async (sent) => {
      const { n4, n7 } = sent ?? this.item()!;
      const read = async (status: number) => {
        const { operation, fields, reply } = itemsOf(n4, status);
        return (await this.server.post(operation, fields, { reply: refusable(reply), isLook: true })).rows;
      };
      // A saved item may have got another status meanwhile, or have none that can be chosen.
      const others = (this.item() && this.statuses()?.map(({ data }) => data)) ?? [];
      return (await Promise.all([...new Set([n7, ...others])].map(read))).flat();
    },
    isSame,
    send: this.send,
  };

  /** What is sent: what the user has changed, on a saved item as it is now. */
  private filledIn(item = this.item()) {
    const together = [
      ['startDate', 'endDate'],
      ['status', 'completedDate'],
    ] as const;
    const values = this.touched(this.fields().value(), valuesOf, { stored: this.item(), now: item, together });
    const id = item?.t1 ?? 'TBA';
    // A new item leaves out what holds no value; a saved one must be able to empty it.
    const given = <T>(value: T) => (item || value ? value : undefined);
    return {
      syskey: item?.syskey ?? 0,
      userid: this.user.userId,
      username: this.user.userName,
      t1: id,
      t2: given(values.description),
      t3: recordDay(values.startDate) || null,
      t4: recordDay(values.endDate) || null,
      t6: values.completedDate,
      t7: given(values.reference),
      t8: given(values.memo),
      t9: id,
      n3: item?.n3,
      n4: item?.n4 ?? this.type(),
      n5: item?.n5,
      n7: values.status,
      n8: given(values.objective),
      n9: this.user.empSK,
      n10: given(values.keyResult),
      n12: given(values.period),
      objectiveID: '',
      keyResultID: '',
    };
  }
}

/** What a server says as it takes back a request, with the status 400. */
function objectionIn(failure: unknown) {
  const isObjection = failure instanceof HttpErrorResponse && failure.status === 400;
  const { message } = objection(isObjection && replyValue(failure.error));
  if (!message) throw failure;
  return { state: false, msgDesc: message };
}

/** The objectives or the key results that an item can belong to. */
function parentChoices(operation: string, callSite: number) {
  const list = serverList(() => ({ operation, reply: parents, callSite }));
  const named = computed(() => list.rows().map(({ t2, syskey }) => ({ name: t2, data: syskey })));
  return { ...list, choices: computed(() => (named().length > 0 ? named() : [none])) };
}

/** What the form starts with: the opened item, or one that is in progress today. */
function valuesOf(item?: OkrItem, [today]: Moment = formNow()) {
  return {
    status: item?.n7 ?? inProgress,
    completedDate: item && /^\d{8}$/.test(item.t6) ? formDay(item.t6) : '-',
    description: item?.t2 ?? '',
    period: item?.n12 ?? none.data,
    startDate: formDay(item?.t3 ?? today),
    endDate: formDay(item?.t4 ?? today),
    objective: item?.n8 ?? none.data,
    keyResult: item?.n10 ?? none.data,
    reference: item?.t7 ?? '',
    memo: item?.t8 ?? '',
  };
}
