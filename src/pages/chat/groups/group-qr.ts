import { Component, computed, inject, input } from '@angular/core';
import { QrCode } from '@/components/pictures/qr-code';
import { Session } from '@/providers/session/session';
import type { ChatChannel } from '@/records/chat/chat';

/** The code by which others join a group, and its members check in. */
@Component({
  selector: 'app-group-qr',
  imports: [QrCode],
  template: '<app-qr-code [text]="qrData()" [size]="size()" />',
})
export class GroupQr {
  private readonly tenant = inject(Session).tenant;

  readonly group = input.required<Partial<ChatChannel>>();
  readonly size = input.required<number>();

  protected readonly qrData = computed(() => {
    const { channelkey: t17, t2, isGroup: t20 } = this.group();
    return JSON.stringify({ type: 3, domain: this.tenant().domain, t17, t2, t20 });
  });
}
