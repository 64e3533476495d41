import type { GiftEvent } from '../../../shared/records/live.ts';
import { type Supporter, type Supporters, type SavedSupporters, createSupporters } from './supporters.ts';

/** What a gift adds to a side. */
export interface Contribution {
  side: number;
  points: number;
  /** The viewer who gave it. Without one, the points count, but nobody becomes the top supporter. */
  viewer?: Supporter | undefined;
  /** The gift event. The first one of a round becomes the key of the round's outcome. A demo has none. */
  gift?: GiftEvent;
  /** The gift is a test or a demo. The round then ends as usual, but its outcome runs no action. */
  test?: boolean | undefined;
}

/**
 * The widget's next page gets the sides and rounds, and the launcher stores them: don't rename the fields.
 */
interface Side {
  score: number;
  /** The number of the contribution that brought the side to its score. Decides between equal scores. */
  reached: number;
  /** The side's supporters. */
  fans: Supporters;
}

interface Round<S = Side> {
  sides: S[];
  /** See `Sides.isTest`. */
  isTest: boolean;
  /** See `Sides.firstGift`. */
  gift?: GiftEvent;
}

type SavedRound = Round<Omit<Side, 'fans'> & { fans: SavedSupporters }>;
/** The state for the widget's next page. */
export interface SavedSides {
  phase: 'idle' | 'live' | 'over';
  /** How many rounds have ended. */
  decided: number;
  /** How many contributions there were in all rounds. */
  pushes: number;
  round: SavedRound;
  /** What waits for the next round. */
  next: SavedRound;
}

const saveRound = (round: Round, isBackup?: boolean): SavedRound => ({
  ...round,
  sides: round.sides.map((side) => ({ ...side, fans: side.fans.save(isBackup) })),
});
const restoreRound = (saved: SavedRound): Round => ({
  ...saved,
  sides: saved.sides.map((side) => {
    const fans = createSupporters();
    fans.restore(side.fans);
    return { ...side, fans };
  }),
});

/**
 * Sides, such as the options of a poll, that viewers support with gifts. The side with the highest score
 * wins.
 */
export interface Sides {
  /** `idle` until the first gift of a round, `live` while gifts count, `over` while the result is shown. */
  phase(): 'idle' | 'live' | 'over';
  /** Returns how many rounds have ended. */
  count(): number;
  /**
   * Whether a test gift or a demo took part in the round. Then the game must run no action for the result.
   */
  isTest(): boolean;
  scores(): number[];
  /** Returns the points that wait for the next round, by side. */
  waiting(): number[];
  /**
   * Returns the numbers of the sides, the leader first. Of two equal scores, the one that was reached earlier
   * leads.
   */
  order(): number[];
  /** Returns the viewer who has given most to a side. Of two equal viewers, the one who gave first. */
  getTopSupporter(side: number): (Supporter & { points: number }) | undefined;
  /** Returns the round's first gift. */
  firstGift(): GiftEvent | undefined;
  /** Returns true if the points count in this round, and false if they wait for the next one. */
  add(contribution: Contribution): boolean;
  /** Ends the round. Returns false if none is live, so that no result is shown twice. */
  end(): boolean;
  /**
   * Starts the next round when the result disappears. Returns whether gifts have waited for it: then the
   * round is already live, with their points.
   */
  startNext(): boolean;
  /** For `persistState`. */
  save(isBackup?: boolean): SavedSides;
  restore(saved: SavedSides): void;
}

/**
 * Creates sides for a game in rounds. Gifts that come while a result is shown count in the next round,
 * however long the result stays.
 */
export const createSides = (count: number): Sides => {
  const createRound = (): Round => ({
    sides: Array.from({ length: count }, () => ({ score: 0, reached: 0, fans: createSupporters() })),
    isTest: false,
  });
  let phase: 'idle' | 'live' | 'over' = 'idle';
  let endedRounds = 0;
  let contributionCount = 0;
  let round = createRound();
  let nextRound = createRound();
  const getScores = ({ sides }: Round): number[] => sides.map(({ score }) => score);

  return {
    phase: () => phase,
    count: () => endedRounds,
    isTest: () => round.isTest,
    scores: () => getScores(round),
    waiting: () => getScores(nextRound),
    order: () =>
      round.sides
        .map(({ score, reached }, side) => ({ score, reached, side }))
        .sort((a, b) => b.score - a.score || a.reached - b.reached || a.side - b.side)
        .map(({ side }) => side),
    getTopSupporter: (side) => round.sides[side]?.fans.top(),
    firstGift: () => round.gift,
    add({ side: sideNumber, points, viewer, gift, test }) {
      const countsNow = phase !== 'over';
      const targetRound = countsNow ? round : nextRound;
      const side = targetRound.sides[sideNumber];
      if (!side) return false;
      if (countsNow) phase = 'live';
      side.score += points;
      side.reached = ++contributionCount;
      if (viewer) side.fans.add(viewer, points);
      if (gift) targetRound.gift ??= gift;
      targetRound.isTest ||= Boolean(test);
      return countsNow;
    },
    end() {
      if (phase !== 'live') return false;
      phase = 'over';
      endedRounds++;
      return true;
    },
    startNext() {
      round = nextRound;
      nextRound = createRound();
      phase = round.sides.some(({ score }) => score > 0) ? 'live' : 'idle';
      return phase === 'live';
    },
    save: (isBackup) => ({
      phase,
      decided: endedRounds,
      pushes: contributionCount,
      round: saveRound(round, isBackup),
      next: saveRound(nextRound, isBackup),
    }),
    restore(saved) {
      ({ phase, decided: endedRounds, pushes: contributionCount } = saved);
      round = restoreRound(saved.round);
      nextRound = restoreRound(saved.next);
    },
  };
};
