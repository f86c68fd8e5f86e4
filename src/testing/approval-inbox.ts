import { TestBed } from '@angular/core/testing';
import { menuKey } from '@sandbox/company/access/menus';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { button } from '@/testing/controls';
import { drawApp, officer, signIn } from '@/testing/open-screen';

export const reasonSetting = 'serviceVantorConfig/getConfig';

/** Opens the inbox at a tenant that wants no reasons, unless `prepare` says otherwise. */
export async function openInbox(prepare?: (server: Sandbox) => void, as = officer): Promise<Sandbox> {
  const { server } = await drawApp({});
  server.on(reasonSetting, () => false);
  prepare?.(server);
  await signIn(server, as);
  await TestBed.inject(Navigation).setRoot('PendingmainPage', { approvalsys: menuKey('PendingmainPage') });
  return server;
}

/** Opens a group once it has requests. */
export const openGroup = (name: string) => button(new RegExp(`^${name} \\d+$`)).click();

/** Chooses a status, and waits for its requests. */
export async function showStatus(name: string): Promise<void> {
  await button('Filters').click();
  await choose('Status', name);
  await expect.element(page.getByRole('heading', { name: new RegExp(name) })).toBeVisible();
}

export async function giveReason(reason: string): Promise<void> {
  await page.getByPlaceholder('Write reason ...').last().fill(reason);
  await button('Save').click();
}
