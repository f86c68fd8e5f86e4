import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@/components/lists/add-button';
import { EvenRows } from '@/components/lists/even-rows';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { TitleBar } from '@/components/frame/title-bar';
import { SearchField } from '@/components/lists/search-field';
import { Saving } from '@/providers/forms/saving';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Events } from '@/providers/events';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import { type CheckinLocation, checkinLocation } from '@/records/attendance/locations';

/** The administrator's list of the tenant's registered places. */
@Component({
  selector: 'page-locationlist',
  templateUrl: './locationlist.html',
  styleUrl: './locationlist.css',
  providers: [Saving],
  imports: [AddButton, EvenRows, IonContent, ListStatus, Refresher, SearchField, TitleBar],
})
export class LocationlistPage {
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);

  protected readonly textData = texts({ title: ['Locations', 'နေရာ'] });
  protected readonly searchText = signal('');
  protected readonly list = serverList(() => {
    const searchVal = this.searchText().trim() && this.searchText();
    return {
      operation: 'serviceAdmin/getLocationDataAdmin',
      fields: { searchVal },
      reply: rowsIn('dataList', checkinLocation),
      callSite: 168,
      storeKey: searchVal ? undefined : 'locationlistdata1',
    };
  });

  constructor() {
    onReopening(this.list.catchUp);
    // What was saved is to be seen, whatever was searched for.
    inject(Events).on('getlocationlist', () => this.loadAll());
  }

  /** Lists every place again, whatever was searched for. */
  protected readonly loadAll = () => {
    this.searchText.set('');
    this.list.reload();
  };

  protected gotoDetail(carrydata?: CheckinLocation) {
    return this.navigation.push('CheckinadminPage', { carrydata });
  }

  protected async deleteLocation({ syskey }: CheckinLocation) {
    if (this.saving.isBusy() || !(await this.overlays.confirm('Delete location?'))) return;
    const asking = { reply: serviceReply, callSite: 169 };
    const reply = await this.saving.run(() =>
      this.server.perform('serviceAttendance/deleteLocation', { syskey }, asking),
    );
    // Without an answer it may be gone all the same.
    if (!reply) return this.list.reload();
    void this.locations.getLocationList(2).catch((failure) => this.overlays.networkFailure(failure, 170));
    this.loadAll();
    if (reply.msgDesc) await this.overlays.toast(reply.msgDesc);
  }
}
