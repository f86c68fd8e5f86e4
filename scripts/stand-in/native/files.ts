import {
  appendFileSync,
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmdirSync,
  rmSync,
  statSync,
  unlinkSync,
  writeFileSync,
} from 'node:fs';
import { basename, dirname, join } from 'node:path';
import type { FileViewerPlugin } from '@capacitor/file-viewer';
import type { FilesystemPlugin } from '@capacitor/filesystem';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** Where the folders lie that the app knows by name. */
const folders: Record<Phone['platform'], Record<string, string>> = {
  android: {
    CACHE: 'cache',
    DATA: 'files',
    DOCUMENTS: 'storage/Documents',
    EXTERNAL: 'external',
    EXTERNAL_CACHE: 'external-cache',
    EXTERNAL_STORAGE: 'storage',
    LIBRARY: 'files',
    LIBRARY_NO_CLOUD: 'files',
  },
  ios: {
    CACHE: 'Library/Caches',
    DATA: 'Documents',
    DOCUMENTS: 'Documents',
    EXTERNAL: 'Documents',
    EXTERNAL_CACHE: 'Documents',
    EXTERNAL_STORAGE: 'Documents',
    LIBRARY: 'Library',
    LIBRARY_NO_CLOUD: 'Library/NoCloud',
    TEMPORARY: 'tmp',
  },
};

/** The folder for what may go at any time, where the phone's own screens leave their files. */
export function cacheFolder({ disk, platform }: Phone): string {
  return join(disk, folders[platform]['CACHE']);
}

export function addressOf(file: string): string {
  return `file://${file.split('/').map(encodeURIComponent).join('/')}`;
}

export function fileAt(address: string): string {
  return decodeURIComponent(address.replace(/^file:\/\//, ''));
}

/** The phone's disk, and the apps that show its documents. */
export function files(phone: Phone) {
  const placeOf = ({ path, directory }: { path: string; directory?: string }) => {
    if (!directory) return fileAt(path);
    const folder = folders[phone.platform][directory];
    if (!folder) throw new NativeFailure(`Invalid '${path}' path.`, 'OS-PLUG-FILE-0006');
    mkdirSync(join(phone.disk, folder), { recursive: true });
    return join(phone.disk, folder, path);
  };
  const existing = (method: string, place: Parameters<typeof placeOf>[0]) => {
    const file = placeOf(place);
    if (existsSync(file)) return file;
    throw new NativeFailure(`'${method}' failed because file does not exist.`, 'OS-PLUG-FILE-0008');
  };
  const checkRoom = (method: string, data: unknown) => {
    if (phone.now.hasRoom || !data) return;
    throw new NativeFailure(`'${method}' failed with: No space left on device`, 'OS-PLUG-FILE-0013');
  };

  const Filesystem: Native<FilesystemPlugin> = {
    checkPermissions: () => {
      const { refused, storageQuestions } = phone.now;
      if (phone.platform === 'ios' || !refused.has('storage')) return { publicStorage: 'granted' };
      return { publicStorage: storageQuestions > 0 ? 'prompt-with-rationale' : 'prompt' };
    },
    requestPermissions: () => ({ publicStorage: 'granted' }),
    writeFile: ({ data, encoding, recursive, ...place }) => {
      const file = placeOf(place);
      if (!recursive && !existsSync(dirname(file)))
        throw new NativeFailure('Missing parent directory.', 'OS-PLUG-FILE-0011');
      mkdirSync(dirname(file), { recursive: true });
      checkRoom('writeFile', data);
      writeFileSync(file, content(data, encoding));
      return { uri: addressOf(file) };
    },
    appendFile: ({ data, encoding, ...place }) => {
      checkRoom('appendFile', data);
      appendFileSync(placeOf(place), content(data, encoding));
    },
    readFile: ({ encoding, ...place }) => ({
      data: readFileSync(existing('readFile', place), encoding ? 'utf8' : 'base64'),
    }),
    deleteFile: (place) => unlinkSync(existing('deleteFile', place)),
    mkdir: ({ recursive, ...place }) => {
      const folder = placeOf(place);
      if (existsSync(folder)) throw new NativeFailure('Directory already exists.', 'OS-PLUG-FILE-0010');
      mkdirSync(folder, { recursive });
    },
    rmdir: ({ recursive, ...place }) => {
      const folder = existing('rmdir', place);
      if (recursive) rmSync(folder, { recursive });
      else rmdirSync(folder);
    },
    readdir: (place) => {
      const folder = existing('readdir', place);
      return { files: readdirSync(folder).map((name) => describe(join(folder, name))) };
    },
    getUri: (place) => ({ uri: addressOf(placeOf(place)) }),
    stat: (place) => describe(existing('stat', place)),
    rename: ({ from, to, directory, toDirectory = directory }) =>
      renameSync(existing('rename', { path: from, directory }), placeOf({ path: to, directory: toDirectory })),
    copy: ({ from, to, directory, toDirectory = directory }) => {
      const copy = placeOf({ path: to, directory: toDirectory });
      copyFileSync(existing('copy', { path: from, directory }), copy);
      return { uri: addressOf(copy) };
    },
  };

  const FileViewer: Native<FileViewerPlugin> = {
    openDocumentFromLocalPath: ({ path }) => {
      if (!existsSync(fileAt(path)))
        throw new NativeFailure('The file you are trying to open does not exist.', 'OS-PLUG-FLVW-0004');
      phone.opened.push(fileAt(path));
    },
  };
  return { Filesystem, FileViewer };
}

function content(data: string | Blob, encoding?: string): string | Buffer {
  return encoding ? String(data) : Buffer.from(String(data), 'base64');
}

function describe(file: string) {
  const about = statSync(file);
  const { ctimeMs: ctime, mtimeMs: mtime, size } = about;
  const type = about.isDirectory() ? ('directory' as const) : ('file' as const);
  return { name: basename(file), type, size, ctime, mtime, uri: addressOf(file) };
}
