import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ellipsisVertical } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { EntryRows } from '@/pages/group-tracking/timetable/entry-rows';
import { type Plan, whileEditing } from '@/pages/group-tracking/timetable/plan';
import { PlanForm } from '@/pages/group-tracking/timetable/plan-form';
import { Timetable } from '@/pages/group-tracking/timetable/timetable';
import { timetableTexts } from '@/pages/group-tracking/timetable/timetable-texts';
import { Events } from '@/providers/events';
import { Proposal } from '@/providers/forms/proposal';
import { Saving } from '@/providers/forms/saving';
import { resource } from '@/providers/resource';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { ClassScheduleEntry } from '@/records/chat/group-tracking';

type Entries = ClassScheduleEntry[] | 'none' | undefined;

/** The timetable of a class. Its admin and its instructors create, change and delete it; the others read it. */
@Component({
  selector: 'page-create-schedule',
  providers: [Proposal, Saving],
  template: `
    <app-title-bar [text]="textData().title">
      @if (editsRows()) {
        <ion-button [attr.aria-label]="'Timetable menu' | spoken" (click)="presentPopover($event)">
          <ion-icon slot="icon-only" [icon]="more" aria-hidden="true" />
        </ion-button>
      }
    </app-title-bar>
    @if (showsForm()) {
      <app-plan-form
        [action]="textData().create"
        [wording]="wording"
        [busy]="saving.isBusy()"
        (planned)="goSave($event)"
      />
    } @else {
      <app-entry-rows
        [list]="list"
        [editBy]="editsRows() ? 'row' : undefined"
        [busy]="saving.isBusy()"
        (edit)="editSchedule($event)"
        (remove)="deleteSchedule($event)"
      />
    }
  `,
  imports: [EntryRows, IonButton, IonIcon, PlanForm, Spoken, TitleBar],
})
export class CreateSchedulePage {
  private readonly close = closer();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  protected readonly saving = inject(Saving);
  private readonly timetable = inject(Timetable);

  readonly channelkey = input.required<number>();
  readonly isAdmin = input(false);
  readonly isInstructor = input(false);

  protected readonly more = ellipsisVertical;
  protected readonly wording = { ...whileEditing, sameTime: 'Please choose time!' };
  protected readonly textData = texts({
    ...timetableTexts,
    create: ['Create', 'ပြုလုပ်မည်'],
    deleteAll: ['Delete All Schedule?', 'အားလုံးဖျက်ရန် သေချာပါသလား?'],
  });

  /** Another one each time that the timetable is asked for. */
  private readonly question = signal<{ isQuiet?: boolean } | undefined>(undefined);
  private readonly header = resource({
    params: this.question,
    loader: ({ params }) => this.timetable.headerKey(this.channelkey(), params),
  });
  private readonly answer = resource({
    params: this.question,
    loader: ({ params }) => this.timetable.checkClassSchedule(this.channelkey(), params),
  });
  /** What was read last stays while the next answer is missing, and entries also where words stand in their place. */
  protected readonly entries = linkedSignal<Entries | 'empty', Entries>({
    source: this.answer.value,
    computation: (answer, before) => {
      const shown = before?.value;
      if (answer === 'empty') return Array.isArray(shown) ? shown : [];
      return answer ?? shown;
    },
  });
  protected readonly list = {
    rows: computed(() => {
      const entries = this.entries();
      return Array.isArray(entries) ? entries : [];
    }),
    isLoading: computed(() => this.answer.status() !== 'resolved'),
    failed: computed(() => !this.answer.hasValue()),
    reload: () => this.question.set({}),
  };

  protected readonly mayEdit = computed(() => this.isAdmin() || this.isInstructor());
  /** Whether the form of a first plan shows. */
  protected readonly showsForm = computed(() => this.mayEdit() && this.entries() === 'none');
  protected readonly editsRows = computed(() => this.mayEdit() && Array.isArray(this.entries()));

  constructor() {
    // A form that the user has left may end its save only now.
    const isInFront = inFront();
    inject(Events).on('updateGroupDetail', () => isInFront() && !this.saving.isBusy() && this.list.reload());
    onReopening(() => this.catchUp(), { asksAtEntry: () => true });
  }

  ionViewWillEnter() {
    this.list.reload();
  }

  /** A plan that is being filled in stays. */
  private catchUp() {
    if (!this.showsForm() && !this.saving.isBusy()) this.question.set({ isQuiet: true });
  }

  protected goSave(plan: Plan) {
    return this.saving.run(async () => {
      const created = await this.timetable.create(this.channelkey(), this.header.value(), plan, this.saving, 86);
      if (created) this.entries.set(created);
    });
  }

  protected editSchedule(schedule: ClassScheduleEntry | '') {
    return this.navigation.push('ClassScheduleUpdatePage', { schedule, gpsk: this.channelkey() });
  }

  protected async deleteSchedule({ syskey }: ClassScheduleEntry) {
    if (!(await this.overlays.confirm(this.textData().delete))) return;
    await this.saving.run(async () => {
      if (!(await this.timetable.delete(this.channelkey(), syskey, 85))) return this.list.reload();
      const others = this.list.rows().filter((entry) => entry.syskey !== syskey);
      if (others.length > 0) this.entries.set(others);
      else await this.close();
    });
  }

  protected async presentPopover(event: Event) {
    const key = await this.navigation.menu('PopoverForSchedulePage', event);
    if (key === 0) await this.deleteAll();
    if (key === 1)
      await this.navigation.push('AddSchedulePage', {
        channelkey: this.channelkey(),
        headerSK: this.header.value() ?? 0,
      });
  }

  private async deleteAll() {
    if (!(await this.overlays.confirm(this.textData().deleteAll))) return;
    await this.saving.run(async () => {
      if (await this.timetable.deleteAll(this.channelkey())) await this.close();
      else this.list.reload();
    });
  }
}
