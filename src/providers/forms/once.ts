import { isUnclear, isWithoutNetwork } from '@/providers/servers/answers';
import { within } from '@/providers/within';
import { throwIfEnded } from '@/providers/session/session';

/** How long a new thing waits for what tells it from older ones, in milliseconds. */
const patience = 15_000;

/** Tells one of the things that a server holds from all others. */
export type Mark = number | string;

/** How something reaches its server. Each step fails when there is no clear answer. */
export interface Way<B, A> {
  send(body: B): Promise<A>;
  /**
   * Whether the server holds what was sent, such as a vote. Where older things may be equal it answers the marks of all
   * that are, and `before` those that are there when this one leaves: only another mark shows that it has arrived.
   */
  look(sent: B): Promise<boolean | readonly Mark[]>;
  before?(body: B): Promise<readonly Mark[]>;
}

/** What the server turned out to hold when its answer was lost. */
export interface Found<B> {
  found: B;
  /** What tells it from the older ones, where it has such a mark. */
  mark?: Mark;
}

/** Thrown when the server holds something equal, and nobody can say whether it was there before. */
export class Alike extends Error {}

/** What has left without a clear answer. */
interface Departed<B> {
  sent: B;
  look(sent: B): Promise<boolean | readonly Mark[]>;
  /** Missing when nobody knows what was there. */
  before?: readonly Mark[];
  /** Then something equal was there at the first look. */
  hasLikes?: boolean;
  /** False where the phone says that it had no network since the button was pressed. It may be wrong: a look tells. */
  hasLeft: boolean;
  /** True when the last look did not find it; it may still be on its way. */
  isMissing: boolean;
  mark?: Mark;
}

/**
 * Brings what a form makes to its server once. After an answer that leaves open whether it has arrived it looks at once,
 * and again before every later try. It lasts as long as its form: what is to outlive that belongs into an outbox.
 */
export class Once<B> {
  private departed?: Departed<B>;

  /** `hadNetwork` tells whether the phone has had a network since the button was pressed. */
  constructor(private readonly hadNetwork = () => true) {}

  /** What has left without a clear answer, if anything has. */
  get open(): Readonly<Pick<Departed<B>, 'sent'>> | undefined {
    return this.departed;
  }

  /** True while its server may have it, for all that anybody knows. */
  get mayBeThere(): boolean {
    return !!this.departed?.hasLeft && !this.departed.isMissing;
  }

  /**
   * Fails when the thing is not known to be there. Nothing leaves after its user has gone: `throwIfGone` sees to that. What
   * is found may be older than `body`, which has not left then.
   */
  async deliver<A extends object>(body: B, way: Way<B, A>, throwIfGone?: () => void): Promise<A | Found<B>> {
    const earlier = await this.settle();
    if (earlier) return earlier;
    const before = way.before ? await within(patience, way.before(body)) : [];
    throwIfGone?.();
    try {
      const answer = await way.send(body);
      this.departed = undefined;
      return answer;
    } catch (failure) {
      throwIfEnded(failure);
      const hasLeft = this.hadNetwork() || !isWithoutNetwork(failure);
      this.departed = isUnclear(failure)
        ? { sent: body, look: way.look, before, hasLeft, isMissing: false }
        : undefined;
      if (before && this.departed && (await this.look(this.departed).catch(throwIfEnded))) return this.found(body);
      throw failure;
    }
  }

  /** Finds out about what has left without a clear answer. */
  async settle(): Promise<Found<B> | undefined> {
    if (!this.departed) return undefined;
    const isThere = await this.look(this.departed);
    if (isThere === undefined) throw new Alike();
    return isThere ? this.found(this.departed.sent) : undefined;
  }

  /** As `settle`, for who sends it no more. Where equal ones may be older, any will do at the second try. */
  async giveUp(): Promise<Found<B> | undefined> {
    const { departed } = this;
    const found = await this.settle();
    this.departed = undefined;
    return found ?? (departed?.hasLikes ? { found: departed.sent } : undefined);
  }

  /** Whether it is there; nothing when what is equal may be older. The next try is then about one more. */
  private async look(departed: Departed<B>): Promise<boolean | undefined> {
    departed.isMissing = false;
    const answer = await departed.look(departed.sent);
    const marks = answer === true ? [''] : answer || [];
    const { before = [] } = departed;
    if (!departed.before && marks.length > 0) {
      departed.before = marks;
      departed.hasLikes = true;
      return undefined;
    }
    const added = marks.filter((mark) => !before.includes(mark));
    departed.isMissing = added.length === 0;
    departed.mark = added.at(0) || undefined;
    return !departed.isMissing;
  }

  private found(found: B): Found<B> {
    const mark = this.departed?.mark;
    this.departed = undefined;
    return { found, mark };
  }
}
