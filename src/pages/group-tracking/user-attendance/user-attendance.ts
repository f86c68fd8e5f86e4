import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { ChoiceList } from '@/components/forms/choice-list';
import { ErrorLine } from '@/components/forms/error-line';
import { FormFooter } from '@/components/forms/form-footer';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { StagedFiles } from '@/platform/files/staged-files';
import { Attendance, promptPatience } from '@/providers/attendance/attendance';
import { unknownPlace } from '@/providers/attendance/check-in-records';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { resource } from '@/providers/resource';
import { LoadingBarProgress } from '@/providers/screens/loading-bar';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { toldApart } from '@/providers/texts/namesakes';
import { Spoken } from '@/providers/texts/spoken';
import { paddedTimeOf } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';
import type { ChatChannel } from '@/records/chat/chat';
import { OthersCheckIn } from './others-check-in';
import { placeHere } from './place-here';

/** A member of a class records that another one is here. The photo of them is only shown. */
@Component({
  selector: 'page-user-attendance',
  providers: [OthersCheckIn, Saving],
  templateUrl: './user-attendance.html',
  styles: 'app-stored-photo { height: 240px; border-radius: var(--app-radius) }',
  imports: [
    BusySpinner,
    ChoiceList,
    ErrorLine,
    FormFooter,
    IonContent,
    IonInput,
    IonTextarea,
    Spoken,
    StoredPhoto,
    TitleBar,
  ],
})
export class UserAttendancePage {
  protected readonly close = closer();
  private readonly attendance = inject(Attendance);
  private readonly checkIn = inject(OthersCheckIn);
  private readonly navigation = inject(Navigation);
  private readonly progress = inject(LoadingBarProgress);
  protected readonly saving = inject(Saving);
  private readonly session = inject(Session);
  private readonly staged = inject(StagedFiles);

  /** Where the photo lies in the app's folder. */
  readonly img = input('');
  readonly data = input.required<ChatChannel>();

  protected readonly textData = texts({
    title: ["Others' Attendance", 'အခြားတက်ရောက်စာရင်း'],
    track: ['Track User', 'စာရင်းမှတ်သည်'],
    cancel: ['Cancel', 'ပယ်ဖျက်သည်'],
  });
  private readonly today = inject(Today).day;
  /** Left open overnight, the form is for the new day. */
  protected readonly time = computed(() => this.today() && paddedTimeOf(new Date()));
  protected readonly here = placeHere();

  protected readonly photo = resource({
    params: () => this.img() || undefined,
    loader: async ({ params }) => {
      const file = await this.staged.read(params);
      // Kept, those of a class would fill the phone in a year.
      await this.staged.remove(params);
      return file && URL.createObjectURL(file);
    },
  });

  /** Namesakes are told apart by their sign-in ids. */
  protected readonly others = computed(() => {
    const others = (this.data().person ?? []).filter(({ t1 }) => t1 !== this.session.user()?.t1);
    const names = toldApart(others.map(({ t1, t2 }) => ({ id: t1, name: t2 })));
    return others.map(({ syskey }, place) => ({ name: names[place], data: syskey }));
  });
  protected readonly memberKey = signal(0);
  private readonly member = computed(() => this.data().person?.find(({ syskey }) => syskey === this.memberKey()));

  private readonly wasPressed = signal(false);
  protected readonly errors = computed(() => {
    const say = (given: unknown, message: string) => (given || !this.wasPressed() ? undefined : message);
    return {
      member: say(this.member(), 'Please choose ID'),
      place: say(this.here.place()?.name, 'Please enter location'),
      className: say(this.data().t2, 'Please enter class'),
    };
  });

  constructor() {
    keepWritten(() => this.memberKey() !== 0);
    effect((onCleanup) => {
      const address = this.photo.value();
      if (address) onCleanup(() => URL.revokeObjectURL(address));
    });
  }

  protected async goUserTrack() {
    this.wasPressed.set(true);
    if (Object.values(this.errors()).some(Boolean)) return;
    await this.track(() => this.checkIn.checkGroupType(this.data()));
  }

  /**
   * Records the member after a question, at a new position and without the checks of the fields and of the group. No
   * control offers this at present.
   */
  async showTrackAlert() {
    const prompt = {
      question: 'User Attendance?',
      serverTime: paddedTimeOf(new Date()),
      locname: this.here.place()?.name ?? '',
      lat: 0,
      lng: 0,
    };
    const answer = await this.navigation.dialog('PopoverGroupCheckinPage', prompt, promptPatience);
    if (!answer) return this.attendance.tellNotRecorded('checkIn');
    if (answer === 'no') return;
    await this.track(async () => {
      this.progress.start();
      await this.here.find();
      this.progress.complete();
      return this.checkIn.storedReference(this.data());
    });
  }

  private async track(findReference: () => Promise<number | undefined>) {
    const member = this.member();
    if (!member) return;
    const isSaved = await this.saving.run(async (left) => {
      const reference = await findReference();
      left.throwIfAborted();
      const place = this.here.place() ?? { name: unknownPlace };
      return reference !== undefined && this.checkIn.save(this.data(), member, place, reference);
    });
    if (isSaved) await this.close();
  }
}
