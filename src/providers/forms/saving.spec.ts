import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { Saving } from '@/providers/forms/saving';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { userData } from '@/records/account/session';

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

it('sends nothing any more once its user has signed out while it looked', async () => {
  const session = TestBed.inject(Session);
  await session.signIn(userData({ empSK: 1, sessionID: 'one' }));
  const { saving } = TestBed.createComponent(Form).componentInstance;
  let fail!: (reason: Error) => void;
  const look = () => new Promise<[]>((_, reject) => (fail = reject));
  const send = vi.fn(async () => ({ state: true, msgDesc: '' }));
  const saved = saving.run(() => saving.save({ t1: 'Wedding' }, { send, look, before: look }, { callSite: 1 }));
  await vi.waitFor(() => expect(fail).toBeDefined());
  await session.end();
  fail(new SessionEnded());
  await expect(saved).rejects.toBeInstanceOf(SessionEnded);
  expect(send).not.toHaveBeenCalled();
});

it('sends a changed vote after one whose answer got lost: that one alone has arrived', async () => {
  const { saving } = TestBed.createComponent(Form).componentInstance;
  vi.spyOn(TestBed.inject(Overlays), 'toast').mockResolvedValue();
  const there: object[] = [];
  const send = vi.fn(async (_: object) => {
    if (there.length > 0) return { state: true, msgDesc: '' };
    throw new HttpErrorResponse({ status: 0 });
  });
  const way = { send, look: async (vote: object) => there.includes(vote) };
  const [first, changed] = [{ choice: 1 }, { choice: 2 }];
  expect(await saving.save(first, way, { callSite: 1 })).toBeUndefined();

  there.push(first);
  expect(await saving.save(changed, way, { callSite: 1 })).toMatchObject({ state: true, made: { sent: changed } });
  expect(send.mock.calls).toEqual([[first], [changed]]);
});
