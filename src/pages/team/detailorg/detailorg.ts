import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { call } from 'ionicons/icons';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Calls } from '@/providers/calls';
import { resource } from '@/providers/resource';
import { Refusal, refused } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { shownDay } from '@/providers/texts/time-texts';
import { employeeProfile } from '@/records/account/account';
import { having, inAnyState } from '@/records/reader';

const reply = inAnyState(having(employeeProfile, ({ t1, t2 }) => !!(t1 || t2)));

/** An employee's profile, to be read. */
@Component({
  selector: 'page-detailorg',
  imports: [BusySpinner, IonButton, IonContent, IonIcon, NoData, Spoken, StoredPhoto, TitleBar],
  templateUrl: './detailorg.html',
  styleUrl: './detailorg.css',
})
export class DetailorgPage {
  private readonly server = inject(TenantServer);
  protected readonly calls = inject(Calls);

  /** The employee's record, which shows until the profile is there. */
  readonly data = input.required<{ syskey: number }>();

  protected readonly phone = call;
  protected readonly textData = texts({ title: ['Profile', 'ကိုယ်ရေးမှတ်တမ်း'] });

  protected readonly answer = resource({
    params: this.data,
    loader: ({ params }) =>
      this.server
        .readRows('serviceSummary/readByprofile', { t1: params.syskey }, { reply, callSite: 88 })
        .catch(refused),
  });
  private readonly read = computed(() => {
    const answer = this.answer.value();
    return answer instanceof Refusal ? undefined : answer;
  });
  protected readonly failed = computed(() => !this.answer.isLoading() && !this.read());
  protected readonly refusal = computed(() => {
    const answer = this.answer.value();
    return answer instanceof Refusal ? answer.message : '';
  });
  protected readonly retry = () => this.answer.reload();
  protected readonly profile = computed(() => this.read() ?? employeeProfile(this.data()));

  protected readonly fields = computed(() => {
    const { t1, t2, phoneno, t4, t21, t9, t10, t11, t3, t6, dataList } = this.profile();
    const fields = [
      { label: 'ID', value: t1 },
      { label: 'Name', value: t2 },
      { label: 'Phone No.', value: phoneno, isCalled: !!phoneno },
      // Where it needs a second line, that begins with its number: 12/KAMANA(N) 100345.
      { label: 'NRC', value: t4.replace(')', ')\u200b') },
      { label: 'Join Date', value: shownDay(t21.slice(0, 8)) },
      { label: 'Effective Date', value: shownDay(t9.slice(0, 8)) },
      { label: 'Pay Level', value: t10 },
      { label: 'Position', value: t11 },
      { label: 'Department', value: t3 || (this.failed() ? '' : '-') },
      { label: 'Address', value: t6 },
      { label: 'RO', value: dataList.map((officer) => `${officer.t1} ${officer.t2} (${officer.t3})`).join('\n') },
    ];
    // What could not be read must not look as if it were empty.
    return this.failed() ? fields.filter(({ value }) => value) : fields;
  });
}
