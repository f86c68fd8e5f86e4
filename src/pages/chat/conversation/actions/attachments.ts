import { inject, Service } from '@angular/core';
import { FilePicker } from '@/platform/files/file-picker';
import { FileTransfer } from '@/platform/files/file-transfer';
import { Camera } from '@/platform/media/camera';
import { platformName } from '@/platform/phone';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { queryText, replyValue } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { recordDayOf } from '@/providers/texts/time-texts';
import { record, text } from '@/records/reader';
import { isDocumentFile } from '@/pages/chat/conversation/rules/words';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { type Attached, Sender } from '@/pages/chat/conversation/state/sender';

/** From this many bytes on a document is refused, except on an iPhone. */
const largestDocument = platformName === 'ios' ? Infinity : 2_000_000;

/** Photos and documents: each is uploaded, and then sent by its stored name. */
@Service({ autoProvided: false })
export class Attachments {
  private readonly camera = inject(Camera);
  private readonly channel = inject(Channel);
  private readonly msgLink = inject(Global).msgLink;
  private readonly overlays = inject(Overlays);
  private readonly picker = inject(FilePicker);
  private readonly sender = inject(Sender);
  private readonly session = inject(Session);
  private readonly transfer = inject(FileTransfer);
  private readonly isUserThere = this.session.asker();

  async goCamera(): Promise<void> {
    await this.sendPhoto(await this.camera.takePhoto({ edit: true }));
  }

  async goGallary(): Promise<void> {
    await this.sendPhoto((await this.camera.pickPhotos(1, { edit: true })).at(0));
  }

  async openFile(): Promise<void> {
    const picked = await this.picker.pickFiles(1).catch(async (failure) => {
      await this.sayFailure(failure, 417, 'Error while selecting file.');
      return [];
    });
    const file = picked.at(0);
    if (!file) return;
    if (file.size >= largestDocument) return this.overlays.toast('File size is too much!');
    if (!isDocumentFile(file.name)) return this.overlays.toast("Can't upload this file type!");
    try {
      // The server takes every document as this type.
      const path = await this.upload('file/mobileupload', new File([file], file.name, { type: 'application/pdf' }));
      const name = text(path).trim().split('/').at(-1)!;
      if (!isDocumentFile(name)) throw new Error('The reply names no document');
      if (this.isUserThere()) await this.sender.sendDocument(name);
    } catch (failure) {
      await this.sayFailure(failure, platformName === 'ios' ? 423 : 424);
    }
  }

  /** Uploads a photo, a recording or a video, and sends it with what is typed. */
  async sendMedia(file: File, attach: (storedName: string) => Attached): Promise<void> {
    try {
      const { fileName } = record({ fileName: text })(
        await this.upload('file/fileuploadblob', file, { f: 'chatphoto' }),
      );
      if (!fileName) throw new Error('The reply names no file');
      if (this.isUserThere()) await this.sender.sendMsg(attach(fileName));
    } catch (failure) {
      await this.sayFailure(failure, 422, 'Photo upload failed!');
    }
  }

  private async sendPhoto(photo?: File): Promise<void> {
    if (photo) await this.sendMedia(new File([photo], photoName(photo.name), { type: photo.type }), (t3) => ({ t3 }));
  }

  private async upload(operation: string, file: File, more = {}): Promise<unknown> {
    const query = queryText({
      ...more,
      fn: file.name,
      empSK: this.channel.me,
      sessionID: this.session.user()!.sessionID,
      channelKey: this.channel.key(),
    });
    const reply = this.transfer.upload(this.msgLink + operation + query, file);
    return replyValue(await this.overlays.during(reply, 'Uploading...'));
  }

  private async sayFailure(failure: unknown, callSite: number, words?: string): Promise<void> {
    if (!this.isUserThere()) return;
    if (words) await this.overlays.toast(words);
    await this.overlays.networkFailure(failure, callSite);
  }
}

/** A photo's own name without dots and blanks, and the moment at which it is sent. */
function photoName(own: string): string {
  const [, base, extension = 'jpg'] = /^(.*?)(?:\.([^.]*))?$/s.exec(own)!;
  const now = Date.now();
  return `${base.replace(/[.\s]/g, '')}_${recordDayOf(new Date(now))}_${now}.${extension.trim()}`;
}
