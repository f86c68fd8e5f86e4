import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { SetupForm } from '@/pages/group-tracking/references/setup-form';
import { scheduleKind } from '@/pages/group-tracking/references/setup-kinds';
import { Proposal } from '@/providers/forms/proposal';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { spanFault } from '@/providers/requests/span';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { checkinLocation } from '@/records/attendance/locations';
import { jobReference, type ReferenceSchedule } from '@/records/chat/group-tracking';
import { periodFields, periodOf } from './period';

interface Named {
  syskey: number;
  t1: string;
}

/** Ties one reference to a place for a period. */
@Component({
  selector: 'page-schedule',
  providers: [Proposal],
  templateUrl: './schedule.html',
  imports: [ChoiceList, DateField, ErrorLine, FormField, SetupForm],
})
export class SchedulePage {
  private readonly session = inject(Session);

  /** The schedule to change, as its list shows it. */
  readonly sdata = input<ReferenceSchedule>();

  protected readonly kind = scheduleKind;

  protected readonly jobs = serverList(() => ({
    operation: 'serviceJob/getJobComboData',
    reply: rowsIn('jobArl', jobReference),
    callSite: 345,
  }));
  protected readonly places = serverList(() => ({
    operation: 'serviceAttendance/getLocation',
    fields: { t1: this.session.user()?.empSK, type: '2' },
    reply: rowsIn('dataList', checkinLocation),
    callSite: 343,
  }));
  protected readonly jobChoices = computed(() => choices(this.jobs.rows(), this.sdata()?.n1, this.sdata()?.t1));
  protected readonly placeChoices = computed(() => choices(this.places.rows(), this.sdata()?.n3, this.sdata()?.t6));

  protected readonly jobKey = linkedSignal(() => this.sdata()?.n1 ?? 0);
  protected readonly placeKey = linkedSignal(() => this.sdata()?.n3 ?? 0);
  private readonly entered = inject(Proposal).values(this.sdata, periodOf);
  protected readonly period = form(this.entered);

  protected readonly jobError = signal('');
  protected readonly periodError = linkedSignal<string | undefined>(() => spanFault(this.entered()));

  constructor() {
    const overlays = inject(Overlays);
    effect(() => {
      if (this.places.says() && this.places.rows().length === 0) void overlays.toast('There is no data.', 4000);
    });
  }

  protected readonly checked = () => {
    const [n1, n3] = [this.jobKey(), this.placeKey()];
    const t1 = this.jobChoices().find(({ data }) => data === n1)?.name;
    const t6 = this.placeChoices().find(({ data }) => data === n3)?.name;
    this.jobError.set(t1 && t1 !== '-' ? '' : 'Please Choose Ref');
    this.periodError.update((error) => error && 'Invalid Date Time');
    if (this.jobError() || this.periodError()) return undefined;
    return { t1, ...periodFields(this.entered()), t6, t7: '', n1, n2: this.session.user()?.empSK, n3 };
  };
}

/** What the server offers, and what the schedule was saved with where that is not among it. */
function choices(offered: Named[], syskey = 0, t1 = '') {
  const isMissing = t1 && !offered.some((one) => one.syskey === syskey);
  return [...offered, ...(isMissing ? [{ syskey, t1 }] : [])].map((one) => ({ name: one.t1, data: one.syskey }));
}
