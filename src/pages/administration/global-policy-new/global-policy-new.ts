import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { DateField } from '@/components/forms/date-field';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { workingTime } from '@/pages/administration/shift-times';
import { Events } from '@/providers/events';
import { type Kept, keepWritten, Saving } from '@/providers/forms/saving';
import { touchedFields } from '@/providers/forms/touched';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable, saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clockTime, timeAt } from '@/providers/texts/time-texts';
import { type ShiftDefinition, shiftDefinition } from '@/records/administration/administration';
import { list, record } from '@/records/reader';

const newShift = { t1: '', t2: '', t3: '09:30', t4: '17:30', n2: 0, n15: 0 };
const invalid = 'Invalid Time';
const shiftList = refusable(record({ dataList: list(shiftDefinition) }));

/** One shift: a new one, or one to change or delete. */
@Component({
  selector: 'page-global-policy-new',
  providers: [Saving],
  templateUrl: './global-policy-new.html',
  styles: 'ion-toolbar div { padding: var(--app-space-s) var(--app-space-l) }',
  imports: [BusySpinner, DateField, FormField, IonButton, IonContent, IonFooter, IonInput, IonToolbar, TitleBar],
})
export class GlobalPolicyNewPage {
  private readonly close = closer();
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly touched = touchedFields();

  /** The shift to change; blank for a new one. */
  readonly data = input<ShiftDefinition | ''>('');

  private readonly entered = linkedSignal(() => valuesOf(this.data() || newShift));
  protected readonly shift = form(this.entered);

  private readonly work = computed(() => {
    const { t3, t4, breakTime } = this.entered();
    return workingTime(t3, t4, breakTime);
  });
  protected readonly workingHours = computed(() => this.work()?.text ?? invalid);

  constructor() {
    keepWritten(() => this.shift().dirty());
  }

  /** With a key it changes that shift. */
  protected saveData(syskey?: number) {
    if (Object.values(this.entered()).includes('')) return this.overlays.toast('Please, fill all fields!');
    if (!this.work()) return this.overlays.toast(invalid);
    const fill = (now?: ShiftDefinition) => ({ syskey, ...this.filledIn(now) });
    const stored = this.data() || undefined;
    const telling = stored
      ? { callSite: 120, done: 'Updated Successful!' }
      : { callSite: 118, done: 'Saved Successfully!' };
    return this.saving.run(async () => {
      const tell = () => this.events.publish('globalpolicylist');
      if (await this.saving.saveRow(this.kept, fill, { ...telling, stored, tell })) await this.close();
    });
  }

  /** What is sent: what the user has changed, on a stored shift as it is now. */
  private filledIn(now?: ShiftDefinition) {
    // The working hours follow from the times.
    const versions = { stored: this.data() || undefined, now, together: [['t3', 't4', 'breakTime']] as const };
    const { breakTime, ...shift } = this.touched(this.entered(), valuesOf, versions);
    const work = workingTime(shift.t3, shift.t4, breakTime);
    const [n2, n15] = breakTime.split(':');
    return { ...shift, n1: work?.hours, n5: work?.minutes, n2, n15 };
  }

  protected deleteData(syskey: number) {
    return this.saving.run(async () => {
      const asking = { ...saysNothing, callSite: 119 };
      const isDeleted = (await this.server.perform('serviceShift/deleteShift', { syskey }, asking)) !== undefined;
      // It may be gone already: an answer can be lost.
      this.events.publish('globalpolicylist');
      if (!isDeleted) return;
      await this.close();
      await this.overlays.toast('Deleted Successful!');
    });
  }

  private readonly kept: Kept<ShiftDefinition, object> = {
    rows: async () =>
      (await this.server.post('serviceShift/getShiftList', {}, { reply: shiftList, isLook: true })).dataList,
    isSame: (shift, sent) => inWords(shift) === inWords(shiftDefinition(sent)),
    send: (shift) => this.server.change('serviceShift/saveShift', shift, saysNothing),
  };
}

function valuesOf({ t1, t2, t3, t4, n2, n15 }: Omit<ShiftDefinition, 'syskey' | 'n1' | 'n5'>) {
  return { t1, t2, t3: clockTime(t3), t4: clockTime(t4), breakTime: timeAt(60 * n2 + n15) };
}

function inWords({ t1, t2, t3, t4, n1, n5, n2, n15 }: ShiftDefinition): string {
  return [t1.trim(), t2.trim(), clockTime(t3), clockTime(t4), n1, n5, n2, n15].join('|');
}
