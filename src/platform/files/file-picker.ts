import { Service } from '@angular/core';
import { chooseFiles, fetchFile } from '@/platform/files/files';
import { isPhone } from '@/platform/phone';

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
    const { files } = await phone.pickFiles({ limit: limit === 1 ? 1 : 0, types: [type] }).catch(() => ({ files: [] }));
    return Promise.all(files.slice(0, limit).map(({ webPath, name }) => fetchFile(webPath!, name)));
  }
}
