import { inputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppIcon } from './app-icon';

function draw(first: string) {
  const name = signal(first);
  const icon = TestBed.createComponent(AppIcon, { bindings: [inputBinding('name', name)] });
  const show = (next: string) => {
    name.set(next);
    icon.detectChanges();
  };
  show(first);
  return { show, shapes: () => (icon.nativeElement as HTMLElement).querySelectorAll('svg > *').length };
}

describe('an icon that a server names', () => {
  it('is drawn at once when the first screens use it, and otherwise fetched once', async () => {
    const fetching = vi.spyOn(window, 'fetch');
    expect(draw('ios-pin').shapes()).toBeGreaterThan(0);
    await expect.poll(draw('ios-plane-outline').shapes).toBeGreaterThan(0);
    expect(draw('md-jet-outline').shapes()).toBeGreaterThan(0);
    expect(fetching.mock.calls).toEqual([['assets/icons/airplane-outline.svg']]);
  });

  it('stays empty for a name that leads elsewhere, and takes no late drawing of a former name', async () => {
    let answer!: (response: Response) => void;
    const fetching = vi.spyOn(window, 'fetch').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    const { show, shapes } = draw('md-walk');
    show('../../photos/mine');
    answer(new Response('<svg><path /></svg>'));
    await expect.poll(() => draw('md-walk').shapes()).toBeGreaterThan(0);
    expect(shapes()).toBe(0);
    expect(fetching.mock.calls.flat()).not.toContainEqual(expect.stringContaining('photos'));
  });
});
