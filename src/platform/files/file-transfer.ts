import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import type { FileTransferError, FileTransferPlugin } from '@capacitor/file-transfer';
import { concatMap, firstValueFrom, from, type Observable, of, throwError, timeout } from 'rxjs';
import { writeFile } from '@/platform/files/files';
import { patience, transferPatience } from '@/platform/network/replies';
import { isPhone, platformName } from '@/platform/phone';

/** How many bytes a very slow network still carries in a millisecond: nobody tells how far an upload is. */
const crawl = 2;

/** Sends files to servers. */
@Service()
export class FileTransfer {
  private readonly http = inject(HttpClient);

  /**
   * Uploads a file as the form field "file", under its own name, and answers with the text of the reply. Fails with an
   * `HttpErrorResponse`, whose status is 0 when the server is out of reach.
   */
  upload(url: string, file: File): Promise<string> {
    const answer = isPhone
      ? from(uploadFromPhone(url, file)).pipe(
          concatMap((response) => (response === undefined ? this.post(url, file) : of(response))),
        )
      : this.post(url, file);
    const outOfReach = () =>
      throwError(() => new HttpErrorResponse({ url, status: 0, statusText: 'No answer in time' }));
    return firstValueFrom(answer.pipe(timeout({ each: transferPatience + file.size / crawl, with: outOfReach })));
  }

  private post(url: string, file: File): Observable<string> {
    const form = new FormData();
    form.append('file', file);
    return this.http.post(url, form, { responseType: 'text' });
  }
}

/**
 * The phone sends files from its disk: as the body of a request, a large one would be in memory several times over. Answers
 * nothing when the disk has no room, or the phone sends none.
 */
async function uploadFromPhone(url: string, file: File): Promise<string | undefined> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  const folder = { path: `upload-${Math.random()}`, directory: Directory.Cache };
  return transferOnPhone(url, async (phone) => {
    try {
      const path = await writeFile(file, { ...folder, path: `${folder.path}/${file.name}` }).catch(() => undefined);
      if (!path) return undefined;
      const { response = '' } = await phone.uploadFile({
        url,
        path,
        mimeType: file.type || undefined,
        // All of a photo may be in the phone's buffers, and on its way for minutes, when the wait for the answer begins. An
        // iPhone takes the first limit, where there is one, for both.
        ...(platformName === 'android' && { connectTimeout: patience }),
        readTimeout: transferPatience,
      });
      return response;
    } finally {
      await Filesystem.rmdir({ ...folder, recursive: true }).catch(() => undefined);
    }
  });
}

/**
 * Has the phone transfer a file, and answers nothing where it does not. Up to Android 10 it wants to use the phone's storage
 * for that, though the app's own files need no permission: who has refused it is not asked again.
 */
export async function transferOnPhone<T>(
  url: string,
  transfer: (phone: FileTransferPlugin) => Promise<T>,
): Promise<T | undefined> {
  const [{ FileTransfer: phone }, { Filesystem }] = await Promise.all([
    import('@capacitor/file-transfer'),
    import('@capacitor/filesystem'),
  ]);
  const { publicStorage } = await Filesystem.checkPermissions();
  if (publicStorage !== 'granted' && publicStorage !== 'prompt') return undefined;
  try {
    return await transfer(phone);
  } catch (failure) {
    if ((failure as Partial<FileTransferError>).code === 'OS-PLUG-FLTR-0006') return undefined;
    throw httpFailure(url, failure);
  }
}

/** A failed transfer of the phone, told as a failed request. */
function httpFailure(url: string, failure: unknown): HttpErrorResponse {
  const { httpStatus: status = 0, body: error } = (failure as { data?: Partial<FileTransferError> }).data ?? {};
  return new HttpErrorResponse({ url, status, error });
}
