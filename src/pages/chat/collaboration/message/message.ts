import { Component, computed, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { AddButton } from '@/components/lists/add-button';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { LongPress } from '@/components/lists/long-press';
import { Refresher } from '@/components/lists/refresher';
import { AppLife } from '@/platform/app-life';
import { LiveEvents } from '@/platform/network/live-events';
import { NetworkProvider } from '@/platform/network/network';
import { scattered } from '@/platform/scattered';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { growingList } from '@/providers/lists/growing-list';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { isAdminOf } from '@/records/chat/chat';
import { GroupOperations } from '@/pages/chat/shared/group-operations';
import { ConversationRow } from './conversation-row';
import { Entries } from './entries';
import { idsOfNamesakes, kindOf, type ListEntry, titleOf } from './entry';
import { unsentEntries } from './unsent-entries';

/** How long it takes until a list that has failed is asked for again, in milliseconds. */
const rhythm = 30_000;

/** The user's conversations. */
@Component({
  selector: 'page-message',
  templateUrl: './message.html',
  styleUrl: './message.css',
  imports: [
    AddButton,
    ConversationRow,
    IonContent,
    IonItem,
    IonList,
    ListStatus,
    LoadMore,
    LongPress,
    Refresher,
    Spoken,
  ],
  providers: [Entries],
})
export class MessagePage {
  private readonly groups = inject(GroupOperations);
  private readonly appLife = inject(AppLife);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  protected readonly entries = inject(Entries);

  private readonly textData = texts({ delete: ['Delete group?', 'အဖွဲ့ကိုဖျက်ရန် သေချာပါသလား?'] });

  protected readonly titleOf = titleOf;
  protected readonly isBusy = signal(false);
  /** True once a message has come while something lay over the list. */
  private hasMissed = false;
  protected readonly chatList = computed(() => this.entries.list.rows().filter(kindOf));
  protected readonly signInIds = computed(() => idsOfNamesakes(this.chatList()));
  protected readonly unsent = unsentEntries(this.entries.list.rows, this.entries.me);
  /** Until there is a list, nobody knows what it lacks. */
  protected readonly unlisted = computed(() =>
    this.status.isLoading() && this.chatList().length === 0 ? [] : this.unsent.unlisted(),
  );
  protected readonly drawn = growingList(this.chatList, { pages: () => this.entries.list });
  protected readonly status: LoadedList = {
    ...this.entries.list,
    rows: this.chatList,
    // The notice of a failure stays until there is an answer: the rows would move as it came and went.
    isLoading: computed(() => this.entries.list.isLoading() && !this.entries.isRetrying()),
    reload: this.entries.refresh,
    retry: this.entries.retry,
  };

  constructor() {
    void this.entries.refresh();
    // A conversation that opens before its link is there has to be read twice.
    inject(LiveEvents).connect(inject(Global).liveEvents);
    // A list that is covered is read again when it comes to the front.
    inject(Events).on('change-message', () => {
      if (this.isInFront()) this.entries.reloadInTurn();
      else this.hasMissed = true;
    });
    this.appLife.onResume(() => this.isInFront() && this.ionViewWillEnter(), inject(DestroyRef));
    const { online } = inject(NetworkProvider);
    effect(() => online() && untracked(() => this.tryAgain()));
    effect((onCleanup) => {
      if (!this.entries.list.failed()) return;
      const again = setInterval(() => this.tryAgain(), scattered(rhythm));
      onCleanup(() => clearInterval(again));
    });
  }

  /** Asks once more for a list that got no answer. One that nobody sees is read as it comes to the front. */
  private tryAgain() {
    const { failed, isLoading, refusal } = this.entries.list;
    const isWanted = failed() && !refusal() && !isLoading();
    if (isWanted && this.isInFront() && this.appLife.isShown()) this.entries.tryAgain();
  }

  /** Meanwhile messages may have come, or have been read. */
  ionViewWillEnter() {
    this.hasMissed = false;
    if (!this.entries.list.isLoading()) void this.entries.catchUp();
  }

  protected isAdmin(entry: ListEntry) {
    return isAdminOf(entry, this.entries.me);
  }

  /** Every member may switch a class; only its admin may delete a group. */
  protected hasMenu(entry: ListEntry) {
    return entry.isClassGroup === 1 || (kindOf(entry) !== 'direct' && this.isAdmin(entry));
  }

  protected viewChat(data: ListEntry) {
    this.entries.markRead(data);
    return this.navigation.push('ChatPage', { data });
  }

  /** What a message tells of its conversation is not all: the screen finds the rest in the user's list. */
  protected viewUnsent({ channelkey, syskey, t2, group, person }: ListEntry) {
    const data = channelkey ? { channelkey, syskey, t2, group, person } : { syskey, t2 };
    return this.navigation.push('ChatPage', { data });
  }

  protected creategroup() {
    return this.navigation.push('SelectParticipantPage', { group: 'new' });
  }

  protected async showMessagePopover(press: Event, entry: ListEntry) {
    if (this.isBusy()) return;
    const choice = await this.navigation.menu('MessagePopoverPage', press, {
      data: entry.isClassActive,
      admin: this.isAdmin(entry),
      status: entry.isClassGroup === 1 ? 'class' : 'notClass',
    });
    if (choice === '0' || choice === '1') await this.switchClass(entry, choice === '1' ? 1 : 0);
    if (choice === '2' && (await this.overlays.confirm(this.textData().delete))) await this.deleteGroupByAdmin(entry);
    if (this.hasMissed && this.isInFront()) this.ionViewWillEnter();
  }

  private async switchClass(entry: ListEntry, isClassActive: 0 | 1) {
    this.isBusy.set(true);
    if (await this.groups.setClassState(entry, isClassActive, 178))
      this.entries.change(entry.channelkey, { isClassActive });
    this.isBusy.set(false);
  }

  private async deleteGroupByAdmin(entry: ListEntry) {
    this.isBusy.set(true);
    if (await this.groups.delete(entry)) this.entries.remove(entry.channelkey);
    // It may be gone also without an answer, or by somebody else's hand.
    else void this.entries.catchUp();
    this.isBusy.set(false);
  }
}
