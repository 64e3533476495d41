import { type UnknownRecord, asRecord, isRecord, parseNumberOrNaN } from '../../shared/fields.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';
import type { RunningGameTracker } from '../games/runningGame.ts';
import type { LiveEventFilter } from './admissionGate.ts';
import { readNonZeroNumber, readText } from './liveRecords.ts';
import type { LiveEventDistributor } from './liveRouting.ts';
import type { StreamEventFromServer } from './serverRelay.ts';

/** The realtime server can fire these actions of this game. */
const GAME_WITH_SERVER_ACTIONS = 'wire-snip';
const ACTIONS_FROM_SERVER = ['slime', 'slap', 'scissors'];
const MAX_FIRES = 8;
const FIRE_INTERVAL_MS = 280;

/** Reads a gift from the realtime server. Fields that aren't listed here stay as they are. */
const readGiftFromServer = (gift: UnknownRecord): GiftEvent => ({
  ...gift,
  giftId: readNonZeroNumber(gift.giftId, 0),
  name: readText(gift.name),
  rawName: readText(gift.rawName),
  count: Math.max(1, readNonZeroNumber(gift.count, 1)),
  sender: readText(gift.sender),
  nickname: readText(gift.nickname),
  profilePicture: readText(gift.profilePicture),
  giftType: readNonZeroNumber(gift.giftType, 0),
  coins: readNonZeroNumber(gift.coins, 0),
  repeatEnd: Boolean(gift.repeatEnd),
  msgId: readText(gift.msgId),
  groupId: readText(gift.groupId),
  image: readText(gift.image),
});

/**
 * Returns a function that passes events from the realtime server to `liveRouting.ts`. For events from the
 * direct connection, `directConnection.ts` does the same.
 */
export function createServerEventHandler({
  eventDistributor,
  eventFilter,
  game,
  clock,
}: {
  eventDistributor: LiveEventDistributor;
  eventFilter: LiveEventFilter;
  game: Pick<RunningGameTracker, 'id' | 'send'>;
  clock: Clock;
}): (event: StreamEventFromServer, payload: unknown) => void {
  /** Fires an action of the game because the server has requested it, up to 8 times in a row. */
  function fireActionForServer(raw: UnknownRecord): void {
    const actionId = ACTIONS_FROM_SERVER.find((knownId) => knownId === raw.actionId);
    if (raw.gameId !== GAME_WITH_SERVER_ACTIONS || !actionId || !eventFilter.admit('server', 'directive'))
      return;
    const fireCount = Math.min(MAX_FIRES, Math.max(1, Math.floor(readNonZeroNumber(raw.count, 1))));
    const fireNext = (remaining: number) => {
      if (remaining === 0 || game.id !== GAME_WITH_SERVER_ACTIONS) return;
      game.send('actions:test-fire', { actionId });
      clock.after(FIRE_INTERVAL_MS, () => fireNext(remaining - 1));
    };
    fireNext(fireCount);
  }

  return (event, payload) => {
    const raw = asRecord(payload);
    const viewerProfile = { nickname: readText(raw.nickname), profilePicture: readText(raw.profilePicture) };
    switch (event) {
      case 'tiktok:gift':
        if (isRecord(payload)) eventDistributor.routeGift(readGiftFromServer(payload), 'server');
        return;
      case 'tiktok:like': {
        const like = {
          count: readNonZeroNumber(raw.count, 1),
          totalLikeCount: readNonZeroNumber(raw.totalLikeCount, 0),
        };
        return eventDistributor.routeLike({ ...like, sender: readText(raw.sender) }, 'server');
      }
      case 'tiktok:follow':
        return eventDistributor.routeFollow({ sender: readText(raw.sender), ...viewerProfile }, 'server');
      case 'tiktok:chat': {
        const comment = readText(raw.comment);
        const chat = {
          uniqueId: readText(raw.uniqueId),
          comment,
          ...viewerProfile,
          msgId: readText(raw.msgId),
        };
        return comment === '' ? undefined : eventDistributor.routeChat(chat, 'server');
      }
      case 'tiktok:viewers':
        return eventDistributor.routeViewers(parseNumberOrNaN(raw.viewers), 'server');
      case 'actions:test-fire':
        return fireActionForServer(raw);
    }
  };
}
