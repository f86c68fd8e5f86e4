import { computed, inject, linkedSignal, Service, signal, type WritableSignal } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Global } from '@/providers/global';
import { type TenantAddress, tenantAddress, type UserData, userData } from '@/records/account/session';

/**
 * The session that asked for something has ended: nobody waits for the answer any more. It is no answer, no lost one
 * and no "no": let it pass, and it ends what its user has begun, in silence.
 */
export class SessionEnded extends Error {}

/** Takes a failure for no answer: `post(…).catch(throwIfEnded)`. The end of a session is none. */
export function throwIfEnded(failure: unknown): undefined {
  if (failure instanceof SessionEnded) throw failure;
}

/**
 * Who is signed in, and at which tenant. It is held in memory for every screen and request, and stored whole before
 * anybody is told of a change.
 */
@Service()
export class Session {
  private readonly global = inject(Global);
  private readonly store = inject(KeyValueStore);

  /** The tenant of a new install, and the one that the Demo choice goes back to. */
  readonly demoTenant: TenantAddress = {
    urlname: this.global.vantorLink,
    keyname: '111',
    domain: this.global.demoTenant,
    name: 'demo',
  };

  private readonly currentTenant = signal(this.demoTenant);
  private readonly currentUser = signal<UserData | undefined>(undefined);

  readonly tenant = this.currentTenant.asReadonly();
  readonly user = this.currentUser.asReadonly();

  readonly atDemoTenant = computed(() => this.isAt(this.demoTenant.domain));

  private readonly place = computed(() => {
    const { urlname, domain } = this.tenant();
    return JSON.stringify([urlname, domain]);
  });

  /** Names the session of the moment. */
  readonly id = computed(() => {
    const user = this.user();
    return user && JSON.stringify([this.place(), user.empSK, user.sessionID]);
  });

  /** True once a server has refused what the user has just made, as their session was ended from elsewhere. */
  readonly hasExpired = this.own(false);

  /**
   * Remembers who asks something now. The answer tells whether they still wait: at the same tenant and, if they were
   * signed in, in the same session.
   */
  asker(): () => boolean {
    const [place, id] = [this.place(), this.id()];
    return () => place === this.place() && (!id || id === this.id());
  }

  /** Remembers the user of the moment: what it answers fails once they have gone; never where nobody is signed in. */
  watch(): () => void {
    const id = this.id();
    return () => {
      if (id && id !== this.id()) throw new SessionEnded();
    };
  }

  /** Waits as the user of the moment: once they have gone it fails, whatever has become of what they waited for. */
  stay<T>(work: Promise<T>): Promise<T> {
    return work.finally(this.watch());
  }

  /** For what waits its turn: it does not begin once the user of the moment has gone. */
  later<T>(work: () => Promise<T>): () => Promise<T> {
    const throwIfGone = this.watch();
    return async () => {
      throwIfGone();
      return work();
    };
  }

  /** What a user does one at a time: whoever asks for it meanwhile gets the same. The next user does not wait for it. */
  single<T>() {
    const underWay = this.own<Promise<T> | undefined>(undefined);
    return {
      isUnderWay: () => !!underWay(),
      run: (work: () => Promise<T>): Promise<T> => {
        const running = underWay();
        if (running) return running;
        const begun = work().finally(() => underWay.update((latest) => (latest === begun ? undefined : latest)));
        underWay.set(begun);
        return begun;
      },
    };
  }

  /** State that belongs to the user of the moment: for the next one it begins anew. */
  own<T>(initial: T): WritableSignal<T> {
    return linkedSignal({ source: this.id, computation: () => initial });
  }

  /** Whether a code is that of the chosen tenant. Codes are the same in any case. */
  isAt(code: string | number = ''): boolean {
    return String(code).toLowerCase() === this.tenant().domain.toLowerCase();
  }

  /** Takes up the stored session at the start of the app. An older version may have left a blank, or a tenant without a code. */
  async restore(): Promise<void> {
    const [signedIn, stored, user] = await Promise.all([
      this.store.get('firstlogin'),
      this.store.get('ipaddress'),
      this.store.get('userData'),
    ]);
    const tenant = tenantAddress(stored);
    if (tenant.urlname) this.currentTenant.set(tenant);
    else await this.chooseTenant(this.demoTenant);
    if (signedIn && tenant.urlname && userData.fits(user)) this.currentUser.set(userData(user));
  }

  async chooseTenant(tenant: TenantAddress): Promise<void> {
    // The next start would take the session to the former tenant.
    if (!(await this.store.set('ipaddress', tenant))) await this.store.remove('ipaddress');
    this.currentTenant.set(tenant);
  }

  /** A phone that cannot store the session lets its user in all the same, until the app ends. */
  async signIn(user: UserData): Promise<void> {
    await Promise.all([
      this.store.save('userData', user),
      this.store.set('photoOrder', user.link),
      this.store.set('payrolldynamic', user.payrollLink),
      this.store.set('orderlink', user.orderlink),
      this.store.set('menulist', user.menuList),
      this.store.set('firstlogin', true),
    ]);
    this.currentUser.set(user);
  }

  /** Changes what is known of the signed-in user; nothing when they have signed out meanwhile. */
  async update(changes: Partial<UserData>): Promise<void> {
    const user = this.user();
    if (!user) return;
    const changed = { ...user, ...changes };
    this.currentUser.set(changed);
    await this.store.set('userData', changed);
  }

  /** Forgets the user and all that is stored of them; the tenant stays chosen. */
  async end(): Promise<void> {
    this.currentUser.set(undefined);
    await this.store.set('firstlogin', false);
    await this.store.forgetUser();
  }
}
