import { Component, inject, input } from '@angular/core';
import { TitleBar } from '@/components/frame/title-bar';
import type { Plan, Wording } from '@/pages/group-tracking/timetable/plan';
import { PlanForm } from '@/pages/group-tracking/timetable/plan-form';
import { Timetable } from '@/pages/group-tracking/timetable/timetable';
import { Proposal } from '@/providers/forms/proposal';
import { Saving } from '@/providers/forms/saving';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';

/** Adds many entries to a timetable at once. */
@Component({
  selector: 'page-add-schedule',
  imports: [PlanForm, TitleBar],
  providers: [Proposal, Saving],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-plan-form [action]="textData().add" [wording]="wording" [busy]="saving.isBusy()" (planned)="goSave($event)" />
  `,
})
export class AddSchedulePage {
  private readonly close = closer();
  protected readonly saving = inject(Saving);
  private readonly timetable = inject(Timetable);

  readonly channelkey = input.required<number>();
  /** The key of the timetable; 0 when the opener does not know it. */
  readonly headerSK = input(0);

  protected readonly textData = texts({ title: ['Add Schedule', 'အချိန်ဇယား ထည့်ခြင်း'], add: ['Add', 'ထည့်မည်'] });
  protected readonly wording: Wording = {
    lateDate: 'Start Date must be earlier than End Date!',
    lateTime: 'Start Time must be earlier than End Time!',
    sameTime: 'Start Time and End Time could not be same!',
  };

  protected async goSave(plan: Plan) {
    const create = () => this.timetable.create(this.channelkey(), this.headerSK(), plan, this.saving, 12);
    if (await this.saving.run(create)) await this.close();
  }
}
