import { Component, inject, linkedSignal } from '@angular/core';
import type { HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { typedText } from '@/pages/chat/conversation/rules/words';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Conversation } from '@/pages/chat/conversation/state/conversation';
import { Spoken } from '@/providers/texts/spoken';

interface Known {
  isRead: boolean;
  latest?: HeldMessage;
}

/** Lets a screen reader tell what others write meanwhile. The list of messages can't: it is also read and drawn anew. */
@Component({
  selector: 'app-arrivals',
  imports: [Spoken],
  template: `
    <div class="heard" role="log">
      @for (message of news(); track message.id) {
        <p>{{ message.t10 }}: {{ typedText(message.t2) || ((message.t3 ? 'Photo' : 'Message') | spoken) }}</p>
      }
    </div>
  `,
})
export class Arrivals {
  private readonly conversation = inject(Conversation);
  private readonly me = inject(Channel).me;
  protected readonly typedText = typedText;

  protected readonly news = linkedSignal<Known, HeldMessage[]>({
    source: () => ({
      isRead: !this.conversation.isLoading(),
      latest: this.conversation.messages().findLast(({ syskey, t5 }) => syskey && t5 !== this.me),
    }),
    computation: ({ latest }, before) => {
      if (!before?.source.isRead) return [];
      return latest && latest.syskey > (before.source.latest?.syskey ?? 0) ? [latest] : before.value;
    },
  });
}
