import { TestBed } from '@angular/core/testing';
import { menuKey } from '@sandbox/company/access/menus';
import type { Body } from '@sandbox/company/world';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import { choose } from '@/testing/choose';
import { button } from '@/testing/controls';
import { drawApp, officer, signIn } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';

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

/** The bodies that an operation has got, as they would come over the wire. */
export const sent = (server: Sandbox, operation: string): Body[] =>
  JSON.parse(JSON.stringify(sentTo(server, operation)));
