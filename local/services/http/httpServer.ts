import { createReadStream, statSync } from 'node:fs';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo, Socket } from 'node:net';
import { setTimeout as wait } from 'node:timers/promises';
import type { Certificate } from './certificate.ts';
import { replacesResponse, type FaultInjector } from './faultInjector.ts';
import type { RequestLog } from './requestLog.ts';
import { findRoute, type ApiRequest, type Reply, type Routes } from './route.ts';

export interface RunningServer {
  server: Server;
  port: number;
  close(): Promise<void>;
}

/**
 * The longest request body that the server accepts. The launcher's settings documents and sounds are all
 * smaller.
 */
const MAX_BODY_BYTES = 64 * 1024 * 1024;

const CORS_HEADERS = {
  // Pages opened from disk have the origin "null". Any origin is allowed, because the services never use
  // cookies.
  'access-control-allow-origin': '*',
  'access-control-expose-headers': '*',
};

/**
 * Starts one HTTP server for all services. `services` maps each service's base path, such as "/site", to its
 * routes. The base path "" is the root.
 */
export async function startHttpServer(options: {
  port: number;
  /** Whether to fail if the port is taken. Otherwise any free port is used instead. */
  isPortRequired: boolean;
  certificate: Certificate;
  services: Record<string, Routes>;
  faultInjector: FaultInjector;
  requestLog: RequestLog;
}): Promise<RunningServer> {
  const { services, faultInjector, requestLog } = options;
  const basePaths = Object.keys(services).toSorted((a, b) => b.length - a.length);

  const server = createServer((request, response) => {
    if (request.url?.startsWith('/socket.io/')) return;
    handleRequest(request, response).catch((error: unknown) => {
      // Leave out the query: it may contain a signature or a sign-in code.
      console.error(`${request.method} ${request.url?.split('?', 1)[0]} failed:`, error);
      if (response.headersSent) response.destroy();
      else
        sendReply(response, {
          status: 500,
          json: { message: 'The local service failed', error: String(error) },
        });
    });
  });

  async function handleRequest(request: IncomingMessage, response: ServerResponse): Promise<void> {
    if (!isLocalHost(request)) return sendReply(response, { status: 403, json: { message: 'Unknown host' } });
    const method = request.method ?? 'GET';
    if (method === 'OPTIONS') return sendReply(response, createPreflightReply(request));

    const url = new URL(request.url ?? '/', 'http://localhost');
    const basePath = basePaths.find((prefix) => prefix === '' || url.pathname.startsWith(`${prefix}/`)) ?? '';
    const path = url.pathname.slice(basePath.length);
    const route = findRoute(services[basePath] ?? {}, method === 'HEAD' ? 'GET' : method, path);
    const fault = faultInjector.takeFaultFor(`${method} ${path}`);

    const body = await readBody(request);
    if (!body) return sendReply(response, { status: 413, json: { message: 'Too large' } });
    const apiRequest: ApiRequest = {
      method,
      path,
      params: route?.params ?? {},
      query: url.searchParams,
      headers: request.headers,
      body,
      json: parseJson(body),
      token: /^Bearer (.+)$/i.exec(request.headers.authorization ?? '')?.[1] ?? '',
    };
    // Don't log the bodies of sign-in requests: they contain passwords and refresh tokens.
    requestLog.add(`${method} ${path}`, path.startsWith('/auth/') ? undefined : apiRequest.json);

    if (fault?.delayMs) {
      await wait(fault.delayMs);
      if (request.socket.destroyed) return;
    }
    if (fault?.cut === 'request') return void request.socket.destroy();
    if (fault && replacesResponse(fault)) {
      const { status = 500, headers = {}, body: json } = fault;
      return sendReply(response, { status, headers, json });
    }
    const reply = route
      ? await route.handler(apiRequest)
      : { status: 404, json: { message: `No such address: ${method} ${path}` } };
    if (fault?.cut === 'answer') return void request.socket.destroy();
    sendReply(response, reply);
  }

  const destroySockets = acceptHttps(server, options.certificate);
  const listen = (port: number) =>
    new Promise<void>((resolve, reject) => {
      server.once('error', reject);
      server.listen(port, '127.0.0.1', () => {
        server.off('error', reject);
        resolve();
      });
    });
  await listen(options.port).catch((error: NodeJS.ErrnoException) => {
    if (options.isPortRequired || error.code !== 'EADDRINUSE') throw error;
    return listen(0);
  });
  return {
    server,
    port: (server.address() as AddressInfo).port,
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
        destroySockets();
      }),
  };
}

/** The first byte of a TLS connection: the type of a handshake record. */
const TLS_HANDSHAKE = 22;

/** Accepts HTTPS connections on the same port as HTTP. Returns a function that closes all connections. */
function acceptHttps(server: Server, { certificatePem: cert, key }: Certificate): () => void {
  const secureServer = createSecureServer({ cert, key });
  secureServer.on('request', (...args) => server.emit('request', ...args));
  secureServer.on('upgrade', (...args) => server.emit('upgrade', ...args));
  const sockets = new Set<Socket>();
  const plainHandlers = server.listeners('connection') as ((socket: Socket) => void)[];
  server.removeAllListeners('connection');
  server.on('connection', (socket: Socket) => {
    const destroy = () => socket.destroy();
    socket.on('error', destroy);
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
    socket.once('data', (firstBytes: Buffer) => {
      socket.pause();
      socket.off('error', destroy);
      socket.unshift(firstBytes);
      if (firstBytes[0] === TLS_HANDSHAKE) secureServer.emit('connection', socket);
      else {
        for (const handler of plainHandlers) handler.call(server, socket);
        socket.resume();
      }
    });
  });
  return () => {
    for (const socket of sockets) socket.destroy();
  };
}

/**
 * Whether the Host header names this computer. This blocks web pages whose own domain name points to
 * 127.0.0.1: the browser sends that domain as the host.
 */
export const isLocalHost = (request: IncomingMessage): boolean =>
  /^(127\.0\.0\.1|localhost|\[::1\])(:\d+)?$/i.test(request.headers.host ?? '');

/**
 * Whether the request comes from a program or from a page of this server. Other web pages send a foreign
 * `Origin` header.
 */
export const isFromOwnOrigin = (headers: IncomingMessage['headers']): boolean =>
  headers.origin === undefined || /^https?:\/\/(.*)$/.exec(headers.origin)?.[1] === headers.host;

function createPreflightReply(request: IncomingMessage): Reply {
  return {
    status: 204,
    headers: {
      'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
      // "*" would not include the Authorization header.
      'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
      'access-control-allow-private-network': 'true',
      'access-control-max-age': '600',
    },
  };
}

function sendReply(response: ServerResponse, reply: Reply): void {
  const { status = 200, headers = {} } = reply;
  const commonHeaders = { ...CORS_HEADERS, 'cache-control': 'no-store', ...headers };
  if (reply.file !== undefined) {
    const { size } = statSync(reply.file);
    response.writeHead(status, {
      'content-type': 'application/octet-stream',
      ...commonHeaders,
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
  response.writeHead(status, { 'content-type': type, ...commonHeaders, 'content-length': body.length });
  response.end(body);
}

async function readBody(request: IncomingMessage): Promise<Buffer | undefined> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    // Read the whole body even if it is too large. If the server replied earlier, the client would see a lost
    // connection instead of the reply.
    if (size <= MAX_BODY_BYTES) chunks.push(chunk);
  }
  return size <= MAX_BODY_BYTES ? Buffer.concat(chunks) : undefined;
}

function parseJson(body: Buffer): unknown {
  if (body.length === 0) return undefined;
  try {
    return JSON.parse(body.toString('utf8'));
  } catch {
    return undefined;
  }
}
