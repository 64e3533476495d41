import { type IncomingMessage, type Server, type ServerResponse, createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { pipeline } from 'node:stream/promises';
import type { BrowserSession } from '../browser/pipe.ts';
import type { Protocol } from '../browser/protocol.ts';
import { desktop, needReady } from '../desktop.ts';
import { declareScheme, toAppAddress } from './addresses.ts';

type Handler = (request: Request) => Response | Promise<Response>;

const handlers = new Map<string, Handler>();

const answer = async (request: Request): Promise<Response> => {
  const handler = handlers.get(request.url.slice(0, request.url.indexOf(':')));
  if (!handler) return new Response('No handler for this scheme.', { status: 404 });
  try {
    return await handler(request);
  } catch (error) {
    console.error(error);
    return new Response(null, { status: 500 });
  }
};

const serve = async (incoming: IncomingMessage, outgoing: ServerResponse): Promise<void> => {
  // The mapped address has no port. Another browser on this machine can't leave it out.
  const url = toAppAddress(`http://${incoming.headers.host ?? ''}${incoming.url ?? '/'}`);
  if (url.startsWith('http:')) {
    outgoing.writeHead(403).end();
    return;
  }
  const headers = Object.entries(incoming.headers).flatMap(([name, value]) =>
    value === undefined ? [] : [[name, String(value)] as [string, string]],
  );
  const hasBody = incoming.method !== 'GET' && incoming.method !== 'HEAD';
  const response = await answer(
    new Request(url, {
      method: incoming.method ?? 'GET',
      headers,
      ...(hasBody && { body: Readable.toWeb(incoming) as unknown as BodyInit, duplex: 'half' }),
    }),
  );
  outgoing.writeHead(response.status, Object.fromEntries(response.headers));
  if (!response.body || incoming.method === 'HEAD') outgoing.end();
  else await pipeline(Readable.fromWeb(response.body as ReadableStream), outgoing);
};

/** As long as the browser loads one. Node's server would refuse an address of 16 KB. */
const LONGEST_ADDRESS = 2 * 1024 * 1024;

/** Serves the app's own schemes to its browser; answers with the port. It never keeps the process alive. */
export const startSchemeServer = async (): Promise<number> => {
  const server: Server = createServer(
    { maxHeaderSize: LONGEST_ADDRESS + 64 * 1024 },
    (incoming, outgoing) => {
      // A page that went away in the middle of a file is no fault.
      serve(incoming, outgoing).catch(() => outgoing.destroy());
    },
  );
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', resolve);
  });
  server.unref();
  return (server.address() as AddressInfo).port;
};

/** A picture or script of an own scheme in a page that isn't: the browser would ask nobody for it. */
export const answerSchemeRequest = async (
  session: BrowserSession,
  { requestId, request }: Protocol.Fetch.requestPausedPayload,
): Promise<void> => {
  const response = await answer(
    new Request(request.url, { method: request.method, headers: request.headers }),
  );
  session.post('Fetch.fulfillRequest', {
    requestId,
    responseCode: response.status,
    responseHeaders: [...response.headers].map(([name, value]) => ({ name, value })),
    body: Buffer.from(await response.arrayBuffer()).toString('base64'),
  });
};

export const protocol = {
  registerSchemesAsPrivileged(schemes: { scheme: string }[]): void {
    if (desktop.phase === 'ready') throw new Error('Schemes are declared before the app is ready, or never.');
    for (const { scheme } of schemes) declareScheme(scheme);
  },
  handle(scheme: string, handler: Handler): void {
    needReady('protocol.handle');
    if (handlers.has(scheme)) throw new Error('Failed to register protocol: ' + scheme);
    handlers.set(scheme, handler);
  },
  unhandle(scheme: string): void {
    handlers.delete(scheme);
  },
  isProtocolHandled: (scheme: string) => handlers.has(scheme),
};
