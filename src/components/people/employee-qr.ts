import { Component, computed, inject, input } from '@angular/core';
import { QrCode } from '@/components/pictures/qr-code';
import { Session } from '@/providers/session/session';

/** The user's own QR code, by which an administrator records their time in or out. */
@Component({
  selector: 'app-employee-qr',
  imports: [QrCode],
  template: '<app-qr-code [text]="text()" [size]="size()" />',
})
export class EmployeeQr {
  private readonly session = inject(Session);

  readonly size = input.required<number>();

  protected readonly text = computed(() =>
    JSON.stringify({ syskey: this.session.user()?.empSK, type: 2, domain: this.session.tenant().domain }),
  );
}
