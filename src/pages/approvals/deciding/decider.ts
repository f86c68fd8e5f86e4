import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { inboxQuestion } from '@/pages/approvals/inbox-question';
import { NetworkProvider } from '@/platform/network/network';
import { Events } from '@/providers/events';
import { leftWords, Saving, unknownWords, unseenWords } from '@/providers/forms/saving';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, throwIfEnded } from '@/providers/session/session';
import { Language, texts } from '@/providers/texts/language';
import { serviceReply } from '@/records/account/session';
import { flag, number, reader } from '@/records/reader';
import { approvalBundle } from '@/records/requests/approval';
import { type Decision, isAbout, type Verdict, verdictTexts } from './decision';
import { type Given, SentDecisions } from './sent-decisions';

/** Any true value; a text counts only when it spells one out, for an error page is a text too. A record is none. */
const reasonSetting = reader(
  (value) => (typeof value === 'string' ? flag(value) || number(value) !== 0 : !!value),
  (value) =>
    !(value instanceof Object) &&
    (typeof value !== 'string' || !value.trim() || flag.fits(value) || number.fits(value)),
);

/**
 * Leads an approver through the decisions of one screen, one at a time: what is asked, in which order, and what they are
 * told. One that is not sent yet ends with the screen.
 */
@Service({ autoProvided: false })
export class Decider {
  private readonly events = inject(Events);
  private readonly isInFront = inFront();
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** True from the press of a button to the end of its decision. */
  readonly isDeciding = signal(false);
  /** True while a decision waits for the server, not for the approver. */
  readonly isWaiting = computed(() => this.answersAwaited() > 0);
  private readonly answersAwaited = signal(0);

  private readonly sent = new SentDecisions();
  /** A notice that stands open over the screen while the server is still asked for the rest. */
  private openNotice?: Promise<unknown>;
  /** The reason that was written last, for a decision that is not taken yet: it need not be written twice. */
  private lastReason?: Given & { verdict: Verdict };

  private readonly textData = texts({
    changed: ['The request has changed meanwhile. Please look again.', 'တောင်းဆိုချက် ပြောင်းလဲသွားပါပြီ။ ပြန်လည်စစ်ဆေးပါ။'],
    earlier: ['Your earlier decision has arrived. Please look again.', 'ယခင်ဆုံးဖြတ်ချက် ရောက်ရှိပြီးပါပြီ။ ပြန်လည်စစ်ဆေးပါ။'],
  });

  constructor() {
    // What left without a clear answer may have been taken: the inbox is to say so.
    inject(DestroyRef).onDestroy(() => this.sent.areLost && this.events.publish('getPendingData'));
  }

  /**
   * Answers what the server has made of it, that the requests are not what the approver has read any more, or nothing
   * when it did not get there. The approver has been told.
   */
  decide(decision: Decision, verdict: Verdict): Promise<'taken' | 'refused' | 'outdated' | undefined> {
    return this.session.stay(this.lead(decision, verdict));
  }

  private async lead(decision: Decision, verdict: Verdict): Promise<'taken' | 'refused' | 'outdated' | undefined> {
    if (this.isDeciding()) return undefined;
    this.isDeciding.set(true);
    const hadNetwork = this.network.watch();
    try {
      const { handover, confirmation, people, objection } = decision;
      if (objection) return void (await this.overlays.toast(objection));
      // What the approver may still say no to has to wait for them.
      const early = confirmation ? undefined : this.ask(decision);
      const notice = handover ? await this.checkHandoverPerson(handover) : 'none';
      if (!notice) return undefined;
      if (confirmation && !(await this.overlays.confirm(confirmation, people))) return void (await this.goesOn());
      // Nobody is to write a reason for what has been decided already.
      const [before, isRequired] = await (early ?? this.ask(decision));
      if (before !== 'current') return before;
      if (isRequired === undefined || !(await this.goesOn())) return undefined;
      const given = isRequired ? await this.askReason(decision, verdict) : {};
      if (!given || !(await this.goesOn())) return undefined;
      // Much can happen while a question or a reason waits for the approver.
      const hasWaited = given.reason || (early && notice === 'accepted');
      const now = hasWaited ? await this.standing(decision) : before;
      if (now !== 'current') return now;
      const outcome = await this.saving.run(() => this.send({ decision, ...given }, hadNetwork));
      if (outcome === 'taken') this.lastReason = undefined;
      return outcome;
    } finally {
      this.isDeciding.set(false);
    }
  }

  /** How the requests stand, and whether the tenant wants a reason: a slow server is asked for both at once. */
  private ask(decision: Decision) {
    const asking = { reply: reasonSetting, callSite: 201 };
    const isRequired = decision.reason && this.server.readOrTell('serviceVantorConfig/getConfig', {}, asking);
    return this.waitFor(Promise.all([this.standing(decision), isRequired ?? false]));
  }

  /**
   * Whether the requests are as the approver has read them, or an earlier press has taken this decision; nothing when
   * nobody can say, or the approver has left.
   */
  private async standing(decision: Decision): Promise<'current' | 'outdated' | 'taken' | undefined> {
    try {
      const earlier = await this.waitFor(this.sent.findTaken(decision));
      if (earlier) {
        const isSame = JSON.stringify(earlier.body()) === JSON.stringify(decision.body());
        return isSame ? this.take(decision) : this.leaveAlone(this.textData().earlier);
      }
    } catch (failure) {
      throwIfEnded(failure);
      await this.overlays.networkFailure(failure, decision.callSite);
      return undefined;
    }
    const { read } = decision;
    if (!read) return 'current';
    const { operation, fields, callSite } = inboxQuestion(read.status);
    const asking = { reply: approvalBundle, callSite };
    const inbox = await this.waitFor(this.server.readOrTell(operation, fields, asking));
    const isBeingAsked = !this.isInFront();
    if (!inbox || !(await this.goesOn())) return undefined;
    // Much can happen while a question waits for the approver.
    if (isBeingAsked) return this.standing(decision);
    return read.isCurrent(inbox) ? 'current' : this.leaveAlone(this.textData().changed);
  }

  /** Whether the server has a notice, and the approver goes on in spite of it; nothing when they don't. */
  private async checkHandoverPerson(dataList: object[]): Promise<'none' | 'accepted' | undefined> {
    const asking = { reply: serviceReply, callSite: 360 };
    const notice = await this.waitFor(this.server.read('serviceLeave/checkhandover', { dataList }, asking));
    if (!notice || !(await this.goesOn())) return undefined;
    if (!notice.state || !notice.msgDesc.trim()) return 'none';
    const answering = this.overlays.alert({ title: notice.msgDesc }, ['Cancel', 'Ok']);
    this.openNotice = answering;
    const answer = await answering;
    return (await this.goesOn()) && answer === 'Ok' ? 'accepted' : undefined;
  }

  /** The reason; nothing at all when the decision ends here. */
  private async askReason(decision: Decision, verdict: Verdict): Promise<{ reason?: string } | undefined> {
    const title = this.language.text(verdictTexts[verdict]);
    const isSame = this.lastReason?.verdict === verdict && isAbout(this.lastReason.decision, decision);
    const written = (isSame && this.lastReason?.reason) || '';
    const { patience } = decision.reason!;
    const given = await this.navigation.dialog('PopoverApproveConfirmPage', { title, written }, patience);
    if (given === 'cancel' || !(await this.goesOn())) return undefined;
    if (given) this.lastReason = { decision, verdict, reason: 'reason' in given ? given.reason : given.unfinished };
    if (given && 'reason' in given) return given;
    await this.overlays.toast('Please enter reason.');
    return undefined;
  }

  private async send(given: Given, hadNetwork: () => boolean): Promise<'taken' | 'refused' | undefined> {
    const { callSite, covers } = given.decision;
    try {
      const sending = this.sent.send(given, hadNetwork);
      const { state, msgDesc } = await (covers ? this.overlays.during(sending) : this.waitFor(sending));
      if (!state) {
        void this.overlays.refusal(msgDesc);
        // What is refused may have been deleted or decided by somebody else.
        this.events.publish('getPendingData');
        return 'refused';
      }
      return this.take(given.decision, msgDesc);
    } catch (failure) {
      throwIfEnded(failure);
      await this.overlays.networkFailure(failure, callSite);
      if (!this.sent.mayBeTaken(given)) return undefined;
      const isThere = this.isInFront();
      if (!isThere) this.events.publish('getPendingData');
      await this.overlays.toast(this.language.text(isThere ? unknownWords : unseenWords), 5000);
      return undefined;
    }
  }

  private take({ decides, event, read }: Decision, msgDesc?: string): 'taken' {
    if (decides) this.events.publish('decided', { ...decides, haveWaited: read?.status === 'submitted' });
    this.events.publish('getPendingData');
    if (event) this.events.publish(event);
    void this.overlays.saved(msgDesc);
    return 'taken';
  }

  private async leaveAlone(words: string): Promise<'outdated'> {
    this.events.publish('getPendingData');
    await this.overlays.toast(words, 5000);
    return 'outdated';
  }

  /**
   * Whether the approver is still there, once they have answered what they are just being asked. One who has gone on hears
   * that their decision has not left.
   */
  private async goesOn(): Promise<boolean> {
    await this.openNotice;
    await this.session.stay(this.navigation.settled());
    const goesOn = this.isInFront();
    if (!goesOn) void this.overlays.toast(this.language.text(leftWords));
    return goesOn;
  }

  private async waitFor<T>(answer: Promise<T>): Promise<T> {
    this.answersAwaited.update((count) => count + 1);
    try {
      return await answer;
    } finally {
      this.answersAwaited.update((count) => count - 1);
    }
  }
}
