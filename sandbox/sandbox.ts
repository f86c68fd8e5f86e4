import type { InOutRecord } from '../src/records/attendance.ts';
import { account } from './account.ts';
import { checkin } from './checkin.ts';
import { Company, type Person } from './company.ts';
import { home, rules, yesterday } from './home.ts';
import { leave } from './leave.ts';
import { LiveHub } from './live-hub.ts';
import { locations } from './locations.ts';
import { shell } from './shell.ts';

/** What a client posts; each operation knows its own fields. */
export type Body = Record<string, unknown>;

/** Where a request went, and who asked. */
export interface Asked {
  /** The first piece of the path: "demo" for the demo tenant's server, "directory", "chat" … */
  server: string;
  query: URLSearchParams;
  /** The person whose session the request carries. */
  person?: Person;
}
/** Most operations answer with a record, a few with a bare number or truth value. */
export type Reply = object | number | boolean;
export type Answer = (body: Body, asked: Asked) => Reply;
export type Answers = Record<string, Answer>;

/** Thrown by an answer to make the server fail as a network or a proxy would. */
export class Unreachable extends Error {
  readonly status: number;

  constructor(status = 0) {
    super(`No answer (${status})`);
    this.status = status;
  }
}

/** The operations of every area. */
const areas: ((sandbox: Sandbox) => Answers)[] = [account, checkin, home, leave, locations, shell];

/**
 * The servers that the app talks to, in memory: what is saved through them is read back from them. An operation of a
 * tenant server goes by area and name ("serviceLeave/getDuration"), one of the chat server with "chat/" before it.
 */
export class Sandbox {
  readonly company = new Company();
  readonly live = new LiveHub();
  /** Everybody's times in and out, oldest first. */
  readonly attendance: InOutRecord[];
  readonly rules = rules();
  /** Uploaded and stored files by folder and name: "employee/aye.svg". */
  readonly files = new Map<string, Blob>();
  /** Every request so far, oldest first. */
  readonly requests: { server: string; operation: string; body: Body }[] = [];
  /** The servers' clock. */
  now = () => new Date();
  /** Where the files are served from. */
  readonly origin: string;

  private readonly answers: Map<string, Answer>;

  constructor(origin = 'http://localhost:4300') {
    this.origin = origin;
    for (const { t2, userName } of this.company.people) this.files.set(`employee/${t2}`, portrait(userName));
    this.attendance = yesterday(this.company.people, this.now());
    this.answers = new Map(areas.flatMap((area) => Object.entries(area(this))));
  }

  /** Makes the servers answer one operation otherwise. */
  on(operation: string, answer: Answer): void {
    this.answers.set(operation, answer);
  }

  /** How the servers answer an operation so far. */
  answerTo(operation: string): Answer {
    return this.answers.get(operation)!;
  }

  /** Answers a request by its path and query. */
  handle(path: string, body: Body): Reply {
    const { pathname, searchParams: query } = new URL(path, this.origin);
    const [, server, ...rest] = pathname.split('/');
    const operation = (server === 'chat' ? ['chat', ...rest] : rest.slice(1)).join('/');
    this.requests.push({ server, operation, body });
    const answer = this.answers.get(operation);
    if (!answer) {
      console.warn(`Unknown operation ${operation}`);
      return { state: false, msgDesc: `Unknown operation ${operation}` };
    }
    return answer(body, { server, query, person: this.company.signedIn(body) });
  }

  /** Takes an uploaded file, as `/module001/file/fileuploadMobile` gets it. */
  upload(path: string, file: Blob): Reply {
    const { searchParams: query } = new URL(path, this.origin);
    const name = `${query.get('formname')}/${query.get('fn')}`;
    const answer = this.handle(path, { file });
    if (isRefusal(answer)) return answer;
    this.files.set(name, file);
    return { state: true, filePath: `${this.origin}/files/${name}` };
  }
}

export function isRefusal(reply: Reply): boolean {
  return typeof reply === 'object' && 'state' in reply && !reply.state;
}

/** A picture of a person who has none: the first letter of their name. */
function portrait(name: string): Blob {
  const colour = `hsl(${(name.length * 47) % 360} 45% 45%)`;
  const letter = name.replace(/^(Daw|Ko|Ma|U) /, '')[0];
  return new Blob(
    [
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="${colour}"/>`,
      `<text x="50" y="68" font-family="sans-serif" font-size="52" text-anchor="middle" fill="white">${letter}</text></svg>`,
    ],
    { type: 'image/svg+xml' },
  );
}
