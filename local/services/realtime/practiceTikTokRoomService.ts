/*
 * Serves the practice room over HTTP and over the '/room' socket namespace. One listener keeps the
 * latest room events for clients that connect later. The handshake result picks the kind of
 * client: null means a page that controls the room, and text means a launcher with that handle.
 * Pages get the room's own state and events and send commands back, while launchers get the same
 * events converted to TikTok messages.
 */
import { fileURLToPath } from 'node:url';
import { createTikTokMessageConverter } from '../../room/tikTokMessages.ts';
import type { PracticeTikTokRoom } from '../../room/practiceTikTokRoom.ts';
import type { RoomCommand, RoomEvent } from '../../room/roomEvents.ts';
import { PICTURE_ROUTES } from '../../room/roomPictures.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { createPageRoutes } from '../http/pageRoutes.ts';
import { isFromOwnOrigin } from '../http/httpServer.ts';
import { openNamespace, HandshakeError, type NamespaceDeps } from './namespace.ts';

/**
 * Launchers get at most this many earlier events, while a controlling page gets the whole stored
 * list.
 */
const MAX_REPLAYED_EVENTS = 20;

/** The simulated TikTok LIVE room. Tests and the room's page control its audience. */
export const createPracticeTikTokRoomService = ({ room, builtFiles }: LocalServicesContext) =>
  ({
    roomRoutes: {
      ...PICTURE_ROUTES,
      ...createPageRoutes('/', fileURLToPath(builtFiles.roomPage)),
      'GET /boot': () => {
        // Null means that the start succeeds. Otherwise the error itself becomes the body of a 503
        // reply.
        const gameStartError = room.simulateGameStart();
        return gameStartError === null ? {} : { status: 503, json: gameStartError };
      },
    },
    openNamespaces: (realtime) => openPracticeTikTokRoomNamespace(realtime, room),
    testControls: { actInRoom: room.runCommand, getRoomState: room.getState },
    close: room.close,
  }) satisfies ServiceFeature;

/**
 * Two kinds of clients connect to this namespace: launchers, which join the room as they would join one on
 * TikTok, and the page that controls the room.
 */
function openPracticeTikTokRoomNamespace(
  deps: NamespaceDeps & { roomUrl: string },
  room: PracticeTikTokRoom,
): void {
  const { roomUrl } = deps;
  const messageConverter = createTikTokMessageConverter(roomUrl);
  /** The latest events, for pages and launchers that connect later. */
  const recentEvents: RoomEvent[] = [];
  // This listener belongs to the namespace and not to a socket, so events are also kept while
  // nobody is connected.
  room.onEvent((event) => {
    recentEvents.push(event);
    if (recentEvents.length > 60) recentEvents.shift();
  });

  openNamespace(
    deps,
    '/room',
    (socket) => {
      if (!isFromOwnOrigin(socket.handshake.headers)) throw new HandshakeError('Not from another site');
      const { role, handle } = socket.handshake.auth;
      // A client with a different role, or with none, counts as a controlling page and skips the
      // simulated connection failures below.
      if (role !== 'launcher') return null;
      const failure = room.simulateConnectAttempt();
      if (failure) throw new HandshakeError(failure, { failure });
      // String() never returns null, so a launcher without a handle can't be taken for a
      // controlling page.
      return String(handle);
    },
    (socket, handle) => {
      if (handle === null) {
        const sendState = () => void socket.emit('state', room.getState());
        sendState();
        socket.emit('recent', recentEvents);
        // Both listeners must be removed on disconnect, or the room would keep calling them for a
        // socket that is gone.
        const unsubscribes = [
          room.onEvent((event) => void socket.emit('event', event)),
          room.onChange(sendState),
        ];
        socket.on('act', (command: RoomCommand) => room.runCommand(command));
        socket.on('disconnect', () => {
          for (const unsubscribe of unsubscribes) unsubscribe();
        });
        return;
      }
      // TikTok, too, repeats the latest messages to everybody who joins.
      const firstIndex = recentEvents.findLastIndex(({ type }) => type === 'end') + 1;
      // Replays only what came after the last 'end'. With 60 events and an 'end' at index 49, the
      // last 10 are sent; without an 'end', the index is 0 and the last 20 are sent.
      for (const event of recentEvents.slice(firstIndex).slice(-MAX_REPLAYED_EVENTS)) {
        const rawEvent = messageConverter.toTikTokMessage(event);
        if (rawEvent) socket.emit('raw', rawEvent);
      }
      const leaveRoom = room.addStreamerConnection({ handle, way: 'launcher' });
      const unsubscribe = room.onEvent((event) => {
        const rawEvent = messageConverter.toTikTokMessage(event);
        // An event that has no TikTok message falls through and closes the connection. For 'end',
        // the launcher first gets 'streamEnd', so that message must go out before the disconnect.
        if (rawEvent) return void socket.emit('raw', rawEvent);
        if (event.type === 'end') socket.emit('raw', { event: 'streamEnd', record: { action: 3 } });
        socket.disconnect(true);
      });
      socket.on('gift-list', (acknowledge: unknown) => {
        // The client may send this without a callback, and calling a missing one would throw.
        if (typeof acknowledge === 'function') acknowledge(messageConverter.getGiftList());
      });
      socket.emit('entered', room.roomId);
      // TikTok sends the number of viewers every few seconds. Send the first one soon.
      const viewersTimer = setTimeout(() => {
        // The count is read when the timer fires, so it includes changes since the launcher
        // joined.
        const viewers = { type: 'viewers', msgId: '0', count: room.getState().viewers } as const;
        socket.emit('raw', messageConverter.toTikTokMessage(viewers));
      }, 300);
      socket.on('disconnect', () => {
        // A launcher may leave within the 300 ms, before the timer has fired.
        clearTimeout(viewersTimer);
        leaveRoom();
        unsubscribe();
      });
    },
  );
}
