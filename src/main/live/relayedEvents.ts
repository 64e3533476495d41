import { type UnknownRecord, asRecord, isRecord, parseNumberOrNaN } from '../../shared/fields.ts';
import type { GiftEvent } from '../../shared/records/live.ts';
import type { Clock } from '../clock.ts';
import type { RunningGame } from '../games/runningGame.ts';
import type { LiveEventAdmissionGate } from './admissionGate.ts';
import { readNumber, readText } from './liveRecords.ts';
import type { LiveRouting } from './liveRouting.ts';
import type { RelayedStreamEvent } from './serverRelay.ts';

/** The realtime server can fire these actions of this game. */
const SERVER_FIRED_GAME = 'wire-snip';
const SERVER_FIRED_ACTIONS = ['slime', 'slap', 'scissors'];
const MAX_FIRES = 8;
const FIRE_INTERVAL_MS = 280;

/** Reads a gift from the realtime server. Fields that aren't listed here stay as they are. */
const readRelayedGift = (gift: UnknownRecord): GiftEvent => ({
  ...gift,
  giftId: readNumber(gift.giftId, 0),
  name: readText(gift.name),
  rawName: readText(gift.rawName),
  count: Math.max(1, readNumber(gift.count, 1)),
  sender: readText(gift.sender),
  nickname: readText(gift.nickname),
  profilePicture: readText(gift.profilePicture),
  giftType: readNumber(gift.giftType, 0),
  coins: readNumber(gift.coins, 0),
  repeatEnd: Boolean(gift.repeatEnd),
  msgId: readText(gift.msgId),
  groupId: readText(gift.groupId),
  image: readText(gift.image),
});

/**
 * Returns a function that passes events from the realtime server to `liveRouting.ts`. For events from the
 * direct connection, `directConnection.ts` does the same.
 */
export function createRelayedEventHandler({
  routing,
  eventGate,
  game,
  clock,
}: {
  routing: LiveRouting;
  eventGate: LiveEventAdmissionGate;
  game: Pick<RunningGame, 'id' | 'send'>;
  clock: Clock;
}): (event: RelayedStreamEvent, payload: unknown) => void {
  /** Fires an action of the game because the server has requested it, up to 8 times in a row. */
  function fireAction(raw: UnknownRecord): void {
    const actionId = SERVER_FIRED_ACTIONS.find((knownId) => knownId === raw.actionId);
    if (raw.gameId !== SERVER_FIRED_GAME || !actionId || !eventGate.admit('server', 'directive')) return;
    const fireCount = Math.min(MAX_FIRES, Math.max(1, Math.floor(readNumber(raw.count, 1))));
    const fireNext = (remaining: number) => {
      if (remaining === 0 || game.id !== SERVER_FIRED_GAME) return;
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
        if (isRecord(payload)) routing.routeGift(readRelayedGift(payload), 'server');
        return;
      case 'tiktok:like': {
        const like = { count: readNumber(raw.count, 1), totalLikeCount: readNumber(raw.totalLikeCount, 0) };
        return routing.routeLike({ ...like, sender: readText(raw.sender) }, 'server');
      }
      case 'tiktok:follow':
        return routing.routeFollow({ sender: readText(raw.sender), ...viewerProfile }, 'server');
      case 'tiktok:chat': {
        const comment = readText(raw.comment);
        const chat = {
          uniqueId: readText(raw.uniqueId),
          comment,
          ...viewerProfile,
          msgId: readText(raw.msgId),
        };
        return comment === '' ? undefined : routing.routeChat(chat, 'server');
      }
      case 'tiktok:viewers':
        return routing.routeViewers(parseNumberOrNaN(raw.viewers), 'server');
      case 'actions:test-fire':
        return fireAction(raw);
    }
  };
}
