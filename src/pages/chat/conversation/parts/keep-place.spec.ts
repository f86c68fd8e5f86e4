import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonContent } from '@ionic/angular/ion-content';
import { KeepPlace } from './keep-place';

/** Rows under a head, which may go as rows come. */
@Component({
  selector: 'app-rows',
  hostDirectives: [KeepPlace],
  template: `
    @if (hasHead() && drawn.hasFirst()) {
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
  `,
})
class Rows {
  readonly all = signal<{ id: number; height: number }[]>([]);
  readonly hasHead = signal(true);
  readonly place = inject(KeepPlace);
  protected readonly drawn = this.place.around(this.all);

  /** Puts rows of some heights before the others. */
  add(heights: number[]): void {
    const first = this.all().at(0)?.id ?? 0;
    this.all.update((rows) => [...heights.map((height, n) => ({ id: first - heights.length + n, height })), ...rows]);
  }
}

@Component({
  imports: [IonContent, Rows],
  template: `<ion-content [style.height.px]="height()"><app-rows /></ion-content>`,
})
class Page {
  readonly height = signal(400);
}

const frames = () => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

/** A list whose end is in view. */
async function openRows(heights: number[]) {
  const page = TestBed.createComponent(Page);
  document.body.append(page.nativeElement);
  const list: Rows = page.debugElement.children[0].children[0].componentInstance;
  const view: HTMLElement = await page.nativeElement.querySelector('ion-content').getScrollElement();
  const rest = () => view.scrollHeight - view.clientHeight - view.scrollTop;
  list.add(heights);
  await expect.poll(() => view.scrollTop > 0 && rest()).toBe(0);
  return { page, list, view, rest };
}

describe('the place in a list', () => {
  it.each([
    ['come as the reader scrolls', Array.from({ length: 19 }, () => 400), 5],
    ['take no more room than what goes for them', [120], 0],
  ])('is kept when earlier rows %s', async (_, earlier, scrolled) => {
    const { page, list, view } = await openRows(Array.from({ length: 40 }, () => 100));
    view.scrollTop = 0;
    await frames();
    const row = document.querySelector('article')!;
    const { top } = row.getBoundingClientRect();
    list.add(earlier);
    list.hasHead.set(false);
    page.detectChanges();
    view.scrollTop += scrolled;
    view.dispatchEvent(new Event('scroll'));
    await frames();
    expect(row.getBoundingClientRect().top).toBeCloseTo(top - scrolled);
    expect(document.querySelectorAll('article')).toHaveLength(40 + earlier.length);
  });

  it("changes only by the reader's own steps while they go through a long list", async () => {
    const { page, list, view, rest } = await openRows(Array.from({ length: 150 }, (_, n) => 40 + ((n * 37) % 130)));
    const rows = () => document.querySelectorAll('article');
    const inView = () =>
      [...rows()].find((row) => row.getBoundingClientRect().top >= view.getBoundingClientRect().top)!;
    expect(rows().length).toBeLessThan(80);
    for (const step of [-290, 310]) {
      for (let moved = step; moved !== 0;) {
        const [row, before] = [inView(), view.scrollTop];
        const { top } = row.getBoundingClientRect();
        view.scrollTop += step;
        moved = view.scrollTop - before;
        await frames();
        expect(row.getBoundingClientRect().top).toBeCloseTo(top - moved);
      }
      expect(rows()).toHaveLength(150);
    }
    // The next one leaves a shorter list, which the browser scrolls by itself as soon as anybody asks for its height.
    list.all.update((all) => [...all, { id: 1, height: 100 }]);
    page.detectChanges();
    expect(view.scrollHeight).toBeLessThan(10_000);
    await frames();
    expect(rest()).toBe(0);
  });

  it('is where the reader has just gone, though a row comes before that is told', async () => {
    const { page, list, view } = await openRows(Array.from({ length: 40 }, () => 100));
    view.scrollTop -= 40;
    await frames();
    view.scrollTop -= 40;
    const { scrollTop } = view;
    list.all.update((rows) => [...rows, { id: 1, height: 100 }]);
    page.detectChanges();
    expect(view.scrollTop).toBe(scrollTop);
    await frames();
    expect(view.scrollTop).toBe(scrollTop);
  });

  it('is the end for the row of a sent message, though the list still moves', async () => {
    const { page, list, view, rest } = await openRows(Array.from({ length: 40 }, () => 100));
    list.place.scrollToBottom({ awaitsRow: true });
    view.scrollTop -= 200;
    list.all.update((rows) => [...rows, { id: 1, height: 100 }]);
    page.detectChanges();
    await frames();
    expect(rest()).toBe(0);
  });

  it('is the end again when that comes back into view, as where the keyboard closes', async () => {
    const { page, list, view, rest } = await openRows(Array.from({ length: 40 }, () => 100));
    page.componentInstance.height.set(200);
    await frames();
    expect(rest()).toBe(0);
    view.scrollTop -= 100;
    await frames();
    page.componentInstance.height.set(400);
    await frames();
    list.all.update((rows) => [...rows, { id: 1, height: 100 }]);
    await frames();
    expect(rest()).toBe(0);
  });
});
