import { createServer, type IncomingMessage } from 'node:http';
import { Readable } from 'node:stream';
import { setTimeout } from 'node:timers/promises';
import { Server } from 'socket.io';
import { mapService } from './map-service.ts';
import { type Body, isRefusal, type Reply, Sandbox, Unreachable } from './sandbox.ts';

/** Serves the sandbox over HTTP and the live event channel, and writes what it is asked to the console. */
const port = Number(process.env['SANDBOX_PORT'] ?? 4300);
const sandbox = new Sandbox(`http://localhost:${port}`);
Object.assign(sandbox.rules, JSON.parse(process.env['SANDBOX_RULES'] ?? '{}'));

const server = createServer(async (request, response) => {
  response.setHeader('Access-Control-Allow-Origin', '*');
  response.setHeader('Access-Control-Allow-Headers', '*');
  const path = request.url ?? '/';
  // The query may hold a session.
  const [logged] = path.split('?');
  try {
    if (request.method === 'OPTIONS') {
      response.end();
    } else if (path.startsWith('/map-service.js')) {
      response.setHeader('Content-Type', 'text/javascript');
      response.end(`(${mapService})(); ${new URL(path, sandbox.origin).searchParams.get('callback')}();`);
    } else if (path.startsWith('/files/')) {
      const file = sandbox.files.get(
        decodeURIComponent(new URL(path, sandbox.origin).pathname.slice('/files/'.length)),
      );
      response.writeHead(file ? 200 : 404, { 'Content-Type': file?.type || 'application/octet-stream' });
      response.end(file && Buffer.from(await file.arrayBuffer()));
    } else {
      if (path.startsWith('/slow/')) await setTimeout(10_000);
      const answer = await answerTo(path, request);
      console.log(`${logged} ${isRefusal(answer) ? 'refused' : 'answered'}`);
      response.setHeader('Content-Type', 'application/json');
      response.end(JSON.stringify(answer));
    }
  } catch (failure) {
    if (!(failure instanceof Unreachable)) console.error(logged, failure);
    if (failure instanceof Unreachable && failure.status === 0) response.destroy();
    else response.writeHead(failure instanceof Unreachable ? failure.status : 500).end();
  }
});

async function answerTo(path: string, request: IncomingMessage): Promise<Reply> {
  const type = request.headers['content-type'] ?? '';
  const body = new Response(Readable.toWeb(request) as ReadableStream, { headers: { 'Content-Type': type } });
  if (type.startsWith('multipart/')) return sandbox.upload(path, (await body.formData()).get('file') as File);
  return sandbox.handle(path, JSON.parse((await body.text()) || '{}') as Body);
}

new Server(server, { cors: { origin: '*' } }).on('connection', (phone) => {
  const leave = sandbox.live.connect((event, data) => phone.emit(event, data));
  phone.onAny((event: string, data: unknown) => sandbox.live.receive(event, data));
  phone.on('disconnect', leave);
});

server.listen(port, () => console.log(`The sandbox listens at ${sandbox.origin}`));
