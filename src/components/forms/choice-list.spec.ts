import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField } from '@angular/forms/signals';
import { page } from 'vitest/browser';
import { appConfig } from '@/app/app.config';
import { ChoiceList } from '@/components/forms/choice-list';

@Component({
  selector: 'app-host',
  imports: [ChoiceList, FormField],
  template: `<app-choice-list multiple label="Mode" [entries]="modes" [formField]="fields.modes" />`,
})
class Host {
  readonly record = signal({ modes: [3] });
  protected readonly fields = form(this.record);
  protected readonly modes = [
    { name: 'Bus', data: 1 },
    { name: 'Boat', data: 2, disabled: true },
    { name: 'Train', data: 3 },
  ];
}

it('a choice of several keeps the order of its entries, and offers no disabled one', async () => {
  TestBed.configureTestingModule({ providers: [appConfig.providers] });
  const host = TestBed.createComponent(Host);
  document.body.append(host.nativeElement);
  await page.getByRole('button', { name: /^Mode/ }).click({ force: true });
  await expect.element(page.getByRole('checkbox', { name: 'Boat' })).toHaveClass('checkbox-disabled');
  await page.getByRole('checkbox', { name: 'Bus' }).click();
  await expect.poll(() => host.componentInstance.record().modes).toEqual([1, 3]);
  await document.querySelector('ion-popover')?.dismiss();
});
