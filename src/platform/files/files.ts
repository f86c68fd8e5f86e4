import type { Directory } from '@capacitor/filesystem';
import { isPhone } from '@/platform/phone';

/** Lets the user of a browser choose files; there are none when they cancel. */
export function chooseFiles(
  settings: Partial<Pick<HTMLInputElement, 'accept' | 'capture' | 'multiple'>>,
): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', ...settings });
  return new Promise((resolve) => {
    input.onchange = () => resolve(Array.from(input.files ?? []));
    input.oncancel = () => resolve([]);
    input.click();
  });
}

/** An address with its blanks written out: an iPhone would make a "+" of each. */
export function written(address: string): string {
  return new URL(address, location.href).href;
}

/** Reads a file that the phone offers at an address of the app's own. */
export async function fetchFile(address: string, name: string): Promise<File> {
  const response = await fetch(address);
  const content = await response.blob();
  // An iPhone hands out sound and video files without a status. An empty file would never reach a server.
  if (response.status >= 400 || content.size === 0) throw new Error(`${name} cannot be read`);
  return new File([content], name, { type: content.type });
}

/** Deletes the copy that the camera or the microphone has left with the app, once it has been read. */
export async function discard(uri: string): Promise<void> {
  const { Filesystem } = await import('@capacitor/filesystem');
  await Filesystem.deleteFile({ path: uri }).catch(() => undefined);
}

/** How much of a file goes to the phone's disk at once: the way there takes text only, and holds it in memory. */
const part = 1 << 20;

/**
 * Writes a file to the phone's disk and answers with its address there. It takes its name only when it is whole: on a full
 * disk the file that had the name before stays.
 */
export async function writeFile(file: File, place: { path: string; directory: Directory }): Promise<string> {
  const { Filesystem } = await import('@capacitor/filesystem');
  const arriving = { ...place, path: `${place.path}.part` };
  try {
    await Filesystem.writeFile({ ...arriving, data: '', recursive: true });
    for (let start = 0; start < file.size; start += part) {
      await Filesystem.appendFile({ ...arriving, data: await toBase64(file.slice(start, start + part)) });
    }
    await Filesystem.deleteFile(place).catch(() => undefined);
    await Filesystem.rename({ from: arriving.path, to: place.path, directory: place.directory });
  } catch (failure) {
    await Filesystem.deleteFile(arriving).catch(() => undefined);
    throw failure;
  }
  return (await Filesystem.getUri(place)).uri;
}

/** Keeps a file, which a browser takes as it is. */
export async function keepFile(file: File, place: { path: string; directory: Directory }): Promise<void> {
  const { Filesystem } = await import('@capacitor/filesystem');
  if (isPhone) await writeFile(file, place);
  else await Filesystem.writeFile({ ...place, data: file, recursive: true });
}

/**
 * Deletes the pictures, videos and recordings that the phone's own screens have left with the app, and with `uploads` those whose
 * upload ended with the app. The other folders beside them are the web view's.
 */
export async function clearLeftovers({ uploads }: { uploads: boolean }): Promise<void> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem');
  // An iPhone keeps what it is sending and fetching among its temporary files.
  for (const directory of uploads ? [Directory.Cache, Directory.Temporary] : [Directory.Cache]) {
    const { files } = await Filesystem.readdir({ path: '', directory }).catch(() => ({ files: [] }));
    for (const { name, type } of files) {
      const place = { path: name, directory };
      if (type === 'file') await Filesystem.deleteFile(place).catch(() => undefined);
      else if (uploads && name.startsWith('upload-'))
        await Filesystem.rmdir({ ...place, recursive: true }).catch(() => undefined);
    }
  }
}

function toBase64(content: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve((reader.result as string).split(',')[1]);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });
}
