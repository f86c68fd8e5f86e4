import { Component, inject, PendingTasks, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { growingList } from '@/providers/lists/growing-list';
import { LoadMore } from './load-more';

@Component({
  imports: [LoadMore],
  template: `
    @for (row of drawn.rows(); track row) {
      <p style="height: 5px; margin: 0"></p>
    }
    <app-load-more [pages]="drawn" />
  `,
})
class ListPage {
  readonly typed = signal('');
  protected readonly drawn = growingList(signal(Array.from({ length: 70 }, (_, row) => row)), { question: this.typed });

  constructor() {
    inject(PendingTasks).add();
  }
}

describe('the end of a list', () => {
  it('draws on while something else is still under way', async () => {
    const { componentInstance, nativeElement } = TestBed.createComponent(ListPage);
    document.body.append(nativeElement);
    const count = () => nativeElement.querySelectorAll('p').length;
    // Also when another text is typed just as rows have been drawn.
    await vi.waitUntil(() => count() >= 18, { interval: 0 });
    componentInstance.typed.set('a');
    await expect.poll(count).toBe(70);
  });
});
