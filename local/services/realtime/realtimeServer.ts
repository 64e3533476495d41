import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { isLocalHost } from '../http/httpServer.ts';

/** Starts the socket.io server. The features then open their namespaces. */
export function startRealtimeServer(
  server: HttpServer,
  { faultInjector, requestLog }: LocalServicesContext,
  roomUrl: string,
  features: readonly ServiceFeature[],
): { close(): Promise<void> } {
  const io = new Server(server, {
    serveClient: false,
    cors: { origin: '*' },
    // Settings documents and scenes can be large.
    maxHttpBufferSize: 8_000_000,
    allowRequest: (request, allow) => allow(null, isLocalHost(request)),
  });
  for (const { openNamespaces } of features) openNamespaces?.({ io, faultInjector, requestLog, roomUrl });
  return { close: () => io.close() };
}
