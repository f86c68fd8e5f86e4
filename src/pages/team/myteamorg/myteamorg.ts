import { Component, computed, effect, inject, input, type OnInit, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { list } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { FilterToggle } from '@/components/lists/filter-toggle';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { AttendanceMark } from '@/components/people/attendance-mark';
import { PersonRow } from '@/components/people/person-row';
import { pageSize, type TeamMode } from '@/pages/team/team-mode';
import { ConversationList } from '@/providers/chat/conversation-list';
import { Events } from '@/providers/events';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { TeamMemberRecord } from '@/records/attendance/team';
import type { ChatChannel } from '@/records/chat/chat';
import { Colleagues } from './colleagues';
import { FilterBar } from './filter-bar';
import { GroupRows } from './group-rows';
import { MemberRows } from './member-rows';
import { TeamList } from './team-list';

const segments = ['RO', 'Team', 'Coordination'] as const;

/** The people around somebody: who reports to them, whom the user has added, and the user's chat groups. */
@Component({
  selector: 'page-myteamorg',
  imports: [
    AddButton,
    AttendanceMark,
    FilterBar,
    FilterToggle,
    GroupRows,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    ListStatus,
    MemberRows,
    PersonRow,
    Refresher,
    Spoken,
    TitleBar,
  ],
  providers: [Colleagues, TeamList],
  templateUrl: './myteamorg.html',
  styleUrls: ['../person-button.css', './myteamorg.css'],
})
export class MyteamorgPage implements OnInit {
  private readonly conversations = inject(ConversationList);
  private readonly navigation = inject(Navigation);
  protected readonly colleagues = inject(Colleagues);
  protected readonly list = inject(TeamList);
  protected readonly user = inject(Session).user;

  readonly team = input<TeamMode>('myteaminfo');
  /** Whose team it is, when their details have opened the screen. */
  readonly data = input<{ syskey: number }>();

  protected readonly icons = { list };
  protected readonly segments = segments;
  protected readonly textData = texts({
    title: ['Team Members', 'အဖွဲ့ဝင်များ'],
    noMembers: ['No team members', 'အဖွဲ့ဝင်မရှိပါ'],
    noGroups: ['No group found', 'အုပ်စုတစ်စုမျှရှာမတွေ့ပါ'],
  });

  protected readonly isAdmin = computed(() => this.list.mode() === 'admin');
  protected readonly segment = signal<(typeof segments)[number]>('RO');
  protected readonly areFiltersOpen = signal(false);

  protected readonly members = computed(() =>
    this.segment() === 'RO' ? this.list.members.rows() : this.list.colleagues(),
  );
  protected readonly hasNextPage = computed(() => this.list.members.more() && !this.list.searchData());
  protected readonly groups = new PagedList(async () => {
    const groups = await this.conversations.groups();
    return groups && { rows: groups.filter(({ person }) => person?.length), more: false };
  });

  constructor() {
    inject(Events).on('employee', () => void (this.isAdmin() || this.list.open('home')));
    effect(() => {
      // Again when the user's key on the chat server comes only now.
      if (this.user() && this.team() !== 'admin') untracked(() => void this.groups.reload());
    });
  }

  ngOnInit() {
    void this.list.open(this.team(), this.team() === 'myteaminfo' ? this.data()?.syskey : undefined);
  }

  protected readonly doRefresh = () => {
    if (this.groups.failed() || this.segment() === 'Coordination') void this.groups.reload();
    if (this.colleagues.showScan.value() === undefined) this.colleagues.showScan.reload();
    return this.list.refreshData();
  };

  protected goCheckSummary(): Promise<void> {
    return this.isAdmin()
      ? this.navigation.push('CheckSummaryPage')
      : this.navigation.push('CheckSummaryRoPage', { empsk: this.list.empSK() });
  }

  protected gotodetail_info(): Promise<void> {
    const head = this.list.head();
    const empSK = this.list.empSK();
    const person = head ? { data: { ...head, empSK }, username: head.t2 } : { empSK };
    return this.navigation.push('MyteaminfoPage', {
      ...person,
      dotdata: this.list.offonData(),
      team: this.list.mode(),
    });
  }

  protected gotodetail({ empSK }: TeamMemberRecord): Promise<void> {
    return this.navigation.push('MyteaminfoPage', { ...this.handedOn(), empSK, size: pageSize(this.list.mode()) });
  }

  protected viewChat(data: ChatChannel): Promise<void> {
    return this.navigation.push('CoordinationMemnbersPage', {
      ...this.handedOn(),
      data,
      dotdata: this.list.offonData(),
    });
  }

  protected async gotoDelete(member: TeamMemberRecord): Promise<void> {
    if (await this.colleagues.gotoDelete(member)) await this.list.refreshData();
  }

  private handedOn() {
    const { locatinTypeSK, directRO } = this.list.filters();
    return { locatinTypeSK, directRO, team: this.list.mode() };
  }
}
