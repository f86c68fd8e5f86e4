import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { callOutline, chevronDown, walkOutline } from 'ionicons/icons';
import { GroupPicture } from '@/components/chat/group-picture';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { LoadMore } from '@/components/lists/load-more';
import { growingList } from '@/providers/lists/growing-list';
import { Saving } from '@/providers/forms/saving';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { adminOf, type ChatChannel, type ChatMember, isAdminOf } from '@/records/chat/chat';
import { MemberRow } from '@/pages/chat/groups/member-row';
import { Membership } from '@/pages/chat/groups/membership';
import { Calls } from '@/providers/calls';
import { ContactAdding } from '@/pages/chat/shared/contact-adding';
import { followGroup } from '@/pages/chat/shared/follow-group';
import { GroupOperations } from '@/pages/chat/shared/group-operations';

/** How many members show until the user asks for all. */
const firstMembers = 5;

/** The members of a group with their roles. */
@Component({
  selector: 'page-view-group',
  templateUrl: './view-group.html',
  styleUrl: './view-group.css',
  imports: [
    BusySpinner,
    GroupPicture,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LoadMore,
    MemberRow,
    Spoken,
    TitleBar,
  ],
  providers: [Membership, Saving],
})
export class ViewGroupPage {
  private readonly adding = inject(ContactAdding);
  private readonly groups = inject(GroupOperations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly me = inject(Session).user()!.n7;
  protected readonly calls = inject(Calls);
  protected readonly membership = inject(Membership);

  readonly data = input.required<ChatChannel>();

  protected readonly icons = { callOutline, chevronDown, walkOutline };
  protected readonly textData = texts({
    title: ['Members', 'အဖွဲ့ဝင်များ'],
    leave: ['LEAVE GROUP', 'ထွက်မည်'],
    askLeave: ['Leave the group?', 'ထွက်ရန် သေချာပါသလား'],
    askAppoint: ['Add Group Instructor?', 'Group Instructor ထည့်ရန် သေချာပါသလား?'],
    askRemove: ['Remove from group?', 'အဖွဲ့မှဖယ်ထုတ်ရန် သေချာပါသလား?'],
  });

  protected readonly group = linkedSignal(() => this.data());
  protected readonly members = computed(() => this.group().person ?? []);
  protected readonly admin = computed(() => this.members().find(({ syskey }) => isAdminOf(this.group(), syskey)));
  protected readonly hasAdmin = computed(() => !!adminOf(this.group()));
  protected readonly instructors = computed(() => this.members().filter((member) => this.isInstructor(member)));
  protected readonly isAdmin = computed(() => isAdminOf(this.group(), this.me));

  protected readonly showsAll = signal(false);
  /** The user stands first. */
  protected readonly participants = computed(() => [
    ...this.members().filter((member) => this.isOwn(member)),
    ...this.members().filter((member, place) => !this.isOwn(member) && (this.showsAll() || place < firstMembers)),
  ]);
  protected readonly drawn = growingList(this.participants);
  protected readonly hasMore = computed(() => this.participants().length < this.members().length);

  constructor() {
    followGroup(
      () => this.group().channelkey,
      (changes) => this.group.update((group) => ({ ...group, ...changes })),
    );
  }

  /** No control offers this at present. */
  goAdminTransfer() {
    return this.navigation.push('TransferGroupAdminPage', { data: this.group() });
  }

  protected isOwn({ syskey }: ChatMember) {
    return syskey === this.me;
  }

  protected rolesOf(member: ChatMember) {
    return [...(member === this.admin() ? ['Admin'] : []), ...(this.isInstructor(member) ? ['Instructor'] : [])];
  }

  protected createGroup() {
    return this.navigation.push('SelectParticipantPage', { data: this.group(), group: 'old' });
  }

  /** The group's information opens also when its place can't be read. */
  protected async changeGroupName() {
    const isHere = this.navigation.asker();
    const paramobj = await this.overlays.during(this.groups.reference(this.group(), 351));
    if (isHere()) await this.navigation.push('ChangeGroupNamePage', { data: this.group(), paramobj });
  }

  protected async goInstructor(data: ChatMember) {
    const { channelkey, t15: adminKey, isGroup } = this.group();
    if (this.isAdmin()) await this.navigation.push('GroupInstructorPage', { data, channelkey, adminKey, isGroup });
  }

  protected async onchatUserProfile(press: Event, member: ChatMember) {
    const mayManage = this.isAdmin() && !this.isOwn(member);
    const choice = await this.navigation.menu('ChatProfilePopoverPage', press, {
      data: member,
      showInstructor: mayManage,
      instructorRole: this.isInstructor(member),
      canRemove: mayManage,
    });
    if (choice === 'add') await this.adding.addMember(member.t1);
    else if (choice === 'kickout') await this.remove(member);
    else if (choice) await this.setInstructor(member, choice === 'instructor');
  }

  protected leaveGroup() {
    if (this.isAdmin()) return this.overlays.toast("Admin can't leave from group!", 5000);
    return this.membership.change((groups) => groups.leave(this.group()), { question: this.textData().askLeave });
  }

  private isInstructor({ syskey }: ChatMember) {
    return this.group().instructor.includes(syskey);
  }

  private remove({ syskey }: ChatMember) {
    const question = this.textData().askRemove;
    return this.membership.change((groups) => groups.removeMember(this.group(), syskey, 346), { question });
  }

  private setInstructor({ syskey }: ChatMember, isInstructor: boolean) {
    const question = isInstructor ? this.textData().askAppoint : 'Remove as Instructor?';
    return this.membership.change((groups) => groups.setInstructor(this.group(), syskey, isInstructor), { question });
  }
}
