import { io } from 'socket.io-client';
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';

/**
 * Connects the game to the realtime server. While the server relays the stream, most games get their gifts
 * from there, not from the launcher.
 */
export function connectToRealtimeServer(
  api: GameApi,
  serverUrl: string,
  gameId: string,
  handlers: { onGift: (gift: GiftEvent) => void; onTestAction: (firedAction: { actionId: string }) => void },
): void {
  const socket = io(serverUrl, {
    query: { gameId },
    // Get the token at each attempt to connect: an old one may have expired.
    auth: (sendAuth) => void api.getSessionToken().then((token) => sendAuth({ token })),
  });
  socket.on('tiktok:gift', handlers.onGift);
  socket.on('actions:test-fire', handlers.onTestAction);
}
