import { Component, inject, input, output } from '@angular/core';
import { AppIcon } from '@/components/menus/app-icon';
import { Language } from '@/providers/texts/language';
import { syllables } from '@/providers/texts/syllables';
import type { MenuItem } from '@/records/home/menu';

/** Servers mix filled and outlined icons. These two differ in nothing else. */
const earlyOut = { filled: 'md-walk', outlined: 'exit-outline' };

function outlined(icon: string): string {
  if (icon === earlyOut.filled) return earlyOut.outlined;
  return !icon || /^logo-|-outline$/.test(icon) ? icon : `${icon}-outline`;
}

/** A menu that the server composes, as tiles. */
@Component({
  selector: 'app-tile-grid',
  imports: [AppIcon],
  template: `
    @for (tile of tiles(); track $index) {
      <button type="button" (click)="itemTapped.emit(tile)">
        <app-icon [name]="outlined(tile.t7)" />
        <span class="uni">
          @for (word of label(tile).split(' '); track $index) {
            <span class="word">
              @for (syllable of syllables(word); track $index) {
                <span>{{ syllable }}</span><wbr />
              }
            </span>
            @if (!$last) {
              &ngsp;
            }
          }
        </span>
        <span class="badges">
          @for (count of badges()[tile.t7]; track $index) {
            @if (count > 0) {
              <span [class.second]="$index === 1">{{ count }}</span>
            }
          }
        </span>
      </button>
    }
  `,
  styleUrl: './tile-grid.css',
})
export class TileGrid {
  readonly tiles = input.required<readonly MenuItem[]>();
  /** The counts on the tiles that have any, by the name of the tile's icon: the first in red, the second in green. */
  readonly badges = input<Record<string, readonly number[]>>({});

  readonly itemTapped = output<MenuItem>();

  protected readonly outlined = outlined;
  protected readonly label = inject(Language).label;
  protected readonly syllables = syllables;
}
