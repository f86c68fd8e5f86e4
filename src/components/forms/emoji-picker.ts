import { Component, inject, model, signal } from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { EmojiProvider } from '@/providers/texts/emoji';

/** Pages of emoji, swiped sideways; a tap adds one to the end of the text that the picker is bound to. */
@Component({
  selector: 'emoji-picker',
  template: `
    <div class="pages" (touchstart)="$event.stopPropagation()" (scroll)="follow($event)">
      @for (page of pages; track $index) {
        <div class="page">
          @for (emoji of page; track $index) {
            <button type="button" (click)="setValue(emoji)">{{ emoji }}</button>
          }
        </div>
      }
    </div>
    <div class="dots" aria-hidden="true">
      @for (page of pages; track $index) {
        <i [class.shown]="$index === shown()"></i>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      background: var(--app-surface);
    }

    .pages {
      display: flex;
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }

    .page {
      display: grid;
      flex: 0 0 100%;
      grid-template-columns: repeat(8, 1fr);
      align-content: start;
      scroll-snap-align: start;
    }

    button {
      min-height: var(--app-touch);
      background: none;
      font-size: 26px;
    }

    .dots {
      display: flex;
      justify-content: center;
      gap: var(--app-space-s);
      padding: var(--app-space-s);
    }

    i {
      width: 6px;
      height: 6px;
      border-radius: 50%;
      background: var(--app-line);
    }

    .shown {
      background: var(--ion-color-primary);
    }
  `,
})
export class EmojiPickerComponent implements FormValueControl<string> {
  readonly value = model('');

  protected readonly pages = inject(EmojiProvider).getEmojis();
  protected readonly shown = signal(0);

  protected setValue(emoji: string) {
    this.value.update((text) => text + emoji);
  }

  protected follow({ target }: Event) {
    const { clientWidth, scrollLeft } = target as HTMLElement;
    this.shown.set(Math.round(scrollLeft / clientWidth));
  }
}
