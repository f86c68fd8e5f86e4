import { Component, computed, inject, input } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { isValid, parse, parseISO } from 'date-fns';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { DeleteButton } from '@/components/forms/delete-button';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { todosOf } from '@/pages/performance/own-items';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import { limit } from '@/providers/forms/limit';
import { Proposal } from '@/providers/forms/proposal';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { sameIn } from '@/providers/requests/request-kind';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { dayAs } from '@/providers/texts/day-as';
import { Language, texts } from '@/providers/texts/language';
import { formDayOf, formNow, type Moment } from '@/providers/texts/time-texts';
import { clearReply } from '@/records/account/session';
import type { TodoItem } from '@/records/performance/okr';

/** How an entry carries its day. */
const entryDay = 'dd MMM yyyy';
/** More entries than anybody has. */
const many = 1000;
const isSame = sameIn<TodoItem>('t1', 't2', 't3', 't4', 'n2');

/** One to-do entry of the user: a new one, or one to change or delete. */
@Component({
  selector: 'page-todo',
  providers: [Proposal, Saving],
  templateUrl: './todo.html',
  imports: [
    BusySpinner,
    ChoiceList,
    DateField,
    DeleteButton,
    ErrorLine,
    FormField,
    FormFooter,
    IonContent,
    TextBox,
    TitleBar,
  ],
})
export class TodoPage {
  protected readonly close = closer();
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  protected readonly font = inject(Language).font;
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();
  private readonly user = inject(Session).user()!;

  /** The entry; none for a new one. */
  readonly data = input<TodoItem | ''>();

  protected readonly textData = texts({
    title: ['Task', 'မှတ်စု'],
    delete: ['Delete record?', 'ဖျက်ရန် သေချာပါသလား?'],
  });
  protected readonly typed = texts({ hint: ['Write description here ...', 'စာရိုက်ရန် ...'] }, this.font);
  protected readonly statuses = ['Pending', 'Completed'].map((name, data) => ({ name, data }));
  protected readonly priorities = ['High', 'Medium', 'Low'].map((name) => ({ name, data: name }));

  protected readonly entry = computed(() => this.data() || undefined);
  protected readonly fields = form(inject(Proposal).values(this.entry, valuesOf), ({ description }) => {
    validate(description, ({ value }) =>
      value().trim() ? undefined : { kind: 'blank', message: 'Please enter description!' },
    );
    limit(description, 3000);
  });

  constructor() {
    keepWritten(() => this.fields().dirty());
  }

  protected saveData() {
    return this.saving.submit(this.fields, async () => {
      const telling = { callSite: 377, stored: this.entry(), tell: this.tellList };
      if (!(await this.saving.saveRow(this.kept, (now) => this.filledIn(now), telling))) return false;
      await this.close();
      return true;
    });
  }

  private filledIn(now?: TodoItem) {
    const values = this.touched(this.fields().value(), valuesOf, { stored: this.entry(), now });
    const { description: t1, day, time: t3, priority: t4, status: n2 } = values;
    const t2 = dayAs(day, entryDay);
    return { syskey: this.entry()?.syskey ?? 0, t1, t2, t3, t4, n1: this.user.empSK, n2 };
  }

  /** An entry that was never saved is only dropped. */
  protected async confirmDelete() {
    if (this.saving.isBusy() || !(await this.overlays.confirm(this.textData().delete))) return;
    const syskey = this.entry()?.syskey;
    if (!syskey) return this.close();
    const isGone = async () => !(await this.kept.rows()).some((entry) => entry.syskey === syskey);
    await this.saving.run(async () => {
      const deletion = { isGone, callSite: 378, tell: this.tellList };
      const reply = await this.deletions.delete('serviceDailyLog/deleteToDoList', { syskey }, deletion);
      if (!reply) return;
      if (!reply.state) return this.overlays.refusal('Delete fail!');
      await this.close();
    });
  }

  private readonly tellList = () => this.events.publish('todolistchange', 'todolistchange');

  private readonly send = async (entry: object) => {
    const { state, msgDesc } = await this.server.change('serviceDailyLog/saveToDoList', entry, { reply: clearReply });
    return { state, msgDesc: state ? msgDesc : 'Save fail!' };
  };

  private readonly kept: Kept<TodoItem, ReturnType<typeof this.filledIn>> = {
    rows: async () => {
      const { operation, fields, reply } = todosOf(this.user.empSK, 1, many);
      return (await this.server.post(operation, fields, { reply: refusable(reply), isLook: true })).rows;
    },
    isSame,
    send: this.send,
  };
}

/** What the form starts with: the opened entry, whose day stays as it is if it can't be read, or one for now. */
function valuesOf(entry?: TodoItem, [today, time]: Moment = formNow()) {
  const day = entry ? parse(entry.t2, entryDay, new Date()) : parseISO(today);
  return {
    description: entry?.t1 ?? '',
    day: isValid(day) ? formDayOf(day) : (entry?.t2 ?? ''),
    time: entry?.t3 ?? time,
    priority: entry?.t4 ?? 'High',
    status: entry?.n2 ?? 0,
  };
}
