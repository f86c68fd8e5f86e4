import { existsSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import type { FileTransferPlugin } from '@capacitor/file-transfer';
import { fileAt } from './files.ts';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** Files that the phone sends from its disk, or fetches to it. */
export function transfers({ emit, now, platform }: Phone) {
  /** Both want the address of a file as an address is written. */
  const placeOf = (path: string) => {
    if (/[\s"<>[\\\]^`{|}]|%(?![\da-f]{2})/i.test(path))
      throw new NativeFailure("The method's input parameters aren't valid.", 'OS-PLUG-FLTR-0004', {});
    return fileAt(path);
  };
  const ask = async (url: string, request: RequestInit = {}) => {
    const unreachable = () => new NativeFailure('Failed to connect to server.', 'OS-PLUG-FLTR-0008', {});
    if (!now.isOnline) throw unreachable();
    const reply = await fetch(url, request).catch(() => {
      throw unreachable();
    });
    if (reply.ok) return reply;
    const data = { httpStatus: reply.status, body: await reply.text() };
    throw new NativeFailure('HTTP error', 'OS-PLUG-FLTR-0010', data);
  };

  const needStorage = () => {
    if (platform === 'ios' || !now.refused.has('storage')) return;
    now.storageQuestions++;
    throw new NativeFailure('Unable to do file operation, user denied permission request.', 'OS-PLUG-FLTR-0006', {});
  };

  const FileTransfer: Native<FileTransferPlugin> = {
    uploadFile: async ({ url, path, fileKey = 'file', mimeType: type, headers }) => {
      needStorage();
      const file = placeOf(path);
      if (!existsSync(file))
        throw new NativeFailure('Operation failed because file does not exist.', 'OS-PLUG-FLTR-0007', {});
      const body = new FormData();
      body.append(fileKey, new Blob([readFileSync(file)], { type }), basename(file));
      const reply = await ask(url, { method: 'POST', body, headers: headers as Record<string, string> });
      return {
        bytesSent: statSync(file).size,
        responseCode: String(reply.status),
        response: await reply.text(),
        headers: Object.fromEntries(reply.headers),
      };
    },
    downloadFile: async ({ url, path, progress, headers }) => {
      needStorage();
      const reply = await ask(url, { headers: headers as Record<string, string> });
      if (!now.hasRoom) throw new NativeFailure('The operation failed with an error', 'OS-PLUG-FLTR-0011', {});
      const contentLength = Number(reply.headers.get('content-length') ?? -1);
      const whole = Buffer.from(await reply.arrayBuffer());
      const content = now.breaksOff ? whole.subarray(whole.length / 2) : whole;
      const arrived = { type: 'download', url, bytes: content.length };
      if (progress) {
        const lengthComputable = platform === 'ios' || contentLength > 0;
        emit('FileTransfer', 'progress', { ...arrived, contentLength, lengthComputable });
        // The last word takes whatever has arrived for the whole length.
        emit('FileTransfer', 'progress', { ...arrived, contentLength: content.length, lengthComputable: true });
      }
      const file = placeOf(path);
      mkdirSync(dirname(file), { recursive: true });
      writeFileSync(file, content);
      return { path: file };
    },
  };
  return { FileTransfer };
}
