import { Component, computed, inject, input } from '@angular/core';
import { EmployeeMap } from '@/pages/locations/employee-map';
import { dotOf, type MapPoint } from '@/pages/locations/place-map';
import { listOf } from '@/providers/lists/list-of';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import type { TrackingRecord } from '@/records/locations';

/** An employee's route of one day on a map. */
@Component({
  selector: 'page-showmap-route',
  imports: [EmployeeMap],
  template: '<app-employee-map route [points]="points()" [empSyskey]="empSyskey()" [zoom]="10" [callSite]="353" />',
})
export class ShowmapRoutePage {
  private readonly encodings = inject(ChangefontProvider);

  /** The reply of "getRouteTrackList". */
  readonly data = input.required<{ datalist?: TrackingRecord[] }>();
  /** The employee's key. */
  readonly empSyskey = input.required<number>();

  protected readonly points = computed(() => {
    const { datalist } = this.data();
    return datalist && listOf(datalist).map((record) => this.pointOf(record));
  });

  private pointOf({ n2, n9, n10, t3, t6, t7 }: TrackingRecord): MapPoint {
    const lines = [t7, t3, t6].map((line) => this.encodings.readable(line));
    return { lat: n9, lng: n10, text: lines.filter(Boolean).join('\n'), mark: dotOf(n2) };
  }
}
