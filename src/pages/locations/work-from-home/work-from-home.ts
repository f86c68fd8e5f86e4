import { Component, inject, type OnInit, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { NewPlaces } from '@/providers/places/new-places';
import { holdsPosition, positionText, typedPosition } from '@/providers/places/position-text';
import { Position } from '@/platform/position/position';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { list, number, optional, record, text } from '@/records/reader';

/** The types of place that homes have, or a refusal in their place. */
const typesReply = list(record({ syskey: optional(number), msgDesc: text }));

const unchecked = 'Please click the check box';

/** Registers where the user stands as the place that they work from at home. No screen opens it at present. */
@Component({
  selector: 'page-work-from-home',
  templateUrl: './work-from-home.html',
  providers: [Saving],
  imports: [ErrorLine, FormField, FormFooter, IonCheckbox, IonContent, IonInput, TitleBar],
})
export class WorkFromHomePage implements OnInit {
  protected readonly close = closer();
  private readonly overlays = inject(Overlays);
  private readonly phone = inject(Position);
  private readonly places = inject(NewPlaces);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly entered = signal({ latLng: '', isChecked: false });
  protected readonly home = form(this.entered, (home) => holdsPosition(home.latLng));
  /** The key of the place type that homes have; 0 until the server has told it. */
  private typeKey = 0;

  constructor() {
    keepWritten(() => this.home().dirty());
  }

  async ngOnInit() {
    void this.getlocdata();
    const fix = await this.phone.fix().catch(() => undefined);
    if (fix) this.entered.update((entered) => ({ ...entered, latLng: entered.latLng || positionText(fix) }));
  }

  protected saveData() {
    return this.saving.submit(this.home, async () => {
      const { latLng, isChecked } = this.entered();
      const position = typedPosition(latLng);
      if (!isChecked) return this.overlays.toast(unchecked);
      if (!position) return this.overlays.toast('Please, Fill  Latitude/Longitude');
      const { empSK, userId, userName } = this.session.user()!;
      const [n2, n3] = position;
      const place = {
        syskey: '',
        autokey: 0,
        userid: userId,
        username: userName,
        usersyskey: 0,
        t1: `${userName}Home`,
        n1: this.typeKey,
        n2,
        n3,
        n4: '0.001',
        n6: empSK,
      } as const;
      if (await this.places.save('serviceLocationWTF/savelocation', () => place, this.saving)) await this.close();
    });
  }

  private async getlocdata() {
    const reply = await this.server.read('serviceLocationWTF/getlocationtype', {}, { reply: typesReply, callSite: 62 });
    const type = reply?.at(0);
    if (type?.syskey !== undefined) {
      this.typeKey = type.syskey;
      if (!this.entered().isChecked) await this.overlays.toast(unchecked);
    } else if (type?.msgDesc) {
      await this.overlays.toast(type.msgDesc);
    }
  }
}
