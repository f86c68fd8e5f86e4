import { Component, computed, DestroyRef, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { parseISO } from 'date-fns';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { DeleteButton } from '@/components/forms/delete-button';
import { FormFooter } from '@/components/forms/form-footer';
import { TextBox } from '@/components/forms/text-box';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { PlaceLink } from '@/components/places/place-link';
import { StatusDot } from '@/components/requests/status-dot';
import { type CheckInPlace, CheckInRecords } from '@/providers/attendance/check-in-records';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import type { GroupMessage } from '@/providers/daily-log/entry-table';
import { Proposal } from '@/providers/forms/proposal';
import { Saving } from '@/providers/forms/saving';
import { beforeLeaving, closer } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { Language, texts } from '@/providers/texts/language';
import { clockTime, formDay, recordDay } from '@/providers/texts/time-texts';
import {
  type DailyLogEntry,
  dailyLogEntry,
  decisionOn,
  entryKinds,
  type SavedEntry,
} from '@/records/attendance/daily-log';
import {
  allDayChange,
  draftOf,
  earliestEnd,
  type EntryDraft,
  isEvent,
  isNew,
  meantEnd,
  openedEntry,
  recordOf,
  type SaveMode,
  startingAt,
  typeChange,
} from './draft';
import { entryChoices } from './entry-choices';
import { keptEntry } from './kept-entry';
import { PhotoSlot } from './photo-slot';
import { whereabouts } from './whereabouts';

/** One entry of the daily log: an event, or a check-in from its start to its end. */
@Component({
  selector: 'page-requestdailylognew',
  templateUrl: './requestdailylognew.html',
  styleUrl: './requestdailylognew.css',
  providers: [Proposal, Saving],
  imports: [
    BusySpinner,
    ChoiceList,
    DateField,
    DeleteButton,
    FormFooter,
    IonButton,
    IonCheckbox,
    IonContent,
    IonInput,
    PhotoSlot,
    PlaceLink,
    StatusDot,
    TextBox,
    TitleBar,
  ],
})
export class RequestdailylognewPage {
  protected readonly close = closer();
  private readonly checkIns = inject(CheckInRecords);
  private readonly language = inject(Language);
  private readonly life = inject(DestroyRef);
  private readonly logs = inject(DailyLogs);
  private readonly overlays = inject(Overlays);
  private readonly proposal = inject(Proposal);
  private readonly saving = inject(Saving);
  private readonly session = inject(Session);

  /** The entry, whose `t1` may also be written "dd/MM/yyyy"; empty for a new one. */
  readonly data = input<DailyLogEntry | ''>('');
  /** 1 when a list opens the screen, 2 when a check-in does. */
  readonly status = input(1);
  /** With "home", a new entry is a check-in. */
  readonly fromPage = input<'home' | 'myDay'>();
  /** "org" for somebody else's entry, which can only be read. */
  readonly checkorg = input<'org' | ''>('');
  /** Where the check-in has found the user. */
  readonly latitude = input<number>();
  readonly longitude = input<number>();
  readonly locname = input('');
  /** What the user has typed of it already. */
  readonly details = input('');
  /** "MustInclude" when the check-in has taken a photo: its stored name, itself, and where it lies on this phone. */
  readonly photoStatus = input<'MustInclude' | 'Optional'>('Optional');
  readonly photoName = input('');
  readonly photo = input<File>();
  readonly targetPath = input<string>();

  protected readonly textData = texts({
    checkIn: ['Check in', '၀င်မည်'],
    details: ['Details', 'အသေးစိတ်'],
    write: ['Write details here...', 'စာရိုက်ရန်...'],
    deleteEvent: ['Delete Daily Event?', 'ဖျက်ရန် သေချာပါသလား?'],
    deleteCheckIn: ['Delete Check In?', 'ဖျက်ရန် သေချာပါသလား?'],
    deleteChange: ['Delete this change?', 'ဤပြင်ဆင်ချက်ကို ဖျက်ရန် သေချာပါသလား?'],
    saveChanges: ['Save your changes?', 'ပြောင်းလဲမှုများကို သိမ်းချင်ပါသလား?'],
    saveOffline: ['Save Offline?', 'Offline သိမ်းချင်ပါသလား?'],
    eventTitle: ['Event', 'နေ့စဉ်မှတ်တမ်း'],
    checkInTitle: ['Check In', 'ဝင်/ထွက်'],
    takePicture: ['Take Picture', 'ဓာတ်ပုံရိုက်ရန်'],
    here: ['You are here', 'လက်ရှိတည်နေရာ'],
  });
  protected readonly earliestEnd = earliestEnd;
  protected readonly font = this.language.font;
  protected readonly fromhometime = computed(() => this.proposal.now()[1]);

  /** The entry as it was opened, or as a stamp has saved it since. */
  protected readonly entry = this.proposal.values(
    () => this.data() || undefined,
    (data, [day]) => {
      if (data) return openedEntry(data);
      const n8 = this.fromPage() === 'home' ? entryKinds.checkIn : entryKinds.event;
      return dailyLogEntry({ n8, t1: recordDay(day), t17: this.mustHavePhoto() ? this.photoName() : '' });
    },
  );
  private readonly unchanged = computed(() => {
    const draft = draftOf(this.entry(), parseISO(this.proposal.moment().join('T')));
    return { ...draft, description: this.language.changelanguageText(this.font(), draft.description) };
  });
  protected readonly draft = this.proposal.values(
    () => (isNew(this.entry()) ? undefined : this.entry()),
    () => {
      const { description, ...others } = this.unchanged();
      return { ...others, description: description || this.details() };
    },
  );
  private readonly kept = keptEntry(this.entry, this.data);
  /** What waits on this phone to be sent or deleted, whatever becomes of the form. */
  private waiting?: EntryDraft;
  protected readonly isBusy = this.saving.isBusy;

  protected readonly isEvent = computed(() => isEvent(this.entry()));
  protected readonly decision = computed(() => decisionOn(this.entry()));
  protected readonly isOthers = computed(() => this.checkorg() === 'org');
  protected readonly isLocked = computed(() => this.isOthers() || !!this.decision());
  protected readonly isStored = computed(() => !isNew(this.entry()) && this.isOwn());
  protected readonly mustHavePhoto = computed(() => this.photoStatus() === 'MustInclude');
  protected readonly origin = computed(() => (this.isOthers() ? this.entry().n15 : this.status()));
  private readonly isOwn = computed(() => this.entry().n1 === this.session.user()?.empSK);

  protected readonly stamps = computed(() => {
    const { t3, t4, t7, t13, t14, t15, n9, n10, n11, n12 } = this.entry();
    const start = { name: 'Started', time: t13 || t3, place: t7, position: n9 ? `${n9},${n10}` : '' };
    const end = { name: 'Ended', time: t14 || t4, place: t15, position: n11 ? `${n11},${n12}` : '' };
    const [hasStart, hasEnd] = this.isOthers() ? [t13 || n9, t14 || n11] : [t13 || t14, t13 && t14];
    return this.isEvent() ? [] : [...(hasStart ? [start] : []), ...(hasEnd ? [end] : [])];
  });
  /** The stamp that a list's check-in lacks next. */
  protected readonly nextStamp = computed<SaveMode | undefined>(() => {
    if (this.isEvent() || this.isLocked() || this.origin() !== 1) return undefined;
    if (this.stamps().length === 0) return this.data() ? undefined : 'start';
    return this.stamps().length === 1 && this.isOwn() ? 'end' : undefined;
  });
  /** The day on which a check-in ended, when it began on another. */
  protected readonly otherEndDay = computed(() => {
    const { t1, t2 } = this.entry();
    return this.stamps().length === 2 && t2 !== t1 ? formDay(t2) : '';
  });
  /** The times that show. Those of a check-in are its stamps, whatever its type. */
  protected readonly times = computed(() => {
    const { t3, t4 } = this.entry();
    if (this.origin() !== 1 || this.draft().allDay) return {};
    if (!this.isEvent()) return { start: clockTime(t3) || undefined, end: clockTime(t4) || undefined };
    const { times, startTime, endTime } = this.draft();
    return { start: times === 'end' ? undefined : startTime, end: times === 'start' ? undefined : endTime };
  });
  protected readonly offersAllDay = computed(
    () => this.isEvent() && this.origin() === 1 && (!this.entry().t3 || !!this.entry().t4),
  );

  private readonly needsPlace = computed(() => !this.isEvent() && !this.isLocked());
  protected readonly here = whereabouts(() =>
    this.needsPlace()
      ? { name: this.locname(), latitude: this.latitude() || undefined, longitude: this.longitude() || undefined }
      : undefined,
  );

  protected readonly choices = entryChoices(this.entry);
  protected readonly typeName = computed(() => this.choices.typeNameOf(this.draft().type));

  constructor() {
    beforeLeaving((gone) => this.mayLeave(gone));
    // The browser keeps the check-in's photo for as long as that has an address.
    this.life.onDestroy(() => URL.revokeObjectURL(this.targetPath() ?? ''));
  }

  protected change(changes: Partial<EntryDraft>) {
    this.draft.update((draft) => ({ ...draft, ...changes }));
  }

  protected startChange(time: string) {
    this.change(startingAt(time));
  }

  protected endChange({ value }: DateField) {
    // The field is told itself: the draft may have held that end already.
    value.update((endTime) => meantEnd(this.draft(), endTime));
    this.change({ endTime: value() });
  }

  protected allDayChange(allDay: boolean) {
    this.change(allDayChange(allDay, this.entry(), new Date()));
  }

  protected typeChange(syskey: number) {
    this.change(typeChange({ syskey, t2: this.choices.typeNameOf(syskey)! }, new Date()));
  }

  protected btnsubmit() {
    return this.save(this.origin() === 2 ? 'checkIn' : 'save');
  }

  protected async save(mode: SaveMode) {
    const outcome = await this.saving.run(async () => {
      if (!(await this.isComplete(mode))) return;
      const entry = this.record(mode, mode === 'end' ? await this.here.endPlace() : this.here.place());
      const { startPhoto, endPhoto } = this.draft();
      const photos = [startPhoto === this.photoName() ? (this.photo() ?? startPhoto) : startPhoto, endPhoto];
      this.waiting = this.draft();
      const answer = await this.kept.save(entry, photos, this.groupMessage(entry));
      if (!answer) return 'unknown';
      if (answer.refusal !== undefined) {
        this.waiting = undefined;
        return this.overlays.refusal(answer.refusal);
      }
      if (mode === 'save' || mode === 'checkIn') {
        void this.overlays.saved();
        return this.close();
      }
      // After a stamp the screen stays. Its photos have got their names.
      const { id, key: syskey = entry.syskey } = answer;
      const { t17, t18 } = this.logs.box.find(id)?.body ?? entry;
      this.entry.update((former) => dailyLogEntry({ ...former, ...entry, t17, t18, syskey, id }));
    });
    // While the user is asked, nothing is under way.
    if (outcome === 'unknown') await this.confirmForSaveOffline();
  }

  protected async deleteDaily() {
    const { deleteEvent, deleteCheckIn, deleteChange } = this.textData();
    const question = this.isEvent() ? deleteEvent : deleteCheckIn;
    if (this.isBusy()) return;
    if (!(await this.overlays.confirm(this.logs.isRefusedChange(this.entry()) ? deleteChange : question))) return;
    this.waiting = this.draft();
    await this.saving.run(async () => (await this.logs.deleteDaily(this.entry())) && this.close());
  }

  /** A check-in needs its photo and a position; the user is told what it lacks. */
  private async isComplete(mode: SaveMode): Promise<boolean> {
    if ((mode === 'start' || this.mustHavePhoto()) && !this.draft().startPhoto) {
      await this.overlays.toast('Please take picture to check in!');
      return false;
    }
    const isExcused = this.session.atDemoTenant() && (mode === 'checkIn' || this.entry().n15 === 2);
    if (this.isEvent() || isExcused || this.here.place().latitude) return true;
    await this.here.miss();
    return false;
  }

  private record(mode: SaveMode, here: CheckInPlace): SavedEntry {
    const draft = { ...this.draft(), description: this.language.changeUniText(this.font(), this.draft().description) };
    return recordOf(mode, draft, {
      entry: this.entry(),
      types: this.choices.types(),
      groups: this.choices.groups(),
      here,
      empSK: this.session.user()!.empSK,
      origin: this.origin(),
      now: new Date(),
    });
  }

  /** Whoever has left meanwhile finds the entry in the list, from where it leaves by itself. */
  private async confirmForSaveOffline(): Promise<void> {
    if (this.life.destroyed) return;
    const isWanted = await this.overlays.confirm(this.textData().saveOffline);
    if (isWanted === undefined) return this.kept.tellWaiting();
    if (isWanted && (await this.kept.keep())) return this.close();
    this.waiting = undefined;
    if (!isWanted) this.kept.giveUp();
  }

  /** Until the groups have come, nobody knows that the one of an entry is over: it is told, too. */
  private groupMessage(entry: SavedEntry): GroupMessage | undefined {
    const isKnown = !!this.choices.sources.groups.value();
    const isChosen = !!entry.n16 && (!isKnown || this.choices.groups().some(({ key }) => key === entry.n16));
    return entry.n15 === 2 && isChosen ? this.checkIns.entryMessage(entry, this.here.place()) : undefined;
  }

  private async mayLeave(gone: AbortSignal): Promise<boolean> {
    const [draft, unchanged] = [this.draft(), this.unchanged()];
    const isChanged =
      (this.mustHavePhoto() && isNew(this.entry())) ||
      (Object.keys(draft) as (keyof EntryDraft)[]).some((field) => draft[field] !== unchanged[field]);
    // A save that still waits for a photo or a position has nothing on this phone yet.
    if (draft === this.waiting || !(isChanged || this.isBusy())) return true;
    const answer = await this.overlays.alert({ title: this.textData().saveChanges, until: gone }, ['No', 'Yes']);
    if (answer === 'Yes') void this.btnsubmit();
    return answer === 'No';
  }
}
