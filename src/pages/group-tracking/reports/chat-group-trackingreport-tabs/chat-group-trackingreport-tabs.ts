import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { type Tab } from '@/components/frame/tab-strip';
import { TitleBar } from '@/components/frame/title-bar';
import { DayRecords, verdicts } from '@/pages/group-tracking/reports/day-records';
import { resource } from '@/providers/resource';
import { onReopening } from '@/providers/screens/reopening';
import { dayAs } from '@/providers/texts/day-as';
import type { ChatChannel } from '@/records/chat/chat';
import type { ReportDay } from '@/records/chat/group-tracking';

type Counts = { count: number; totalCount: number } | undefined;

/** The check-ins of a group on one day: how many there are, and all, the valid and the invalid ones. */
@Component({
  selector: 'page-chat-group-trackingreport-tabs',
  imports: [ScreenTabs, TitleBar],
  template: `
    <app-title-bar [text]="chatData().t2" [subtitle]="day()" />
    <div class="counts">
      <div>
        Participants&nbsp;: <strong>{{ counts()?.count ?? '–' }}</strong>
      </div>
      <div>
        Valid Checkin&nbsp;: <strong>{{ counts()?.totalCount ?? '–' }}</strong>
      </div>
    </div>
    <app-screen-tabs [tabs]="tabs()" />
  `,
  styles: `
    /* Joins the title bar to the strip of tabs. */
    .counts {
      z-index: 10;
      display: flex;
      flex-wrap: wrap;
      justify-content: space-evenly;
      column-gap: var(--app-space-l);
      padding: var(--app-space-s) var(--app-space-m);
      background: var(--app-bar);
      color: var(--app-bar-text);
      font-size: var(--app-text-m);
    }
  `,
})
export class ChatGroupTrackingreportTabsPage {
  private readonly records = inject(DayRecords);

  readonly report = input.required<ReportDay>();
  readonly chatData = input.required<ChatChannel>();

  protected readonly tabs = computed((): Tab[] => {
    const params = { report: this.report(), chatData: this.chatData() };
    return [
      { title: 'All', screen: 'ChatGroupTrackingreportPage', params },
      { title: 'Valid', screen: 'ChatGroupTrackingreportOkPage', params },
      { title: 'Invalid', screen: 'ChatGroupTrackingreportInvalidPage', params },
    ];
  });
  protected readonly day = computed(() => dayAs(this.report().dateorg, 'dd MMM yyyy'));
  private readonly answer = resource({
    // The tabs tell of a refusal.
    loader: () => this.records.read(this.chatData(), this.report(), { n9: verdicts.valid }).catch(() => undefined),
  });
  /** What was counted last stays while the next answer is missing. */
  protected readonly counts = linkedSignal<Counts, Counts>({
    source: this.answer.value,
    computation: (latest, before) => latest ?? before?.value,
  });

  constructor() {
    onReopening(() => this.answer.reload());
  }
}
