import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PlaceMap } from '@/pages/locations/place-map';
import { Events } from '@/providers/events';
import { closer } from '@/providers/screens/navigation';

/** One position on a map. The group information screen lets the user move it. */
@Component({
  selector: 'page-showmap',
  imports: [IonButton, PlaceMap],
  template: `
    <app-place-map [points]="points()" [draggable]="movable()" (dragged)="keep($event)">
      @if (movable()) {
        <ion-button (click)="goSave()">Save</ion-button>
      }
    </app-place-map>
  `,
})
export class ShowmapPage {
  private readonly events = inject(Events);
  readonly close = closer<string>();

  readonly data = input.required<{ lat: number | string; lng: number | string }>();
  /** Who asks: "change-group-name" is the group information screen. */
  readonly page = input<string>();

  protected readonly points = computed(() => [{ lat: +this.data().lat, lng: +this.data().lng }]);
  protected readonly movable = computed(() => this.page() === 'change-group-name');
  /** Latitude, comma and longitude of the place where the user has put the marker. */
  private moved?: string;

  protected keep(position: google.maps.LatLng) {
    this.moved = `${position.lat().toFixed(6)},${position.lng().toFixed(6)}`;
  }

  protected goSave() {
    this.events.publish('mapdragloc', this.moved);
    return this.close(this.moved);
  }
}
