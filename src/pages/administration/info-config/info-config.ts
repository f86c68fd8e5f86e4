import { Component, inject, input, resource } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { settle } from '@/providers/log';
import { SubMenus } from '@/providers/menus/sub-menus';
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
                {{ label(entry) || entry.t1 }}
              </ion-toggle>
            </ion-item>
          }
        </ion-list>
      } @else if (!dataList.isLoading()) {
        <app-no-data text="No Result Found" />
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
  protected readonly dataList = resource({
    loader: async () => (await this.store.get('dashboardConfig')) ?? [],
    defaultValue: [],
  });

  /** Takes the list anew from the server. Each chart keeps its switch, and a new one is on. */
  async getDashboardConfigs() {
    const menuList = await this.menus.refresh(undefined, this.dashboardsyskey(), { callSite: 391, asksOlder: false });
    if (!menuList?.length) return this.dataList.set([]);
    const isOn = (key: number) => this.dataList.value().find(({ syskey }) => syskey === key)?.toggle ?? true;
    await this.keep(menuList.map((item) => ({ ...item, toggle: isOn(item.syskey) })));
  }

  protected switch(entry: DashboardChartEntry, toggle: boolean) {
    return this.keep(this.dataList.value().map((other) => (other === entry ? { ...entry, toggle } : other)));
  }

  private keep(entries: DashboardChartEntry[]) {
    this.dataList.set(entries);
    return settle('The switches are not stored', this.store.set('dashboardConfig', entries));
  }
}
