import type { Server } from 'socket.io';
import { BindingCounters, type Bindings } from '../../../src/main/gifts/bindingCounters.ts';
import { DEFAULT_LIVE_BINDINGS } from '../../../src/shared/actions/builtInActions.ts';
import type { CountedEvent, EventsOfViewer } from '../../../src/shared/actions/triggerTypes.ts';
import { asRecord, asText } from '../../../src/shared/fields.ts';
import { getsGiftsFromServer } from '../../../src/shared/games/games.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { ROOM_GIFTS, findRoomGift } from '../../room/roomGifts.ts';
import type { TableRow } from '../accounts/tables.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { openNamespace } from './namespace.ts';
import { authenticateSocket } from './authenticateSocket.ts';

/** The most actions that one event may fire: a burst of likes could fire hundreds. */
const MAX_ACTIONS_PER_EVENT = 10;

/** The default namespace. Every running game is connected to it. */
export const createGameConnectionService = ({ accounts }: LocalServicesContext) =>
  ({
    openNamespaces: (realtime) =>
      openNamespace(
        realtime,
        '/',
        (socket) => authenticateSocket(accounts, socket),
        (socket, account) => {
          const gameId = asText(socket.handshake.query.gameId);
          void socket.join(getSocketRoomName(account.id, gameId ?? ''));
          socket.emit('stateUpdate', { gameId });
        },
      ),
  }) satisfies ServiceFeature;

const getSocketRoomName = (accountId: string, gameId: string) => `${accountId} ${gameId}`;

/** Returns the ids under which TikTok may send the same gift. */
function getGiftFamily(giftId: number): number[] {
  const gift = findRoomGift(giftId);
  return ROOM_GIFTS.filter(({ name, coins }) => name === gift?.name && coins === gift.coins).map(
    ({ id }) => id,
  );
}

export interface ViewerEventForwarder {
  forwardGift(gift: GiftEvent): void;
  /** Fires the actions whose trigger counts this event, such as a like. */
  countEvents(eventType: CountedEvent, events: EventsOfViewer): void;
}

/**
 * Sends live events to the running games while the relay receives a stream. The launcher does this itself
 * when it is connected to TikTok directly. Events for counted triggers, such as likes, are counted here, and
 * fire the actions that the streamer has bound to them.
 */
export function createRoomToGamesForwarder(
  io: Server,
  { store }: LocalServicesContext,
  accountId: string,
): ViewerEventForwarder {
  const settingRows = store.getMap<TableRow>('table:user_settings');
  const countersByGame = new Map<string, BindingCounters>();

  /** Returns the streamer's setting for a game, as saved in the account. */
  function readGameSetting(key: string, gameId: string): Record<string, unknown> {
    const row = [...settingRows.values()].find(
      (settingRow) => settingRow.user_id === accountId && settingRow.key === key,
    );
    return asRecord(asRecord(row?.value)[gameId]);
  }

  function readBindings(gameId: string): Bindings {
    const { customs: customActions } = readGameSetting('game-actions', gameId);
    const actionsWithTrigger = (Array.isArray(customActions) ? customActions.map(asRecord) : []).filter(
      ({ trigger }) => trigger,
    );
    return {
      ...DEFAULT_LIVE_BINDINGS.get(gameId),
      ...readGameSetting('gift-bindings', gameId),
      ...Object.fromEntries(actionsWithTrigger.map(({ id, trigger }) => [String(id), trigger])),
    };
  }

  /** Returns the running games that expect their events from the server. */
  const findRunningGames = () =>
    [...io.of('/').adapter.rooms.keys()]
      .filter((roomName) => roomName.startsWith(getSocketRoomName(accountId, '')))
      .map((roomName) => ({ roomName, gameId: roomName.slice(getSocketRoomName(accountId, '').length) }))
      .filter(({ gameId }) => getsGiftsFromServer(gameId));

  return {
    forwardGift(gift) {
      const giftWithFamily = { ...gift, giftFamily: getGiftFamily(gift.giftId) };
      for (const { roomName } of findRunningGames())
        io.of('/').to(roomName).emit('tiktok:gift', giftWithFamily);
    },
    countEvents(eventType, events) {
      for (const { roomName, gameId } of findRunningGames()) {
        const gameCounters = countersByGame.get(gameId) ?? new BindingCounters();
        countersByGame.set(gameId, gameCounters);
        for (const [actionId, times] of gameCounters.countEvents(eventType, events, readBindings(gameId))) {
          for (let remaining = Math.min(times, MAX_ACTIONS_PER_EVENT); remaining > 0; remaining--)
            io.of('/').to(roomName).emit('actions:test-fire', { actionId });
        }
      }
    },
  };
}
