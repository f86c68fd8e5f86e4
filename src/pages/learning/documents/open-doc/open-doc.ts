import { HttpClient, HttpErrorResponse, HttpEventType } from '@angular/common/http';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { add, refresh, remove } from 'ionicons/icons';
import { filter, firstValueFrom, tap, timeout, TimeoutError } from 'rxjs';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { TitleBar } from '@/components/frame/title-bar';
import { NoData } from '@/components/lists/no-data';
import { written } from '@/platform/files/files';
import { replyPatience } from '@/platform/network/replies';
import { resource } from '@/providers/resource';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { openPdf } from './pdf';
import { PdfPage } from './pdf-page';

const zoomStep = 0.25;

/** Shows a PDF, its pages as wide as the screen or wider. */
@Component({
  selector: 'page-open-doc',
  imports: [BusySpinner, IonContent, IonFab, IonFabButton, IonIcon, IonProgressBar, NoData, PdfPage, Spoken, TitleBar],
  template: `
    <app-title-bar [text]="name()" />
    <ion-content [scrollY]="false">
      <app-busy-spinner [busy]="document.isLoading()" />
      @if (document.isLoading() && progress(); as share) {
        <ion-progress-bar slot="fixed" [attr.aria-label]="'Downloading' | spoken" [value]="share" />
      }
      <div #view slot="fixed" role="document" tabindex="0" [attr.aria-label]="name()">
        @if (document.hasValue()) {
          @let shown = document.value();
          @for (page of shown.pages; track page) {
            <app-pdf-page
              [pdf]="shown.pdf"
              [number]="page"
              [width]="viewWidth() * pdfZoom()"
              [likelyRatio]="shown.ratio"
              [view]="view"
              (failed)="pageFailed()"
            />
          }
        } @else if (!document.isLoading()) {
          <app-no-data [text]="textData().unshown" [failed]="isOutOfReach()" [retry]="retry" />
        }
      </div>
      @if (document.hasValue()) {
        <ion-fab slot="fixed" vertical="bottom" horizontal="end">
          @for (button of buttons; track button.label) {
            <ion-fab-button [attr.aria-label]="button.label | spoken" (click)="zoomTo(button.zoom(pdfZoom()))">
              <ion-icon [icon]="button.icon" aria-hidden="true" />
            </ion-fab-button>
          }
        </ion-fab>
      }
    </ion-content>
  `,
  styles: `
    div {
      inset: 0;
      overflow: auto;
      overflow-anchor: none;
      background: var(--app-band);
      outline-offset: -2px;
    }

    ion-progress-bar {
      top: 0;
      z-index: 1;
      height: 6px;
    }

    /* WebKit stretches a grid that is placed like this, or lays its rows below the screen. */
    ion-fab {
      display: flex;
      flex-direction: column;
      gap: var(--app-space-s);
    }

    /* The rim sets a button off from a page of its own colour. */
    ion-fab-button {
      border-radius: 50%;
      box-shadow: 0 0 0 2px var(--app-field);
      width: var(--app-touch);
      height: var(--app-touch);
    }
  `,
})
export class OpenDocPage {
  private readonly http = inject(HttpClient);
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  private readonly screen = inject(DestroyRef);

  /** The document's address. */
  readonly data = input.required<string>();
  readonly name = input.required<string>();

  protected readonly textData = texts({
    unshown: ["This document can't be shown.", 'ဤစာရွက်စာတမ်းကို ပြ၍မရပါ။'],
    pageUnshown: ["A page can't be shown.", 'စာမျက်နှာတစ်ခုကို ပြ၍မရပါ။'],
  });
  protected readonly buttons = [
    { label: 'Zoom in', icon: add, zoom: (now: number) => now + zoomStep },
    { label: 'Zoom out', icon: remove, zoom: (now: number) => Math.max(1, now - zoomStep) },
    { label: 'Normal size', icon: refresh, zoom: () => 1 },
  ] as const;

  private readonly view = viewChild.required<ElementRef<HTMLElement>>('view');
  protected readonly viewWidth = signal(0);
  protected readonly pdfZoom = signal(1);
  protected readonly progress = signal(0);

  protected readonly document = resource({
    params: this.data,
    loader: async ({ params, abortSignal }) => {
      const inUse = new AbortController();
      abortSignal.addEventListener('abort', () => inUse.abort());
      this.screen.onDestroy(() => inUse.abort());
      const pdf = await openPdf(await this.download(params), inUse.signal);
      const { width, height } = (await pdf.getPage(1)).getViewport({ scale: 1 });
      return { pdf, ratio: width / height, pages: Array.from({ length: pdf.numPages }, (_, place) => place + 1) };
    },
  });
  protected readonly retry = () => this.document.reload();
  protected readonly isOutOfReach = computed(() => {
    const failure: unknown = this.document.error();
    return failure instanceof TimeoutError || (failure instanceof HttpErrorResponse && failure.status !== 404);
  });

  constructor() {
    const observer = new ResizeObserver(
      ([{ contentRect }]) => contentRect.width && this.viewWidth.set(contentRect.width),
    );
    // A finger moves an enlarged page, and not the side menu. It need not wait while pages are drawn.
    const keep = (touch: Event) => this.pdfZoom() > 1 && touch.stopPropagation();
    afterNextRender(() => {
      observer.observe(this.view().nativeElement);
      this.view().nativeElement.addEventListener('touchstart', keep, { passive: true });
    });
    this.screen.onDestroy(() => observer.disconnect());
  }

  /** What is in the middle of the screen stays there, unless the view stands at the top or the left edge. */
  protected zoomTo(zoom: number) {
    const view = this.view().nativeElement;
    const [halfWidth, halfHeight] = [view.clientWidth / 2, view.clientHeight / 2];
    const across = view.scrollLeft && (view.scrollLeft + halfWidth) / view.scrollWidth;
    const down = view.scrollTop && (view.scrollTop + halfHeight) / view.scrollHeight;
    this.pdfZoom.set(zoom);
    afterNextRender(() => view.scrollTo(across * view.scrollWidth - halfWidth, down * view.scrollHeight - halfHeight), {
      injector: this.injector,
    });
  }

  protected pageFailed() {
    return this.overlays.toast(this.textData().pageUnshown);
  }

  private async download(address: string): Promise<ArrayBuffer> {
    const events = this.http
      .get(written(address), {
        responseType: 'arraybuffer',
        observe: 'events',
        reportDownloadProgress: true,
      })
      .pipe(
        timeout({ each: replyPatience }),
        takeUntilDestroyed(this.screen),
        tap(
          (event) =>
            event.type === HttpEventType.DownloadProgress &&
            this.progress.set(event.loaded / (event.total ?? Infinity)),
        ),
        filter((event) => event.type === HttpEventType.Response),
      );
    return (await firstValueFrom(events)).body ?? new ArrayBuffer();
  }
}
