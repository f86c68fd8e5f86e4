import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { drawApp } from '@/testing/open-screen';
import { SearchField } from './search-field';

it('keeps what was typed while the screen hands the earlier text back, and takes any other', async () => {
  await drawApp({});
  const field = TestBed.createComponent(SearchField);
  const typed = vi.fn();
  field.componentInstance.typed.subscribe(typed);
  const box = page.getByRole('searchbox');
  const handBack = (text: string) => {
    field.componentRef.setInput('value', text);
    field.detectChanges();
    return field.nativeElement.querySelector('ion-searchbar').value;
  };

  await box.fill('zaw');
  await expect.poll(() => typed.mock.lastCall).toEqual(['zaw']);
  const input = box.element() as HTMLInputElement;
  input.value = 'zaw m';
  input.dispatchEvent(new InputEvent('input'));
  expect(handBack('zaw')).toBe('zaw m');
  expect(handBack('')).toBe('');
});
