import { booleanAttribute, Component, computed, effect, inject, input, output } from '@angular/core';
import { GoogleMap, MapInfoWindow, MapMarker, MapPolyline } from '@angular/google-maps';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { MapService } from '@/providers/places/map-service';
import { resource } from '@/providers/resource';

/** A point of a map. Latitude and longitude are 0 where none are known. */
export interface MapPoint {
  lat: number;
  lng: number;
  /** What the point is called. A tap on its marker opens a window with this text. */
  text?: string;
  /** How the point is marked; by a pin unless told otherwise. The map is centred on the first green dot. */
  mark?: 'green' | 'grey' | 'none';
}

/** How a point that the server marks by `n2` is drawn: 1 stands out. */
export function dotOf(n2: number): 'green' | 'grey' {
  return n2 === 1 ? 'green' : 'grey';
}

/** A screen with a road map of some points. When no map can be drawn, it lists them. */
@Component({
  selector: 'app-place-map',
  templateUrl: './place-map.html',
  styleUrl: './place-map.css',
  imports: [
    BusySpinner,
    GoogleMap,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    MapInfoWindow,
    MapMarker,
    MapPolyline,
    TitleBar,
  ],
})
export class PlaceMap {
  private readonly maps = inject(MapService);

  /** Missing as long as it is not known whether there are any. */
  readonly points = input.required<readonly MapPoint[] | undefined>();
  readonly busy = input(false);
  readonly zoom = input(15);
  /** Joins the points in their order, and adds to each text where the point lies. */
  readonly route = input(false, { transform: booleanAttribute });
  /** Opens the windows at once. */
  readonly opened = input(false, { transform: booleanAttribute });
  readonly draggable = input(false, { transform: booleanAttribute });
  /** Where the user has dropped a marker. */
  readonly dragged = output<google.maps.LatLng>();

  protected readonly places = computed(() =>
    this.points()?.flatMap(({ lat, lng, text = '', mark }) => {
      if (!lat || !lng) return [];
      const coordinates = `${lat},${lng}`;
      return {
        position: { lat, lng },
        coordinates,
        text: this.route() ? `${text}\n${coordinates}` : text,
        isOpen: this.opened() && !!text,
        mark,
      };
    }),
  );
  protected readonly center = computed(() => {
    const places = this.places();
    return (places?.find(({ mark }) => mark === 'green') ?? places?.[0])?.position;
  });
  protected readonly lines = computed(() => {
    const positions = (this.route() && this.places()?.map(({ position }) => position)) || [];
    return positions.slice(1).map((position, index) => [positions[index], position]);
  });

  protected readonly mapOptions = {
    gestureHandling: 'greedy',
    fullscreenControl: false,
    mapTypeControl: false,
    streetViewControl: false,
  };

  /** What is drawn on the map, in the words of the service's script. */
  protected readonly drawing = resource({
    params: () => !!this.center() || undefined,
    loader: async () => {
      await this.maps.load();
      const { Animation, Point, Size, SymbolPath } = google.maps;
      const dot = (colour: string) => ({
        url: `assets/${colour}-dot.png`,
        scaledSize: new Size(20, 20),
        anchor: new Point(10, 10),
      });
      return {
        drop: Animation.DROP,
        dots: { green: dot('green'), grey: dot('grey') },
        line: {
          geodesic: true,
          strokeColor: 'red',
          strokeWeight: 2,
          icons: [{ icon: { path: SymbolPath.BACKWARD_CLOSED_ARROW }, offset: '0%' }],
        },
      };
    },
  });

  constructor() {
    effect(() => {
      const failure = this.drawing.error();
      if (failure) void this.maps.sayFailure(failure);
    });
  }

  /** The service has drawn the map and then refused the app's key. */
  protected giveUp() {
    this.maps.refuse();
    this.drawing.reload();
  }
}
