import { Component, computed, inject, input } from '@angular/core';
import { noResultFound } from '@/components/lists/list-status';
import { RequestRows } from '@/components/requests/request-rows';
import { TitleBar } from '@/components/frame/title-bar';
import { leaveKind } from '@/pages/leave/leave-kind';
import { Events } from '@/providers/events';
import { Language, texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { type ListQuestion, serverList } from '@/providers/lists/server-list';
import type { LeaveRow } from '@/records/requests/leave';

/** The leave requests behind a figure of the summary. */
@Component({
  selector: 'app-leave-requests',
  imports: [RequestRows, TitleBar],
  template: `
    <app-title-bar [text]="title()" />
    <app-request-rows
      readonly
      [kind]="kind"
      [list]="list"
      [filter]="belongs"
      [none]="textData().none"
      (gotoDetail)="gotoDetail($event)"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class LeaveRequests {
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);

  /** Which of the leave requests these are, such as "Pending" or "Annual Leave". */
  readonly name = input.required<string>();
  readonly question = input.required<ListQuestion<LeaveRow>>();
  /** Which of the answered or stored requests belong here. */
  readonly filter = input<(leave: LeaveRow) => boolean>(() => true);
  /** Takes its place for the stored requests, where the server answers with the right ones only. */
  readonly copyFilter = input<(leave: LeaveRow) => boolean>();

  protected readonly kind = leaveKind;
  protected readonly textData = texts({ none: noResultFound });
  protected readonly title = computed(() =>
    /leave/i.test(this.name()) ? this.name() : `${this.name()} ${this.language.text(leaveKind.title)}`,
  );
  protected readonly list = serverList(() => this.question());
  /** One function for the copy and for the answer: with another one the list would begin again at its top. */
  protected readonly belongs = (leave: LeaveRow) => ((!this.list.says() && this.copyFilter()) || this.filter())(leave);

  constructor() {
    onReopening(this.list.catchUp);
    inject(Events).on('getleavelist', () => this.list.reload());
  }

  protected gotoDetail(data: LeaveRow) {
    return this.navigation.push('RequestleavenewPage', { data });
  }
}
