import { Component } from '@angular/core';
import { closer } from '@/providers/screens/navigation';
import { emoArr } from '@/pages/chat/conversation/rules/reactions';

/** The reactions to choose from. */
@Component({
  selector: 'page-emo-btn',
  template: `
    <div>
      @for (option of emoArr; track option.key) {
        <button type="button" (click)="close(option)">{{ option.icon }}</button>
      }
    </div>
  `,
  styles: `
    div {
      display: grid;
      grid-template-columns: repeat(4, 1fr);
      padding: var(--app-space-s);
    }

    button {
      min-height: 52px;
      background: none;
      font-size: 28px;
    }
  `,
})
export class EmoBtnPage {
  readonly close = closer<(typeof emoArr)[number]>();

  protected readonly emoArr = emoArr;
}
