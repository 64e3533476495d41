import type { GiftEvent } from '../../shared/records/live.ts';
import type { LiveSource } from './admissionGate.ts';
import type { GiftSeed } from './serverRelay.ts';

const KEPT_MS = 90_000;
const MOST = 200;

/** What a change between the launcher's own connection and the relay has to know of the gifts before it. */
export interface RecentGifts {
  note(gift: GiftEvent, source: LiveSource): void;
  /** The gifts of the own connection that the relay's server might deliver once more. */
  seeds(): GiftSeed[];
  /** When the relay last brought a gift. */
  readonly relayedAt: number;
}

const seedOf = ({ msgId, giftId, count, giftType, repeatEnd, sender, groupId }: GiftEvent): GiftSeed => ({
  msgId,
  giftId: Number(giftId) || 0,
  count: Number(count) || 1,
  giftType: giftType === 1 ? 1 : 0,
  repeatEnd,
  sender,
  groupId,
});

export function createRecentGifts(now: () => number): RecentGifts {
  const recent: { seed: GiftSeed; at: number }[] = [];
  let relayedAt = -Infinity;
  const prune = () => {
    const oldest = now() - KEPT_MS;
    while (recent.length > MOST || (recent[0] && recent[0].at < oldest)) recent.shift();
  };
  return {
    note(gift, source) {
      if (source === 'server') relayedAt = now();
      else if (gift.msgId) {
        recent.push({ seed: seedOf(gift), at: now() });
        prune();
      }
    },
    seeds() {
      prune();
      return recent.map(({ seed }) => seed);
    },
    get relayedAt() {
      return relayedAt;
    },
  };
}
