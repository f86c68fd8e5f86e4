import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page, userEvent } from 'vitest/browser';
import { LongPress } from '@/components/lists/long-press';

@Component({
  selector: 'app-host',
  imports: [LongPress],
  template: `
    <div appLongPress="Options" (longPress)="heard.push('long')">
      <button type="button" (click)="heard.push('tap')">Photo</button>
    </div>
  `,
})
class Host {
  readonly heard: string[] = [];
}

describe('a long press', () => {
  let heard: string[];
  const photo = page.getByRole('button', { name: 'Photo' });

  beforeEach(async () => {
    const host = TestBed.createComponent(Host);
    document.body.append(host.nativeElement);
    heard = host.componentInstance.heard;
    await host.whenStable();
  });

  it('is told apart from a tap, and is open to the keyboard', async () => {
    await photo.click({ delay: 900 });
    await photo.click();
    await userEvent.keyboard('{Tab}{Enter}');
    expect(heard).toEqual(['long', 'tap', 'long']);
  });

  it.each([
    ['counts once when the phone adds its context menu', 'pointermove', 3, ['long']],
    ['is none when the finger moves on', 'pointermove', 30, []],
    ['is none when the list scrolls', 'pointercancel', 0, []],
  ])('%s', (_, type, clientY, expected) => {
    const send = (type: string, clientY = 0) =>
      photo.element().dispatchEvent(new PointerEvent(type, { bubbles: true, isPrimary: true, clientY }));
    vi.useFakeTimers();
    send('pointerdown');
    send(type, clientY);
    vi.advanceTimersByTime(600);
    if (heard.length > 0) send('contextmenu');
    vi.useRealTimers();
    expect(heard).toEqual(expected);
  });
});
