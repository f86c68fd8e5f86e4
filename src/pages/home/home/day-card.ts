import { Component, computed, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { AppIcon } from '@/components/menus/app-icon';
import { Attendance, isOver } from '@/providers/attendance/attendance';
import { HomeData } from '@/providers/menus/home-data';
import { notKept } from '@/providers/outbox/item';
import { Language, texts } from '@/providers/texts/language';
import { dayInWords, shownDay, timeFormat } from '@/providers/texts/time-texts';

/** How a day looks: its headline, with what stands over and under it. */
interface DayState {
  mood: 'open' | 'in' | 'out' | 'missed' | 'unsent' | 'offline' | 'unknown';
  icon: string;
  label?: string;
  headline: string;
  place?: string;
}

/** How the user's day stands: whether they are timed in, since when and where, and what is still on its way. */
@Component({
  selector: 'app-day-card',
  templateUrl: './day-card.html',
  styleUrl: './day-card.css',
  imports: [AppIcon, IonButton],
})
export class DayCard {
  private readonly attendance = inject(Attendance);
  private readonly data = inject(HomeData);
  private readonly language = inject(Language);

  readonly retry = output();

  protected readonly textData = texts({
    In: ['Timed in', 'အလုပ်ဝင်ထားသည်'],
    Out: ['Timed out', 'အလုပ်ဆင်းထားသည်'],
    notYet: ['Not timed in yet', 'အလုပ် မဝင်ရသေးပါ'],
    noTimes: ['No times recorded today', 'ယနေ့ အချိန်မှတ်တမ်း မရှိပါ'],
    missed: ['No time out on', 'အလုပ်ဆင်းချိန် မမှတ်ခဲ့သော ရက်'],
    checking: ['Checking your day…', 'ယနေ့မှတ်တမ်းကို စစ်ဆေးနေသည်…'],
    sending: ['Sending…', 'ပို့နေသည်…'],
    unsentIn: ['Time in, not sent yet', 'အလုပ်ဝင်ချိန် မပို့ရသေးပါ'],
    unsentOut: ['Time out, not sent yet', 'အလုပ်ဆင်းချိန် မပို့ရသေးပါ'],
    kept: ['It is kept here until it can be sent.', 'ပို့နိုင်သည်အထိ ဤဖုန်းတွင် သိမ်းထားသည်။'],
    notKept,
    offline: ['No connection to the server', 'ဆာဗာနှင့် ချိတ်ဆက်မှု မရှိပါ'],
    unknown: ['Your day could not be read', 'ယနေ့မှတ်တမ်းကို ဖတ်၍ မရပါ'],
    retry: ['Try again', 'ထပ်ကြိုးစားမည်'],
    position: ['Finding your position…', 'တည်နေရာ ရှာနေသည်…'],
    server: ['Asking the server…', 'ဆာဗာကို မေးမြန်းနေသည်…'],
  });

  protected readonly reachable = this.data.reachable;
  protected readonly isAsking = this.data.isAsking;
  protected readonly waitingFor = this.attendance.waitingFor;

  /** What becomes of the times that wait here. */
  protected readonly fate = computed(() => {
    const { unsent, times } = this.attendance;
    return this.textData()[unsent().every(({ id }) => times.isKept(id)) ? 'kept' : 'notKept'];
  });
  /** What the user waits for, or the date. */
  protected readonly heading = computed(() => {
    const isRetrying = this.isAsking() && (!this.reachable() || this.attendance.unsent().length > 0);
    const what = this.waitingFor() ?? (isRetrying ? 'server' : undefined);
    if (what && what !== 'sending') return this.textData()[what];
    return dayInWords(this.data.today(), this.language.current());
  });

  protected readonly day = computed<DayState>(() => {
    const text = this.textData();
    const today = this.data.today();
    const takesTimes = this.data.takesTimes();
    const none: DayState = { mood: 'open', icon: 'ellipse-outline', headline: takesTimes ? text.notYet : text.noTimes };
    const waiting = this.attendance.unsent().at(-1);
    if (waiting) {
      const unsent = waiting.body;
      const place = [unsent.t3 !== today && shownDay(unsent.t3), unsent.t8].filter(Boolean).join(' · ');
      const look = { icon: 'cloud-upload-outline', headline: timeFormat(unsent.t4), place };
      return this.waitingFor() === 'sending' || this.attendance.times.leaving().has(waiting.id)
        ? { ...look, mood: 'open', label: text.sending }
        : { ...look, mood: 'unsent', label: unsent.t5 === 'In' ? text.unsentIn : text.unsentOut };
    }
    const made = this.attendance.made();
    // Until the server answers, only a record of today that this phone has made is certain.
    const last = this.attendance.told() ?? (made?.t3 === today ? { today, day: today, kind: made.t5 } : undefined);
    if (!last) {
      if (!this.reachable()) return { mood: 'offline', icon: 'cloud-offline-outline', headline: text.offline };
      if (this.isAsking()) return { mood: 'open', icon: 'ellipse-outline', headline: text.checking };
      return takesTimes ? { mood: 'unknown', icon: 'alert-circle-outline', headline: text.unknown } : none;
    }
    // Times are recorded by the phone's clock, which may be in another time zone than the server's.
    const day = this.attendance.lastDay() || last.day;
    if (isOver({ ...last, day }) && day < today) {
      return last.kind === 'In'
        ? { mood: 'missed', icon: 'alert-circle-outline', label: text.missed, headline: shownDay(last.day) }
        : none;
    }
    const look =
      last.kind === 'In'
        ? ({ mood: 'in', icon: 'checkmark-circle-outline' } as const)
        : ({ mood: 'out', icon: 'exit-outline' } as const);
    // Of a record that was made elsewhere the time is not known.
    return made?.t3 === last.day && made.t5 === last.kind
      ? { ...look, label: text[last.kind], headline: timeFormat(made.t4), place: made.t8 }
      : { ...look, headline: text[last.kind] };
  });
}
