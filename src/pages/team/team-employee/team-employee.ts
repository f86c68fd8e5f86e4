import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { noFilters, teamRequest } from '@/pages/team/team-request';
import { Events } from '@/providers/events';
import { Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { refusable, saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { FoundEmployee } from '@/records/attendance/qr';
import { teamReply } from '@/records/attendance/team';

/** The colleague whose code was scanned, before they join the user's team. */
@Component({
  selector: 'page-team-employee',
  imports: [BusySpinner, FormFooter, IonContent, IonInput, TitleBar],
  providers: [Saving],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-busy-spinner [busy]="saving.isBusy()" />
      <div class="form">
        <ion-input class="uni" [disabled]="true" [label]="textData().id" [value]="data().empID" />
        <ion-input class="uni" [disabled]="true" [label]="textData().name" [value]="data().t2" />
      </div>
    </ion-content>
    <app-form-footer
      [submit]="textData().ok"
      [disabled]="saving.isBusy()"
      (goCancel)="close()"
      (btnsubmit)="saveEmployees()"
    />
  `,
})
export class TeamEmployeePage {
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  protected readonly close = closer();

  readonly data = input.required<FoundEmployee>();

  protected readonly textData = texts({
    title: ['Employee', '၀န်ထမ်း'],
    id: ['Employee ID', 'ဝန်ထမ်း နံပါတ်'],
    name: ['Employee Name', 'ဝန်ထမ်း အမည်'],
    ok: ['OK', 'လုပ်မည်'],
  });

  protected async saveEmployees(): Promise<void> {
    const { empsyskey, empID, t2 } = this.data();
    if (!empsyskey || !empID || !t2) return this.overlays.toast('Data is not complete!', 5000);

    const { empSK, userId, userName, position } = this.session.user()!;
    const pROList = [{ parentid: empSK, t1: userId, t2: userName, t3: position, empSK: empsyskey }];
    await this.saving.run(async () => {
      const way = { send: this.send, look: () => this.isThere(empsyskey) };
      const tell = () => this.events.publish('employee');
      if (await this.saving.save({ pROList }, way, { callSite: 375, tell })) await this.close();
    });
  }

  private readonly send = (group: object) => this.server.change('serviceAttendance/createGroup', group, saysNothing);

  /** Whether the user's team has the colleague. */
  private async isThere(colleague: number): Promise<boolean> {
    const { operation, fields } = teamRequest({ ...noFilters, mode: 'home', page: 0 });
    const { relationdataset } = await this.server.post(operation, fields, {
      reply: refusable(teamReply),
      isLook: true,
    });
    return relationdataset.teamlist.some(({ empSK }) => empSK === colleague);
  }
}
