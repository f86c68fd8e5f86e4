import { inject, Service } from '@angular/core';
import { ChatServer } from '@/providers/servers/chat-server';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { OutsideServer } from '@/providers/servers/outside-server';
import type { Asking } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { flag, having, list, optional, record, text } from '@/records/reader';

/** The directory that knows the server of every tenant by the tenant's code. */
@Service()
class TenantDirectory extends OutsideServer {
  protected readonly base = `${inject(Global).checkinLink}/module001/`;
}

/** A list may be empty or missing, but a refusal in its place says nothing of the tenants. */
const tenantCodes = having(
  record({ state: optional(flag), domainlist: optional(list(record({ domain_name: text }))) }),
  ({ state, domainlist }) => state !== false || !!domainlist,
);

/** A tenant's server address, key, code and name; the address is empty for a code that is not known. */
const directoryEntry = record({ t1: text, t2: text, t3: text, t4: text });

/** How a look-up ends: at the user's tenant, without a choice, or with nobody knowing the tenant or its server. */
type Outcome = 'settled' | 'not chosen' | 'not found';

/** Finds the tenants that know a phone number and lets the user choose theirs. */
@Service()
export class TenantLookup {
  private readonly chat = inject(ChatServer);
  private readonly directory = inject(TenantDirectory);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);

  /** The user is told of whatever fails on the way. Who has left meanwhile, to name a server by hand, is asked nothing. */
  async getDomain(phoneno: string, asking: Asking, isWanted: () => boolean): Promise<Outcome> {
    const found = await this.chat.get(
      'serviceDoamin/getDamainName',
      // The server takes the plus sign as it is.
      { phoneno: { encoded: encodeURIComponent(phoneno).replace('%2B', '+') }, appId: this.global.appID },
      { ...asking, reply: tenantCodes },
    );
    // A tenant that the user has chosen before serves as well; the demo tenant is nobody's choice.
    if (!found) return this.session.atDemoTenant() ? 'not found' : 'not chosen';

    if (!isWanted()) return 'not found';
    const codes = (found.domainlist ?? []).map(({ domain_name }) => domain_name).filter((code) => code);
    if (codes.length === 0 && !this.session.atDemoTenant()) return 'settled';
    const demo = this.global.demoTenant.toUpperCase();
    const others = codes.filter((code) => code.toUpperCase() !== demo);
    const choices = others.length > 0 && others.length === codes.length ? others : [...others, demo];
    const current = choices.find((code) => this.session.isAt(code));
    const chosen = await this.overlays.select('Choose Domain!', choices, current ?? choices[0]);
    return chosen ? this.chooseDomain(chosen, asking, isWanted) : 'not chosen';
  }

  private async chooseDomain(code: string, asking: Asking, isWanted: () => boolean): Promise<Outcome> {
    const fields = { t3: encodeURIComponent(code) };
    const found = await this.directory.read('serviceDomain/checkDomain', fields, { ...asking, reply: directoryEntry });
    if (!isWanted()) return 'not found';
    if (found?.t1) {
      await this.session.chooseTenant({ urlname: found.t1, keyname: found.t2, domain: found.t3, name: found.t4 });
      return 'settled';
    }
    if (found) await this.overlays.toast('Please setup domain!');
    return 'not found';
  }
}
