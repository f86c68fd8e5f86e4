import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { format, isValid, parse } from 'date-fns';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { InOutCard } from '@/pages/attendance/in-out-card';
import { registeredPlaces } from '@/pages/attendance/registered-places';
import { Events } from '@/providers/events';
import { Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { serviceReply } from '@/records/account/session';
import type { UnregisteredCheckin } from '@/records/attendance/attendance';
import type { CheckinLocation } from '@/records/attendance/locations';
import { joinPlace, splitPlace } from '@/records/attendance/place-text';
import { asItCame } from '@/records/reader';

/** One unregistered time in or out. An administrator or a reporting officer gives it a place, and mends its time. */
@Component({
  selector: 'page-my-unregistered-detail',
  imports: [BusySpinner, ChoiceList, DateField, FormFooter, InOutCard, IonContent, TitleBar],
  providers: [Saving],
  templateUrl: './my-unregistered-detail.html',
  styles: `
    p {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class MyUnregisteredDetailPage {
  protected readonly close = closer();
  private readonly encodings = inject(ChangefontProvider);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  readonly data = input.required<UnregisteredCheckin>();
  /** The mode of the team screen that led here: "admin" for the administrator's. */
  readonly team = input<string>();

  protected readonly textData = texts({ title: ['Check In/Out', 'ဝင်/ထွက်'], ok: ['OK', 'လုပ်မည်'] });

  protected readonly canChangeStatus = computed(() => {
    const { ro, disapprove, empSK } = this.user;
    return this.team() === 'admin' || (ro && (!disapprove || this.data().n5 !== empSK));
  });
  protected readonly side = computed(() => (this.data().n3 === 1 ? 'In' : 'Out'));
  protected readonly day = computed(() => rewritten(this.data().t1, 'yyyyMMdd', 'dd MMMM yyyy'));
  protected readonly recorded = computed(() =>
    splitPlace(this.side() === 'In' ? this.data().locationin : this.data().locationout),
  );
  protected readonly description = computed(() => this.encodings.readable(this.recorded().remark));

  protected readonly places = registeredPlaces(() => this.user.empSK, 179);
  protected readonly place = signal<number | null>(null);
  protected readonly time = linkedSignal(() => rewritten(this.data().t2, 'h:mm a', 'HH:mm'));

  protected readonly isLoading = computed(() => this.places.isLoading() || this.saving.isBusy());

  protected async save() {
    if (this.isLoading()) return;
    const place = this.places.rows().find(({ syskey }) => syskey === this.place());
    if (!place?.t1) return this.overlays.toast('Please Choose Location.');
    const asking = { reply: serviceReply, callSite: 180, tellsSaved: true };
    const isSaved = await this.saving.run(() =>
      this.server.ask('serviceAttendance/updateInOutRecordByAdmin', this.assigned(place), asking),
    );
    if (!isSaved) return;
    this.events.publish('getunreglist');
    this.events.publish('getdailyloglist');
    await this.close();
  }

  /** The time at its new place, as it is sent. It keeps its remark. */
  private assigned(place: CheckinLocation): object {
    const { syskey, t1, n1, n3, insyskey } = asItCame(this.data()) as UnregisteredCheckin;
    const text = joinPlace({ ...this.recorded(), name: place.t1 });
    const placeTexts: Partial<Record<number, object>> = {
      1: { locationin: text, locationout: '' },
      2: { locationin: '', locationout: text },
    };
    return {
      ...{ syskey, t1, n1, n3, insyskey },
      ...{ userid: this.user.userId, username: this.user.userName, n5: this.user.empSK },
      ...placeTexts[this.data().n3],
      t2: rewritten(this.time(), 'HH:mm', 'h:mm a'),
      n2: place.syskey,
    };
  }
}

/** A day or a time in another pattern; a text that is none stays as it is. */
function rewritten(text: string, from: string, to: string): string {
  const moment = parse(text.trim(), from, 0);
  return isValid(moment) ? format(moment, to) : text;
}
