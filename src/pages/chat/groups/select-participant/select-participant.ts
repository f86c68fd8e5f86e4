import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { closeCircle } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { SearchField } from '@/components/lists/search-field';
import { PersonRow } from '@/components/people/person-row';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { growingList } from '@/providers/lists/growing-list';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { type ChatChannel, type ChatContact, isGroup } from '@/records/chat/chat';
import { Membership } from '@/pages/chat/groups/membership';
import { ContactAdding } from '@/pages/chat/shared/contact-adding';
import { ContactSource, registeredContacts } from '@/pages/chat/shared/contact-source';
import type { GroupChat, Participant } from '@/pages/chat/shared/group-operations';
import { isTyped } from '@/pages/chat/shared/one-field-dialog';
import { shortName } from '@/pages/chat/shared/short-name';

/** How many of those who are there already stand in the strip: phones take seconds for a thousand pictures. */
const mostPresent = 20;

type Person = Pick<ChatContact, 'syskey' | 't2' | 't18'>;

/** Chooses the members of a new group, or more members for one that exists. */
@Component({
  selector: 'page-select-participant',
  templateUrl: './select-participant.html',
  styleUrl: './select-participant.css',
  imports: [
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonList,
    ListStatus,
    LoadMore,
    PersonRow,
    SearchField,
    Spoken,
    StoredPhoto,
    TitleBar,
  ],
  providers: [Membership, Saving],
})
export class SelectParticipantPage {
  readonly close = closer();
  private readonly adding = inject(ContactAdding);
  private readonly navigation = inject(Navigation);
  private readonly saving = inject(Saving);
  private readonly user = inject(Session).user()!;
  protected readonly membership = inject(Membership);

  /** The conversation whose people are there from the start. */
  readonly data = input<ChatChannel>();
  readonly group = input<'new' | 'old'>('new');

  protected readonly closeCircle = closeCircle;
  protected readonly shortName = shortName;
  protected readonly textData = texts({
    title: ['Select', 'ရွေးချယ်ရန်'],
    new: ['Create Group', 'Group ဖွဲ့မည်'],
    old: ['OK', 'သိမ်းမည်'],
  });
  protected readonly source = new ContactSource<ChatContact>({
    pageSizes: [20, 20],
    callSites: { page: 363, search: 364 },
    ...registeredContacts(),
  });
  /** Users whose contacts are merged with their address book see the first page only, and search for the others. */
  protected readonly drawn = growingList(this.source.list.rows, {
    pages: () => (this.user.msg === 1 ? undefined : this.source.list),
    question: this.source.list.subject,
  });

  private readonly own = participant({ syskey: this.user.n7, t2: this.user.userName, t18: this.user.t2 });
  private readonly members = computed(() => this.data()?.person ?? []);
  private readonly isGroup = computed(() => isGroup(this.data() ?? { group: 0 }));
  /** Who is there from the start. A contact's conversation lists no members: it stands for the contact. */
  private readonly present = computed((): Participant[] => {
    const data = this.data();
    if (this.members().length > 0) return this.members().map(this.isGroup() ? named : participant);
    return data ? [this.own, named(data)] : [this.own];
  });
  private readonly chosen = signal<Participant[]>([]);
  private readonly everybody = computed(() => eachOnce([...this.present(), ...this.chosen(), this.own]));

  protected readonly locked = computed(() => new Set([this.own, ...this.present()].map(({ syskey }) => syskey)));
  protected readonly strip = computed(() => {
    const others = this.everybody().filter(({ syskey }) => syskey !== this.own.syskey);
    const isPresent = ({ syskey }: Participant) => this.locked().has(syskey);
    return [...others.filter(isPresent).slice(0, mostPresent), ...others.filter((person) => !isPresent(person))];
  });

  constructor() {
    keepWritten(() => this.chosen().length > 0);
    void this.source.showAll();
  }

  /** Adds a contact by their number, and chooses them. No control offers this at present. */
  async presentPopoverContact() {
    const contact = await this.adding.addParticipant();
    if (!contact) return;
    this.choose(contact, true);
    if (this.everybody().length > 2) await this.submit();
  }

  protected isChosen({ syskey }: Person) {
    return this.chosen().some((person) => person.syskey === syskey);
  }

  protected choose(person: Person, isChosen: boolean) {
    if (this.locked().has(person.syskey)) return;
    const others = this.chosen().filter(({ syskey }) => syskey !== person.syskey);
    this.chosen.set(isChosen ? [...others, participant(person)] : others);
  }

  /** The name that a group was to get. */
  private groupName = '';

  protected async submit() {
    const data = this.data();
    const count = this.everybody().length;
    if (!data || this.members().length === 0) return this.create();
    if (count < 2) return;
    if (data.group !== 1) return count > 2 ? this.create() : this.close();
    if (this.chosen().length === 0) return this.close();
    return this.send({ chatData: this.chosen(), t2: data.t2, t19: data.t15 }, 'Member Added Successfully');
  }

  private async create() {
    const t2 = await this.navigation.dialog('PopoverCreateGroupPage', { written: this.groupName });
    if (!isTyped(t2)) return;
    // The screen closes once the group is there.
    this.groupName = t2;
    await this.send({ chatData: this.everybody(), t2, t19: this.own.syskey }, 'Group Created Successfully');
  }

  private send(fields: Pick<GroupChat, 'chatData' | 't2' | 't19'>, success: string) {
    const { channelkey = 0, isClassGroup: t13 = 0, isClassActive: n4 = 0 } = this.data() ?? {};
    const t17 = this.isGroup() ? channelkey : '';
    return this.membership.change((groups) => groups.groupChat({ ...fields, t17, t13, n4 }, this.saving), { success });
  }
}

function participant({ syskey, t2, t18 }: Person): Participant {
  return { syskey, t2, select: true, t18 };
}

function named(person: Person): Participant {
  return { ...participant(person), name: person.t2.split(' ')[0] };
}

function eachOnce(people: Participant[]): Participant[] {
  const first = new Map<number, Participant>();
  for (const person of people) if (!first.has(person.syskey)) first.set(person.syskey, person);
  return [...first.values()];
}
