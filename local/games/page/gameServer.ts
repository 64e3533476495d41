import { io } from 'socket.io-client';
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';

/** While the realtime server relays a stream, it hands most games their gifts itself. */
export function connectGameServer(
  api: GameApi,
  server: string,
  gameId: string,
  on: { gift: (gift: GiftEvent) => void; testAction: (fired: { actionId: string }) => void },
): void {
  const socket = io(server, {
    query: { gameId },
    // The token of this moment: one that has run out would be refused at each try.
    auth: (answer) => void api.getSessionToken().then((token) => answer({ token })),
  });
  socket.on('tiktok:gift', on.gift);
  socket.on('actions:test-fire', on.testAction);
}
