import { inject, Service } from '@angular/core';
import { Browser } from '@/platform/browser';
import { Downloads, type LocalCopy } from '@/platform/files/downloads';
import { FileOpener } from '@/platform/files/file-opener';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { Session, throwIfEnded } from '@/providers/session/session';
import { MediaAddresses } from '@/pages/chat/conversation/state/media-addresses';

/** Opens the documents of a conversation by their stored names. */
@Service({ autoProvided: false })
export class Documents {
  private readonly addresses = inject(MediaAddresses);
  private readonly browser = inject(Browser);
  private readonly downloads = inject(Downloads);
  private readonly msgImglink = inject(Global).msgImglink;
  private readonly opener = inject(FileOpener);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);

  /** Opens a document in the phone's browser. */
  async downblobfile(name: string): Promise<void> {
    const addresses = await this.addresses.ask('document', [name]);
    const pages = addresses?.filter((address) => /^https?:\/\//i.test(address));
    if (pages?.length === 0) await this.overlays.toast('Not found!');
    for (const address of pages ?? []) this.browser.open(address);
  }

  /** Opens a copy on the phone, and fetches one anew if that does not open. No control offers this at present. */
  async viewFile(name: string): Promise<void> {
    const copy = (await this.downloads.find({ folder: 'chat', name })) ?? (await this.download(name));
    if (!copy || (await this.opens(copy))) return;
    const fresh = await this.download(name);
    if (fresh) await this.opens(fresh);
  }

  private async opens({ uri }: LocalCopy): Promise<boolean> {
    try {
      await this.opener.open(uri);
      return true;
    } catch (failure) {
      await this.overlays.networkFailure(failure, 444);
      return false;
    }
  }

  private async download(name: string): Promise<LocalCopy | undefined> {
    const address = `${this.msgImglink}upload/image/${encodeURIComponent(name)}`;
    try {
      const arriving = this.session.stay(this.downloads.download(address, { folder: 'chat', name }));
      return await this.overlays.during(arriving, 'Downloading...');
    } catch (failure) {
      throwIfEnded(failure);
      await this.overlays.networkFailure(failure, 448);
      await this.overlays.toast('Error occur!');
      return undefined;
    }
  }
}
