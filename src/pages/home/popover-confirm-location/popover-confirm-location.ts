import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PlaceLink } from '@/components/places/place-link';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { log } from '@/providers/log';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { NewPlaces } from '@/providers/places/new-places';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { number, record } from '@/records/reader';

/** How far from the user's home a position still counts as being there, in degrees. */
const allowance = 0.002;

/** Registers the user's position as the place that they work from at home. */
@Component({
  selector: 'page-popover-confirm-location',
  providers: [Saving],
  imports: [IonButton, PlaceLink],
  template: `
    <h2 class="uni">{{ name() }}</h2>
    <app-place-link [position]="latitude() + ',' + longitude()" />
    <div class="halves">
      <ion-button class="uni" fill="outline" (click)="cancel()">{{ textData().cancel }}</ion-button>
      <ion-button class="uni" [disabled]="saving.isBusy()" (click)="save()">{{ textData().save }}</ion-button>
    </div>
  `,
})
export class PopoverConfirmLocationPage {
  private readonly locations = inject(CheckinLocations);
  private readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly places = inject(NewPlaces);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The place's name, "#WFH - " and the user's. */
  readonly name = input.required<string>();
  /** The position, with six decimals. */
  readonly latitude = input.required<string>();
  readonly longitude = input.required<string>();

  protected readonly textData = texts({
    cancel: ['Cancel', 'မလုပ်ပါ'],
    save: ['Save', 'သိမ်းမည်'],
    none: ['Your organisation registers no homes.', 'သင့်အဖွဲ့အစည်းတွင် နေအိမ် မှတ်ပုံတင်ခြင်း မရှိပါ။'],
  });

  constructor() {
    keepWritten(() => false);
  }

  protected cancel() {
    return this.close();
  }

  /** Without the server's answer the window stays, so that the user can try again. */
  protected save() {
    return this.saving.run(() => this.register());
  }

  private async register(): Promise<void> {
    const asking = { reply: record({ syskey: number }), callSite: 62 };
    const type = await this.server.read('serviceLocationWFH/getlocationtype', {}, asking);
    if (!type) return;
    if (!type.syskey) return this.overlays.toast(this.textData().none);
    const { userId, userName, empSK } = this.session.user()!;
    const place = {
      userid: userId,
      username: userName,
      t1: this.name(),
      n1: type.syskey,
      n2: this.latitude(),
      n3: this.longitude(),
      n4: allowance,
      n6: empSK,
    };
    const isSaved = await this.places.save('serviceLocationWFH/savelocation', () => place, this.saving);
    if (this.saving.isOpen) return;
    await this.close();
    if (isSaved) await this.locations.getLocationList(2).catch((failure) => log.info('Places', failure));
  }
}
