import { Component, computed, input } from '@angular/core';
import { PlaceMap } from '@/pages/locations/place-map';
import type { ShownPlace } from '@/providers/places/map-service';

/** A named place on a map; one that is being registered shows by its address. */
@Component({
  selector: 'page-showmap-location',
  imports: [PlaceMap],
  template: '<app-place-map opened [points]="points()" />',
})
export class ShowmapLocationPage {
  readonly data = input.required<ShownPlace & { city: string }>();

  protected readonly points = computed(() => {
    const { lat, lng, na, con, city } = this.data();
    return [{ lat: +lat, lng: +lng, text: con === 'Add Location' ? city : na }];
  });
}
