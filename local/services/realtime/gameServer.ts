import type { Server } from 'socket.io';
import { BindingCounters, type Bindings, type Reached } from '../../../src/main/gifts/bindingCounters.ts';
import { DEFAULT_LIVE_BINDINGS } from '../../../src/shared/actions/builtInActions.ts';
import { fieldsOf, textOf } from '../../../src/shared/fields.ts';
import { GAMES_BY_ID } from '../../../src/shared/games/games.ts';
import type { FollowEvent, GiftEvent, LikeEvent } from '../../../src/shared/records/live.ts';
import { ROOM_GIFTS, roomGift } from '../../room/roomGifts.ts';
import type { Row } from '../accounts/tables.ts';
import type { Ground, Subject } from '../ground.ts';
import { openNamespace } from './namespace.ts';
import { tokenHolder } from './tokenHolder.ts';

/** One burst of likes could otherwise drown the game. */
const MOST_FIRES = 10;

/** The default namespace, to which every running game is connected. */
export const gameServer = ({ accounts }: Ground) =>
  ({
    connect: (realtime) =>
      openNamespace(
        realtime,
        '/',
        (socket) => tokenHolder(accounts, socket),
        (socket, account) => {
          const gameId = textOf(socket.handshake.query.gameId);
          void socket.join(placeOf(account.id, gameId ?? ''));
          socket.emit('stateUpdate', { gameId });
        },
      ),
  }) satisfies Subject;

const placeOf = (accountId: string, gameId: string) => `${accountId} ${gameId}`;

/** TikTok sends one gift under several ids. */
function familyOf(giftId: number): number[] {
  const gift = roomGift(giftId);
  return ROOM_GIFTS.filter(({ name, coins }) => name === gift?.name && coins === gift.coins).map(
    ({ id }) => id,
  );
}

export interface GameFeed {
  gift(gift: GiftEvent): void;
  like(like: LikeEvent): void;
  follow(follow: FollowEvent): void;
}

/**
 * While the relay carries a stream, most games get its gifts from here, and likes and follows are counted here: the
 * launcher leaves both to the server.
 */
export function createGameFeed(io: Server, { store }: Ground, accountId: string): GameFeed {
  const settings = store.map<Row>('table:user_settings');
  const counters = new Map<string, BindingCounters>();

  /** What the streamer has set for a game, from the account's copy. */
  function settingOf(key: string, gameId: string): Record<string, unknown> {
    const row = [...settings.values()].find((one) => one.user_id === accountId && one.key === key);
    return fieldsOf(fieldsOf(row?.value)[gameId]);
  }

  function bindingsOf(gameId: string): Bindings {
    const { customs } = settingOf('game-actions', gameId);
    const own = (Array.isArray(customs) ? customs.map(fieldsOf) : []).filter(({ trigger }) => trigger);
    return {
      ...DEFAULT_LIVE_BINDINGS.get(gameId),
      ...settingOf('gift-bindings', gameId),
      ...Object.fromEntries(own.map(({ id, trigger }) => [String(id), trigger])),
    };
  }

  /** The games that run now and are fed by the server. */
  const games = () =>
    [...io.of('/').adapter.rooms.keys()]
      .filter((place) => place.startsWith(placeOf(accountId, '')))
      .map((place) => ({ place, gameId: place.slice(placeOf(accountId, '').length) }))
      .filter(({ gameId }) => GAMES_BY_ID.get(gameId)?.serverFed === true);

  function fire(count: (counted: BindingCounters, bindings: Bindings) => Reached[]): void {
    for (const { place, gameId } of games()) {
      const counted = counters.get(gameId) ?? new BindingCounters();
      counters.set(gameId, counted);
      for (const [actionId, times] of count(counted, bindingsOf(gameId))) {
        for (let left = Math.min(times, MOST_FIRES); left > 0; left--)
          io.of('/').to(place).emit('actions:test-fire', { actionId });
      }
    }
  }

  return {
    gift(gift) {
      const sent = { ...gift, giftFamily: familyOf(gift.giftId) };
      for (const { place } of games()) io.of('/').to(place).emit('tiktok:gift', sent);
    },
    like: ({ count, sender }) => fire((counted, bindings) => counted.onLike(bindings, count, sender)),
    follow: () => fire((counted, bindings) => counted.onFollow(bindings)),
  };
}
