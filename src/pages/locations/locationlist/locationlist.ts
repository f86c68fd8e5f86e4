import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { add } from 'ionicons/icons';
import { BusySpinner } from '@/components/busy-spinner';
import { LongList } from '@/components/long-list';
import { NoData } from '@/components/no-data';
import { TitleBar } from '@/components/title-bar';
import { CheckinLocations } from '@/providers/checkin-locations';
import { Events } from '@/providers/events';
import { texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { Overlays } from '@/providers/overlays';
import { serverList } from '@/providers/requests/server-list';
import { TenantServer } from '@/providers/tenant-server';
import type { CheckinLocation } from '@/records/locations';

/** The administrator's list of the tenant's registered places. */
@Component({
  selector: 'page-locationlist',
  templateUrl: './locationlist.html',
  styleUrl: './locationlist.css',
  imports: [
    BusySpinner,
    IonContent,
    IonFab,
    IonFabButton,
    IonIcon,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    LongList,
    NoData,
    TitleBar,
  ],
})
export class LocationlistPage {
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  protected readonly textData = texts({ title: ['Locations', 'နေရာ'] });
  protected readonly add = add;
  protected readonly searchText = signal('');
  protected readonly list = serverList<CheckinLocation>(() => {
    const searchVal = this.searchText().trim() && this.searchText();
    return {
      operation: 'serviceAdmin/getLocationDataAdmin',
      fields: { searchVal },
      callSite: 168,
      storeKey: searchVal ? undefined : 'locationlistdata1',
    };
  });

  constructor() {
    inject(Events).on('getlocationlist', () => this.list.reload());
  }

  protected doRefresh(refresher: HTMLIonRefresherElement) {
    this.loadAll();
    return refresher.complete();
  }

  protected gotoDetail(carrydata?: CheckinLocation) {
    return this.navigation.push('CheckinadminPage', { carrydata });
  }

  protected async deleteLocation({ syskey }: CheckinLocation) {
    if (!(await this.overlays.confirm('Delete location?'))) return;
    const reply = await this.server.ask('serviceAttendance/deleteLocation', { syskey }, { callSite: 169 });
    if (!reply) return;
    void this.locations.getLocationList(2).catch((failure) => this.overlays.networkFailure(failure, 170));
    this.loadAll();
    if (reply.msgDesc) await this.overlays.toast(reply.msgDesc);
  }

  private loadAll() {
    this.searchText.set('');
    this.list.reload();
  }
}
