/*
 * Serves the `/web-live` namespace, through which a client follows a live room by way of this
 * server. Each authenticated socket has at most one connection, and its listeners share the handle
 * and the clean-up function of that connection. After `live:connect`, room events pass through
 * `toLiveEvent` to the socket, some also go on to the account's games, and `streams` gets a report
 * every minute. `disconnect` undoes all this when the client asks, the socket closes, the stream
 * ends or a new connection replaces the old one.
 */
import type { RoomEvent } from '../../room/roomEvents.ts';
import type {
  ChatEvent,
  FollowEvent,
  GiftEvent,
  LikeEvent,
  ViewersEvent,
} from '../../../src/shared/records/live.ts';
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import { createRoomToGamesForwarder } from '../realtime/gameConnectionService.ts';
import { openNamespace, type NamespaceDeps } from '../realtime/namespace.ts';
import { authenticateSocket } from '../realtime/authenticateSocket.ts';

const HANDLE = /^[a-z0-9_.]{2,24}$/;
const MINUTE_MS = 60_000;

/**
 * The relay: the server connects to the TikTok LIVE room in place of the launcher, and forwards the events.
 */
export const createTikTokRelayService = (context: LocalServicesContext) =>
  ({ openNamespaces: (realtime) => openRelayNamespace(realtime, context) }) satisfies ServiceFeature;

function openRelayNamespace(deps: NamespaceDeps & { roomUrl: string }, context: LocalServicesContext): void {
  const { accounts, room, streams } = context;
  const picturesUrl = `${deps.roomUrl}/pictures`;

  openNamespace(
    deps,
    '/web-live',
    (socket) => authenticateSocket(accounts, socket),
    (socket, account) => {
      // Undefined as long as this socket follows no room; `getStatus` then answers `disconnected`
      // whatever the room's state is.
      let handle: string | undefined;
      let leaveRoom = () => {};

      const getStatus = () => {
        const { relay: relayStatus, viewers } = room.getState();
        if (handle === undefined) return { status: 'disconnected' };
        return relayStatus ? { status: relayStatus, handle } : { status: 'connected', handle, viewers };
      };

      function disconnect(): void {
        leaveRoom();
        // Back to a function that does nothing, because `live:disconnect` is usually followed by
        // the socket's own `disconnect`. Otherwise the clean-up would run twice.
        leaveRoom = () => {};
        handle = undefined;
      }

      socket.on('live:status', (_: unknown, callback: unknown) =>
        acknowledge(callback, { status: getStatus() }),
      );

      socket.on('live:connect', (request: unknown, callback: unknown) => {
        const requestedHandle = toText(asRecord(request).handle).toLowerCase();
        // The handle is already in lower case here, so `Mia` passes as `mia`, while a single
        // letter or a name with a space is refused.
        if (!HANDLE.test(requestedHandle)) return acknowledge(callback, { ok: false, error: 'bad-handle' });
        if (room.getState().failure === 'unknown-name') {
          return acknowledge(callback, { ok: false, error: 'user_not_found' });
        }
        // `failure` affects only the launcher's direct connection to TikTok, not the relay.
        if (!room.getState().live) {
          return acknowledge(callback, {
            ok: true,
            status: { status: 'disconnected', handle: requestedHandle },
          });
        }
        // The checks above return before this point, so a refused request leaves an earlier
        // connection running. A successful one must end it first, or its timer and listeners would
        // stay.
        disconnect();
        handle = requestedHandle;
        const exitRoom = room.addStreamerConnection({ handle: requestedHandle, way: 'server' });
        const gameEventForwarder = createRoomToGamesForwarder(deps.io, context, account.id);
        // Read after joining: the status of this moment goes out with the acknowledgement, and the
        // listener below sends only later changes. Reports and events also depend on this
        // variable.
        let { relay: lastStatus } = room.getState();
        const unsubscribeFromState = room.onChange(() => {
          // The room's state also changes for other reasons, which must not send a status each
          // time.
          if (room.getState().relay === lastStatus) return;
          lastStatus = room.getState().relay;
          socket.emit('live:status', getStatus());
        });
        // Reports nothing while the relay has a status of its own, since `getStatus` calls the
        // stream connected only without one.
        const reportStream = () => {
          const { viewers } = room.getState();
          if (!lastStatus)
            streams.reportStream(account.id, 'relay', {
              sessionId: null,
              handle: requestedHandle,
              gameId: null,
              viewers,
            });
        };
        reportStream();
        // The first tick comes after a full minute, hence the direct call above. Streams count as
        // live for 150 seconds after a report, so one missed tick (120 seconds) leaves no gap.
        const reportTimer = setInterval(reportStream, MINUTE_MS);
        const unsubscribeFromEvents = room.onEvent((event) => {
          // While the relay has a status, events are held back from client and games. Only `end`
          // still passes, because it must close the connection.
          if (event.type === 'drop' || (lastStatus && event.type !== 'end')) return;
          if (event.type === 'end') {
            socket.emit('live:status', {
              status: 'disconnected',
              handle: requestedHandle,
              reason: 'stream-ended',
            });
            return disconnect();
          }
          // The name decides the type of the payload, so the comparisons below also narrow
          // `payload`. Chat and viewer counts go to the socket alone.
          const [name, payload] = toLiveEvent(event, picturesUrl);
          socket.emit(name, payload);
          if (name === 'tiktok:gift') gameEventForwarder.forwardGift(payload);
          else if (name === 'tiktok:like' || name === 'tiktok:follow')
            gameEventForwarder.countEvents(name, payload);
        });
        leaveRoom = () => {
          // The last report must come before `endStream`: a report after it would list the stream
          // as live again.
          reportStream();
          clearInterval(reportTimer);
          streams.endStream(account.id, 'relay');
          exitRoom();
          unsubscribeFromEvents();
          unsubscribeFromState();
        };
        acknowledge(callback, { ok: true, status: getStatus() });
      });

      socket.on('live:authorize', (request: unknown, callback: unknown) => {
        // Only answers whether the token is valid; the socket keeps the account with which it was
        // opened.
        const result = accounts.authenticate(toText(asRecord(request).token));
        acknowledge(callback, result.ok ? { ok: true } : { ok: false, error: 'auth' });
      });

      socket.on('live:disconnect', disconnect);
      socket.on('disconnect', disconnect);
    },
  );
}

function acknowledge(callback: unknown, payload: unknown): void {
  // Socket.IO passes a callback only if the client asked for an acknowledgement.
  if (typeof callback === 'function') callback(payload);
}

type LiveEvent =
  | ['tiktok:gift', GiftEvent]
  | ['tiktok:like', LikeEvent]
  | ['tiktok:follow', FollowEvent]
  | ['tiktok:chat', ChatEvent]
  | ['tiktok:viewers', ViewersEvent];

function toLiveEvent(event: Exclude<RoomEvent, { type: 'end' | 'drop' }>, picturesUrl: string): LiveEvent {
  // Handled first, because this event carries no `viewer` to read a handle from.
  if (event.type === 'viewers') return ['tiktok:viewers', { viewers: event.count }];
  const { handle, nickname } = event.viewer;
  const profilePicture = `${picturesUrl}/viewer/${handle}.svg`;
  switch (event.type) {
    // A streak gift called `Rose` becomes name `rose`, rawName `Rose` and giftType 1; a gift
    // without streaks gets 0.
    case 'gift': {
      const { gift, count, closing, msgId, groupId } = event;
      return [
        'tiktok:gift',
        {
          giftId: gift.id,
          name: gift.name.toLowerCase(),
          rawName: gift.name,
          count,
          sender: handle,
          nickname,
          profilePicture,
          giftType: gift.streak ? 1 : 0,
          coins: gift.coins,
          repeatEnd: closing,
          msgId,
          groupId,
          image: `${picturesUrl}/gift/${gift.picture}.svg`,
        },
      ];
    }
    case 'like':
      return ['tiktok:like', { count: event.count, totalLikeCount: event.total, sender: handle }];
    case 'follow':
      return ['tiktok:follow', { sender: handle, nickname, profilePicture }];
    case 'chat':
      return [
        'tiktok:chat',
        { uniqueId: handle, nickname, comment: event.text, profilePicture, msgId: event.msgId },
      ];
  }
}
