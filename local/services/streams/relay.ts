/*
 * Lets a web client follow a live room over a socket. On `live:connect` the server enters the
 * room, subscribes to its changes and events, and starts a timer that reports the stream each
 * minute; events go to the client in TikTok-like messages, and some also to the game feed. What a
 * connection has opened is undone by one function, `leave`, which `stop` runs on a disconnect, at
 * the end of the stream and before a new connect.
 */
import type { RoomEvent } from '../../room/roomEvents.ts';
import type {
  ChatEvent,
  FollowEvent,
  GiftEvent,
  LikeEvent,
  ViewersEvent,
} from '../../../src/shared/records/live.ts';
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';
import { createGameFeed } from '../realtime/gameServer.ts';
import { openNamespace, type NamespaceDeps } from '../realtime/namespace.ts';
import { tokenHolder } from '../realtime/tokenHolder.ts';

const HANDLE = /^[a-z0-9_.]{2,24}$/;
const MINUTE_MS = 60_000;

/** The server joins the room in the launcher's place, and passes on what happens there. */
export const relay = (ground: Ground) =>
  ({ connect: (realtime) => openRelay(realtime, ground) }) satisfies Subject;

function openRelay(deps: NamespaceDeps & { roomUrl: string }, ground: Ground): void {
  const { accounts, room, streams } = ground;
  const pictures = `${deps.roomUrl}/pictures`;

  openNamespace(
    deps,
    '/web-live',
    (socket) => tokenHolder(accounts, socket),
    (socket, account) => {
      // Undefined while this socket follows no stream.
      let handle: string | undefined;
      let leave = () => {};

      // While the room gives a relay word, that word is the status and the viewers are left out.
      // Otherwise the status is "connected".
      const status = () => {
        const { relay: word, viewers } = room.state();
        if (handle === undefined) return { status: 'disconnected' };
        return word ? { status: word, handle } : { status: 'connected', handle, viewers };
      };

      // Can be called repeatedly: `leave` is replaced after its first run, so "live:disconnect"
      // followed by "disconnect" doesn't end the stream twice.
      function stop(): void {
        leave();
        leave = () => {};
        handle = undefined;
      }

      socket.on('live:status', (_: unknown, answer: unknown) => acknowledge(answer, { status: status() }));

      socket.on('live:connect', (request: unknown, answer: unknown) => {
        const wanted = asText(fieldsOf(request).handle).toLowerCase();
        if (!HANDLE.test(wanted)) return acknowledge(answer, { ok: false, error: 'bad-handle' });
        if (room.state().failure === 'unknown-name') {
          return acknowledge(answer, { ok: false, error: 'user_not_found' });
        }
        // What blocks the launcher's own way to TikTok does not block the server's.
        if (!room.state().live) {
          // The request itself succeeded, hence `ok: true`. An earlier connection of this socket
          // goes on, because `stop` comes only after the checks.
          return acknowledge(answer, { ok: true, status: { status: 'disconnected', handle: wanted } });
        }
        // Without this, a second connect would leave the first timer and subscriptions running. It
        // must precede the assignment, because it clears `handle`.
        stop();
        handle = wanted;
        const exit = room.enter({ handle: wanted, way: 'server' });
        const games = createGameFeed(deps.io, ground, account.id);
        let { relay: word } = room.state();
        const stopWatching = room.onChange(() => {
          // The room also changes for other reasons, so the last word is remembered and the client
          // hears only of a new one.
          if (room.state().relay === word) return;
          word = room.state().relay;
          socket.emit('live:status', status());
        });
        // Reports nothing while a relay word is set, so those minutes don't count as heard. The
        // relay knows neither the launcher's session nor the game, so both are null.
        const note = () => {
          const { viewers } = room.state();
          if (!word)
            streams.hear(account.id, 'relay', { sessionId: null, handle: wanted, gameId: null, viewers });
        };
        // The interval first fires after a minute, so the start is reported here.
        note();
        const minutes = setInterval(note, MINUTE_MS);
        const silence = room.onEvent((event) => {
          // While a relay word is set, only the end of the stream gets through. A "drop" is never
          // passed on.
          if (event.type === 'drop' || (word && event.type !== 'end')) return;
          if (event.type === 'end') {
            // Sent with `wanted` and before `stop`, which clears the name that `status` would use.
            socket.emit('live:status', { status: 'disconnected', handle: wanted, reason: 'stream-ended' });
            return stop();
          }
          const [name, payload] = relayed(event, pictures);
          socket.emit(name, payload);
          if (name === 'tiktok:gift') games.gift(payload);
          else if (name === 'tiktok:like') games.like(payload);
          else if (name === 'tiktok:follow') games.follow(payload);
        });
        // The last report comes before `streams.end`, so that it doesn't follow the end of its own
        // stream. Only the relay's report is ended; the launcher's is separate.
        leave = () => {
          note();
          clearInterval(minutes);
          streams.end(account.id, 'relay');
          exit();
          silence();
          stopWatching();
        };
        acknowledge(answer, { ok: true, status: status() });
      });

      socket.on('live:authorize', (request: unknown, answer: unknown) => {
        // Tells the client whether a token is valid. The socket keeps the account with which it
        // was opened.
        const checked = accounts.check(asText(fieldsOf(request).token));
        acknowledge(answer, checked.ok ? { ok: true } : { ok: false, error: 'auth' });
      });

      socket.on('live:disconnect', stop);
      // A closed socket must stop the timer too, or the stream would be reported further without a
      // client.
      socket.on('disconnect', stop);
    },
  );
}

/**
 * Clients may send an event without a callback, and then nothing is answered.
 */
function acknowledge(answer: unknown, payload: unknown): void {
  if (typeof answer === 'function') answer(payload);
}

/**
 * Pairs each message name with its payload, so that comparing the name also narrows the payload's
 * type for the game feed.
 */
type Relayed =
  | ['tiktok:gift', GiftEvent]
  | ['tiktok:like', LikeEvent]
  | ['tiktok:follow', FollowEvent]
  | ['tiktok:chat', ChatEvent]
  | ['tiktok:viewers', ViewersEvent];

function relayed(event: Exclude<RoomEvent, { type: 'end' | 'drop' }>, pictures: string): Relayed {
  // Comes first because this event has no single viewer to read below.
  if (event.type === 'viewers') return ['tiktok:viewers', { viewers: event.count }];
  const { handle, nickname } = event.viewer;
  const profilePicture = `${pictures}/viewer/${handle}.svg`;
  switch (event.type) {
    case 'gift': {
      // `count` and `coins` stay separate, so `coins` isn't multiplied here. `closing` is passed
      // on as `repeatEnd`.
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
          image: `${pictures}/gift/${gift.picture}.svg`,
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
