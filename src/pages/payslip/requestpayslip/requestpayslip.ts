import { Component, computed, inject, input, linkedSignal, type OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ErrorLine } from '@/components/forms/error-line';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { EncryptDataProvider } from '@/providers/texts/base64-text';
import { texts } from '@/providers/texts/language';
import { formDay, recordDay } from '@/providers/texts/time-texts';
import { payslipPeriod, type PayslipPeriod, payslipRecord, type PayslipRecord } from '@/records/payslip';
import { flag, list, number, record } from '@/records/reader';

const listReply = record({ state: flag, totalCount: number, dataList: list(payslipRecord) });

/** How many payslips are asked for at first, and how many more with each scroll. */
const firstSize = 10;
const step = 5;

/** Stands for a text that came damaged: an empty amount would read as 0. */
const unreadable = '?';

/** The user's payslips in a range of days. They are held by this screen alone, and go with it. */
@Component({
  selector: 'page-requestpayslip',
  templateUrl: './requestpayslip.html',
  styles: '.form { padding: var(--app-space-m) var(--app-space-m) 0 }',
  imports: [DateRangeBar, ErrorLine, IonButton, IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, TitleBar],
})
export class RequestpayslipPage implements OnInit {
  private readonly base64 = inject(EncryptDataProvider);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  readonly carryData = input.required<PayslipPeriod>();

  protected readonly textData = texts({ title: ['Pay Slip', 'လစာဖြတ်ပိုင်း'] });
  /** The latest period that the server has told. */
  private readonly period = linkedSignal(() => this.carryData());
  protected readonly startDate = this.dayOf('payfrom');
  protected readonly endDate = this.dayOf('payto');
  protected readonly errormsg = signal('');

  protected readonly payslips = new PagedList((page, callSite) => this.getPaySlip(page, callSite), { callSite: 315 });
  protected readonly hasPages = computed(() => this.payslips.rows().length > firstSize);
  private size = firstSize;

  constructor() {
    onReopening(() => this.catchUp());
  }

  ngOnInit() {
    void this.refresh();
  }

  protected refresh() {
    this.payslips.show([]);
    return this.payslips.reload();
  }

  protected clear() {
    this.startDate.set(formDay(this.period().payfrom));
    this.endDate.set(formDay(this.period().payto));
    return this.refresh();
  }

  /** A new month's payslip may lie beyond the days that the list began with. */
  private async catchUp() {
    const period = await this.server.read('servicePaySlip/getPaySlipPeriod', {}, { reply: payslipPeriod });
    if (period?.result) this.period.set(period);
    await this.payslips.catchUp();
  }

  protected gotoDetail(carryData: PayslipRecord) {
    return this.navigation.push('PayslipdetailPage', { carryData });
  }

  /** A day of the period, until the user has chosen another one. */
  private dayOf(end: 'payfrom' | 'payto') {
    return linkedSignal<string, string>({
      source: () => formDay(this.period()[end]),
      computation: (day, before) => (before && before.value !== before.source ? before.value : day),
    });
  }

  /** The server answers from the first payslip of the range on, so every answer replaces the rows. */
  private async getPaySlip(page: number, callSite?: CallSite): Promise<Page<PayslipRecord> | undefined> {
    const nothing = { rows: [], more: false, replaces: true };
    const [fromdate, todate] = [this.startDate(), this.endDate()].map(recordDay);
    this.errormsg.set(fromdate > todate ? 'Invalid Date' : '');
    if (fromdate > todate) return nothing;

    const size = page === 0 ? this.size : this.size + step;
    const reply = await this.server.readRows(
      'servicePaySlip/getTempPayOutPutDatasetByempID',
      { pager: { size }, fromdate, todate, fcmtoken: undefined },
      { reply: listReply, callSite },
    );
    if (!reply) return undefined;
    if (!reply.state) return { ...nothing, rows: page === 0 ? [] : this.payslips.rows() };
    this.size = size;
    return {
      rows: reply.dataList.map((payslip) => this.decoded(payslip)),
      more: reply.totalCount > size,
      replaces: true,
    };
  }

  private decoded({ period, empName, empId, encodepayrollPreviewList: lines }: PayslipRecord): PayslipRecord {
    return {
      period: this.plain(period),
      empName: this.plain(empName),
      empId: this.plain(empId),
      encodepayrollPreviewList: lines.map(({ description, amount }) => ({
        description: this.plain(description),
        amount: this.plain(amount),
      })),
    };
  }

  private plain(encoded: string): string {
    if (/[^A-Za-z0-9+/=\s]/.test(encoded)) return unreadable;
    try {
      return this.base64.decode(encoded);
    } catch {
      return unreadable;
    }
  }
}
