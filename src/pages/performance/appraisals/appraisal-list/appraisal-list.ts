import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { DeleteOption } from '@/components/lists/delete-option';
import { FilterToggle } from '@/components/lists/filter-toggle';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { LongPress } from '@/components/lists/long-press';
import { Refresher } from '@/components/lists/refresher';
import { Events } from '@/providers/events';
import { growingList } from '@/providers/lists/growing-list';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import type { CallSite } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { shownDay } from '@/providers/texts/time-texts';
import type { AppraisalHeader } from '@/records/performance/appraisal';
import { Appraisals } from './appraisals';

const pageSize = 10;

/** The appraisals of the user, with those of their team, or the appraisals of one team member. */
@Component({
  selector: 'page-appraisal-list',
  templateUrl: './appraisal-list.html',
  providers: [Appraisals],
  imports: [
    AddButton,
    ChoiceList,
    DeleteOption,
    FilterToggle,
    IonContent,
    IonItem,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    LongPress,
    Refresher,
    Spoken,
    TitleBar,
  ],
})
export class AppraisalListPage {
  protected readonly appraisals = inject(Appraisals);
  private readonly isInFront = inFront();
  private readonly life = inject(DestroyRef);
  private readonly navigation = inject(Navigation);
  private readonly theme = inject(ThemeSettingProvider).activeTheme;
  private readonly user = inject(Session).user()!;

  /** The member's key and user id; the office menu gives its own name. */
  readonly data = input<{ syskey: number | string; t1: string } | string>();
  /** "org" for a member's list, with that member's employee key and name. */
  readonly checkorg = input('');
  readonly empsk = input<number>();
  readonly othername = input('');
  /** The name of who looks at the member. Two people may share one, so it decides nothing. */
  readonly username = input<string>();

  protected readonly shownDay = shownDay;
  protected readonly textData = texts({
    title: ['Appraisal', 'အကဲဖြတ်ချက်'],
    none: noResultFound,
    whose: ['Appraisals of', 'အကဲဖြတ်ခံရသူ'],
  });
  protected readonly members: Choice<'self' | 'team'>[] = [
    { name: 'Self', data: 'self' },
    { name: 'Team Members', data: 'team' },
  ];

  private readonly member = computed(() => {
    const data = this.data();
    return this.checkorg() === 'org' && typeof data === 'object' ? data : undefined;
  });
  protected readonly isteam = computed(
    () => this.user.ro && (this.member() ?? { t1: this.user.userId }).t1 === this.user.userId,
  );
  protected readonly isFiltering = signal(false);
  protected readonly memberStatus = signal<'self' | 'team'>('self');

  protected readonly list = new PagedList<AppraisalHeader>((page, callSite) => this.read(page, callSite), {
    key: 'syskey',
    callSite: 19,
  });
  private totalCount = 0;
  /** A search holds until the next load. */
  private readonly searched = linkedSignal({ source: this.list.rows, computation: () => '' });
  protected readonly rows = computed(() => {
    const onlyOwn = this.isteam() && this.memberStatus() === 'self';
    return this.list
      .rows()
      .filter(({ t5, t13 }) => (!onlyOwn || t13 === this.user.userId) && t5.includes(this.searched()));
  });

  /** Loads on until a row comes that shows: "Self" may hide whole pages. */
  private readonly doInfinite = async () => {
    const shown = this.rows().length;
    do await this.list.next();
    while (this.rows().length === shown && this.list.more() && !this.list.failed() && !this.life.destroyed);
  };
  protected readonly drawn = growingList(this.rows, {
    pages: () => ({ more: this.list.more, next: this.doInfinite }),
    question: this.memberStatus,
  });

  /** The keys of the appraisals that were listed before one was saved. */
  private listed?: Set<number>;

  constructor() {
    onReopening(this.list.catchUp, { asksAtEntry: () => true });
    inject(Events).on('saveAPA', () => {
      this.listed = new Set(this.list.rows().map(({ syskey }) => syskey));
      // A form that the user has left may end its save only now.
      if (this.isInFront()) void this.reload();
    });
  }

  /** Also after a form, which may have saved something. */
  ionViewWillEnter() {
    void this.reload();
    void this.appraisals.getApaFlag();
  }

  /** "Self" would hide an appraisal that was just made for somebody else. */
  private async reload(): Promise<void> {
    await this.list.reload();
    const isMade = ({ syskey }: AppraisalHeader) => this.listed?.has(syskey) === false;
    if (this.list.rows().some(isMade) && !this.rows().some(isMade)) this.memberStatus.set('team');
    this.listed = undefined;
  }

  /** Narrows the loaded rows to the appraisees whose names hold a text of three characters or more. */
  searchChange(text: string) {
    if (text.length >= 3 && text.trim()) this.searched.set(text);
  }

  // Meant: in a member's list the default theme offers it on the user's own rows, the others on the member's.
  protected offersDelete({ n1 }: AppraisalHeader): boolean {
    const onOwnRows = !!this.member() && this.theme() === 'default-theme';
    return (n1 === this.user.empSK) === onOwnRows;
  }

  /** Opens an appraisal in the tenant's form; a new one without a row. */
  protected async open(data?: AppraisalHeader) {
    const isFlexible = await this.appraisals.isFlexible();
    if (isFlexible === undefined || !this.isInFront()) return;
    if (isFlexible) await this.navigation.push('FlexibleApaPage', { data });
    else if (data || !this.member()) await this.navigation.push('AppraisalPage', { data });
    else await this.navigation.push('AppraisalPage', { otherSK: this.empsk(), otherName: this.othername() });
  }

  protected async deleteData(row: AppraisalHeader, sliding: IonItemSliding) {
    void sliding.close();
    if (await this.appraisals.remove(row)) await this.list.reload();
  }

  /** The server answers from the first row on, so a list that begins again keeps its length. */
  private async read(page: number, callSite?: CallSite): Promise<Page<AppraisalHeader> | undefined> {
    const loaded = this.list.rows().length;
    // What "Self" hides comes along each time, so as many more are asked for: an officer may have hundreds under them.
    const further = Math.max(pageSize, loaded - this.rows().length);
    const size = page === 0 ? Math.max(loaded, pageSize) : Math.min(loaded + further, this.totalCount);
    const reply = await this.appraisals.first(size, this.isteam() ? undefined : this.member()?.syskey, callSite);
    if (!reply) return undefined;
    const { arlData: rows, totalCount } = reply;
    this.totalCount = totalCount;
    return { rows, more: totalCount > rows.length, replaces: true };
  }
}
