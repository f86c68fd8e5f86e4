import { Component, computed, inject, signal } from '@angular/core';
import { ScreenTabs } from '@/components/frame/screen-tabs';
import { type Tab, TabStrip } from '@/components/frame/tab-strip';
import { TitleBar } from '@/components/frame/title-bar';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { texts } from '@/providers/texts/language';

/**
 * The records that can be corrected and the requests that were made for that, side by side.
 * No screen opens it at present.
 */
@Component({
  selector: 'page-incom-and-unreg-tab',
  imports: [ScreenTabs, TabStrip, TitleBar],
  template: `
    <app-title-bar text="" [heard]="tabs()[chosen()].title">
      <app-tab-strip [hidden]="stripHidden()" [tabs]="tabs()" [(chosen)]="chosen" />
    </app-title-bar>
    <app-screen-tabs stripHidden [tabs]="tabs()" [(chosen)]="chosen" />
  `,
})
export class IncomAndUnregTabPage {
  private readonly theme = inject(ThemeSettingProvider).activeTheme;
  private readonly textData = texts({
    records: ['Request List', 'တောင်းဆိုရန်စာရင်း'],
    requests: ['Save List', 'သိမ်းထားသောစာရင်း'],
  });

  // Meant: the metro theme has titles of its own, in English alone.
  protected readonly tabs = computed((): Tab[] => {
    const { records, requests } =
      this.theme() === 'metro-theme'
        ? { records: 'Request Incomplete and Unregister List', requests: 'Incomplete and Unregister List' }
        : this.textData();
    return [
      { title: records, screen: 'RequestIncomAndUnregPage' },
      { title: requests, screen: 'UnregAndIncompListPage' },
    ];
  });
  protected readonly chosen = signal(0);
  protected readonly stripHidden = signal(false);

  hideToolbar() {
    this.stripHidden.set(true);
  }

  showToolbar() {
    this.stripHidden.set(false);
  }
}
