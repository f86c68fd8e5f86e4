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
    <app-load-more [more]="drawn.more()" [doInfinite]="drawn.next" />
  `,
})
class ListPage {
  protected readonly drawn = growingList(signal(Array.from({ length: 70 }, (_, row) => row)));

  constructor() {
    inject(PendingTasks).add();
  }
}

describe('the end of a list', () => {
  it('draws on while something else is still under way', async () => {
    const { nativeElement } = TestBed.createComponent(ListPage);
    document.body.append(nativeElement);
    await expect.poll(() => nativeElement.querySelectorAll('p').length).toBe(70);
  });
});
