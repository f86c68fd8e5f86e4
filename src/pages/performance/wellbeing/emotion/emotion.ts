import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { isFramed } from '@/components/frame/screen-frame';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LongPress } from '@/components/lists/long-press';
import { moodPicture } from '@/pages/performance/mood-scale';
import { Queue } from '@/platform/queue';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Today } from '@/providers/today';
import { serviceReply } from '@/records/account/session';
import { emojiType, type EmojiType } from '@/records/performance/mood';
import { optional } from '@/records/reader';

/** Records how the user feels today, as often as that changes. */
@Component({
  selector: 'page-emotion',
  templateUrl: './emotion.html',
  styleUrl: './emotion.css',
  imports: [IonContent, ListStatus, LongPress, TitleBar],
})
export class EmotionPage {
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly owner = { n2: this.session.user()!.empSK };

  protected readonly isFramed = isFramed();
  protected readonly moodPicture = moodPicture;
  protected readonly textData = texts({
    title: ['Emotion', 'ခံစားချက်'],
    question: ['How are you feeling today ?', 'အလုပ်မှာ ဘယ်လောက်ပျော်လဲ'],
  });

  protected readonly types = serverList(() => ({
    operation: 'serviceDailyLog/getEmojiType',
    reply: rowsIn('arr', emojiType),
  }));
  protected readonly moods = computed(() => [...this.types.rows()].reverse());

  /** The mood that the server has for today. */
  private readonly recorded = resource({
    params: inject(Today).day,
    loader: () => this.getTodayEmoji(),
  });
  /** The latest choice, until the server has answered it. */
  private readonly pending = signal<EmojiType | undefined>(undefined);
  /** Choices go out one after the other, so that the last one is the one that stays. */
  private readonly choices = new Queue();

  protected readonly marked = computed(() => {
    const mood = this.pending() ?? this.recorded.value();
    return this.moods().find(({ syskey }) => syskey === mood?.syskey) ?? mood;
  });

  protected async clickEmo(mood: EmojiType) {
    const choice = { ...mood };
    this.pending.set(choice);
    const save = this.session.later(async () => {
      const fields = { ...this.owner, n1: mood.syskey };
      const asking = { reply: serviceReply, callSite: '' } as const;
      const isSaved = await this.server.perform('serviceDailyLog/saveEmoji', fields, asking);
      // It may be saved though no answer has come.
      const now = isSaved ? mood : await this.getTodayEmoji();
      if (now?.syskey) this.recorded.set(now);
    });
    await this.choices.add(save);
    if (this.pending() === choice) this.pending.set(undefined);
  }

  private getTodayEmoji() {
    return this.server.read('serviceDailyLog/readEmojiType', this.owner, { reply: optional(emojiType) });
  }
}
