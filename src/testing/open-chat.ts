import { TestBed } from '@angular/core/testing';
import { conversation, listed, postMessage } from '@sandbox/company/chat/conversations';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { Navigation } from '@/providers/screens/navigation';
import type { ChatChannel } from '@/records/chat/chat';
import { openScreen } from './open-screen';

/** Opens one of the employee's conversations by its key, or whatever entry is given. */
export async function openChat(which: number | Partial<ChatChannel>, circumstances?: Parameters<typeof openScreen>[2]) {
  const { server } = await openScreen('ThemePage', {}, circumstances);
  const data = typeof which === 'number' ? listed(server, conversation(server, which)!, 7003) : which;
  const open = () => TestBed.inject(Navigation).push('ChatPage', { data });
  await open();
  await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
  return {
    server,
    /** Leaves the conversation and opens it again. */
    reopen: () => TestBed.inject(Navigation).pop().then(open),
    /** Somebody else writes. */
    write: (key: number, t5: number, t2: string) => postMessage(server, conversation(server, key)!, { t5, t2 }),
    asked: requestsTo(server),
  };
}

/** What the bubbles say, from the oldest on. */
export function bubbles(): string[] {
  return [...document.querySelectorAll<HTMLElement>('page-chat .bubble')].map(({ textContent }) => textContent.trim());
}

export async function sendText(text: string): Promise<void> {
  await page.getByRole('textbox').fill(text);
  await page.getByRole('button', { name: 'Send' }).click();
}

/** Chooses one of the actions on a message, which is counted from the end. */
export async function actOn(place: number, action: string): Promise<void> {
  const message = () => [...document.querySelectorAll<HTMLElement>('[aria-label="Message options"]')].at(place);
  await expect.poll(message).toBeDefined();
  message()!.click();
  await page.getByRole('button', { name: action }).click();
}

/** Opens Collaboration, and waits for the first conversations. */
export async function openCollaboration(circumstances?: Parameters<typeof openScreen>[2]) {
  const { server } = await openScreen('SupertabsPage', {}, circumstances);
  await expect.poll(() => conversationNames()).not.toEqual([]);
  return { server, asked: requestsTo(server) };
}

/** The names in the list of conversations, or in those of its rows that fit a selector. */
export function conversationNames(which = ''): string[] {
  return [...document.querySelectorAll(`app-conversation-row${which} .title`)].map(({ textContent }) =>
    textContent.replace(/\s/g, ' '),
  );
}

/** Gives the requests that a server has received for an operation, by its last name. */
export function requestsTo({ requests }: Sandbox) {
  return (name: string) => requests.filter(({ operation }) => operation.endsWith(`/${name}`));
}
