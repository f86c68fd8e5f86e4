import { inject, Service } from '@angular/core';
import { LiveEvents } from '@/platform/network/live-events';
import { Global } from '@/providers/global';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { SecondProduct } from '@/providers/qr/second-product';
import type { RequestServer } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { type QrPayload, type WebCodeCheck, webCodeCheck } from '@/records/attendance/qr';
import { number, record } from '@/records/reader';

/** What a web page tells of a sign-in: a role above 0 when the user is in. */
const signInResult = record({ role: number });

/** How long a web page is offered its user, in milliseconds. */
const patience = 30_000;

/** Signs the user in on a web page whose code was scanned. Anybody may have put it up: the user is asked first. */
@Service()
export class WebSignIn {
  private readonly global = inject(Global);
  private readonly live = inject(LiveEvents);
  private readonly overlays = inject(Overlays);
  private readonly secondProduct = inject(SecondProduct);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly textData = texts({
    ask: [
      'Sign in with your account on the web page that shows this code?',
      'ဤကုဒ်ပြသထားသော ဝဘ်စာမျက်နှာတွင် သင့်အကောင့်ဖြင့် ဝင်ရောက်မလား။',
    ],
    no: ['No', 'မဝင်ပါ'],
    yes: ['Yes', 'ဝင်မည်'],
    failed: ['Login Fail!', 'ဝင်ရောက်၍ မရပါ။'],
    noPhone: [
      'Only users who signed in with their phone number can use this code.',
      'ဖုန်းနံပါတ်ဖြင့် ဝင်ရောက်ထားသူများသာ ဤကုဒ်ကို အသုံးပြုနိုင်ပါသည်။',
    ],
  });

  constructor() {
    this.live.on('pellora-success', (result) => {
      if (signInResult(result).role <= 0) void this.overlays.toast(this.textData().failed);
    });
  }

  /** A page of the tenant's own, which hears of its user by the live events. */
  async getQrDataForWebLogin({ syskey }: QrPayload): Promise<void> {
    const check = await this.check(this.server, { syskey, t1: this.session.user()?.empSK });
    if (!check) return;
    const { domain } = this.session.tenant();
    const login = { domain, sysKey: check.empsyskey, userID: check.empID, passcode: syskey };
    this.live.connect(this.global.liveEvents);
    this.live.emit('pellora-login', login, patience);
  }

  /** The second web product, which knows users by their phone numbers as they are dialled in the country. */
  async getQrDataForLogin({ syskey, domain, type }: QrPayload): Promise<void> {
    const [, digits] = /^\+95(9\d+)$/.exec(this.session.user()?.t1 ?? '') ?? [];
    if (!digits) return this.overlays.toast(this.textData().noPhone, 5000);
    await this.check(this.secondProduct, { syskey, t1: `0${digits}`, domain, t2: type });
  }

  /** The answer to a valid code, if the user agrees; they are told why another one is not. */
  private async check(server: RequestServer, fields: object): Promise<WebCodeCheck | undefined> {
    const { ask: title, no, yes } = this.textData();
    if ((await this.overlays.alert({ title }, [no, yes])) !== yes) return undefined;
    const answer = server.read('serviceQR/checkValidWebLoginQR', fields, { reply: webCodeCheck, callSite: 401 });
    const check = await this.overlays.during(answer);
    if (!check || check.empsyskey > 0) return check;
    await this.overlays.toast(check.t1 || this.textData().failed);
    return undefined;
  }
}
