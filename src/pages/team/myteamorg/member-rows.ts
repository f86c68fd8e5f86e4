import { Component, computed, inject, input, output } from '@angular/core';
import { LoadMore } from '@/components/lists/load-more';
import { LongPress } from '@/components/lists/long-press';
import { NearView } from '@/components/lists/near-view';
import { AttendanceMark } from '@/components/people/attendance-mark';
import { PersonRow } from '@/components/people/person-row';
import { growingList, type Pages } from '@/providers/lists/growing-list';
import { Spoken } from '@/providers/texts/spoken';
import { Today } from '@/providers/today';
import type { TeamMemberRecord } from '@/records/attendance/team';
import { memberDay } from './member-day';

/** How many rows are taken away, and drawn again, together. */
const blockSize = 20;

/** The members of a team, each with how their day stands. Plain buttons keep hundreds of rows light. */
@Component({
  selector: 'app-member-rows',
  imports: [AttendanceMark, LoadMore, LongPress, NearView, PersonRow, Spoken],
  templateUrl: './member-rows.html',
  styleUrls: ['./rows.css', './member-rows.css'],
})
export class MemberRows {
  private readonly today = inject(Today).day;

  readonly members = input.required<readonly TeamMemberRecord[]>();
  /** False for stored rows. */
  readonly areOfToday = input.required<boolean>();
  readonly mayRemove = input.required<boolean>();
  /** Where further members come from. */
  readonly pages = input<Pages>();
  readonly openMember = output<TeamMemberRecord>();
  readonly removeMember = output<TeamMemberRecord>();

  protected readonly drawn = growingList(
    computed(() => {
      const today = this.today();
      return this.members().map((member) => ({
        ...member,
        ...memberDay(member, today),
        lines: [`EMP ID: ${member.t1}`],
      }));
    }),
    { pages: this.pages },
  );

  protected readonly blocks = computed(() => {
    const rows = this.drawn.rows();
    return Array.from({ length: Math.ceil(rows.length / blockSize) }, (_, block) =>
      rows.slice(block * blockSize, (block + 1) * blockSize),
    );
  });
}
