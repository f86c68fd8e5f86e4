import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { EmojiPickerComponent } from './emoji-picker';

describe('the emoji picker', () => {
  it('adds each tapped emoji to the end of the text', async () => {
    const picker = TestBed.createComponent(EmojiPickerComponent);
    picker.componentRef.setInput('value', 'Hi ');
    document.body.append(picker.nativeElement);
    await page.getByRole('button', { name: '😀' }).click();
    await page.getByRole('button', { name: '☺️' }).click();
    expect(picker.componentInstance.value()).toBe('Hi 😀☺️');
    expect(picker.nativeElement.querySelectorAll('button')).toHaveLength(208);
  });
});
