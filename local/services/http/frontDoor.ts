import { createReadStream, statSync } from 'node:fs';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo, Socket } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import type { Certificate } from './certificate.ts';
import { isRefusal, type Faults } from './faults.ts';
import type { Journal } from './journal.ts';
import { findRoute, type Call, type Reply, type Routes } from './route.ts';

export interface FrontDoor {
  server: Server;
  port: number;
  close(): Promise<void>;
}

/** Larger than any settings document or sound that the launcher uploads. */
const BODY_LIMIT = 64 * 1024 * 1024;

const CORS = {
  // Pages opened from disk have the origin "null". No cookie is ever read, so any origin may ask.
  'access-control-allow-origin': '*',
  'access-control-expose-headers': '*',
};

/** `services` maps the base path of each service ("" for the root) to its routes. */
export async function openFrontDoor(options: {
  port: number;
  /** Otherwise a free port will do when this one is taken. */
  isPortFirm: boolean;
  certificate: Certificate;
  services: Record<string, Routes>;
  faults: Faults;
  journal: Journal;
}): Promise<FrontDoor> {
  const { services, faults, journal } = options;
  const bases = Object.keys(services).toSorted((a, b) => b.length - a.length);

  const server = createServer((request, response) => {
    if (request.url?.startsWith('/socket.io/')) return;
    answer(request, response).catch((error: unknown) => {
      // Without the query, which may hold a signature or a sign-in code.
      console.error(`${request.method} ${request.url?.split('?', 1)[0]} failed:`, error);
      if (response.headersSent) response.destroy();
      else
        send(response, { status: 500, json: { message: 'The local service failed', error: String(error) } });
    });
  });

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (!isLocalHost(request)) return send(response, { status: 403, json: { message: 'Unknown host' } });
    const method = request.method ?? 'GET';
    if (method === 'OPTIONS') return send(response, preflight(request));

    const url = new URL(request.url ?? '/', 'http://localhost');
    const base = bases.find((prefix) => prefix === '' || url.pathname.startsWith(`${prefix}/`)) ?? '';
    const path = url.pathname.slice(base.length);
    const found = findRoute(services[base] ?? {}, method === 'HEAD' ? 'GET' : method, path);
    const fault = faults.take(`${method} ${path}`);

    const body = await readBody(request);
    if (!body) return send(response, { status: 413, json: { message: 'Too large' } });
    const call: Call = {
      method,
      path,
      params: found?.params ?? {},
      query: url.searchParams,
      headers: request.headers,
      body,
      json: parseJson(body),
      token: /^Bearer (.+)$/i.exec(request.headers.authorization ?? '')?.[1] ?? '',
    };
    // Passwords and refresh tokens are nobody's to read later.
    journal.write(`${method} ${path}`, path.startsWith('/auth/') ? undefined : call.json);

    if (fault?.delayMs) await wait(fault.delayMs);
    if (fault?.cut === 'request') return void request.socket.destroy();
    if (fault && isRefusal(fault)) {
      const { status = 500, headers = {}, body: json } = fault;
      return send(response, { status, headers, json });
    }
    const reply = found
      ? await found.answer(call)
      : { status: 404, json: { message: `No such address: ${method} ${path}` } };
    if (fault?.cut === 'answer') return void request.socket.destroy();
    send(response, reply);
  }

  const cutSecure = alsoSpeakHttps(server, options.certificate);
  const listen = (port: number) =>
    new Promise<void>((resolve, reject) => {
      server.once('error', reject);
      server.listen(port, '127.0.0.1', () => {
        server.off('error', reject);
        resolve();
      });
    });
  await listen(options.port).catch((error: NodeJS.ErrnoException) => {
    if (options.isPortFirm || error.code !== 'EADDRINUSE') throw error;
    return listen(0);
  });
  return {
    server,
    port: (server.address() as AddressInfo).port,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
        cutSecure();
      }),
  };
}

/** The first byte of a connection that begins with a TLS greeting. */
const TLS_GREETING = 22;

/** The same address with `https:` works as well. Answers with the way to cut those connections. */
function alsoSpeakHttps(server: Server, { cert, key }: Certificate): () => void {
  const secure = createSecureServer({ cert, key });
  secure.on('request', (...call) => server.emit('request', ...call));
  secure.on('upgrade', (...call) => server.emit('upgrade', ...call));
  const sockets = new Set<Socket>();
  const plain = server.listeners('connection') as ((socket: Socket) => void)[];
  server.removeAllListeners('connection');
  server.on('connection', (socket: Socket) => {
    const drop = () => socket.destroy();
    socket.on('error', drop);
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
    socket.once('data', (first: Buffer) => {
      socket.pause();
      socket.off('error', drop);
      socket.unshift(first);
      if (first[0] === TLS_GREETING) secure.emit('connection', socket);
      else {
        for (const serve of plain) serve.call(server, socket);
        socket.resume();
      }
    });
  });
  return () => {
    for (const socket of sockets) socket.destroy();
  };
}

/** A web page elsewhere can point its own host name at this machine; it can't choose the Host header. */
export const isLocalHost = (request: IncomingMessage): boolean =>
  /^(127\.0\.0\.1|localhost|\[::1\])(:\d+)?$/i.test(request.headers.host ?? '');

/** True for programs and for pages that came from this server; false for any other page in a browser. */
export const isOwnPage = (headers: IncomingMessage['headers']): boolean =>
  headers.origin === undefined || /^https?:\/\/(.*)$/.exec(headers.origin)?.[1] === headers.host;

function preflight(request: IncomingMessage): Reply {
  return {
    status: 204,
    headers: {
      'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
      // A "*" would leave out Authorization.
      'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
      'access-control-allow-private-network': 'true',
      'access-control-max-age': '600',
    },
  };
}

function send(response: ServerResponse, reply: Reply): void {
  const { status = 200, headers = {} } = reply;
  const common = { ...CORS, 'cache-control': 'no-store', ...headers };
  if (reply.file !== undefined) {
    const { size } = statSync(reply.file);
    response.writeHead(status, {
      'content-type': 'application/octet-stream',
      ...common,
      'content-length': size,
    });
    createReadStream(reply.file)
      .on('error', () => response.destroy())
      .pipe(response);
    return;
  }
  const [type, body] =
    reply.html !== undefined
      ? ['text/html; charset=utf-8', Buffer.from(reply.html)]
      : reply.bytes !== undefined
        ? ['application/octet-stream', Buffer.from(reply.bytes)]
        : reply.json !== undefined
          ? ['application/json; charset=utf-8', Buffer.from(JSON.stringify(reply.json))]
          : ['text/plain; charset=utf-8', Buffer.alloc(0)];
  response.writeHead(status, { 'content-type': type, ...common, 'content-length': body.length });
  response.end(body);
}

async function readBody(request: IncomingMessage): Promise<Buffer | undefined> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    // Read on without keeping it: an answer sent before the body has arrived looks like a lost connection.
    if (size <= BODY_LIMIT) chunks.push(chunk);
  }
  return size <= BODY_LIMIT ? Buffer.concat(chunks) : undefined;
}

function parseJson(body: Buffer): unknown {
  if (body.length === 0) return undefined;
  try {
    return JSON.parse(body.toString('utf8'));
  } catch {
    return undefined;
  }
}
