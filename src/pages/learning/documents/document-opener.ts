import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { OrderFiles } from '@/pages/learning/documents/order-files';
import type { DocumentKind, DocumentRow } from '@/pages/learning/documents/sections';
import { Browser } from '@/platform/browser';
import { Downloads, type LocalCopy } from '@/platform/files/downloads';
import { FileOpener } from '@/platform/files/file-opener';
import { NetworkProvider } from '@/platform/network/network';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { list, record, text } from '@/records/reader';

const askingForAddresses = { reply: record({ data: list(record({ url: text })) }), callSite: 214, quietOffline: true };

/** True for what is known to be no PDF. */
export function isForBrowser(address: string): boolean {
  const path = address.replace(/^\w+:\/\/[^/]*/, '');
  return (
    /\.(docx?|pptx)/i.test(path) || /^[^?#]*\.(xml|xlsx?|x?html?|ppt|csv|css|txt|jpe?g|png|gif)($|[?#])/i.test(path)
  );
}

/** Opens one document at a time: in the PDF viewer, in the browser, or from a copy on the phone. It lives with its screen. */
@Service({ autoProvided: false })
export class DocumentOpener {
  private readonly browser = inject(Browser);
  private readonly downloads = inject(Downloads);
  private readonly files = inject(OrderFiles);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly network = inject(NetworkProvider);
  private readonly opener = inject(FileOpener);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly user = this.session.user()!;

  private readonly textData = texts({ unopened: ["This document can't be opened.", 'ဤစာရွက်စာတမ်းကို ဖွင့်၍မရပါ။'] });

  readonly isOpening = signal(false);
  /** How much of a download is there, from 0 to 1. */
  readonly progress = signal<number | undefined>(undefined);

  async viewFile(kind: DocumentKind, row: DocumentRow): Promise<void> {
    if (this.isOpening()) return;
    this.isOpening.set(true);
    try {
      await (this.user.photostatus === 0 || this.user.photostatus === 2
        ? this.show(kind, row.filename)
        : this.openCopy(kind, row));
    } finally {
      this.isOpening.set(false);
      this.progress.set(undefined);
    }
  }

  private async show(kind: DocumentKind, name: string): Promise<void> {
    for (const data of await this.addresses(kind, name)) {
      if (!this.isInFront()) return;
      if (isForBrowser(data)) this.browser.open(data);
      else await this.navigation.push('OpenDocPage', { data, name });
    }
  }

  /** A copy that may be outdated or does not open is fetched once more, and serves on if that fails. */
  private async openCopy(kind: DocumentKind, { filename: name, size }: DocumentRow): Promise<void> {
    const place = { folder: `VantorOrderFiles1/${kind.folder}`, name };
    const copy = await this.downloads.find(place);
    const isOutdated = !!copy && !!kind.mayChange && size !== 0 && size !== copy.size;
    if (copy && !isOutdated && (await this.opens(copy))) return this.say('Already Downloaded!');

    const [address] = await this.addresses(kind, name);
    if (!address) return;
    try {
      const fresh = await this.downloads.download(address, place, (share) => this.progress.set(share));
      if (!(await this.opens(fresh))) await this.say(this.textData().unopened);
    } catch (failure) {
      if (!this.isInFront() || (isOutdated && (await this.opens(copy)))) return;
      if (failure instanceof HttpErrorResponse) this.browser.open(address);
      else await this.say("Can't create folder!");
    }
  }

  /** Where a document can be had; nowhere when the server does not say, which the user is told. */
  private async addresses({ isPublic }: DocumentKind, name: string): Promise<string[]> {
    if (!isPublic && this.user.photostatus !== 2) return [this.files.address(name)];
    const query = { formname: 'order', domain: this.session.tenant().domain };
    const reply = await (isPublic
      ? this.server.get('serviceOrder/downloadFile', { fileName: name, status: '0', empid: '""' }, askingForAddresses)
      : this.server.read('file/downloadFile', { data: [{ url: name }] }, { ...askingForAddresses, query }));
    const addresses = reply?.data.map(({ url }) => url).filter((url) => /^https?:\/\//i.test(url)) ?? [];
    const isTold = !reply && this.network.checkNetwork();
    if (addresses.length === 0 && !isTold) await this.say(this.textData().unopened);
    return addresses;
  }

  private async opens({ uri }: LocalCopy): Promise<boolean> {
    try {
      if (this.isInFront()) await this.opener.open(uri);
      return true;
    } catch {
      return false;
    }
  }

  private async say(message: string): Promise<void> {
    if (this.isInFront()) await this.overlays.toast(message, 5000);
  }
}
