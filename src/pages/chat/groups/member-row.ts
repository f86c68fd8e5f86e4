import { Component, computed, input } from '@angular/core';
import { PersonRow } from '@/components/people/person-row';
import { type ChatMember, memberPhoto } from '@/records/chat/chat';

/** A member of a group, with their sign-in id and their roles. */
@Component({
  selector: 'app-member-row',
  imports: [PersonRow],
  template: `
    <app-person-row [name]="member().t2" [heading]="heading()" [lines]="[member().t1]" [photo]="photo()">
      @if (tags().length > 0) {
        <div class="tags">
          @for (tag of tags(); track tag) {
            <span>{{ tag }}</span>
          }
        </div>
      }
    </app-person-row>
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      min-width: 0;
    }

    .tags {
      display: flex;
      gap: var(--app-space-xs);
    }

    span {
      padding: 2px var(--app-space-s);
      border-radius: var(--app-radius);
      background: var(--app-band);
      font-size: var(--app-text-s);
    }
  `,
})
export class MemberRow {
  readonly member = input.required<Pick<ChatMember, 't1' | 't2' | 't18'>>();
  /** What stands in brackets after the name, and what stands under it. */
  readonly suffix = input<string>();
  readonly tags = input<readonly string[]>([]);

  protected readonly heading = computed(() => this.suffix() && `${this.member().t2} [${this.suffix()}]`);
  protected readonly photo = computed(() => memberPhoto(this.member()));
}
