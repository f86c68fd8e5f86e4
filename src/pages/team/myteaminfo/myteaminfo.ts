import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chatbubblesOutline, locationOutline } from 'ionicons/icons';
import { OlderWeek } from '@/components/daily-log/older-week';
import { WeekDays } from '@/components/daily-log/week-days';
import { ChoiceList, numbered } from '@/components/forms/choice-list';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { AttendanceMark } from '@/components/people/attendance-mark';
import { PersonRow } from '@/components/people/person-row';
import type { TeamMode } from '@/pages/team/team-mode';
import { groupByDay, type InView, unmasked, weekQuestion } from '@/providers/daily-log/week';
import { Events } from '@/providers/events';
import { serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { Asking } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { Today } from '@/providers/today';
import { teamRecord, type TeamReply, teamReply } from '@/records/attendance/team';
import { MemberFooter } from './member-footer';
import { type Member, MemberLinks } from './member-links';

/** One member of a team: who they are, and their days, a week at a time. */
@Component({
  selector: 'page-myteaminfo',
  imports: [
    AttendanceMark,
    ChoiceList,
    IonButton,
    IonButtons,
    IonContent,
    IonIcon,
    ListStatus,
    MemberFooter,
    OlderWeek,
    PersonRow,
    Refresher,
    Spoken,
    TitleBar,
    WeekDays,
  ],
  providers: [MemberLinks],
  templateUrl: './myteaminfo.html',
  styleUrls: ['../person-button.css', './myteaminfo.css'],
})
export class MyteaminfoPage {
  private readonly server = inject(TenantServer);
  protected readonly links = inject(MemberLinks);
  protected readonly navigation = inject(Navigation);

  /** The member's record, where the opener has it. */
  readonly data = input<Member | ''>('');
  /** Otherwise their key, and what their record and team are asked for with. */
  readonly empSK = input(0);
  readonly locatinTypeSK = input(0);
  readonly directRO = input(true);
  readonly size = input(20);
  /** True hides the attendance mark: the record is a stored one. */
  readonly dotdata = input(false);
  /** The mode of the team screen, and the name of the person at its head. */
  readonly team = input<TeamMode>();
  readonly username = input<string>();

  protected readonly icons = { chatbubblesOutline, locationOutline };
  protected readonly textData = texts({ title: ['Details', 'အသေးစိတ်'] });

  private readonly key = computed(() => (this.data() || undefined)?.empSK ?? this.empSK());
  private readonly question = computed(() => ({
    t1: this.key(),
    locatinTypeSK: this.locatinTypeSK(),
    directRO: this.directRO(),
    start: 0,
    size: this.size(),
  }));
  private readonly asked = resource({
    params: () => (this.data() ? undefined : this.question()),
    loader: ({ params }) => this.read(params, { callSite: 188 }),
  });
  /** The record of a later time than that at which the screen was opened. */
  protected readonly latest = signal<TeamReply | undefined>(undefined);
  protected readonly record = computed(() => this.latest() ?? (this.data() || this.asked.value()));
  /** Has the member's key before their record is there. */
  protected readonly member = computed((): Member => {
    const record = teamRecord(this.record());
    return { ...record, syskey: record.syskey || this.key(), empSK: this.key() };
  });

  private readonly weeksAgo = signal(0);
  protected readonly week = serverList(() => weekQuestion(this.key(), this.weeksAgo(), 186));
  protected readonly days = computed(() => groupByDay(this.week.rows().map(unmasked), 'EEEE'));
  private readonly today = inject(Today).day;
  /** The day from which the weeks are counted. */
  private firstDay = this.today();
  protected readonly inView = linkedSignal<InView | undefined>(() => ({ t1: this.today() }));
  private readonly lacksRecord = computed(() => !this.record() && !this.asked.isLoading());
  /** The week and the record as one: whichever did not come can be asked for again. */
  protected readonly status: LoadedList = {
    ...this.week,
    failed: computed(() => this.week.failed() || this.lacksRecord()),
    reload: () => this.readMissing(),
  };

  protected readonly types = numbered(['All', 'Unregistered', 'Tracking']);
  protected readonly typeSelect = signal(0);

  constructor() {
    const events = inject(Events);
    events.on('getdailyloglist', this.week.reload);
    // The push of an entry has opened the inbox above this screen.
    events.on('decided', this.week.catchUp);
    onReopening(() => this.catchUp());
  }

  ionViewWillEnter() {
    this.typeSelect.set(0);
  }

  /** Goes back by a week, or asks again for what did not come. A week without entries may be told in words. */
  protected readonly doRefresh = () => {
    if (!this.week.failed() || this.week.refusal()) this.weeksAgo.update((weeks) => weeks + 1);
    this.readMissing();
  };

  /** Goes back to this week on a new day: the same days would otherwise come once more as the week before. */
  private async catchUp() {
    if (this.firstDay !== this.today()) this.weeksAgo.set(0);
    this.firstDay = this.today();
    this.week.catchUp();
    const record = await this.read(this.question());
    if (record) this.latest.set(record);
  }

  private read(question: object, asking: Asking = {}) {
    return this.server.read('serviceAttendance/orgchart1', question, { reply: teamReply, ...asking });
  }

  private readMissing() {
    if (this.lacksRecord()) this.asked.reload();
    if (this.week.failed()) this.week.reload();
  }

  protected async typeChange(type: number): Promise<void> {
    const data = this.member();
    if (type === 1) await this.navigation.push('MyUnregisteredPage', { data, team: this.team() });
    if (type === 2) await this.navigation.push('TrackingRootPage', { data });
  }
}
