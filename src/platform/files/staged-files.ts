import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { fetchFile, keepFile } from '@/platform/files/files';
import { isPhone, platformName } from '@/platform/phone';
import { Queue } from '@/platform/queue';

const folder = 'zelkPhotos';

/** Where older versions had their folders: on Android beside the one for the app's files. */
const olderPlace = platformName === 'android' ? '../' : '';

/** The app's own folder for photos and files that wait to be uploaded, each under its name. */
@Service()
export class StagedFiles {
  private readonly queue = new Queue();
  /** Settles once the files of older versions lie here, too. */
  private readonly takenOver = this.queue.add(takeOver);

  /** Keeps a file, in the place of one that has the same name. */
  save(file: File): Promise<void> {
    return this.queue.add(async () => keepFile(file, (await locate(file.name)).place));
  }

  /** The file of that name, if there is one. An empty one is what an earlier version left on a full disk. */
  async read(name: string): Promise<File | undefined> {
    const file = await this.find(name).catch(() => undefined);
    return file?.size ? file : undefined;
  }

  async remove(name: string): Promise<void> {
    const { Filesystem, place } = await locate(name);
    await Filesystem.deleteFile(place).catch(() => undefined);
  }

  /** Removes every file but those of the given names. */
  keepOnly(names: readonly string[]): Promise<void> {
    return this.queue.add(async () => {
      const { Directory, Filesystem } = await import('@capacitor/filesystem');
      const { files } = await Filesystem.readdir({ path: folder, directory: Directory.External }).catch(() => ({
        files: [],
      }));
      for (const { name } of files) if (!names.includes(name)) await this.remove(name);
    });
  }

  /** Removes the folders in which earlier versions of the app kept photos. No question to the user is worth that. */
  async removeOldPhotos(): Promise<void> {
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const { publicStorage } = await Filesystem.checkPermissions();
    const shared = platformName === 'ios' ? Directory.LibraryNoCloud : Directory.ExternalStorage;
    const folders = [
      { path: `${olderPlace}zelkPhoto`, directory: Directory.External },
      ...(publicStorage === 'granted' ? [{ path: 'VantorProfileImage', directory: shared }] : []),
    ];
    for (const folder of folders) await Filesystem.rmdir({ ...folder, recursive: true }).catch(() => undefined);
  }

  /** Removes the folder in which earlier versions of the app kept records of the user. */
  async removeOldRecords(): Promise<void> {
    const { Directory, Filesystem } = await import('@capacitor/filesystem');
    const records = { path: `${olderPlace}zelkjson`, directory: Directory.External };
    await Filesystem.rmdir({ ...records, recursive: true }).catch(() => undefined);
  }

  private async find(name: string): Promise<File> {
    await this.takenOver;
    const { Filesystem, place } = await locate(name);
    if (!isPhone) return (await Filesystem.readFile(place)).data as File;
    const { uri } = await Filesystem.stat(place);
    return fetchFile(Capacitor.convertFileSrc(uri), name);
  }
}

/** Older versions had this folder, too. */
async function takeOver(): Promise<void> {
  if (!olderPlace) return;
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  const move = { from: `${olderPlace}${folder}`, to: folder, directory: Directory.External };
  await Filesystem.rename(move).catch(() => undefined);
}

/** Where a file lies: whatever path its name brings along is left out. */
async function locate(name: string) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  return { Filesystem, place: { path: `${folder}/${name.split(/[\\/]/).at(-1)}`, directory: Directory.External } };
}
