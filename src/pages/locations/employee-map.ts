import { booleanAttribute, Component, inject, input } from '@angular/core';
import { type MapPoint, PlaceMap } from '@/pages/locations/place-map';
import { resource } from '@/providers/resource';
import { TenantServer } from '@/providers/servers/tenant-server';
import { ofLastRecord } from '@/records/attendance/attendance';
import { number, record } from '@/records/reader';

/** Whatever the server says beside it, a reply without a position tells that there is none. */
const lastTimeIn = ofLastRecord(record({ inlat: number, inlng: number }), () => true);

/** Where an employee has been; without a list of points, the map shows the surroundings of their last time in. */
@Component({
  selector: 'app-employee-map',
  imports: [PlaceMap],
  template: `
    <app-place-map
      [points]="points() ?? lastRecord.value()"
      [busy]="lastRecord.isLoading()"
      [zoom]="zoom()"
      [route]="route()"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class EmployeeMap {
  private readonly server = inject(TenantServer);

  readonly points = input.required<readonly MapPoint[] | undefined>();
  /** The employee's key. */
  readonly empSyskey = input.required<number>();
  readonly callSite = input.required<number>();
  readonly zoom = input.required<number>();
  readonly route = input(false, { transform: booleanAttribute });

  protected readonly lastRecord = resource({
    params: () => (this.points() ? undefined : this.empSyskey()),
    loader: async ({ params: empSK }): Promise<MapPoint[] | undefined> => {
      const last = await this.server.read(
        'serviceAttendance/readLasttRecord',
        { empSK },
        { reply: lastTimeIn, callSite: this.callSite() },
      );
      return last && [{ lat: last.inlat, lng: last.inlng, mark: 'none' }];
    },
  });
}
