import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { moodPicture, moodScale } from '@/pages/performance/mood-scale';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { onReopening } from '@/providers/screens/reopening';
import { Language, texts } from '@/providers/texts/language';
import { emojiCount } from '@/records/performance/mood';

/** How often each mood was recorded, in the day and in the month. */
@Component({
  selector: 'page-emotion-graph',
  templateUrl: './emotion-graph.html',
  styleUrl: './emotion-graph.css',
  imports: [IonContent, IonLabel, IonSegment, IonSegmentButton, ListStatus, TitleBar],
})
export class EmotionGraphPage {
  private readonly language = inject(Language);

  protected readonly textData = texts({
    title: ['Emotion Summary', 'ခံစားချက်စာရင်း'],
    daily: ['Daily', 'နေ့စဉ်'],
    monthly: ['Monthly', 'လစဉ်'],
    total: ['Total', 'စုစုပေါင်း'],
  });

  /** 1 the day, 2 the month. */
  protected readonly period = signal(1);
  protected readonly counts = serverList(() => ({
    operation: 'serviceDailyLog/readEmojiCount',
    reply: rowsIn('arr', emojiCount),
    callSite: 90,
    quietOffline: true,
  }));

  /** None until the server has answered: what could not be read is not a zero. */
  protected readonly bars = computed(() => {
    if (!this.counts.says()) return [];
    const rows = this.counts.rows().filter(({ n3 }) => n3 === this.period());
    return Object.entries(moodScale).map(([key, label]) => ({
      label: this.language.text(label),
      picture: moodPicture(key, '-small'),
      count: rows.reduce((count, { t2, t3 }) => (t2 === key ? count + t3 : count), 0),
    }));
  });
  protected readonly total = computed(() => this.bars().reduce((total, { count }) => total + count, 0));

  constructor() {
    onReopening(this.counts.catchUp);
  }
}
