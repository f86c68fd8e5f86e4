import { HttpClient, HttpEventType } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import type { Directory } from '@capacitor/filesystem';
import { filter, firstValueFrom, tap, timeout } from 'rxjs';
import { transferOnPhone } from '@/platform/files/file-transfer';
import { keepFile, written } from '@/platform/files/files';
import { patience } from '@/platform/network/replies';
import { isPhone } from '@/platform/phone';

/** What a copy is kept under. Each folder has its own names. */
export interface CopyName {
  folder: string;
  name: string;
}

export interface LocalCopy {
  /** Where the phone's file opener finds it; in a browser, an address of the page's own. */
  uri: string;
  /** Its length in bytes. */
  size: number;
}

/** Hears how much of a file is there, from 0 to 1; nothing when its server does not tell its length. */
export type Progress = (share: number) => void;

interface Place {
  path: string;
  directory: Directory;
}

const root = 'downloads';

/** Files of servers, copied into the app's private folder. */
@Service()
export class Downloads {
  private readonly http = inject(HttpClient);
  private clearings = 0;

  /**
   * Fetches a file. Its former copy stays until the new one is complete. Fails with an `HttpErrorResponse` when the server
   * does, whose status is 0 when that is out of reach.
   */
  async download(address: string, copy: CopyName, progress: Progress = () => undefined): Promise<LocalCopy> {
    const clearings = this.clearings;
    const url = written(address);
    const { Filesystem, place } = await locate(pathOf(copy));
    const arriving = { ...place, path: `${root}/${copy.folder}/arriving-${Math.random()}` };
    const parent = place.path.replace(/\/[^/]*$/, '');
    await Filesystem.mkdir({ ...place, path: parent, recursive: true }).catch(() => undefined);
    try {
      const hasArrived = isPhone && (await fetchOnPhone(url, arriving, progress));
      if (!hasArrived) await this.fetchInPage(url, arriving, progress);
      if (clearings !== this.clearings) throw new Error('The downloads were cleared meanwhile');
      await this.remove(copy);
      await Filesystem.rename({ from: arriving.path, to: place.path, directory: place.directory });
    } finally {
      await Filesystem.deleteFile(arriving).catch(() => undefined);
    }
    return describe(copy);
  }

  /** The copy of that name, if there is one. */
  find(copy: CopyName): Promise<LocalCopy | undefined> {
    return describe(copy).catch(() => undefined);
  }

  async remove(copy: CopyName): Promise<void> {
    const { Filesystem, place } = await locate(pathOf(copy));
    await Filesystem.deleteFile(place).catch(() => undefined);
  }

  /** Removes every copy, also those that are still arriving. */
  async clear(): Promise<void> {
    this.clearings++;
    const { Filesystem, place } = await locate(root);
    await Filesystem.rmdir({ ...place, recursive: true }).catch(() => undefined);
  }

  private async fetchInPage(url: string, place: Place, progress: Progress): Promise<void> {
    const events = this.http.get(url, { responseType: 'blob', observe: 'events', reportDownloadProgress: true }).pipe(
      timeout({ each: patience }),
      tap(
        (event) => event.type === HttpEventType.DownloadProgress && event.total && progress(event.loaded / event.total),
      ),
      filter((event) => event.type === HttpEventType.Response),
    );
    const { body } = await firstValueFrom(events);
    await keepFile(new File([body ?? ''], place.path, { type: body?.type }), place);
  }
}

/** Answers nothing where the phone fetches no files. */
async function fetchOnPhone(url: string, place: Place, progress: Progress): Promise<boolean | undefined> {
  const { Filesystem } = await import('@capacitor/filesystem');
  const { uri: path } = await Filesystem.getUri(place);
  return transferOnPhone(url, async (phone) => {
    let length = 0;
    const listening = await phone.addListener('progress', (status) => {
      // An iPhone calls a length computable that nobody has told, and gives -1 for it.
      if (status.url !== url || status.contentLength <= 0) return;
      // The last word of the plugin takes whatever has arrived for the whole length.
      length ||= status.contentLength;
      progress(status.bytes / length);
    });
    try {
      await phone.downloadFile({ url, path, progress: true, connectTimeout: patience, readTimeout: patience });
    } finally {
      await listening.remove();
    }
    // A connection that breaks off can look like the end of the file, and counts as a server out of reach.
    if ((await Filesystem.stat(place)).size < length) throw new Error('The file is not whole');
    return true;
  });
}

async function describe(copy: CopyName): Promise<LocalCopy> {
  const { Filesystem, place } = await locate(pathOf(copy));
  const { uri, size } = await Filesystem.stat(place);
  return { size, uri: isPhone ? uri : URL.createObjectURL((await Filesystem.readFile(place)).data as Blob) };
}

/**
 * A name comes from outside: it can lead to no other folder. Phones take 255 bytes, which a sentence in Myanmar exceeds: what
 * is longer lies in folders that are named by its beginning.
 */
function pathOf({ folder, name }: CopyName): string {
  const plain = name.replace(/^\.|[\\/:%?#]|^$/g, (sign) => `_${sign.charCodeAt(0) || ''}_`);
  return `${root}/${folder}/${plain.replace(/.{40}(?=.{40})/gsu, '$&/')}`;
}

async function locate(path: string) {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  return { Filesystem, place: { path, directory: Directory.LibraryNoCloud } };
}
