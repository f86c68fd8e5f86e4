import { DestroyRef, inject, Service, signal } from '@angular/core';
import { OwnMessages } from '@/providers/chat/own-messages';
import { ChatServer } from '@/providers/servers/chat-server';
import { addressLifetime } from '@/providers/storage/stored-files';
import type { ChatMessage } from '@/records/chat/chat';
import { list, record, text } from '@/records/reader';
import type { HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { Channel } from './channel';

/** The kinds of files in a conversation: the field that holds the name of one, and how the server is asked for it. */
const kinds = {
  msgphoto: { field: 't3', f: 'chatphoto/smallImage', type: 2 },
  msgvoice: { field: 't13', f: 'chatphoto/audio', type: 4 },
  msgvideo: { field: 't14', f: 'chatphoto/video', type: 3 },
  document: { field: 't2', f: 'chatphoto/file', type: 1 },
} as const;

const media = ['msgphoto', 'msgvoice', 'msgvideo'] as const;

/** Where the files of one message are shown from. */
export type Addresses = Partial<Record<(typeof media)[number], string>>;

/** Ends an address that is tried once more: a file is fetched again only where its address differs. */
const onceMore = '#';

/** Messages name their files; this knows the addresses that the server gives for those names. */
@Service({ autoProvided: false })
export class MediaAddresses {
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly own = inject(OwnMessages);
  private readonly owner = inject(DestroyRef);

  /** The names of the files that are shown from the phone. */
  private readonly shown = new Set<string>();
  /** The newest address that the server has given for each file, by its kind and name. */
  private readonly known = signal<ReadonlyMap<string, string>>(new Map());
  private readonly inUse = signal<ReadonlyMap<string, string>>(new Map());
  /** Those that files are had from. Each serves until its file fails, which at a new one is fetched from its beginning. */
  readonly serving = this.inUse.asReadonly();
  private readonly onPhone = signal<ReadonlyMap<string, string>>(new Map());
  /** When the server was asked for each address, and which ones are on their way. */
  private readonly asked = new Map<string, number>();
  private readonly coming = signal<ReadonlySet<string>>(new Set());
  /** The files that can't be had from their newest address: they take the next one, which the next reading asks for. */
  private readonly failed = new Set<string>();
  /** The files without an address, as nobody has answered: they are asked for again with the next ones. */
  private readonly unanswered = new Set<string>();

  /** Where the files of a message lie: with the server, once it has them. */
  of(message: ChatMessage): Addresses {
    return find(message, this.known(), this.onPhone());
  }

  /** Where they are shown from: what was sent from here need not come back over the network. */
  shownFrom(message: ChatMessage): Addresses {
    return find(message, this.onPhone(), this.serving());
  }

  /** Where the phone may still have them from when the conversation is opened again. */
  lasting(message: ChatMessage): Addresses {
    return find(message, this.serving());
  }

  /** Whether a photo can't be had, and may be in a moment: another address for it is on its way. */
  isAwaited({ t3 }: ChatMessage): boolean {
    const key = `msgphoto/${t3}`;
    return this.coming().has(key) && this.failed.has(key);
  }

  /**
   * A file can't be had from where it is shown. It takes the newest address, now or once there is one. Where the address
   * may have run out, another one is asked for at once, and so for all files of its kind: they are about to fail too.
   */
  giveUp(message: ChatMessage, kind: keyof Addresses): void {
    const key = `${kind}/${message[kinds[kind].field]}`;
    const newest = this.known().get(key);
    if (!newest || this.onPhone().has(key)) return;
    const [tried] = (this.serving().get(key) ?? newest).split(onceMore);
    if (tried === newest) this.failed.add(key);
    else this.inUse.update((serving) => new Map(serving).set(key, newest));
    if (!this.isOld(key)) return;
    void this.renewFiles(kind, new Set(namesOf(kind, this.known().keys())));
  }

  /** Takes up the addresses that were stored with messages, unless the server has been quicker. */
  restore(stored: (ChatMessage & Addresses)[]): void {
    const messages = stored.filter((message) => !Object.values(this.of(message)).some(Boolean));
    for (const kind of media)
      this.learn(
        kind,
        // Older versions have also kept where a file was shown from the phone, which was for that run only.
        messages.map((message) => [
          message[kinds[kind].field],
          message[kind]?.replace(/^blob:.*/, '').split(onceMore)[0],
        ]),
      );
  }

  /** Shows the files of unsent messages from the phone. */
  showOwn(messages: HeldMessage[]): void {
    for (const message of messages) {
      for (const kind of media) {
        const name = message[kinds[kind].field];
        if (!name || this.shown.has(name)) continue;
        this.shown.add(name);
        if (message.unsent?.files.includes(name)) void this.showFile(kind, name);
        else this.renew([message]);
      }
    }
  }

  /** Asks for the addresses of messages, also for older ones: they don't last. A new one has its file fetched again. */
  renew(messages: ChatMessage[]): void {
    for (const kind of media) {
      void this.renewFiles(kind, new Set(messages.map((one) => one[kinds[kind].field])));
      // By themselves, and without a word: a server may break down on one of them each time.
      void this.renewFiles(kind, new Set(namesOf(kind, this.unanswered)), true);
    }
  }

  private isOld(key: string): boolean {
    return Date.now() - (this.asked.get(key) ?? 0) > addressLifetime;
  }

  /** Asks for the addresses of those files that need another one. */
  private async renewFiles(kind: keyof Addresses, files: ReadonlySet<string>, isQuiet = false): Promise<void> {
    const isDue = (key: string) => this.isOld(key) || (this.failed.has(key) && !this.coming().has(key));
    const names = [...files].filter((name) => name && isDue(`${kind}/${name}`));
    if (names.length === 0 || this.owner.destroyed) return;
    const keys = names.map((name) => `${kind}/${name}`);
    for (const key of keys) this.asked.set(key, Date.now());
    this.coming.update((coming) => new Set([...coming, ...keys]));
    const addresses = await this.ask(kind, names, isQuiet);
    this.coming.update((coming) => new Set([...coming].filter((key) => !keys.includes(key))));
    for (const [index, key] of keys.entries()) if (!addresses?.[index]) this.asked.delete(key);
    for (const key of keys) {
      if (addresses || this.known().has(key)) this.unanswered.delete(key);
      else this.unanswered.add(key);
    }
    this.learn(
      kind,
      names.map((name, index) => [name, addresses?.[index]]),
    );
  }

  /** The addresses of stored names, in their order; nothing when the server does not answer. */
  async ask(kind: keyof typeof kinds, names: string[], isQuiet = false): Promise<string[] | undefined> {
    const { f, type } = kinds[kind];
    const fields = {
      data: names.map((url) => ({ url })),
      empSK: this.channel.me,
      channelKey: this.channel.key(),
      type,
    };
    const reply = await this.chat.read('file/downloadFile', fields, {
      reply: record({ data: list(record({ url: text })) }),
      query: { f },
      callSite: isQuiet ? undefined : 214,
      quietOffline: kind !== 'document',
    });
    return reply?.data.map(({ url }) => url);
  }

  private async showFile(kind: keyof Addresses, name: string): Promise<void> {
    const file = await this.own.file(name);
    if (!file || this.owner.destroyed) return;
    const address = URL.createObjectURL(file);
    this.owner.onDestroy(() => URL.revokeObjectURL(address));
    this.onPhone.update((known) => new Map([...known, [`${kind}/${name}`, address]]));
  }

  private learn(kind: keyof Addresses, addresses: [name: string, address?: string][]): void {
    const given = addresses.flatMap(([name, address]) =>
      address?.trim() ? [[`${kind}/${name}`, address] as const] : [],
    );
    if (given.length === 0) return;
    this.known.update((known) => new Map([...known, ...given]));
    const serving = new Map(this.serving());
    for (const [key, address] of given) {
      const isWanted = this.failed.delete(key) || !serving.has(key);
      if (isWanted) serving.set(key, address === serving.get(key) ? address + onceMore : address);
    }
    this.inUse.set(serving);
  }
}

/** The names of the files of one kind. */
function namesOf(kind: string, keys: Iterable<string>): string[] {
  return [...keys].filter((key) => key.startsWith(kind)).map((key) => key.slice(kind.length + 1));
}

/** The addresses of a message's files, from the first of the places that knows them. */
function find(message: ChatMessage, ...places: ReadonlyMap<string, string>[]): Addresses {
  const named = media.filter((kind) => message[kinds[kind].field]);
  const addressOf = (key: string) => places.find((place) => place.has(key))?.get(key);
  return Object.fromEntries(named.map((kind) => [kind, addressOf(`${kind}/${message[kinds[kind].field]}`)]));
}
