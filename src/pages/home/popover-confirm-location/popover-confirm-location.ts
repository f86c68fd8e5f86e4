import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PlaceLink } from '@/components/places/place-link';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { log } from '@/providers/log';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { serviceReply } from '@/records/account/session';
import { number, record } from '@/records/reader';

/** How far from the user's home a position still counts as being there, in degrees. */
const allowance = 0.002;

/** Registers the user's position as the place that they work from at home. */
@Component({
  selector: 'page-popover-confirm-location',
  imports: [IonButton, PlaceLink],
  template: `
    <h2 class="uni">{{ name() }}</h2>
    <app-place-link [position]="latitude() + ',' + longitude()" />
    <div class="halves">
      <ion-button class="uni" fill="outline" (click)="cancel()">{{ textData().cancel }}</ion-button>
      <ion-button class="uni" [disabled]="busy()" (click)="save()">{{ textData().save }}</ion-button>
    </div>
  `,
})
export class PopoverConfirmLocationPage {
  private readonly locations = inject(CheckinLocations);
  private readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The place's name, "#WFH - " and the user's. */
  readonly name = input.required<string>();
  /** The position, with six decimals. */
  readonly latitude = input.required<string>();
  readonly longitude = input.required<string>();

  protected readonly busy = signal(false);
  protected readonly textData = texts({
    cancel: ['Cancel', 'မလုပ်ပါ'],
    save: ['Save', 'သိမ်းမည်'],
    none: ['Your organisation registers no homes.', 'သင့်အဖွဲ့အစည်းတွင် နေအိမ် မှတ်ပုံတင်ခြင်း မရှိပါ။'],
  });

  protected cancel() {
    return this.close();
  }

  /** Without the server's answer the window stays, so that the user can try again. */
  protected async save() {
    const asking = { callSite: 62, busy: this.busy };
    const type = await this.server.read(
      'serviceLocationWFH/getlocationtype',
      {},
      { ...asking, reply: record({ syskey: number }) },
    );
    if (!type) return;
    if (!type.syskey) {
      await this.overlays.toast(this.textData().none);
      return;
    }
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
    const reply = await this.server.read('serviceLocationWFH/savelocation', place, { ...asking, reply: serviceReply });
    if (!reply) return;
    await this.close();
    if (!reply.state) return this.overlays.refusal(reply.msgDesc);
    if (reply.msgDesc) await this.overlays.toast(reply.msgDesc);
    await this.locations.getLocationList(2).catch((failure) => log.info('Places', failure));
  }
}
