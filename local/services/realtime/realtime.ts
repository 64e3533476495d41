/*
 * Attaches a socket.io server to the given HTTP server and passes it, with the shared tools, to
 * each subject that has a connect function, in list order.
 */
import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import type { Ground, Subject } from '../ground.ts';
import { isLocalHost } from '../http/frontDoor.ts';

/** The subjects open their namespaces in it. */
export function openRealtime(
  server: HttpServer,
  { faults, journal }: Ground,
  roomUrl: string,
  subjects: readonly Subject[],
): { close(): Promise<void> } {
  const io = new Server(server, {
    serveClient: false,
    cors: { origin: '*' },
    // Settings documents and scenes travel here too.
    maxHttpBufferSize: 8_000_000,
    // The first argument is an error; the second one accepts or refuses the request.
    allowRequest: (request, decide) => decide(null, isLocalHost(request)),
  });
  for (const { connect } of subjects) connect?.({ io, faults, journal, roomUrl });
  return { close: () => io.close() };
}
