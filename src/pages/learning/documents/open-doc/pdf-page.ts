import {
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { type PDFDocumentProxy, TextLayer } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { SpokenNames } from '@/providers/texts/spoken';

/** A phone refuses larger canvases, or runs out of memory with a few of them. */
const mostPixels = 6_000_000;

/** One page of a PDF. It keeps its place in the document, but is drawn only while it is in view or near it. */
@Component({
  selector: 'app-pdf-page',
  template: '',
  styleUrl: './pdf-page.css',
  // The canvas and the text over it are not made by the template.
  encapsulation: ViewEncapsulation.None,
  host: {
    role: 'group',
    '[attr.aria-label]': 'spoken.say("Page …", number())',
    '[style.width.px]': 'width()',
    '[style.aspect-ratio]': 'ratio()',
  },
})
export class PdfPage implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly owner = inject(DestroyRef);
  protected readonly spoken = inject(SpokenNames);

  readonly pdf = input.required<PDFDocumentProxy>();
  /** Counted from 1. */
  readonly number = input.required<number>();
  readonly width = input.required<number>();
  /** Width by height, until the page's own is known. */
  readonly likelyRatio = input.required<number>();
  /** What scrolls the pages. */
  readonly view = input.required<HTMLElement>();
  readonly failed = output();

  protected readonly ratio = linkedSignal(this.likelyRatio);
  private readonly isNear = signal(false);

  constructor() {
    effect((onCleanup) => {
      if (!this.isNear() || this.width() <= 0) return this.element.replaceChildren();
      const drawing = new AbortController();
      onCleanup(() => drawing.abort());
      this.draw(this.width(), drawing.signal).catch(() => drawing.signal.aborted || this.failed.emit());
    });
  }

  ngOnInit() {
    const observer = new IntersectionObserver((seen) => this.isNear.set(seen.at(-1)!.isIntersecting), {
      root: this.view(),
      rootMargin: '50%',
    });
    observer.observe(this.element);
    this.owner.onDestroy(() => observer.disconnect());
  }

  /** What shows stays, stretched, until the sharper picture is ready. */
  private async draw(width: number, until: AbortSignal): Promise<void> {
    const page = await this.pdf().getPage(this.number());
    until.throwIfAborted();
    const natural = page.getViewport({ scale: 1 });
    this.ratio.set(natural.width / natural.height);

    const scale = width / natural.width;
    const finest = Math.sqrt(mostPixels / (natural.width * natural.height));
    const viewport = page.getViewport({ scale: Math.min(scale * devicePixelRatio, finest) });
    const canvas = Object.assign(document.createElement('canvas'), { width: viewport.width, height: viewport.height });
    const painting = page.render({ canvas, viewport });
    until.addEventListener('abort', () => {
      painting.cancel();
      page.cleanup();
    });
    await painting.promise;
    until.throwIfAborted();

    const container = document.createElement('div');
    container.style.setProperty('--total-scale-factor', String(scale * page.userUnit));
    this.element.replaceChildren(canvas, container);
    await new TextLayer({
      container,
      textContentSource: page.streamTextContent(),
      viewport: page.getViewport({ scale }),
    }).render();
  }
}
