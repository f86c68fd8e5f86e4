import { inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { filter, take } from 'rxjs';
import { type Fix, Position } from '@/platform/position/position';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { GeoproviderProvider } from '@/providers/places/geoprovider';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';

/** Tells the tenant server at which registered place the user opens the home screen. The user sees nothing of it. */
@Service()
export class PlaceTracking {
  private readonly latest = inject(GeoproviderProvider);
  private readonly locations = inject(CheckinLocations);
  private readonly position = inject(Position);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Takes the next position that becomes known, once, while the screen that asks exists. */
  initBackgroundMode(): void {
    const known = this.latest.getLatLng();
    toObservable(this.latest.getLatLng)
      .pipe(
        filter((at) => at !== undefined && at !== known),
        take(1),
      )
      .subscribe((at) => this.report(at!));
    // The first position of all is found by the start of the app, after its other questions to the user.
    if (known) void this.refresh();
  }

  private async refresh(): Promise<void> {
    try {
      const { latitude, longitude } = await this.position.fix();
      if (latitude && longitude) this.latest.setLatLng(latitude, longitude);
    } catch (failure) {
      log.info('No position for the home screen', failure);
    }
  }

  private async report(at: Pick<Fix, 'latitude' | 'longitude'>): Promise<void> {
    try {
      const [place] = await this.locations.at(at, { n5: 0 });
      if (!place) return;
      const { domain } = this.session.tenant();
      const { t1: t3, n2, n3, syskey: n4 } = place;
      const record = { domain, t1: '', t2: '', t3, n1: this.session.user()?.empSK, n2, n3, n4 };
      await this.server.send('serviceAttendance/saveTrackingData', record, saysNothing);
    } catch (failure) {
      log.info('The place was not told', failure);
    }
  }
}
