import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent } from '@ionic/angular/ion-content';
import { KeepPlace } from './keep-place';

/** Rows under a head, which stands over the first one. Each is taken for 100 pixels high until it comes near the view. */
@Component({
  selector: 'app-rows',
  hostDirectives: [KeepPlace],
  template: `
    @if (drawn.hasFirst()) {
      <div style="height: 120px"></div>
    }
    @for (row of drawn.rows(); track row.id) {
      <article><div [style.height.px]="row.height"></div></article>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    article {
      content-visibility: auto;
      contain-intrinsic-height: auto 100px;
    }
  `,
})
class Rows {
  readonly all = signal<{ id: number; height: number }[]>([]);
  protected readonly drawn = inject(KeepPlace).around(this.all);

  /** Puts rows of some heights before the others. */
  add(heights: number[]): void {
    const first = this.all().at(0)?.id ?? 0;
    this.all.update((rows) => [...heights.map((height, n) => ({ id: first - heights.length + n, height })), ...rows]);
  }
}

@Component({ imports: [IonContent, Rows], template: `<ion-content style="height: 400px"><app-rows /></ion-content>` })
class Page {}

const frames = () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
const rowsOf = (many: number, height: number) => Array.from({ length: many }, () => height);

describe('the place in a list', () => {
  it.each([
    ['are higher than they were taken for', [100], rowsOf(19, 400), 0],
    ['come as the reader scrolls', [100], rowsOf(19, 400), 5],
    ['come before two that were taken for the right height only together', [130, 70], [100], 0],
    ['are drawn later', rowsOf(20, 100), rowsOf(20, 100), 5],
  ])('is kept when earlier rows %s', async (_, before, earlier, scrolled) => {
    const page = TestBed.createComponent(Page);
    document.body.append(page.nativeElement);
    const list: Rows = page.debugElement.children[0].children[0].componentInstance;
    const view = await page.nativeElement.querySelector('ion-content').getScrollElement();
    list.add(rowsOf(40, 100));
    await expect.poll(() => view.scrollTop).toBeGreaterThan(0);
    list.add(before);
    await frames();
    view.scrollTop = 0;
    await frames();
    await frames();

    const row = document.querySelector('article')!;
    const { top } = row.getBoundingClientRect();
    list.add(earlier);
    page.detectChanges();
    view.scrollTop += scrolled;
    view.dispatchEvent(new Event('scroll'));
    await frames();
    await frames();
    expect(row.getBoundingClientRect().top).toBeCloseTo(top - scrolled);
  });
});
