import { DestroyRef, inject, Service, signal } from '@angular/core';
import { Overlays } from '@/providers/screens/overlays';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import { type AppraisalHeader, appraisalHeader } from '@/records/performance/appraisal';
import { flag, list, number, reader, record } from '@/records/reader';

const listReply = record({ arlData: list(appraisalHeader), totalCount: number });
/** A tenant that has never chosen a form answers null, and has the fixed one. */
const formFlag = reader(flag, (value) => value === null || flag.fits(value));

const approved = 2;

/** What one list of appraisals asks of the server: its rows, the tenant's form, and deletes. */
@Service({ autoProvided: false })
export class Appraisals {
  private readonly life = inject(DestroyRef);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** True while a tap waits for the server. */
  readonly isBusy = signal(false);

  private apaFlag?: boolean;
  private askedFlag?: Promise<void>;

  /** The first rows of the user's list, or of a member's. */
  first(size: number, member?: number | string, callSite?: CallSite) {
    const whose = member === undefined ? { n1: this.user.empSK, mstatus: 0 } : { n1: member, mstatus: 1 };
    return this.server.readRows(
      'serviceAppraisal/getAPAHeaderByTemplateNDate',
      { ...whose, fromdate: '', todate: '', pager: { current: 1, size } },
      { reply: listReply, callSite },
    );
  }

  /** Asks for the tenant's form; a failure leaves what was known. */
  getApaFlag(): Promise<void> {
    return (this.askedFlag ??= this.server
      .read('serviceAppraisal/getAPARakFlag', {}, { reply: formFlag, callSite: 18 })
      .then((answer) => {
        this.apaFlag = answer ?? this.apaFlag;
        this.askedFlag = undefined;
      }));
  }

  /** Whether the tenant has the flexible form. Nothing when that can't be learned, or nobody waits for it any more. */
  async isFlexible(): Promise<boolean | undefined> {
    if (this.isBusy()) return undefined;
    if (this.apaFlag === undefined) {
      this.isBusy.set(true);
      await this.getApaFlag();
      this.isBusy.set(false);
    }
    return this.life.destroyed ? undefined : this.apaFlag;
  }

  /**
   * True once the server was asked to delete an appraisal, which it is not for a flexible one after its last approval.
   * Without an answer it may be gone all the same.
   */
  async remove({ syskey, n4, n5, n6, n14: steps }: AppraisalHeader): Promise<boolean> {
    const isFlexible = await this.isFlexible();
    if (isFlexible === undefined || (isFlexible && ![1, 2, 3].includes(steps))) return false;
    if (isFlexible && [n4, n5, n6].every((status, step) => status === (step < steps ? approved : 0))) {
      await this.overlays.alert({ title: 'You are not allowed to delete!' }, ['OK']);
      return false;
    }
    if (!(await this.overlays.confirm('Delete the appraisal?'))) return false;
    const asking = { reply: serviceReply, callSite: 18, busy: this.isBusy };
    await this.server.perform('serviceAppraisal/deleteAppraisal1', { syskey }, asking);
    return true;
  }
}
