import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { SubMenus } from '@/providers/menus/sub-menus';
import { resource } from '@/providers/resource';
import { Language, texts } from '@/providers/texts/language';
import type { DashboardChartEntry } from '@/records/administration/dashboard';

/** Switches the dashboard's charts on and off. The dashboard finds the switches in the store when it shows again. */
@Component({
  selector: 'page-info-config',
  imports: [IonContent, IonItem, IonList, IonToggle, NoData, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      @if (dataList.value().length > 0) {
        <ion-list>
          @for (entry of dataList.value(); track $index) {
            <ion-item>
              <ion-toggle class="uni" [checked]="entry.toggle" (ionChange)="switch(entry, $event.detail.checked)">
                {{ label(entry) }}
              </ion-toggle>
            </ion-item>
          }
        </ion-list>
      } @else if (!dataList.isLoading()) {
        <app-no-data text="No Result Found" [failed]="hasFailed()" [retry]="retry" />
      }
    </ion-content>
  `,
  styles: 'ion-toggle::part(label) { white-space: normal }',
})
export class InfoConfigPage {
  private readonly menus = inject(SubMenus);
  private readonly store = inject(KeyValueStore);

  /** The key of the menu entry whose sub-menu lists the charts. */
  readonly dashboardsyskey = input(0);

  protected readonly textData = texts({ title: ['Configuration', 'ဆက်တင်များ'] });
  protected readonly label = inject(Language).label;
  protected readonly hasFailed = signal(false);
  /** The dashboard may not have stored its charts yet. */
  protected readonly dataList = resource({
    loader: async () => {
      const stored = await this.store.get('dashboardConfig');
      return stored?.length ? stored : this.readMenu([]);
    },
    defaultValue: [],
  });
  protected readonly retry = () => this.dataList.reload();

  /** Takes the list anew from the server. */
  async getDashboardConfigs() {
    await this.keep(await this.readMenu(this.dataList.value()));
  }

  /** Each chart keeps its switch, and a new one is on. */
  private async readMenu(known: DashboardChartEntry[]): Promise<DashboardChartEntry[]> {
    const asking = { callSite: 391, asksOlder: false, mayBeMissing: true };
    const menuList = await this.menus.refresh(undefined, this.dashboardsyskey(), asking);
    this.hasFailed.set(!menuList);
    const isOn = (key: number) => known.find(({ syskey }) => syskey === key)?.toggle ?? true;
    return (menuList ?? []).map((item) => ({ ...item, toggle: isOn(item.syskey) }));
  }

  protected switch(entry: DashboardChartEntry, toggle: boolean) {
    return this.keep(this.dataList.value().map((other) => (other === entry ? { ...entry, toggle } : other)));
  }

  private async keep(entries: DashboardChartEntry[]) {
    this.dataList.set(entries);
    if (entries.length === 0) return;
    await this.store.save('dashboardConfig', entries);
  }
}
