import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, validate } from '@angular/forms/signals';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { call, card, person, phonePortrait } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { ChoiceList } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { TitleBar } from '@/components/frame/title-bar';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { resource } from '@/providers/resource';
import { texts } from '@/providers/texts/language';
import { closer } from '@/providers/screens/navigation';
import { saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { deviceEntry, type LoginUserEntry } from '@/records/account/account';
import { list, record } from '@/records/reader';

/** The choice of the one device that an account may be signed in on. */
@Component({
  selector: 'page-change-deviceid',
  templateUrl: './change-deviceid.html',
  providers: [Saving],
  styles: '.form { padding-inline: var(--app-space-m) }',
  imports: [
    BusySpinner,
    ChoiceList,
    ErrorLine,
    FormField,
    FormFooter,
    IonContent,
    IonIcon,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonToggle,
    TitleBar,
  ],
})
export class ChangeDeviceidPage {
  protected readonly close = closer();
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);

  /** The account. */
  readonly data = input.required<LoginUserEntry>();

  protected readonly textData = texts({
    change: ['Change', 'ပြောင်းမည်'],
    blank: ['Please enter device ID', 'ဖုန်း ID ထည့်ပါ။'],
  });
  protected readonly isLoading = signal(false);
  protected readonly newDevice = signal(false);
  protected readonly lines = computed(() =>
    [
      { icon: person, text: this.data().t3 },
      { icon: card, text: this.data().t2 },
      { icon: phonePortrait, text: this.data().t4 },
      { icon: call, text: this.data().t1 },
    ].filter(({ text }) => text),
  );

  protected readonly answer = resource({
    params: () => ({ t1: this.data().t1 }),
    loader: ({ params }) =>
      this.server.readOrTell('serviceLogin/adminlogin', params, {
        reply: record({ orgtype: list(deviceEntry) }),
        callSite: 36,
        busy: this.isLoading,
      }),
  });
  private readonly devices = computed(() => this.answer.value()?.orgtype ?? []);
  protected readonly choices = computed(() => this.devices().map(({ t1 }) => ({ name: t1, data: t1 })));

  private readonly bound = computed(
    () => (this.devices().find(({ n1 }) => n1 === 1) ?? this.devices().at(0))?.t1 ?? '',
  );
  /** Begins with the device that the account is bound to, unless the administrator was quicker. */
  private readonly deviceID = linkedSignal<string, string>({
    source: this.bound,
    computation: (bound, typed) => typed?.value || bound,
  });
  protected readonly device = form(this.deviceID, (device) =>
    validate(device, ({ value }) => (value().trim() ? undefined : { kind: 'blank', message: this.textData().blank })),
  );

  constructor() {
    keepWritten(() => this.deviceID() !== this.bound());
  }

  /** An id that was typed is no choice among the known devices. */
  protected switchDevice(isNew: boolean) {
    this.newDevice.set(isNew);
    if (!isNew && !this.devices().some(({ t1 }) => t1 === this.deviceID())) this.deviceID.set(this.bound());
  }

  protected btnsubmit() {
    return this.saving.submit(this.device, async () => {
      const fields = { t1: this.data().t1, t2: this.deviceID().trim() };
      const asking = { ...saysNothing, callSite: 37, busy: this.isLoading };
      const reply = await this.server.perform('serviceLogin/UpdateDeviceid', fields, asking);
      // The administrator may have left, and be at another account by now.
      if (reply !== undefined) await this.close();
    });
  }
}
