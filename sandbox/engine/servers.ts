import { type Answer, type Body, type Outcome, outcomeOf, type Received, type Reply, Unreachable } from './exchange.ts';
import { FileStore } from './file-store.ts';
import { LiveHub } from './live-hub.ts';

/**
 * Takes requests and hands each to the answer of its operation. An operation of a tenant server goes by area and name
 * ("serviceLeave/getDuration"), any other by its whole path ("chat/serviceChat/addMember").
 */
export abstract class Servers<Who> {
  /** Where the servers listen. */
  readonly origin: string;
  readonly files: FileStore;
  readonly live = new LiveHub();
  /** Every request to an operation so far, oldest first. */
  readonly requests: Received[] = [];
  /** The operations that were asked for and have no answer. */
  readonly unknown = new Set<string>();
  /** The servers' clock. */
  now = () => new Date();
  /** What becomes of every reply on its way. */
  distort = (reply: Reply) => reply;

  private readonly answers = new Map<string, Answer<Who>>();
  private readonly firstAnswers = new Map<string, Answer<Who>>();
  private readonly held: { operation: string; released: Promise<void> }[] = [];

  constructor(origin = 'http://localhost:4300') {
    this.origin = origin;
    this.files = new FileStore(origin);
  }

  /** Whose session this is. */
  protected abstract owner(sessionID: unknown): Who | undefined;

  /** Gives an operation its answer, or another one. */
  on(operation: string, answer: Answer<Who>): void {
    this.answers.set(operation, answer);
    if (!this.firstAnswers.has(operation)) this.firstAnswers.set(operation, answer);
  }

  /** Lets an operation answer as it did at first. */
  restore(operation: string): void {
    this.answers.set(operation, this.firstAnswers.get(operation)!);
  }

  /** How the servers answer an operation so far. */
  answerTo(operation: string): Answer<Who> {
    return this.answers.get(operation)!;
  }

  /** The next request to an operation is done at once, but its reply waits until what this returns is called. */
  hold(operation: string): () => void {
    let release!: () => void;
    this.held.push({ operation, released: new Promise((resolve) => (release = resolve)) });
    return release;
  }

  /** Does an operation by its path and query. */
  handle(path: string, body: Body, method = 'POST'): Reply {
    const { server, operation, query } = route(new URL(path, this.origin));
    this.requests.push({ server, method, operation, query: Object.fromEntries(query), body });
    const answer = this.answers.get(operation);
    if (!answer) {
      this.unknown.add(operation);
      console.warn(`Unknown operation ${operation}`);
      return { state: false, msgDesc: `Unknown operation ${operation}` };
    }
    return answer(body, { server, method, query, person: this.owner(body['sessionID'] ?? query.get('sessionID')) });
  }

  /** Answers any request: for a file, or to an operation. Whoever delivers the answer to a HEAD leaves its content out. */
  async respond(method: string, address: string, body: Body = {}): Promise<Outcome> {
    const url = new URL(address, this.origin);
    const place = this.held.findIndex(({ operation }) => operation === route(url).operation);
    const [hold] = place < 0 ? [] : this.held.splice(place, 1);
    const outcome = this.outcome(method, url, body);
    await hold?.released;
    return outcome;
  }

  private outcome(method: string, url: URL, body: Body): Outcome {
    try {
      if (!this.files.serves(url)) return outcomeOf(this.distort(this.handle(url.href, body, method)));
      const file = this.files.at(url);
      if (!file) throw new Unreachable(404);
      return outcomeOf(file);
    } catch (failure) {
      if (!(failure instanceof Unreachable)) throw failure;
      return { ...outcomeOf(''), status: failure.status };
    }
  }
}

function route({ pathname, searchParams: query }: URL) {
  const [, server, ...rest] = pathname.split('/');
  const operation = (/^module\d+$/.test(rest[0]) ? rest.slice(1) : [server, ...rest]).join('/');
  return { server, operation, query };
}
