import { Component, computed, inject, input } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { DateField } from '@/components/forms/date-field';
import { TimeForm } from '@/components/requests/time-form';
import { earlyOutKind } from '@/pages/late-early/kinds';
import { type Again, needed } from '@/providers/forms/needed';
import { Proposal } from '@/providers/forms/proposal';
import { TimeRequest } from '@/providers/requests/time-request';
import { TenantServer } from '@/providers/servers/tenant-server';
import { answeredFlag, reader } from '@/records/reader';
import type { OvertimeRow } from '@/records/requests/overtime';

/** Every answer that is not empty, a plain no or a record switches the policy on. */
const policyFlag = reader(
  (value) => !!value && !(value instanceof Object) && !/^(false|0)$/i.test(String(value)),
  answeredFlag.fits,
);

/** One request to leave early. Under the tenant's policy its days are fixed, and no time before now is offered. */
@Component({
  selector: 'page-requestearlyoutnew',
  providers: [Proposal],
  imports: [DateField, FormField, TimeForm],
  template: `
    <app-time-form [request]="request">
      <app-date-field time label="Start Time" [earliestTime]="earliest()" [formField]="request.fields.span.startTime" />
      <app-date-field time label="End Time" [earliestTime]="earliest()" [formField]="request.fields.span.endTime" />
    </app-time-form>
  `,
})
export class RequestearlyoutnewPage {
  private readonly server = inject(TenantServer);

  /** The request; none for a new one. */
  readonly data = input<OvertimeRow>();
  /** True when the server lets the user decide about the requests of others. */
  readonly mayDecide = input(false);

  private readonly proposal = inject(Proposal);
  private readonly policy = needed({ read: (_, again) => this.readPolicy(again) });

  protected readonly earliest = computed(() => (this.policy.value() ? this.proposal.now()[1] : undefined));
  protected readonly request: TimeRequest = new TimeRequest(earlyOutKind, this, () => ({
    needs: [this.policy],
    keepsDays: this.policy.value(),
    earliestTime: this.earliest(),
    refusesEqualTimes: true,
  }));

  private async readPolicy(again?: Again): Promise<boolean | undefined> {
    const asking = { reply: policyFlag, callSite: 313, ...again };
    const isOn = await this.server.readOrTell('serviceOvertime/getearlyoutpolicyFlag', {}, asking);
    this.proposal.isDayFixed.set(!!isOn);
    return isOn;
  }
}
