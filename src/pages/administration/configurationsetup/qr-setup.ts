import { Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addCircleOutline, alarmOutline, location, removeCircleOutline } from 'ionicons/icons';
import { ChoiceList } from '@/components/forms/choice-list';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { type CheckinLocation, checkinLocation } from '@/records/attendance/locations';
import type { QrDisplaySettings } from '@/records/attendance/qr';

/** A new display takes times in and out, asks for no confirmation, and shows each for the shortest time. */
const atFirst = { t3: '', t4: '', t5: '', n7: 0, n8: 3, n9: 1, n10: 1 };

function placeFields({ syskey, t1, t7, n2, n3 }: CheckinLocation) {
  return { t6: t1, t7, n4: n2, n5: n3, n6: syskey };
}

/** What this phone shows the office's QR code for. The settings stay on the phone, and are stored as they change. */
@Component({
  selector: 'app-qr-setup',
  templateUrl: './qr-setup.html',
  styleUrl: './qr-setup.css',
  imports: [ChoiceList, IonButton, IonIcon, IonRadio, IonRadioGroup, IonToggle, Spoken],
})
export class QrSetup {
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly user = this.session.user()!;

  protected readonly textData = texts({
    office: ['Office', 'ရုံး'],
    inOut: ['Time In/Out', 'ဝင်/ထွက်'],
    checkIn: ['Check In', 'ဝင်မည်'],
    seconds: ['seconds', 'စက္ကန့်'],
    confirmation: ['Confirmation', 'အတည်ပြုမည်'],
  });
  protected readonly icons = { addCircleOutline, alarmOutline, location, removeCircleOutline };

  protected readonly places = serverList(() => ({
    operation: 'serviceAttendance/getLocation',
    fields: { t1: this.user.empSK, type: '2' },
    reply: rowsIn('dataList', checkinLocation),
    callSite: 69,
    quietOffline: true,
  }));
  private readonly stored = resource({ loader: () => this.store.get('qrData') });

  /** The stored settings with the user's changes. Those of another tenant count as none. */
  private readonly chosen = linkedSignal((): Partial<QrDisplaySettings> => {
    const stored = this.stored.value();
    return typeof stored?.t6 === 'string' && this.session.isAt(stored.domain) ? stored : {};
  });

  /** Until a place is chosen, it is the tenant's first. */
  protected readonly qrdata = computed(() => {
    const first = this.places.rows().at(0);
    const { empSK, userId, userName } = this.user;
    const owner = { t1: userId, t2: userName, domain: this.session.tenant().domain };
    return { ...atFirst, n1: empSK, ...(first && placeFields(first)), ...this.chosen(), ...owner };
  });
  protected readonly placeKey = computed(() => String(this.qrdata().n6 ?? ''));

  /** The chosen place stays on offer when the tenant has it no longer. */
  protected readonly locationList = computed(() => {
    const entries = this.places.rows().map(({ syskey, t1 }) => ({ name: t1, data: String(syskey) }));
    const isListed = entries.some(({ data }) => data === this.placeKey());
    const name = this.qrdata().t6;
    return isListed || name === undefined ? entries : [{ name, data: this.placeKey() }, ...entries];
  });

  constructor() {
    const isThere = this.session.asker();
    effect(() => {
      const qrdata = this.qrdata();
      if (this.stored.isLoading() || qrdata.t6 === undefined || !isThere()) return;
      void this.store.save('qrData', qrdata as QrDisplaySettings);
    });
  }

  protected change(fields: Partial<QrDisplaySettings>) {
    this.chosen.update((chosen) => ({ ...chosen, ...fields }));
  }

  protected changeLocFun(key: string) {
    const place = this.places.rows().find(({ syskey }) => String(syskey) === key);
    if (place) this.change(placeFields(place));
  }

  protected addToTimer(units: number) {
    this.change({ n10: Math.max(this.qrdata().n10 + units, 1) });
  }

  protected showMap() {
    const { n4, n5 } = this.qrdata();
    return this.navigation.push('ShowmapPage', { data: { lat: String(n4), lng: String(n5) } });
  }
}
