import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { setTimeout } from 'node:timers/promises';
import { Server } from 'socket.io';
import type { Body } from './exchange.ts';
import { mapService } from './map-service.ts';
import type { Servers } from './servers.ts';

/** Serves over HTTP and the live event channel, and writes what is asked to the console. */
export function listen<Who>(servers: Servers<Who>): void {
  const http = createServer((request, response) =>
    serve(servers, request, response).catch((failure) => {
      console.error(failure);
      response.writeHead(500).end();
    }),
  );

  new Server(http, { allowEIO3: true, cors: { origin: true, credentials: true } }).on('connection', (phone) => {
    const leave = servers.live.connect((event, data) => phone.emit(event, data));
    phone.onAny((event: string, data: unknown) => servers.live.receive(event, data));
    phone.on('disconnect', leave);
  });

  http.listen(new URL(servers.origin).port, () => console.log(`The sandbox listens at ${servers.origin}`));
}

async function serve<Who>(servers: Servers<Who>, request: IncomingMessage, response: ServerResponse): Promise<unknown> {
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.setHeader('Access-Control-Allow-Headers', '*');
  const { method = 'GET' } = request;
  const url = new URL(request.url ?? '/', servers.origin);
  if (method === 'OPTIONS') return response.end();
  if (url.pathname === '/map-service.js') {
    response.setHeader('Content-Type', 'text/javascript');
    return response.end(`(${mapService})(); ${url.searchParams.get('callback')}();`);
  }

  if (url.pathname.startsWith('/slow/')) await setTimeout(10_000);
  const { status, type, content } = await servers.respond(method, url.href, await bodyOf(request));
  const isRefusal = typeof content === 'string' && content.startsWith('{"state":false');
  // The query may hold a session.
  if (!servers.files.serves(url)) console.log(url.pathname, status !== 200 || isRefusal ? 'refused' : 'answered');
  if (status === 0) return response.destroy();
  const bytes = Buffer.from(await new Blob([content]).arrayBuffer());
  return response.writeHead(status, { 'Content-Type': type, 'Content-Length': bytes.length }).end(bytes);
}

async function bodyOf(request: IncomingMessage): Promise<Body> {
  const type = request.headers['content-type'] ?? '';
  const body = new Response(Readable.toWeb(request) as ReadableStream, { headers: { 'Content-Type': type } });
  if (type.includes('form')) return Object.fromEntries(await body.formData());
  return JSON.parse((await body.text()) || '{}') as Body;
}
