import { globSync, readFileSync } from 'node:fs';
import type { CapacitorHttp as HttpPlugin } from '@capacitor/core';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** A part of a form, as Capacitor's bridge hands it over. */
interface FormPart {
  key: string;
  value: string;
  type: 'string' | 'base64File';
  contentType: string;
  fileName: string;
}

/** Requests that the phone sends for the page. It reads the replies in its own way. */
export function http({ platform, now }: Phone) {
  const CapacitorHttp: Native<typeof HttpPlugin> = {
    request: async (options, answer) => {
      const { url, method, data, dataType, readTimeout = 600_000 } = options;
      if (!now.isOnline) throw new NativeFailure('Unable to resolve host', 'UnknownHostException');
      if (now.deadConnections > 0) {
        now.deadConnections--;
        throw lost();
      }
      if (platform === 'android' && now.lacksIssuer)
        throw new NativeFailure('Trust anchor for certification path not found.', 'SSLHandshakeException');
      const headers = new Headers(options.headers);
      // The form's own boundary takes its place.
      if (dataType === 'formData') headers.delete('content-type');
      const body = dataType === 'formData' ? formOf(data) : typeof data === 'string' ? data : JSON.stringify(data);
      const reply = await fetch(url, { method, headers, body, signal: AbortSignal.timeout(readTimeout) }).catch(
        ({ message }) => {
          throw new NativeFailure(message, 'ConnectException');
        },
      );
      if (now.losesReplyTo && url.includes(now.losesReplyTo)) {
        now.losesReplyTo = undefined;
        if (repeats[platform]()) return CapacitorHttp.request!(options, answer);
        throw lost();
      }
      const read = { android: readOnAndroid, ios: readOnIphone }[platform];
      return {
        data: read(await reply.text(), reply.headers.get('content-type') ?? ''),
        status: reply.status,
        url: reply.url,
        headers: Object.fromEntries([...reply.headers].map(([name, value]) => [headerName[platform](name), value])),
      };
    },
  };
  return { CapacitorHttp };
}

const lost = () => new NativeFailure('unexpected end of stream', 'IOException');

/** Whether the phone itself sends a request again whose reply got lost. Android does, unless it was told the body's length. */
const repeats = {
  android: () =>
    !globSync('phone/*.java').some((file) => readFileSync(file, 'utf8').includes('setFixedLengthStreamingMode(')),
  ios: () => false,
};

const headerName = {
  android: (name: string) => name.replace(/(^|-)\w/g, (letter) => letter.toUpperCase()),
  ios: (name: string) => name,
};

function formOf(parts: FormPart[]): FormData {
  const form = new FormData();
  for (const { key, value, type, contentType, fileName } of parts) {
    if (type === 'string') form.append(key, value);
    else form.append(key, new Blob([Buffer.from(value, 'base64')], { type: contentType }), fileName);
  }
  return form;
}

/** It puts the lines together anew, and parses by hand: a text keeps its escapes, and an empty body is an empty text. */
function readOnAndroid(body: string, type: string): unknown {
  const text = body.replace(/\r\n?/g, '\n').replace(/\n$/, '');
  if (!type.includes('application/json')) return text;
  const trimmed = text.trim();
  if (/^".*"$/.test(trimmed)) return trimmed.slice(1, -1);
  try {
    return trimmed && parse(trimmed, rawJSON);
  } catch {
    return text;
  }
}

/**
 * What cannot be parsed is answered by the words of the failure, also an empty body. The app's own plugin keeps long keys, and
 * nothing the order of the fields.
 */
function readOnIphone(body: string, type: string): unknown {
  if (!type.toLowerCase().includes('application/json')) return body;
  try {
    return shuffled(parse(body, String));
  } catch {
    return 'The data couldn’t be read because it isn’t in the correct format.';
  }
}

function shuffled(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shuffled);
  if (!value || typeof value !== 'object') return value;
  const fields = Object.entries(value).map(([name, field]) => ({ name, field, place: Math.random() }));
  fields.sort((one, other) => one.place - other.place);
  return Object.fromEntries(fields.map(({ name, field }) => [name, shuffled(field)]));
}

const { rawJSON } = JSON as unknown as { rawJSON(json: string): unknown };

/** Both platforms know whole numbers that are too long for a page. */
function parse(json: string, handOn: (digits: string) => unknown): unknown {
  return JSON.parse(json, (_, value, written: { source: string } = { source: '' }) =>
    Number.isInteger(value) && !Number.isSafeInteger(value) ? handOn(written.source) : value,
  );
}
