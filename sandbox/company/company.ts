import { people, type Person } from './people.ts';

/** The people of the sandbox and their sessions. */
export class Company {
  readonly people = people();
  private readonly sessions = new Map<string, number>();
  private opened = 0;

  person(empSK: unknown): Person | undefined {
    return this.people.find((person) => person.empSK === Number(empSK));
  }

  /** Somebody by the phone number or e-mail address that they sign in with. */
  byAddress(address: unknown): Person | undefined {
    return this.people.find(({ phone, email }) => [phone, email].includes(String(address).toLowerCase()));
  }

  openSession(person: Person): string {
    const sessionID = `session-${person.empSK}-${++this.opened}`;
    this.sessions.set(sessionID, person.empSK);
    return sessionID;
  }

  closeSession(sessionID: unknown): void {
    this.sessions.delete(String(sessionID));
  }

  closeSessions({ empSK }: Person): void {
    for (const [sessionID, owner] of this.sessions) if (owner === empSK) this.sessions.delete(sessionID);
  }

  /** Who sent a request, by the session that it carries. */
  signedIn(sessionID: unknown): Person | undefined {
    return this.person(this.sessions.get(String(sessionID)));
  }
}
