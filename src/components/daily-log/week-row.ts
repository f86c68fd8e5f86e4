import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { calendarOutline, cloudUpload, ellipse, locationOutline, timeOutline } from 'ionicons/icons';
import { RestChoice } from '@/components/outbox/rest-choice';
import { StandingText } from '@/components/outbox/standing-text';
import { StatusDot } from '@/components/requests/status-dot';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { inOutDetail, kindOfRow } from '@/providers/daily-log/week';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { plainText } from '@/providers/texts/plain-text';
import { Spoken } from '@/providers/texts/spoken';
import { decisionOn, entryKinds, type MyDayRow } from '@/records/attendance/daily-log';

/** One row of a week. A time in or out with a photo opens its detail; how an entry opens is up to the screen. */
@Component({
  selector: 'app-week-row',
  imports: [IonIcon, IonItem, IonLabel, RestChoice, Spoken, StandingText, StatusDot],
  templateUrl: './week-row.html',
  styleUrl: './week-row.css',
})
export class WeekRow {
  private readonly encodings = inject(ChangefontProvider);
  protected readonly logs = inject(DailyLogs);
  private readonly navigation = inject(Navigation);

  readonly row = input.required<MyDayRow>();
  readonly openEntry = output<MyDayRow>();

  protected readonly textData = texts({ remove: ['Remove this entry?', 'ဤမှတ်တမ်းကို ဖယ်ရှားမည်လား။'] });
  protected readonly icons = { calendarOutline, cloudUpload, ellipse, locationOutline, timeOutline };
  protected readonly kind = computed(() => kindOfRow(this.row()));
  protected readonly detail = computed(() => inOutDetail(this.row()));
  protected readonly entry = computed(() => {
    const { n8, t3, t4, t6, t7, t15 } = this.row();
    const isCheckIn = n8 === entryKinds.checkIn;
    return {
      isCheckIn,
      times: span(t3, t4),
      places: n8 === entryKinds.event ? '' : span(t7, isCheckIn && t4 ? t15 : ''),
      description: this.encodings.readable(plainText(t6)).trimEnd(),
      decision: this.kind() === 'entry' ? decisionOn(this.row()) : undefined,
    };
  });

  protected async goTimeInOutDetail() {
    if (this.detail().imagename) await this.navigation.push('TimeinoutDetailPage', { obj: this.detail() });
  }
}

function span(start: string, end: string): string {
  return [start, end].filter(Boolean).join(' - ');
}
