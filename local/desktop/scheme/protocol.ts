import { type IncomingMessage, type Server, type ServerResponse, createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { pipeline } from 'node:stream/promises';
import type { DevToolsSession } from '../browser/DevToolsConnection.ts';
import type { Protocol } from '../browser/protocol.ts';
import { processState, throwIfAppIsStarting } from '../processState.ts';
import { addAppScheme, toAppSchemeUrl } from './schemeUrls.ts';

type Handler = (request: Request) => Response | Promise<Response>;
/** A request that the browser has paused, so that the app can respond in place of a server. */
type PausedRequest = Protocol.Fetch.requestPausedPayload;

const schemeHandlers = new Map<string, Handler>();

const callAppSchemeHandler = async (request: Request): Promise<Response> => {
  const handler = schemeHandlers.get(request.url.slice(0, request.url.indexOf(':')));
  if (!handler) return new Response('No handler for this scheme.', { status: 404 });
  try {
    return await handler(request);
  } catch (error) {
    console.error(error);
    return new Response(null, { status: 500 });
  }
};

const handleServerRequest = async (incoming: IncomingMessage, outgoing: ServerResponse): Promise<void> => {
  // Only the app's browser may use this server. Its requests have no port in the `Host` header, because
  // `host-resolver-rules` maps their addresses to this server. Requests of other browsers on this computer
  // have a port, so `toAppSchemeUrl` doesn't convert their URL, and they are refused.
  const url = toAppSchemeUrl(`http://${incoming.headers.host ?? ''}${incoming.url ?? '/'}`);
  if (url.startsWith('http:')) {
    outgoing.writeHead(403).end();
    return;
  }
  const headers = Object.entries(incoming.headers).flatMap(([name, value]) =>
    value === undefined ? [] : [[name, String(value)] as [string, string]],
  );
  const hasBody = incoming.method !== 'GET' && incoming.method !== 'HEAD';
  const response = await callAppSchemeHandler(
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

/** The longest address that the browser loads. By default, Node's server refuses more than 16 KB. */
const MAX_URL_BYTES = 2 * 1024 * 1024;

/**
 * Starts the local server for the app's own schemes and returns its port. The server doesn't keep the process
 * running.
 */
export const startAppSchemeServer = async (): Promise<number> => {
  const server: Server = createServer({ maxHeaderSize: MAX_URL_BYTES + 64 * 1024 }, (incoming, outgoing) => {
    // Don't report a failed response: the page was closed while it loaded the file.
    handleServerRequest(incoming, outgoing).catch(() => outgoing.destroy());
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(0, '127.0.0.1', resolve);
  });
  server.unref();
  return (server.address() as AddressInfo).port;
};

/**
 * Responds when a page loads a file from one of the app's schemes, but the page itself has another scheme.
 * The browser can't send such requests to the local server, because it doesn't know the scheme.
 */
export const respondToAppSchemeRequest = async (
  session: DevToolsSession,
  { requestId, request }: PausedRequest,
): Promise<void> => {
  const response = await callAppSchemeHandler(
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
    if (processState.phase === 'ready')
      throw new Error('Schemes can only be registered before the app is ready.');
    for (const { scheme } of schemes) addAppScheme(scheme);
  },
  handle(scheme: string, handler: Handler): void {
    throwIfAppIsStarting('protocol.handle');
    if (schemeHandlers.has(scheme)) throw new Error('Failed to register protocol: ' + scheme);
    schemeHandlers.set(scheme, handler);
  },
  unhandle(scheme: string): void {
    schemeHandlers.delete(scheme);
  },
  isProtocolHandled: (scheme: string) => schemeHandlers.has(scheme),
};
