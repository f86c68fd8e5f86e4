import { inject, Service } from '@angular/core';
import { ChatServer } from '@/providers/servers/chat-server';
import { CheckIn } from '@/providers/attendance/check-in';
import { Global } from '@/providers/global';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import type { QrPayload } from '@/records/attendance/qr';
import { number, record } from '@/records/reader';

/** What the code of a chat group leads to: its members check in, anybody else may join. */
@Service()
export class GroupCode {
  private readonly chat = inject(ChatServer);
  private readonly checkIn = inject(CheckIn);
  private readonly global = inject(Global);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly textData = texts({
    ask: ['Join?', 'အဖွဲ့သို့ ဝင်မလား။'],
    incomplete: ['User data is not complete.', 'အသုံးပြုသူ အချက်အလက် မပြည့်စုံပါ။'],
    refused: ['Fail!', 'မအောင်မြင်ပါ။'],
    joined: ['You are a member now.', 'အဖွဲ့ဝင် ဖြစ်ပါပြီ။'],
  });

  async goChatQR(code: QrPayload): Promise<void> {
    const group = { key: code.t17 ?? 0, name: code.t2 ?? '' };
    const t1 = String(this.session.user()?.n7);
    const query = { channelKey: String(group.key), t1 };
    const isHere = this.navigation.asker();
    const asking = { reply: serviceReply, callSite: 404 };
    const membership = this.chat.get('serviceChat/checkGroupPerson', query, asking);
    const reply = await this.overlays.during(membership);
    if (!isHere()) return;
    if (reply?.state) await this.checkIn.trackMember(group, placeOf(code));
    else if (reply && (await this.overlays.confirm(`${group.name} ${this.textData().ask}`))) {
      await this.overlays.during(this.addGroupMember(group.key, code));
    }
  }

  private async addGroupMember(key: number, { t2, t20 }: QrPayload): Promise<void> {
    const own = this.session.user()?.n7;
    if (!key || !own) return this.overlays.toast(this.textData().incomplete);
    const reference = await this.server.read(
      'serviceAttendance/readGroupNRefByGroup',
      { n1: key },
      { reply: record({ n4: number }), callSite: 402 },
    );
    if (!reference) return;
    const joined = await this.chat.perform(
      'serviceChat/addMember',
      {
        channelkey: key,
        t1: own,
        t2,
        t3: t20,
        t4: this.global.appID,
        t5: this.session.tenant().domain.toUpperCase(),
        n3: reference.n4,
        syskey: own,
      },
      { reply: serviceReply, callSite: 402, refusal: this.textData().refused },
    );
    if (joined) await this.overlays.toast(this.textData().joined);
  }
}

/** The place that a code names, when its position is one. */
function placeOf({ locname: name, lat: latitude, lng: longitude }: QrPayload) {
  const isOnEarth = latitude && longitude && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180;
  return name && isOnEarth ? { name, latitude, longitude } : undefined;
}
