import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { EmployeeQr } from '@/components/people/employee-qr';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { TitleBar } from '@/components/frame/title-bar';
import { Global } from '@/providers/global';
import { Session } from '@/providers/session/session';

/** The user's employee card. */
@Component({
  selector: 'page-employee-card',
  templateUrl: './employee-card.html',
  styleUrl: './employee-card.css',
  imports: [EmployeeQr, IonContent, StoredPhoto, TitleBar],
})
export class EmployeeCardPage {
  private readonly global = inject(Global);
  private readonly session = inject(Session);

  protected readonly user = this.session.user;
  protected readonly rows = computed(() =>
    [
      { label: 'ID No.', value: this.user()?.userId },
      { label: 'Position', value: this.user()?.position },
      { label: 'Department', value: this.user()?.department },
    ].filter(({ value }) => value),
  );
  /** Only the maker's own people carry its name. */
  protected readonly maker = computed(() => (this.session.isAt(this.global.makerTenant) ? this.global.makerName : ''));
}
