import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonText } from '@ionic/angular/ion-text';
import { DeleteOption } from '@/components/lists/delete-option';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { StatusDot } from '@/components/requests/status-dot';
import { Saving } from '@/providers/forms/saving';
import { growingList } from '@/providers/lists/growing-list';
import { formMode } from '@/providers/requests/form-mode';
import { personText, type RequestKind } from '@/providers/requests/request-kind';
import { Requests } from '@/providers/requests/requests';
import type { ServerList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { toldApart } from '@/providers/texts/namesakes';
import { statusNames } from '@/records/requests/request';

/** The content of a screen that lists requests. One that the user may delete slides aside for that. */
@Component({
  selector: 'app-request-rows',
  imports: [
    DeleteOption,
    IonContent,
    IonItem,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonText,
    ListStatus,
    LoadMore,
    Refresher,
    StatusDot,
  ],
  providers: [Saving],
  templateUrl: './request-rows.html',
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RequestRows<R extends { syskey: number }> {
  private readonly requests = inject(Requests);
  protected readonly saving = inject(Saving);
  private readonly user = inject(Session).user()!;

  readonly kind = input.required<RequestKind<R>>();
  readonly list = input.required<ServerList<R>>();
  /** Which of the loaded records show. */
  readonly filter = input<(record: R) => boolean>(() => true);
  /** The type that is listed, where the kind has types. */
  readonly type = input<number>();
  /** True where rows only open their requests. */
  readonly readonly = input(false, { transform: booleanAttribute });
  /** What is said when there are none, where that is not the usual. */
  readonly none = input<string>();
  readonly gotoDetail = output<R>();

  protected readonly records = growingList(
    computed(() => {
      const [kind, filter, list] = [this.kind(), this.filter(), this.list()];
      return list.rows().filter((record) => filter(record) && !this.requests.isGoneSince(kind, record, list.asOf()));
    }),
    { question: () => this.filter() },
  );
  protected readonly rows = computed(() => {
    const rows = this.records.rows().map((record) => ({ ...this.kind().row(record, this.type()), record }));
    const names = toldApart(rows.map(({ empid, empName }) => ({ id: empid, name: empName })));
    return rows.map((row, place) => ({
      ...row,
      main: row.main ?? row.lines.find((line) => row.status && line.includes(row.status)) ?? row.lines.at(-1),
      heading: row.refNo ? `${row.refNo} ~ ${names[place]}` : personText(row.empid, row.empName),
      decision:
        row.decider && row.status && row.status !== 'submitted' && `${statusNames[row.status]} by ${row.decider}`,
      isRemovable: !this.readonly() && formMode(this.kind(), row.record, this.user, false) === 'own',
    }));
  });

  protected async delete(record: R, row: IonItemSliding) {
    await this.requests.remove(this.kind(), record, 'list', this.saving);
    await row.close();
  }
}
