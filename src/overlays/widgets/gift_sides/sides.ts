import type { GiftEvent } from '../../../shared/records/live.ts';
import { type Supporter, type Supporters, type ToldSupporters, supporters } from './supporters.ts';

/** One gift for one side. */
export interface Push {
  side: number;
  points: number;
  /** Whose it is, as far as that counts */
  viewer?: Supporter | undefined;
  /** Names the outcome that it decides; a demo has none */
  gift?: GiftEvent;
  /** A test gift or a demo: the round plays out, and fires nothing */
  test?: boolean | undefined;
}

interface Side {
  score: number;
  /** The number of the push that brought it there */
  reached: number;
  fans: Supporters;
}

interface Round<S = Side> {
  sides: S[];
  isTest: boolean;
  gift?: GiftEvent;
}

type ToldRound = Round<Omit<Side, 'fans'> & { fans: ToldSupporters }>;
/** All that the page which takes this one's place needs */
export interface ToldSides {
  phase: 'idle' | 'live' | 'over';
  decided: number;
  pushes: number;
  round: ToldRound;
  next: ToldRound;
}

const tellRound = (round: Round, isCopy?: boolean): ToldRound => ({
  ...round,
  sides: round.sides.map((side) => ({ ...side, fans: side.fans.tell(isCopy) })),
});
const takeRound = (told: ToldRound): Round => ({
  ...told,
  sides: told.sides.map((side) => {
    const fans = supporters();
    fans.goOn(side.fans);
    return { ...side, fans };
  }),
});

export interface Sides {
  /** `idle` until something counts, `live` while it does, `over` while the result is up */
  phase(): 'idle' | 'live' | 'over';
  /** How many rounds have been decided */
  count(): number;
  isTest(): boolean;
  scores(): number[];
  /** What waits for the next round, by side */
  waiting(): number[];
  /** The sides, the first place first: of equals, the one that was there first */
  order(): number[];
  topOf(side: number): (Supporter & { points: number }) | undefined;
  /** The gift that has opened the round */
  gift(): GiftEvent | undefined;
  /** True when it counts now, false when it waits for the next round */
  push(push: Push): boolean;
  /** Time is up. False unless a round is live, so that nothing is decided twice */
  decide(): boolean;
  /** The result goes. True when gifts have waited for this: the next round is live, and they are its scores */
  clear(): boolean;
  tell(isCopy?: boolean): ToldSides;
  goOn(told: ToldSides): void;
}

/**
 * Gifts push sides, round after round. What comes while a result is up is added up for the next round, however long the
 * streamer leaves it there.
 */
export const giftSides = (count: number): Sides => {
  const newRound = (): Round => ({
    sides: Array.from({ length: count }, () => ({ score: 0, reached: 0, fans: supporters() })),
    isTest: false,
  });
  let phase: 'idle' | 'live' | 'over' = 'idle';
  let decided = 0;
  let pushes = 0;
  let round = newRound();
  let next = newRound();
  const scoresOf = ({ sides }: Round): number[] => sides.map(({ score }) => score);

  return {
    phase: () => phase,
    count: () => decided,
    isTest: () => round.isTest,
    scores: () => scoresOf(round),
    waiting: () => scoresOf(next),
    order: () =>
      round.sides
        .map(({ score, reached }, side) => ({ score, reached, side }))
        .sort((a, b) => b.score - a.score || a.reached - b.reached || a.side - b.side)
        .map(({ side }) => side),
    topOf: (side) => round.sides[side]?.fans.top(),
    gift: () => round.gift,
    push({ side: number, points, viewer, gift, test }) {
      const counts = phase !== 'over';
      const into = counts ? round : next;
      const side = into.sides[number];
      if (!side) return false;
      if (counts) phase = 'live';
      side.score += points;
      side.reached = ++pushes;
      if (viewer) side.fans.add(viewer, points);
      if (gift) into.gift ??= gift;
      into.isTest ||= Boolean(test);
      return counts;
    },
    decide() {
      if (phase !== 'live') return false;
      phase = 'over';
      decided++;
      return true;
    },
    clear() {
      round = next;
      next = newRound();
      phase = round.sides.some(({ score }) => score > 0) ? 'live' : 'idle';
      return phase === 'live';
    },
    tell: (isCopy) => ({
      phase,
      decided,
      pushes,
      round: tellRound(round, isCopy),
      next: tellRound(next, isCopy),
    }),
    goOn(told) {
      ({ phase, decided, pushes } = told);
      round = takeRound(told.round);
      next = takeRound(told.next);
    },
  };
};
