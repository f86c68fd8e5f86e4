import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { PersonRow } from '@/components/people/person-row';
import type { PagedList } from '@/providers/lists/paged-list';
import { texts } from '@/providers/texts/language';
import { Spoken, type SpokenName } from '@/providers/texts/spoken';

/** Somebody as a list of a summary shows them. */
export interface ListedPerson {
  name: string;
  photo: string;
  lines: string[];
  /** What stands at the end of the row: a few words, or a letter on a disc. */
  note?: string;
  badge?: { letter: string; meaning: SpokenName; colour: string; ink: string };
}

/** The people behind a count: the content of the lists of both summaries. */
@Component({
  selector: 'app-people-list',
  imports: [IonContent, IonItem, IonList, ListStatus, LoadMore, PersonRow, Refresher, Spoken],
  template: `
    <ion-content>
      <app-refresher [doRefresh]="doRefresh()" />
      <app-list-status [list]="people()" [none]="textData().none" />
      @if (drawn().rows().length > 0) {
        <ion-list tabindex="0">
          @for (person of drawn().rows(); track $index) {
            <ion-item>
              <app-person-row [name]="person.name" [photo]="person.photo" [lines]="person.lines">
                <ng-container ngProjectAs="[slot=end]">
                  @if (person.badge; as badge) {
                    <span
                      class="badge"
                      role="img"
                      [attr.aria-label]="badge.meaning | spoken"
                      [style.background]="badge.colour"
                      [style.color]="badge.ink"
                      >{{ badge.letter }}</span
                    >
                  } @else if (person.note) {
                    <span class="note muted uni">{{ unbroken(person.note) }}</span>
                  }
                </ng-container>
              </app-person-row>
            </ion-item>
          }
        </ion-list>
      }
      <app-load-more [pages]="drawn()" [saysEnd]="saysEnd() && !people().isLoading() && !people().failed()" />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }

    .note {
      max-width: max(30%, 4rem);
      text-align: end;
    }

    .badge {
      display: grid;
      place-items: center;
      width: 24px;
      height: 24px;
      border-radius: 50%;
      font-size: var(--app-text-s);
      font-weight: 600;
    }
  `,
})
export class PeopleList {
  readonly people = input.required<PagedList<ListedPerson>>();
  readonly doRefresh = input.required<() => unknown>();
  /** Says so under the last row when the list is whole. */
  readonly saysEnd = input(false);

  protected readonly textData = texts({ none: noResultFound });
  protected readonly drawn = computed(() => this.people().drawn);

  /** A time never breaks before its "AM" or "PM". */
  protected readonly unbroken = (note: string) => note.replace(/(\d) (?=[AP]M\b)/gi, '$1\u00a0');
}
