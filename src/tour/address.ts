import type { Injector } from '@angular/core';
import { employee, type Person } from '@sandbox/company/people';
import { Sandbox } from '@sandbox/sandbox';
import type { ScreenName } from '@/app/screens';
import { StartUp } from '@/app/start-up';
import { Device } from '@/platform/device';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { userData } from '@/records/account/session';
import type { Row } from '@/tour/row';
import { rows } from '@/tour/rows';
import { visit } from '@/tour/visit';

/** Starts the app and goes to the screen that the address names: `#/RequestleavePage`. */
export async function startAtAddress(injector: Injector): Promise<void> {
  const name = location.hash.slice('#/'.length) as ScreenName;
  if (!Object.hasOwn(rows, name)) {
    console.error(`There is no screen ${name}, only ${Object.keys(rows).sort().join(', ')}`);
    return injector.get(StartUp).run();
  }
  const row: Row = rows[name];
  // Every sandbox begins with the same records: this one's are also those of the one that serves the app.
  const world = new Sandbox(`http://localhost:${SANDBOX}`);
  await become(world.company.person(row.as ?? employee), injector);
  await injector.get(StartUp).run();
  await visit(name, row, world, injector);
}

/** A stored session is not trusted: the sandbox forgets them all when it starts anew. */
async function become(person: Person | undefined, injector: Injector): Promise<void> {
  const session = injector.get(Session);
  await session.restore();
  if (session.user()?.empSK !== person?.empSK) await session.end();
  if (!person) return;
  const { id: t2 } = await injector.get(Device).info();
  const user = await injector
    .get(TenantServer)
    .post('serviceRegistrationAPI/checkRegister', { t1: person.phone, t2 }, { reply: userData });
  if (!user.sessionID) throw new Error(`${person.userName} can't be signed in without being asked`);
  await session.signIn({ ...user, email: person.phone, domain: session.tenant().domain });
}
