import { Service } from '@angular/core';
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
    const { files } = await phone.pickFiles({ limit: limit === 1 ? 1 : 0, types: [type] }).catch((failure) => {
      if ((failure as Error).message !== cancelled) throw failure;
      return { files: [] };
    });
    // An iPhone hands over copies; elsewhere these are the user's own files.
    const tidyUp = () => (platformName === 'ios' ? Promise.all(files.map(({ path }) => discard(path!))) : undefined);
    return Promise.all(files.slice(0, limit).map(({ webPath, name }) => fetchFile(webPath!, name))).finally(tidyUp);
  }
}
