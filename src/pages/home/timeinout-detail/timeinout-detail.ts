import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { PlaceLink } from '@/components/places/place-link';
import { TitleBar } from '@/components/frame/title-bar';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { StoredFiles } from '@/providers/storage/stored-files';
import { Spoken } from '@/providers/texts/spoken';
import { timeFormat } from '@/providers/texts/time-texts';
import type { InOutDetail } from '@/records/attendance/attendance';

/** One time in or time out: when and where it was, with its photo. */
@Component({
  selector: 'page-timeinout-detail',
  imports: [BusySpinner, IonBadge, IonContent, PlaceLink, Spoken, TitleBar],
  templateUrl: './timeinout-detail.html',
  styleUrl: './timeinout-detail.css',
})
export class TimeinoutDetailPage {
  private readonly files = inject(StoredFiles);
  private readonly navigation = inject(Navigation);

  readonly obj = input.required<InOutDetail>();

  protected readonly photo = resource({
    params: () => this.obj().imagename,
    loader: ({ params }) => this.files.address('timein', params),
  });
  protected readonly shown = linkedSignal(() => (this.photo.hasValue() ? this.photo.value() : undefined));
  protected readonly time = computed(() => {
    const { time } = this.obj();
    return /[AP]M/.test(time) ? time : timeFormat(time.replace(/^24/, '00'));
  });

  protected gotoDetail() {
    return this.navigation.push('ImageViewmorePage', { data: this.photo.value() });
  }
}
