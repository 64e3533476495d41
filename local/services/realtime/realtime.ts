import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';
import type { Room } from '../../room/room.ts';
import type { Accounts } from '../accounts/accounts.ts';
import { isLocalHost } from '../http/frontDoor.ts';
import type { Faults } from '../http/faults.ts';
import type { Journal } from '../http/journal.ts';
import type { Routes } from '../http/route.ts';
import type { Store } from '../store.ts';
import { openGameServer } from './gameServer.ts';
import { openOverlay } from './overlay.ts';
import { openRoomNamespace } from './roomNamespace.ts';
import { openWebLive } from './webLive.ts';

/** The realtime server's plain addresses. */
export const REALTIME_ROUTES: Routes = {
  'GET /health': () => ({ json: { ok: true } }),
};

/** One file a namespace; each is opened here. */
export function openRealtime(options: {
  server: HttpServer;
  roomUrl: string;
  room: Room;
  accounts: Accounts;
  store: Store;
  faults: Faults;
  journal: Journal;
}): { close(): Promise<void> } {
  const { server, roomUrl, ...rest } = options;
  const io = new Server(server, {
    serveClient: false,
    cors: { origin: '*' },
    // Settings documents and scenes travel here too.
    maxHttpBufferSize: 8_000_000,
    allowRequest: (request, decide) => decide(null, isLocalHost(request)),
  });
  const deps = { io, ...rest };
  openGameServer(deps);
  openWebLive({ ...deps, pictures: `${roomUrl}/pictures` });
  openOverlay(deps);
  openRoomNamespace({ ...deps, roomUrl });
  return { close: () => io.close() };
}
