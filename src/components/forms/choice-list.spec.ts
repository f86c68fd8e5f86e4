import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField } from '@angular/forms/signals';
import { page } from 'vitest/browser';
import { appConfig } from '@/app/app.config';
import { ChoiceList, numbered } from '@/components/forms/choice-list';

@Component({
  selector: 'app-host',
  imports: [ChoiceList, FormField],
  template: `
    <app-choice-list multiple label="Mode" [entries]="modes" [formField]="fields.modes" />
    <app-choice-list label="Place" [entries]="places" [formField]="fields.place" />
    <app-choice-list multiple label="Branches" [entries]="places" [formField]="fields.branches" />
  `,
})
class Host {
  readonly record = signal({ modes: [3], place: 2, branches: [1500] });
  protected readonly fields = form(this.record);
  protected readonly modes = [
    { name: 'Bus', data: 1 },
    { name: 'Boat', data: 2, disabled: true },
    { name: 'Train', data: 3 },
  ];
  protected readonly places = numbered(Array.from({ length: 2000 }, (_, place) => `Branch ${place}`));
}

function open(): Host {
  TestBed.configureTestingModule({ providers: [appConfig.providers] });
  const host = TestBed.createComponent(Host);
  document.body.append(host.nativeElement);
  return host.componentInstance;
}

it('a choice of several keeps the order of its entries, and offers no disabled one', async () => {
  const host = open();
  await page.getByRole('button', { name: /^Mode/ }).click({ force: true });
  await expect.element(page.getByRole('checkbox', { name: 'Boat' })).toHaveClass('checkbox-disabled');
  await expect.element(page.getByRole('checkbox', { name: 'Train' })).toHaveFocus();
  await page.getByRole('checkbox', { name: 'Bus' }).click();
  await expect.poll(() => host.record().modes).toEqual([1, 3]);
  await document.querySelector('ion-popover')?.dismiss();
});

it('one of thousands of entries is found by its name', async () => {
  const host = open();
  await page.elementLocator(document.querySelector('app-choice-list[label=Place] ion-select')!).click();
  await page.getByRole('searchbox').fill('1987');
  await page.getByRole('radio', { name: 'Branch 1987' }).click();
  await expect.poll(() => host.record().place).toBe(1987);
  await expect.element(page.getByRole('button', { name: 'Place, Branch 1987' })).toBeVisible();
  await expect.poll(() => document.querySelector('ion-modal.show-modal, ion-popover')).toBeNull();
});

it('several of thousands of entries are ticked through more than one search', async () => {
  const host = open();
  const field = page.elementLocator(document.querySelector('app-choice-list[label=Branches] ion-select')!);
  const tick = async (search: string, name: string) => {
    await page.getByRole('searchbox').fill(search);
    await page.getByRole('checkbox', { name }).click();
  };
  await field.click();
  await expect.element(page.getByRole('dialog', { name: 'Branches' })).toBeVisible();
  await expect.element(page.getByRole('checkbox').first()).toHaveAccessibleName('Branch 1500');
  await tick('1987', 'Branch 1987');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => document.querySelector('ion-modal.show-modal')).toBeNull();
  expect(host.record().branches).toEqual([1500]);

  await field.click();
  await tick('1987', 'Branch 1987');
  await tick('1500', 'Branch 1500');
  await tick('Branch 7', 'Branch 77');
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.element(page.getByRole('button', { name: 'Branches, Branch 77, Branch 1987' })).toBeVisible();
  expect(host.record().branches).toEqual([77, 1987]);
});
