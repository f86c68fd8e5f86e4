import { Component, computed, inject, input } from '@angular/core';
import { disabled, form, FormField } from '@angular/forms/signals';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { ErrorLine } from '@/components/forms/error-line';
import { TextBox } from '@/components/forms/text-box';
import { AttachmentStrip } from '@/components/requests/attachment-strip';
import { RequestForm, type RequestScreen } from '@/components/requests/request-form';
import { firstRefusal } from '@/pages/requests/first-refusal';
import { generalKind } from '@/pages/requests/general-kind';
import { limit } from '@/providers/forms/limit';
import { needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { attachmentName, Attachments, attachmentsOf } from '@/providers/requests/attachments';
import { formMode, isLocked } from '@/providers/requests/form-mode';
import { appliedDay } from '@/providers/requests/request-kind';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { formDay, type Moment, recordDay } from '@/providers/texts/time-texts';
import { generalPriorities, type GeneralRequest, generalStatuses } from '@/records/requests/general';
import { type SetupList, setupList } from '@/records/requests/request';

/** What a choice holds while nothing is chosen; 0 is the code of "-", which is a choice. */
const none = -1;

/** One general request: a new one, an own one to change whatever its status, or one to look at. */
@Component({
  selector: 'page-general',
  providers: [Proposal],
  templateUrl: './general.html',
  imports: [AttachmentStrip, ChoiceList, DateField, ErrorLine, FormField, RequestForm, TextBox],
})
export class GeneralPage implements RequestScreen<GeneralRequest> {
  private readonly attachments = inject(Attachments);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** The request; none for a new one. */
  readonly data = input<GeneralRequest>();

  readonly kind = generalKind;
  readonly mode = computed(() => formMode(generalKind, this.data(), this.user, false));
  protected readonly priorities = numbered(generalPriorities);
  protected readonly statuses = numbered(generalStatuses);

  private readonly values = inject(Proposal).values(this.data, valuesOf);
  readonly fields = form(this.values, (request) => {
    disabled(request, () => isLocked(this.mode()));
    limit(request.description, 500);
    limit(request.reply, 500);
  });
  protected readonly refusal = firstRefusal(() => {
    const { priority, status, description } = this.values();
    const [service, request, costcenter] = this.lists.map(({ choice }) => choice());
    return {
      service: service === none && 'Please, choose Service Type',
      request: request === none && 'Please, choose Request Type',
      costcenter: costcenter === none && 'Please, choose Cost Center',
      priority: priority === none && 'Please, choose priority!',
      status: status === none && 'Please, choose status!',
      description: !description.trim() && 'Please, fill description!',
    };
  });

  protected readonly lists = [
    this.tenantList('service', 'Service Type', 'serviceGeneral/servicetype', 107),
    this.tenantList('request', 'Request Type', 'serviceGeneral/servicerequesttype', 106),
    this.tenantList('costcenter', 'Cost Center', 'serviceGeneral/servicecostcenter', 108),
  ];
  readonly needs = () => this.lists.map(({ entries }) => entries);

  /** The request as it is sent; nothing after a failed check or while its photo has not arrived. */
  async filledIn(left: AbortSignal): Promise<object | undefined> {
    const { priority, status, appliedDate, description, reply, photo } = this.values();
    if (!this.refusal.passes() || !(await this.attachments.upload('general', photo, { left }))) return undefined;
    const [service, request, costcenter] = this.lists.map(({ choice }) => choice());
    return {
      syskey: this.data()?.syskey ?? 0,
      RecordStatus: 1,
      parentid: this.user.empSK,
      t1: this.data()?.t1 ?? 'TBA',
      t2: description,
      t3: attachmentName(photo[0]),
      t4: reply,
      t5: recordDay(appliedDate),
      n1: service,
      n2: costcenter,
      n3: priority,
      n4: status,
      n5: request,
    };
  }

  /** One of the tenant's lists. A stored request has only the name of its entry: the list tells the key to be sent. */
  private tenantList(name: 'service' | 'request' | 'costcenter', label: string, operation: string, callSite: number) {
    const asking = {
      reply: setupList,
      callSite,
      isDone: ({ datalist }: SetupList) => datalist.length > 0,
    };
    const read = async () => (await this.server.inquire(operation, {}, asking))?.datalist;
    const entries = needed({ params: () => !isLocked(this.mode()) || undefined, read });
    const stored = computed(() => {
      const request = this.data();
      return entries.value()?.find(({ t2 }) => t2 === request?.[name])?.syskey ?? none;
    });
    return {
      name,
      label,
      entries,
      stored,
      choices: computed(() => {
        const request = this.data();
        const known = request ? [{ name: request[name], data: none }] : [];
        return entries.value()?.map(({ t2, syskey }) => ({ name: t2, data: syskey })) ?? known;
      }),
      choice: computed(() => {
        const chosen = this.values()[name];
        return chosen === none ? stored() : chosen;
      }),
    };
  }
}

/** What the form starts with: the opened request, or an empty one of today. */
function valuesOf(request: GeneralRequest | undefined, _moment: Moment, now: Moment) {
  return {
    service: none,
    request: none,
    costcenter: none,
    priority: request ? generalPriorities.indexOf(request.priority) : none,
    status: request ? generalStatuses.indexOf(request.status) : none,
    appliedDate: formDay(appliedDay(request?.t5, now)),
    description: request?.t2 ?? '',
    reply: request?.t4 ?? '',
    photo: attachmentsOf(request?.t3 ?? '').slice(0, 1),
  };
}
