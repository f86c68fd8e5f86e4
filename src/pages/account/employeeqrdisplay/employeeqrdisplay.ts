import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { format } from 'date-fns';
import { EmployeeQr } from '@/components/people/employee-qr';
import { TitleBar } from '@/components/frame/title-bar';
import { Session } from '@/providers/session/session';

/** The user's own QR code, large enough to be scanned from another phone. */
@Component({
  selector: 'page-employeeqrdisplay',
  imports: [EmployeeQr, IonContent, TitleBar],
  template: `
    <app-title-bar text="Employee QR" />
    <ion-content>
      <div class="card">
        <app-employee-qr [size]="250" />
        <p>
          Date: <strong>{{ showdate }}</strong>
        </p>
        <p class="uni">
          <strong>{{ user()?.userId }} {{ user()?.userName }}</strong>
        </p>
      </div>
    </ion-content>
  `,
  styles: `
    div {
      margin-top: var(--app-space-xl);
      text-align: center;
    }
  `,
})
export class CheckinQrPage {
  protected readonly user = inject(Session).user;
  protected readonly showdate = format(new Date(), 'dd/MM/yyyy');
}
