import { readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { Request, Route } from 'playwright';
import type { Phone } from './native/native.ts';

const iphoneServer = 'node_modules/@capacitor/ios/Capacitor/Capacitor/WebViewAssetHandler.swift';

/** The types that each phone's own server gives to files, by their endings. Android's also knows those of iPhones, and more. */
function fileTypes(): Record<string, string> {
  const table = readFileSync(iphoneServer, 'utf8').matchAll(/"(\w+)": "([\w.+-]+\/[\w.+-]+)"/g);
  return Object.fromEntries(Array.from(table, ([, ending, type]) => [`.${ending}`, type]));
}

/** Serves the app's own origin as the phone does: the built app, its files on the disk, and GET requests to other servers. */
export function webServer(folder: string, { disk, now, platform }: Pick<Phone, 'disk' | 'now' | 'platform'>) {
  const types: Record<string, string> = {
    ...fileTypes(),
    ...(platform === 'android' && { '.mjs': 'application/javascript' }),
  };
  const serve = (route: Route, file: string, contentType = types[extname(file)] ?? 'application/octet-stream') => {
    try {
      return route.fulfill({ status: 200, contentType, body: readFileSync(file) });
    } catch {
      return route.fulfill({ status: 404 });
    }
  };
  return (route: Route) => {
    const { pathname, searchParams } = new URL(route.request().url());
    const path = decodeURIComponent(pathname);
    if (path.startsWith('/_capacitor_http_interceptor_'))
      return now.isOnline ? forward(route, searchParams.get('u')!) : route.abort('internetdisconnected');
    if (path.startsWith('/_capacitor_file_')) return serve(route, path.slice('/_capacitor_file_'.length));
    // It finds no type for the files of other apps, whose names have no ending.
    if (path.startsWith('/_capacitor_content_/')) return serve(route, join(disk, path.slice(20)), '');
    return serve(route, join(folder, extname(path) ? path : 'index.html'));
  };
}

async function forward(route: Route, address: string): Promise<void> {
  const { method, headers } = await requestOf(route.request());
  try {
    const reply = await fetch(address, { method, headers });
    const kept = [...reply.headers].filter(([name]) => !/^content-(encoding|length)$/.test(name));
    const body = Buffer.from(await reply.arrayBuffer());
    return await route.fulfill({ status: reply.status, headers: Object.fromEntries(kept), body });
  } catch {
    return route.abort('connectionfailed');
  }
}

/** A request without what concerns the page's own server. */
async function requestOf(request: Request) {
  const headers = Object.entries(await request.allHeaders()).filter(
    ([name]) => !/^(:.*|host|origin|referer)$/.test(name),
  );
  return { method: request.method(), headers: Object.fromEntries(headers) };
}
