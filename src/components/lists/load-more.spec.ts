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
    await expect.poll(count).toBeGreaterThan(3);
    // Also when another text is typed while rows are being drawn.
    componentInstance.typed.set('a');
    await expect.poll(count).toBe(70);
  });
});
