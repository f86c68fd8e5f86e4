import { inject, Service } from '@angular/core';
import { Device } from '@/platform/device';
import { Global } from '@/providers/global';
import { logFailures } from '@/providers/log';
import { onDemand } from '@/providers/on-demand';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import type { Asking } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply, type UserData, userData } from '@/records/account/session';
import { record, text } from '@/records/reader';

/** The tenant server's answer to a sign-in. One that accepts the user is their record too. */
const signInReply = record({
  ...serviceReply.fields,
  /** In a refusal, "1" and "2" ask for the one-time code that was sent. */
  msgCode: text,
});
/** The answer to somebody whom the server does not let in, or not yet. */
export type SignInRefusal = ReturnType<typeof signInReply>;

/** How somebody asks to be let in. */
interface Entering extends Asking {
  /** False once they have gone on to something else: an answer that comes then lets nobody in. */
  isWanted: () => boolean;
}

/** Lets somebody in once the tenant server accepts them, by their phone number or e-mail address. */
@Service()
export class SignIn {
  private readonly chatUser = onDemand(() =>
    import('@/providers/chat/chat-user-registration').then((m) => m.ChatUserRegistration),
  );
  private readonly database = onDemand(() => import('@/providers/storage/local-database').then((m) => m.LocalDatabase));
  private readonly device = inject(Device);
  private readonly global = inject(Global);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Answers the refusal that asks for a one-time code. Otherwise the user is in, or has been told why not. */
  async checkRegister(id: string, asking: Entering): Promise<SignInRefusal | undefined> {
    const refusal = await this.enter('checkRegister', id, {}, asking);
    if (refusal && ['1', '2'].includes(refusal.msgCode)) return refusal;
    if (refusal) await this.overlays.refusal(refusal.msgDesc);
    return undefined;
  }

  /** Has a one-time code checked. The user is in afterwards, or has been told why not. */
  async verifyOTP(id: string, otpCode: string, msgCode: string | undefined, asking: Entering): Promise<void> {
    const refusal = await this.enter('verifyOTP', id, { otpCode: this.fixedCode(id) ?? otpCode, msgCode }, asking);
    if (refusal) await this.overlays.refusal(refusal.msgDesc);
  }

  /** What follows once the server has accepted a user. */
  async gotohome(id: string, user: UserData, link = 265): Promise<void> {
    // What the former user's last requests brought may have been stored after they left; and a phone that was restored from
    // a copy has their lists without their session.
    const emptying = this.database().then((database) => {
      // Nobody waits for it: whatever reads the database comes later.
      void logFailures('Lists of the former user stay', database.forgetUser());
    });
    await logFailures('Something of the former user stays', this.session.end(), emptying);
    await this.session.signIn({ ...user, email: id, domain: this.session.tenant().domain });
    const registering = this.chatUser().then((chatUser) => chatUser.register(user.t8, { link }));
    void logFailures('No account on the chat server', registering);
    await this.navigation.setRoot('HomePage');
  }

  private async enter(
    operation: string,
    id: string,
    fields: object,
    { isWanted, ...asking }: Entering,
  ): Promise<SignInRefusal | undefined> {
    const { id: device, model } = await this.device.info();
    const tenant = this.session.tenant();
    const reply = await this.server.read(
      `serviceRegistrationAPI/${operation}`,
      { t1: id, t2: device, t3: this.global.version, t4: model, ...fields },
      { ...asking, reply: signInReply },
    );
    // Nobody waits for it who is in already, or at another tenant now: its server must not get this session.
    if (this.session.user() || tenant !== this.session.tenant() || !isWanted()) return undefined;
    if (!reply?.state) return reply;
    await this.gotohome(id, userData(reply), operation === 'verifyOTP' ? 250 : undefined);
    return undefined;
  }

  /** The demo account gets no message: its code never changes. No other server that goes by "demo" is told. */
  private fixedCode(id: string): string | undefined {
    const { demoAccount, vantorLink } = this.global;
    const isAtDemo = this.session.atDemoTenant() && this.session.tenant().urlname === vantorLink;
    return isAtDemo && id === demoAccount.id ? demoAccount.code : undefined;
  }
}
