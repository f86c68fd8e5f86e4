import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { format, isValid, parseISO } from 'date-fns';
import { location, timerOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { Navigation } from '@/providers/screens/navigation';
import type { TrackingRecord } from '@/records/attendance/locations';

/** One check-in activity: where and when it began, where and when it ended, and what it was. */
@Component({
  selector: 'page-tracking-root-detail',
  templateUrl: './tracking-root-detail.html',
  styleUrl: './tracking-root-detail.css',
  imports: [IonContent, IonIcon, IonItem, IonLabel, TitleBar],
})
export class TrackingRootDetailPage {
  private readonly encodings = inject(ChangefontProvider);
  private readonly navigation = inject(Navigation);

  readonly data = input.required<TrackingRecord>();

  protected readonly textData = texts({ title: ['Tracking', 'လမ်းကြောင်း'] });
  protected readonly icons = { location, timerOutline };
  protected readonly description = computed(() => this.encodings.readable(this.data().t6));
  protected readonly ends = computed(() => {
    const { t1, t2, t7, t13, t14, t15, n9, n10, n11, n12 } = this.data();
    const start = { name: 'Start', day: longDay(t1), place: t7, time: t13, position: { lat: n9, lng: n10 } };
    const end = { name: 'End', day: longDay(t2), place: t15, time: t14, position: { lat: n11, lng: n12 } };
    return t14 ? [start, end] : [start];
  });

  protected showMap(data: { lat: number; lng: number }) {
    return this.navigation.push('ShowmapPage', { data });
  }
}

function longDay(yyyyMMdd: string): string {
  const day = parseISO(yyyyMMdd);
  return isValid(day) ? format(day, 'dd MMMM  yyyy') : '';
}
