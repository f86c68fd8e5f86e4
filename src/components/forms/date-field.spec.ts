import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { disabled, form, FormField } from '@angular/forms/signals';
import { page } from 'vitest/browser';
import { appConfig } from '@/app/app.config';
import { DateField } from '@/components/forms/date-field';

@Component({
  selector: 'app-host',
  imports: [DateField, FormField],
  template: `
    <app-date-field label="Day" [spanEnd]="fields.last().value" [formField]="fields.day" />
    <app-date-field label="Last" [formField]="fields.last" />
    <app-date-field time label="Time" [formField]="fields.time" />
    <app-date-field time label="Leaving" earliestTime="14:30" timeFormat="HH:mm" [formField]="fields.leaving" />
    <app-date-field label="Applied" [formField]="fields.applied" />
    <input aria-label="Reason" />
  `,
})
class Host {
  readonly record = signal({ day: '2026-05-12', last: '2026-05-30', time: '09:05', leaving: '09:05', applied: 'TBA' });
  protected readonly fields = form(this.record, (record) => disabled(record.applied));
}

describe('date field', () => {
  let record: Host['record'];

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [appConfig.providers] });
    const host = TestBed.createComponent(Host);
    document.body.append(host.nativeElement);
    record = host.componentInstance.record;
    await host.whenStable();
  });

  it('takes a day at a tap, and a time once it is done', async () => {
    await expect.element(page.getByLabelText('Day')).toHaveValue('12 May 2026');
    await expect.element(page.getByLabelText('Time')).toHaveValue('9:05 AM');

    await page.getByLabelText('Day').click();
    await page.getByRole('button', { name: 'Next month' }).click();
    await page.getByRole('button', { name: /June 20/ }).click();
    // The end of the span goes along.
    await expect.poll(record).toMatchObject({ day: '2026-06-20', last: '2026-06-20' });
    await expect.element(page.getByRole('button', { name: /June 20/ })).not.toBeInTheDocument();
    // But not back, as a list is narrowed by it.
    await page.getByLabelText('Day').click();
    await page.getByRole('button', { name: /June 10/ }).click();
    await expect.poll(record).toMatchObject({ day: '2026-06-10', last: '2026-06-20' });
    await expect.element(page.getByRole('button', { name: /June 10/ })).not.toBeInTheDocument();

    await page.getByLabelText('Time').click();
    await page.getByRole('button', { name: 'PM' }).click();
    await page.getByRole('button', { name: 'Done' }).click();
    await expect.poll(() => record().time).toBe('21:05');
  });

  it('brings no keyboard back that was open for a text', async () => {
    const reason = page.getByLabelText('Reason');
    await reason.click();
    const back = vi.fn();
    reason.element().addEventListener('focus', back);
    await page.getByLabelText('Day').click();
    await page.getByRole('button', { name: /May 20/ }).click();
    await expect.element(page.getByRole('button', { name: /May 20/ })).not.toBeInTheDocument();
    await new Promise((later) => setTimeout(later, 100));
    expect(back).not.toHaveBeenCalled();
  });

  it('keeps the clock as its user turns it, whatever is proposed meanwhile', async () => {
    await page.getByLabelText('Time').click();
    await page.getByRole('button', { name: 'PM' }).click();
    record.update((proposed) => ({ ...proposed, time: '00:00' }));
    await expect.element(page.getByRole('combobox', { name: 'Time', includeHidden: true })).toHaveValue('12:00 AM');
    await page.getByRole('button', { name: 'Done' }).click();
    await expect.poll(() => record().time).toBe('21:05');
  });

  it('offers no time before the earliest', async () => {
    await expect.element(page.getByLabelText('Leaving')).toHaveValue('09:05');
    await page.getByLabelText('Leaving').click();
    await expect.element(page.getByRole('button', { name: '15', exact: true })).toBeVisible();
    expect(page.getByRole('button', { name: '13', exact: true }).elements()).toEqual([]);
    await page.getByRole('button', { name: 'Done' }).click();
    await expect.poll(() => record().leaving).toBe('14:30');
  });

  it('offers days until the end of next year', async () => {
    const next = new Date().getFullYear() + 1;
    record.update((values) => ({ ...values, day: `${next}-12-30` }));
    await page.getByLabelText('Day').click();
    await expect.element(page.getByRole('button', { name: /December 31/ })).toBeEnabled();
    await expect.element(page.getByRole('button', { name: 'Next month' })).toBeDisabled();
  });

  it('shows a text that is no day as it stands, and stays closed while disabled', async () => {
    await expect.element(page.getByLabelText('Applied')).toHaveValue('TBA');
    await page.getByLabelText('Applied').click({ force: true });
    await page.getByLabelText('Day').click();
    await expect.element(page.getByRole('button', { name: /May 12/ })).toBeVisible();
  });
});
