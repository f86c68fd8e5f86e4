import { Component, computed, inject, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { TimeForm } from '@/components/requests/time-form';
import { overtimeKind } from '@/pages/claims-overtime/overtime-kind';
import { type Again, needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { isLocked } from '@/providers/requests/form-mode';
import { spanOf } from '@/providers/requests/overtime-kind';
import { roundedTime, type Span, spanMinutes } from '@/providers/requests/span';
import { TimeRequest } from '@/providers/requests/time-request';
import { resource } from '@/providers/resource';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordDay } from '@/providers/texts/time-texts';
import { answeredFlag, flag, reader, record, text } from '@/records/reader';
import type { OvertimeRow } from '@/records/requests/overtime';
import { type AssignedHours, slots } from './slots';

const callSite = 313;
const intervalReply = record({ state: flag, msgDesc: text, interval: text });
/** Whether the hours are assigned; null where the server answers, but not that. */
const modeReply = reader((value) => (flag.fits(value) ? flag(value) : null), answeredFlag.fits);
const assignedReply = record({ state: flag, msgDesc: text, starttime: text, endtime: text });

/**
 * One request for overtime. Somebody with free hours picks times on the tenant's minute step. Somebody with assigned
 * hours picks half hours outside them, and the server counts the hours.
 */
@Component({
  selector: 'page-requestovertimenew',
  providers: [Proposal],
  imports: [ChoiceList, DateField, FormField, TimeForm],
  templateUrl: './requestovertimenew.html',
})
export class RequestovertimenewPage {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  /** The request; none for a new one. */
  readonly data = input<OvertimeRow>();
  /** True when the server lets the user decide about the requests of others. */
  readonly mayDecide = input(false);

  protected readonly proposal = inject(Proposal);
  protected readonly request: TimeRequest = new TimeRequest(overtimeKind, this, () => ({
    // The times of a stored request need not lie on the step.
    needs: this.isUnchanged() ? [this.mode] : [this.mode, this.step, this.assignedHours],
    isLoading: this.duration.isLoading(),
    keptHours: this.mode.value() === null && this.isUnchanged() ? this.data()!.t7 : undefined,
    serverHours: this.hasAssignedHours()
      ? { shown: this.shownDuration(), toSave: () => this.durationToSave() }
      : undefined,
  }));
  private readonly span = this.request.fields.span;
  private readonly stored = computed(() => this.data() && spanOf(this.data()!));

  private readonly isOpen = () => !isLocked(this.request.mode()) || undefined;
  private readonly step = needed({ params: this.isOpen, read: (_, again) => this.gettimeInterval(again) });
  private readonly mode = needed({ params: this.isOpen, read: (_, again) => this.getOTAssignFlag(again) });
  protected readonly minuteValues = this.step.value;
  protected readonly isModeLoading = this.mode.isLoading;
  protected readonly hasAssignedHours = computed(() => !!this.mode.value());
  private readonly assignedHours = needed({
    params: () =>
      this.hasAssignedHours()
        ? { t1: recordDay(this.span.startDate().value()), t2: recordDay(this.span.endDate().value()) }
        : undefined,
    read: (days, again) => this.getOvertimeTime(days, again),
  });
  protected readonly startSlots = computed(() => slots('start', this.assignedHours.value(), this.stored()?.startTime));
  protected readonly endSlots = computed(() => slots('end', this.assignedHours.value(), this.stored()?.endTime));

  /** True as long as days and slots are those of the stored request, whose hours then stay. */
  private readonly isUnchanged = computed(() => JSON.stringify(this.span().value()) === JSON.stringify(this.stored()));
  /** True once the user has chosen another slot. */
  private readonly hasChosen = computed(
    () => !this.isUnchanged() && (this.span.startTime().dirty() || this.span.endTime().dirty()),
  );
  /** The server's hours for what is chosen. A start alone has none yet: the end that it lies after is still to come. */
  private readonly duration = resource({
    params: () => {
      const span = this.span().value();
      const isComplete = this.span.endTime().dirty() || spanMinutes(span) > 0;
      return this.hasAssignedHours() && this.hasChosen() && isComplete ? span : undefined;
    },
    loader: ({ params }) => this.getDurationTime(params),
  });
  private readonly shownDuration = computed(() => (this.hasChosen() ? (this.duration.value() ?? '00:00') : undefined));

  /** The clock's times are no slots. */
  private presetSlots() {
    for (const time of ['startTime', 'endTime'] as const) this.span[time]().reset(this.stored()?.[time] ?? '00:00');
  }

  /** The minutes that a time can be chosen at: those of a new request move to them. */
  private async gettimeInterval(again?: Again): Promise<string | undefined> {
    const asking = { reply: intervalReply, callSite, ...again };
    const reply = await this.server.read('serviceOvertime/getTimeInterval', { fcmtoken: undefined }, asking);
    if (!reply) return undefined;
    const step = Math.max(parseInt(reply.interval) || 1, 1);
    this.proposal.step.set(step);
    if (!this.data() && !this.hasAssignedHours()) {
      for (const time of [this.span.startTime, this.span.endTime]) time().value.update((now) => roundedTime(now, step));
    }
    if (reply.msgDesc && !reply.interval.trim()) await this.overlays.toast(reply.msgDesc);
    return Array.from({ length: Math.ceil(60 / step) }, (_, place) => place * step).join();
  }

  private async getOTAssignFlag(again?: Again): Promise<boolean | null | undefined> {
    const asking = { reply: modeReply, callSite, ...again };
    const isAssigned = await this.server.readOrTell('serviceOvertime/getOTWPFlag', {}, asking);
    if (isAssigned) {
      // A slot is no time of the clock.
      this.proposal.choose('time');
      this.presetSlots();
    }
    return isAssigned;
  }

  /** The hours of some days that have to be worked anyway. When the server knows none, every slot can be chosen. */
  private async getOvertimeTime(days: { t1: string; t2: string }, again?: Again): Promise<AssignedHours | undefined> {
    const asking = { reply: assignedReply, callSite, ...again };
    const reply = await this.server.read('serviceOvertime/getOTtime', days, asking);
    if (!reply || reply.state) return reply;
    if (reply.msgDesc) await this.overlays.toast(reply.msgDesc);
    return { starttime: '', endtime: '' };
  }

  private async durationToSave(): Promise<string | undefined> {
    // Chosen before the assigned hours were known.
    if (isBarred(this.span.startTime, this.startSlots()) || isBarred(this.span.endTime, this.endSlots())) return '';
    const stored = this.isUnchanged() ? this.data()!.t7 : '';
    return stored || (this.duration.value() ?? this.getDurationTime(this.span().value()));
  }

  /** Nothing when the server cannot say: the user has been told. */
  private async getDurationTime({ startDate, endDate, startTime, endTime }: Span): Promise<string | undefined> {
    const fields = { t1: recordDay(startDate), t2: recordDay(endDate), t3: startTime, t4: endTime };
    const asking = { reply: intervalReply, callSite };
    return (await this.server.inquire('serviceOvertime/getOTduration', fields, asking))?.interval;
  }
}

/** Whether the user has chosen a time that is not on offer. */
function isBarred(time: FieldTree<string>, offered: readonly Choice<string>[]): boolean {
  return time().dirty() && offered.some(({ data, disabled }) => disabled && data === time().value());
}
