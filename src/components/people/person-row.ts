import { Component, input } from '@angular/core';
import { LetterAvatarDirective } from '@/components/people/letter-avatar';
import { StoredPhoto } from '@/components/pictures/stored-photo';

/**
 * A person in a list: photo, name and a few lines. It stands in an `ion-item`, or in the radio or checkbox of one. What
 * it holds goes under the lines, with `slot="end"` to the end of the row, with `slot="picture"` in the photo's place.
 */
@Component({
  selector: 'app-person-row',
  imports: [LetterAvatarDirective, StoredPhoto],
  template: `
    <ng-content select="[slot=picture]">
      @if (photo()?.trim() || !name().trim()) {
        <app-stored-photo [name]="photo()" />
      } @else {
        <text-avatar [text]="name()" />
      }
    </ng-content>
    <div class="texts uni">
      <div class="name">{{ heading() ?? name() }}</div>
      @for (line of lines(); track $index) {
        @if (line.trim()) {
          <div class="muted">{{ line }}</div>
        }
      }
      <ng-content />
    </div>
    <ng-content select="[slot=end]" />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--app-space-m);
      min-width: 0;
      padding-block: var(--app-space-s);
    }

    app-stored-photo {
      flex: none;
      width: var(--picture-size, 42px);
      height: var(--picture-size, 42px);
      border-radius: 50%;
    }

    .texts {
      display: grid;
      flex: 1;
      grid-template-columns: minmax(0, 1fr);
      gap: 2px;
      overflow-wrap: break-word;
      white-space: normal;
    }

    .name {
      font-size: var(--app-text-m);
      font-weight: 600;
    }
  `,
})
export class PersonRow {
  readonly name = input.required<string>();
  /** The first line, where it says more than the name. */
  readonly heading = input<string>();
  /** What stands under the name; empty ones are left out. */
  readonly lines = input<readonly string[]>([]);
  /** The file name of the photo; without a photo the name's first letter shows. */
  readonly photo = input<string>();
}
