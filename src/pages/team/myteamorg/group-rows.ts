import { Component, computed, input, output } from '@angular/core';
import { GroupPicture } from '@/components/chat/group-picture';
import { LoadMore } from '@/components/lists/load-more';
import { growingList } from '@/providers/lists/growing-list';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatChannel } from '@/records/chat/chat';

/** The user's chat groups, each with a picture of its first members. */
@Component({
  selector: 'app-group-rows',
  imports: [GroupPicture, LoadMore, Spoken],
  template: `
    <ul class="card">
      @for (row of drawn.rows(); track $index) {
        <li class="row">
          <button
            type="button"
            class="uni"
            [attr.aria-label]="row.name ? null : ('Group' | spoken)"
            (click)="openGroup.emit(row.group)"
          >
            <app-group-picture [members]="row.pictured" />
            <b>{{ row.name }}</b>
          </button>
        </li>
      }
    </ul>
    <app-load-more [pages]="drawn" />
  `,
  styleUrl: './rows.css',
  styles: `
    app-group-picture {
      --picture-size: 42px;
    }

    b {
      margin-inline-start: var(--app-space-m);
      overflow: hidden;
      font-size: var(--app-text-m);
      font-weight: 600;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class GroupRows {
  readonly groups = input.required<readonly ChatChannel[]>();
  readonly openGroup = output<ChatChannel>();

  protected readonly drawn = growingList(
    computed(() =>
      this.groups().map((group) => {
        const { person = [], syskey, t2, t20 } = group;
        const isNamed = t20 !== 1 && (person.length !== 2 || syskey === 0);
        return { group, name: isNamed ? t2 : '', pictured: t20 === 1 && person.length === 1 ? [] : person };
      }),
    ),
  );
}
