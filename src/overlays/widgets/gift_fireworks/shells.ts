import type { GiftEvent } from '../../../shared/records/live.ts';
import { coinsOf, giftName } from '../../kit/kit.ts';

/** What waits to be launched: a gift, or several that share one rocket. */
export interface Shell {
  /** One viewer's line of one gift */
  key: string;
  who: string;
  /** "" when it came without a name */
  gift: string;
  picture: string;
  /** Diamonds */
  worth: number;
  /** The streak so far, as its label says it */
  count: number;
  hasLabel: boolean;
  /** Of several viewers or gifts: no name would be right */
  isMixed?: boolean;
  isSilent?: boolean;
}

const ROCKETS_AN_EVENT = 4;
const QUEUE = 8;
/** From this worth on a shell doesn't wait behind cheaper ones, diamonds. */
export const JUMP = 100;

/** One rocket for each new gift; the last one carries what is left, and the name. */
export const volley = (gift: GiftEvent, fresh: number): Shell[] => {
  const rockets = Math.min(fresh, ROCKETS_AN_EVENT);
  const who = gift.sender || gift.nickname || '';
  return Array.from({ length: rockets }, (_, i) => {
    const isLast = i === rockets - 1;
    return {
      key: `${who}|${gift.giftId || 0}`,
      who,
      gift: giftName(gift),
      picture: gift.image || '',
      worth: coinsOf(gift, isLast ? fresh - rockets + 1 : 1),
      count: Math.max(1, Number(gift.count) || 1),
      hasLabel: isLast,
    };
  });
};

/** The dearer one's face, and the worth of both */
const joined = (first: Shell, second: Shell): Shell => ({
  ...(second.worth > first.worth ? second : first),
  worth: first.worth + second.worth,
  count: Math.max(first.count, second.count),
  isMixed: first.isMixed || second.isMixed || first.key !== second.key,
});

/** Makes room by launching the two cheapest as one. */
const condense = (queue: readonly Shell[]): Shell[] => {
  const cheapest = [...queue.keys()].sort((a, b) => (queue[a]?.worth ?? 0) - (queue[b]?.worth ?? 0) || a - b);
  const [keep = 0, drop = 0] = cheapest.slice(0, 2).sort((a, b) => a - b);
  return queue.flatMap((shell, i) => {
    if (i === drop) return [];
    const other = queue[drop];
    return [i === keep && other ? joined(shell, other) : shell];
  });
};

/** The queue with one more. It never grows beyond its limit, and no gift is lost: a rush makes larger bursts. */
export const enqueue = (queue: readonly Shell[], shell: Shell): readonly Shell[] => {
  let waiting = queue;
  if (waiting.length >= QUEUE) {
    const same = waiting.map(({ key }) => key).lastIndexOf(shell.key);
    if (same !== -1) {
      return waiting.map((known, i) =>
        i === same
          ? {
              ...known,
              worth: known.worth + shell.worth,
              count: Math.max(known.count, shell.count),
              hasLabel: known.hasLabel || shell.hasLabel,
            }
          : known,
      );
    }
    waiting = condense(waiting);
  }
  const cheaper = shell.worth >= JUMP ? waiting.findIndex(({ worth }) => worth < shell.worth) : -1;
  const at = cheaper === -1 ? waiting.length : cheaper;
  return [...waiting.slice(0, at), shell, ...waiting.slice(at)];
};
