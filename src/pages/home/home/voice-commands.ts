import { inject, Service } from '@angular/core';
import { Speech } from '@/platform/media/speech';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckIn } from '@/providers/attendance/check-in';
import { HomeData } from '@/providers/menus/home-data';
import { Navigation, type ScreenName, type ScreenParams } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import { HomeTiles } from './home-tiles';

/** Phrases that open what a tile of the home screen opens, by the tile's target key. */
const tiles: Record<string, string> = {
  team: 'MyteammainPage',
  'my team': 'MyteammainPage',
  office: 'HomePaperlessPage',
  'my office': 'HomePaperlessPage',
  day: 'CheckinPage',
  'my day': 'CheckinPage',
  finance: 'PayslipotpPage',
  'my finance': 'PayslipotpPage',
  payroll: 'PayslipotpPage',
  'my payroll': 'PayslipotpPage',
  collaboration: 'TabsPage',
  collaborations: 'TabsPage',
  regulation: 'HandbooklistPage',
  regulations: 'HandbooklistPage',
};

/** Phrases that open a screen that takes no parameters: the inbox, and the forms for new requests. */
const screens: Record<string, ScreenName> = {
  approval: 'PendingmainPage',
  'request leave': 'RequestleavenewPage',
  'request claim': 'RequestclaimnewPage',
  'request overtime': 'RequestovertimenewPage',
  'request general': 'GeneralPage',
  'request travel': 'RequestTravelNewPage',
  'request training': 'RequestTrainingNewPage',
};

const summaries = ['attendance', 'time in summary', 'check in summary'];

const dashboard = new RegExp(
  `^dashboard( (${[
    'total employees?',
    'departments?',
    'branch(es)?',
    'customers?',
    'sales?',
    '(sales? )?pipelines?',
    'leave takens?',
    '(max )?ot hours? by (department|cost center)',
    'project status',
  ].join('|')}))?$`,
);

/** Does what the user says, and answers by voice when it cannot. */
@Service()
export class VoiceCommands {
  private readonly attendance = inject(Attendance);
  private readonly checkIn = inject(CheckIn);
  private readonly data = inject(HomeData);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly speech = inject(Speech);
  private readonly tiles = inject(HomeTiles);
  private readonly timeInOut = inject(TimeInOut);

  private readonly listening = this.session.single<void>();

  /** Hears one command at a time. */
  startListen(): Promise<void> {
    return this.listening.run(() => this.listen());
  }

  /** Acts on the first guess of what was said that is a command. */
  private async listen(): Promise<void> {
    const guesses = await this.session.stay(this.speech.listen());
    const command = guesses.map((phrase) => this.commandOf(phrase)).find((known) => known);
    if (command) await command();
    else if (guesses.length > 0) await this.speech.speak(`${guesses.at(-1)} is not recognized`);
  }

  private commandOf(phrase: string): (() => Promise<unknown>) | undefined {
    const { isAdmin, hasDashboard } = this.data;
    const speak = (text: string) => () => this.speech.speak(text);
    const open =
      <N extends ScreenName>(screen: N, params?: ScreenParams<N>) =>
      () =>
        this.navigation.push(screen, params);
    const openTile = (t4: string) => () => this.tiles.open({ t4, syskey: this.data.keyOf(t4) });

    if (phrase === 'time in' || phrase === 'time out') return this.timeCommand(phrase);
    if (phrase === 'check in') return () => this.checkIn.startdaily();
    if (Object.hasOwn(tiles, phrase)) return openTile(tiles[phrase]);
    if (Object.hasOwn(screens, phrase)) return open(screens[phrase]);
    if (phrase === 'request' || phrase === 'requests') return open('RequestmainPage', { requestsys: 0 });
    if (phrase === 'leave summary' || phrase === 'leave outstanding') {
      return open('LeavesummaryPage', { data: this.session.user() });
    }
    if (phrase === 'admin') {
      return isAdmin() ? openTile('AdminPage') : speak("You can't go to admin page because you are not admin");
    }
    if (summaries.includes(phrase)) {
      return isAdmin() ? open('CheckSummaryPage') : speak(`Only Admin can access employees' ${phrase}`);
    }
    if (dashboard.test(phrase)) return hasDashboard() ? openTile('InfographicPage') : speak("There's no dashboard");
    return undefined;
  }

  /** While nobody knows what comes next, neither is a command. */
  private timeCommand(phrase: 'time in' | 'time out'): (() => Promise<unknown>) | undefined {
    const next = this.attendance.next();
    if (!next) return undefined;
    return phrase.endsWith(next) ? () => this.timeInOut.gocheckinout() : () => this.speech.speak(`Already ${phrase}`);
  }
}
