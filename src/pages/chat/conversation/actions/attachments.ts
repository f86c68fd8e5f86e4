import { inject, Service } from '@angular/core';
import { FilePicker } from '@/platform/files/file-picker';
import { Camera } from '@/platform/media/camera';
import { platformName } from '@/platform/phone';
import { namedDocument } from '@/providers/chat/message-kind';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { recordDayOf } from '@/providers/texts/time-texts';
import { isDocumentFile } from '@/pages/chat/conversation/rules/words';
import { type Attached, Sender } from '@/pages/chat/conversation/state/sender';

/** From this many bytes on a document is refused, except on an iPhone. */
const largestDocument = platformName === 'ios' ? Infinity : 2_000_000;

/** Photos and documents. */
@Service({ autoProvided: false })
export class Attachments {
  private readonly camera = inject(Camera);
  private readonly overlays = inject(Overlays);
  private readonly picker = inject(FilePicker);
  private readonly sender = inject(Sender);
  private readonly session = inject(Session);

  async goCamera(): Promise<void> {
    await this.sendPhoto(await this.session.stay(this.camera.takePhoto({ edit: true })));
  }

  async goGallary(): Promise<void> {
    await this.sendPhoto((await this.session.stay(this.camera.pickPhotos(1, { edit: true }))).at(0));
  }

  async openFile(): Promise<void> {
    const picking = this.picker.pickFiles(1).catch(async (failure) => {
      await this.overlays.toast('Error while selecting file.');
      await this.overlays.networkFailure(failure, 417);
      return [];
    });
    const file = (await this.session.stay(picking)).at(0);
    if (!file) return;
    if (file.size >= largestDocument) return this.overlays.toast('File size is too much!');
    if (!isDocumentFile(file.name)) return this.overlays.toast("Can't upload this file type!");
    await this.sender.sendDocument(namedDocument(file));
  }

  /** Sends a photo, a recording or a video with what is typed. */
  sendMedia(file: File, attach: (name: string) => Attached): Promise<void> {
    return this.sender.sendMsg(attach(file.name), [file]);
  }

  private async sendPhoto(photo?: File): Promise<void> {
    if (photo) await this.sendMedia(new File([photo], photoName(photo.name), { type: photo.type }), (t3) => ({ t3 }));
  }
}

/** A photo's own name without dots and blanks, and the moment at which it is sent. */
function photoName(own: string): string {
  const [, base, extension = 'jpg'] = /^(.*?)(?:\.([^.]*))?$/s.exec(own)!;
  const now = Date.now();
  return `${base.replace(/[.\s]/g, '')}_${recordDayOf(new Date(now))}_${now}.${extension.trim()}`;
}
