import { Component, type ElementRef, input, linkedSignal, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { Spoken } from '@/providers/texts/spoken';

/** How wide a photo can become, as a multiple of the screen. */
const largest = 5;

/** One photo on black, as the content of a screen. Two fingers, a double tap or the wheel zoom it; one finger moves it about. */
@Component({
  selector: 'app-zoom-photo',
  imports: [BusySpinner, IonContent, Spoken],
  template: `
    <ion-content [scrollY]="false">
      <app-busy-spinner [busy]="isLoading() || busy()" />
      <div
        #frame
        (touchstart)="touch($event)"
        (touchmove)="pinch($event)"
        (wheel)="turn($event)"
        (dblclick)="toggle($event)"
      >
        <img
          [alt]="'Photo' | spoken"
          [src]="shown()"
          [style.--shape]="shape()"
          [style.--zoom]="zoom()"
          (load)="show($event)"
          (error)="fail()"
        />
      </div>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }

    ion-content {
      --background: #000000;
    }

    div {
      display: flex;
      width: 100%;
      height: 100%;
      overflow: auto;
      touch-action: pan-x pan-y;
      container-type: size;
    }

    /* Automatic margins keep a small photo in the middle and let a large one scroll to its edges. */
    img {
      flex: none;
      max-width: none;
      width: calc(100% * var(--zoom));
      height: auto;
      margin: auto;
    }

    /* On a tablet, the lower part of an upright photo would begin out of view. */
    @container (width >= 600px) {
      img {
        width: calc(min(100%, 100cqh * var(--shape)) * var(--zoom));
      }
    }
  `,
})
export class ZoomPhoto {
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');

  readonly address = input.required<string>();
  /** Where it shows already, and is taken from as long as that works: at another address it would be fetched again. */
  readonly former = input<string>();
  /** True while the screen does something with the photo. */
  readonly busy = input(false);

  protected readonly shown = linkedSignal(() => this.former() || this.address());
  protected readonly isLoading = signal(true);
  /** The photo's width, as a share of its height. */
  protected readonly shape = signal(1);
  /** How much larger the photo is than it opens. */
  protected readonly zoom = signal(1);
  /** How far apart two fingers were when their last move was drawn. */
  private distance = 0;

  protected show({ target }: Event) {
    const { naturalWidth, naturalHeight } = target as HTMLImageElement;
    this.shape.set(naturalWidth / naturalHeight || 1);
    this.isLoading.set(false);
  }

  protected fail() {
    const hasAnother = this.shown() === this.former() && this.former() !== this.address();
    this.shown.set(hasAnother ? this.address() : 'assets/imgErr.png');
  }

  protected touch(event: TouchEvent) {
    const { touches } = event;
    if (this.zoom() > 1) event.stopPropagation();
    if (touches.length === 2) this.distance = apart(touches);
  }

  protected pinch(event: TouchEvent) {
    const { touches } = event;
    if (touches.length !== 2) return;
    event.preventDefault();
    const distance = apart(touches);
    this.zoomTo(this.zoom() * (distance / this.distance), {
      clientX: (touches[0].clientX + touches[1].clientX) / 2,
      clientY: (touches[0].clientY + touches[1].clientY) / 2,
    });
    this.distance = distance;
  }

  protected turn(event: WheelEvent) {
    event.preventDefault();
    this.zoomTo(this.zoom() * Math.exp(-event.deltaY / 400), event);
  }

  protected toggle(event: MouseEvent) {
    this.zoomTo(this.zoom() > 1 ? 1 : 2.5, event);
  }

  /** Zooms about a point of the screen, which keeps showing the same spot of the photo. */
  private zoomTo(wanted: number, { clientX, clientY }: Pick<MouseEvent, 'clientX' | 'clientY'>) {
    const frame = this.frame().nativeElement;
    const photo = frame.querySelector('img')!;
    const before = photo.getBoundingClientRect();
    // A long receipt opens as a narrow strip, and has to become as wide as any other photo.
    const most = (largest * frame.clientWidth * this.zoom()) / before.width;
    const zoom = Math.min(most, Math.max(1, wanted));
    const growth = zoom / this.zoom();
    this.zoom.set(zoom);
    photo.style.setProperty('--zoom', String(zoom));
    const after = photo.getBoundingClientRect();
    frame.scrollLeft += after.left - (clientX - (clientX - before.left) * growth);
    frame.scrollTop += after.top - (clientY - (clientY - before.top) * growth);
  }
}

function apart([one, other]: TouchList): number {
  return Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
}
