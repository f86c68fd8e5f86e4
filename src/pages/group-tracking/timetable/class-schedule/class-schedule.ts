import { Component, inject, input, type OnInit } from '@angular/core';
import { TitleBar } from '@/components/frame/title-bar';
import { EntryRows } from '@/pages/group-tracking/timetable/entry-rows';
import { weekdays } from '@/pages/group-tracking/timetable/plan';
import { Timetable } from '@/pages/group-tracking/timetable/timetable';
import { Events } from '@/providers/events';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import type { ClassScheduleEntry } from '@/records/chat/group-tracking';

/**
 * The timetable of a class as a plain list. It is read again only when it is told of a change.
 * No screen opens it at present.
 */
@Component({
  selector: 'page-class-schedule',
  imports: [EntryRows, TitleBar],
  template: `
    <app-title-bar [text]="name()" />
    <app-entry-rows editBy="pencil" [list]="list" [dayNames]="dayNames" (edit)="editSchedule($event)" />
  `,
})
export class ClassSchedulePage implements OnInit {
  private readonly navigation = inject(Navigation);
  private readonly timetable = inject(Timetable);

  /** The group: its key and its name. */
  readonly gpsk = input.required<number>();
  readonly name = input('');

  protected readonly dayNames = weekdays.map((day) => day.toUpperCase());
  protected readonly list = new PagedList(
    async (_, callSite) => {
      const rows = await this.timetable.readGroupClassSchedule(this.gpsk(), callSite);
      return rows && { rows, more: false };
    },
    { callSite: 66 },
  );

  constructor() {
    inject(Events).on('updateGroupDetail', (hasChanged) => hasChanged && void this.list.reload());
  }

  ngOnInit() {
    void this.list.reload();
  }

  protected editSchedule(schedule: ClassScheduleEntry | '') {
    return this.navigation.push('ClassScheduleUpdatePage', { schedule, gpsk: this.gpsk() });
  }
}
