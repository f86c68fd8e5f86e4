import { Component, computed, input } from '@angular/core';
import { EmployeeMap } from '@/pages/locations/employee-map';
import { dotOf } from '@/pages/locations/place-map';
import { latestRecord } from '@/records/attendance/locations';
import { list, optional, record } from '@/records/reader';

const positionsReply = record({ dataList: optional(list(latestRecord)) });

/** The last positions of an employee on a map. */
@Component({
  selector: 'page-showmapdetail',
  imports: [EmployeeMap],
  template: '<app-employee-map [points]="points()" [empSyskey]="empSyskey()" [zoom]="11" [callSite]="354" />',
})
export class ShowmapdetailPage {
  /** The reply of "getLatestRecordList", as it came. */
  readonly data = input.required<object>();
  /** The employee's key. */
  readonly empSyskey = input.required<number>();

  protected readonly points = computed(() =>
    positionsReply(this.data()).dataList?.map(({ n2, n7, n8, t4 }) => ({
      lat: n7,
      lng: n8,
      text: t4,
      mark: dotOf(n2),
    })),
  );
}
