import { Service } from '@angular/core';
import type { PickFilesResult } from '@capawesome/capacitor-file-picker';
import { chooseFiles, discard, fetchFile } from '@/platform/files/files';
import { isPhone, platformName } from '@/platform/phone';

const cancelled = 'pickFiles canceled.';

/** Files of the user's choice from anywhere on the phone. */
@Service()
export class FilePicker {
  /**
   * The chosen files, at most as many as given and of one type, such as "image/*"; none when the user cancels. Fails
   * for one that cannot be read.
   */
  async pickFiles(limit = Infinity, type = '*/*'): Promise<File[]> {
    if (!isPhone) return (await chooseFiles({ accept: type, multiple: limit > 1 })).slice(0, limit);
    const { FilePicker: phone } = await import('@capawesome/capacitor-file-picker');
    return receive(phone.pickFiles({ limit: limit === 1 ? 1 : 0, types: [type] }), limit);
  }

  /** Pictures from the library of an Android phone, in the same way. */
  async pickPhotos(limit: number): Promise<File[]> {
    const { FilePicker: phone } = await import('@capawesome/capacitor-file-picker');
    return receive(phone.pickImages({ limit: limit === 1 ? 1 : 0 }), limit);
  }
}

async function receive(picking: Promise<PickFilesResult>, limit: number): Promise<File[]> {
  const { files } = await picking.catch((failure) => {
    if ((failure as Error).message !== cancelled) throw failure;
    return { files: [] };
  });
  // An iPhone hands over copies; elsewhere these are the user's own files.
  const tidyUp = () => (platformName === 'ios' ? Promise.all(files.map(({ path }) => discard(path!))) : undefined);
  return Promise.all(files.slice(0, limit).map(({ webPath, name }) => fetchFile(webPath!, name))).finally(tidyUp);
}
