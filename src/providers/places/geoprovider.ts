import { Service, signal } from '@angular/core';
import type { Fix } from '@/platform/position/position';

/** Where the phone was last known to be in this run of the app: there at once, while a new fix takes its time. */
@Service()
export class GeoproviderProvider {
  private readonly latest = signal<Pick<Fix, 'latitude' | 'longitude'> | undefined>(undefined);
  readonly getLatLng = this.latest.asReadonly();

  setLatLng(latitude: number, longitude: number): void {
    this.latest.set({ latitude, longitude });
  }
}
