import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';

@Component({ template: '', providers: [Saving] })
class Form {
  readonly saving = inject(Saving);
}

@Component({
  imports: [BusySpinner],
  template: '<app-busy-spinner [busy]="saving.isBusy()" />',
  providers: [Saving],
})
class FormWithSpinner extends Form {}

@Component({ template: '', providers: [Saving] })
class WrittenForm extends Form {
  constructor() {
    super();
    keepWritten(() => true);
  }
}

it('tells the user while a save takes long, and no more once it has ended', async () => {
  vi.useFakeTimers();
  const toast = vi.spyOn(TestBed.inject(Overlays), 'toast').mockResolvedValue();
  const { saving } = TestBed.createComponent(Form).componentInstance;
  let answer!: () => void;
  const saved = saving.run(() => new Promise<void>((resolve) => (answer = resolve)));
  await vi.advanceTimersByTimeAsync(14_000);
  expect(toast).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(toast).toHaveBeenCalledExactlyOnceWith('Still sending. The network is slow.', 5000);

  answer();
  await saved;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(toast).toHaveBeenCalledOnce();
});

it('leaves it to the spinner of a screen that has one', async () => {
  vi.useFakeTimers();
  const toast = vi.spyOn(TestBed.inject(Overlays), 'toast').mockResolvedValue();
  const form = TestBed.createComponent(FormWithSpinner);
  void form.componentInstance.saving.run(() => new Promise(() => undefined));
  await vi.advanceTimersByTimeAsync(40_000);
  expect(form.nativeElement.textContent).toContain('Still working. The network is slow.');
  expect(toast).not.toHaveBeenCalled();
});

it('asks before a written form is left, but not while it is being saved', async () => {
  vi.useFakeTimers();
  let mayLeave!: () => Promise<boolean>;
  const guard = (_: HTMLElement, ask: typeof mayLeave) => {
    mayLeave = ask;
    return () => undefined;
  };
  TestBed.configureTestingModule({ providers: [{ provide: Navigation, useValue: { guard } }] });
  const alert = vi.spyOn(TestBed.inject(Overlays), 'alert').mockResolvedValue('No');
  const { saving } = TestBed.createComponent(WrittenForm).componentInstance;
  expect(await mayLeave()).toBe(false);
  void saving.run(() => new Promise(() => undefined));
  expect(await mayLeave()).toBe(true);
  expect(alert).toHaveBeenCalledOnce();
});
