import { Component, computed, inject, input } from '@angular/core';
import { EmployeeMap } from '@/pages/locations/employee-map';
import { dotOf, type MapPoint } from '@/pages/locations/place-map';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { type TrackingRecord, trackingRecord } from '@/records/attendance/locations';
import { list, optional, record } from '@/records/reader';

const routeReply = record({ datalist: optional(list(trackingRecord)) });

/** An employee's route of one day on a map. */
@Component({
  selector: 'page-showmap-route',
  imports: [EmployeeMap],
  template: '<app-employee-map route [points]="points()" [empSyskey]="empSyskey()" [zoom]="10" [callSite]="353" />',
})
export class ShowmapRoutePage {
  private readonly encodings = inject(ChangefontProvider);

  /** The reply of "getRouteTrackList", as it came. */
  readonly data = input.required<object>();
  /** The employee's key. */
  readonly empSyskey = input.required<number>();

  protected readonly points = computed(() => routeReply(this.data()).datalist?.map((visit) => this.pointOf(visit)));

  private pointOf({ n2, n9, n10, t3, t6, t7 }: TrackingRecord): MapPoint {
    const lines = [t7, t3, t6].map((line) => this.encodings.readable(line));
    return { lat: n9, lng: n10, text: lines.filter(Boolean).join('\n'), mark: dotOf(n2) };
  }
}
