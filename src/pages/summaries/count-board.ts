import { Component, computed, inject, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonContent } from '@ionic/angular/ion-content';
import { ListStatus, type LoadedList } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { Language, type TextPair, texts } from '@/providers/texts/language';
import { shownDay } from '@/providers/texts/time-texts';
import type { Category } from './categories';

/** One count of the board. */
export interface Tile extends Pick<Category, 'label' | 'colour' | 'isPart' | 'isOptional'> {
  count?: string;
  /** Opens the people behind the count. */
  open?: () => unknown;
}

/** Counts that stand together. */
export interface TileGroup {
  heading?: TextPair;
  tiles: Tile[];
}

/** The counts of a day under its date and their total: the content of both summaries. */
@Component({
  selector: 'app-count-board',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, Refresher],
  templateUrl: './count-board.html',
  styleUrl: './count-board.css',
})
export class CountBoard {
  protected readonly language = inject(Language);

  /** How the request for the counts stands. */
  readonly counts = input.required<LoadedList>();
  readonly day = input.required<string>();
  readonly total = input.required<string | undefined>();
  readonly groups = input.required<TileGroup[]>();
  readonly doRefresh = input.required<() => unknown>();

  protected readonly textData = texts({ date: ['Date', 'ရက်စွဲ'], total: ['Total', 'စုစုပေါင်း'] });
  protected readonly date = computed(() => shownDay(this.day().slice(0, 8)));
  protected readonly areKnown = computed(() => this.counts().rows().length > 0);
}
