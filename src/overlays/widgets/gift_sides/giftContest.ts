import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  type Supporter,
  type SupporterRanking,
  type SavedSupporterRanking,
  createSupporterRanking,
} from './supporters.ts';

/** What a gift adds to a side. */
export interface Contribution {
  side: number;
  points: number;
  /**
   * The viewer who sent the gift. If no viewer is given, the points count, but nobody becomes the top
   * supporter.
   */
  viewer?: Supporter | undefined;
  /** The gift event. The first one of a round becomes the key of the round's action. A demo has none. */
  gift?: GiftEvent;
  /** The gift is a test or a demo. The round then ends as usual, but the game runs no action. */
  test?: boolean | undefined;
}

/** The number of a contribution: 1 for the first one of the contest, 2 for the next … */
type ContributionNumber = number;
/** How many rounds have ended. */
type EndedRoundCount = number;

/**
 * The page that replaces this one gets the sides and rounds, and the launcher stores them: don't rename the
 * fields.
 */
interface Side {
  score: number;
  /**
   * The number of the contribution with which the side reached its score. Of two equal scores, the one with
   * the lower number leads.
   */
  reached: ContributionNumber;
  /** The side's supporters. */
  fans: SupporterRanking;
}

interface Round<S = Side> {
  sides: S[];
  /** Whether a test gift or a demo took part in the round. */
  isTest: boolean;
  /** The round's first gift. */
  gift?: GiftEvent;
}

type SavedRound = Round<Omit<Side, 'fans'> & { fans: SavedSupporterRanking }>;
/** The state for the page that replaces this one. */
export interface SavedGiftContest {
  phase: 'idle' | 'live' | 'over';
  decided: EndedRoundCount;
  /** The number of the latest contribution. */
  pushes: ContributionNumber;
  round: SavedRound;
  /** The gifts that came while a result was shown. They count in the next round. */
  next: SavedRound;
}

const saveRound = (round: Round, isBackup?: boolean): SavedRound => ({
  ...round,
  sides: round.sides.map((side) => ({ ...side, fans: side.fans.save(isBackup) })),
});
const restoreRound = (saved: SavedRound): Round => ({
  ...saved,
  sides: saved.sides.map((side) => {
    const fans = createSupporterRanking();
    fans.restore(side.fans);
    return { ...side, fans };
  }),
});

/**
 * A contest between sides, such as the options of a poll, that viewers support with gifts. The side with the
 * highest score wins.
 */
export interface GiftContest {
  /** `idle` until the first gift of a round, `live` while gifts count, `over` while the result is shown. */
  getPhase(): 'idle' | 'live' | 'over';
  /** Returns how many rounds have ended. */
  getEndedRoundCount(): number;
  /**
   * Whether a test gift or a demo took part in the round. If so, the game must run no action for the result.
   */
  hasTestGift(): boolean;
  getScores(): number[];
  /** Returns the points that wait for the next round, by side. */
  getNextRoundScores(): number[];
  /**
   * Returns the numbers of the sides, the leader first. Of two equal scores, the one that was reached earlier
   * leads.
   */
  getSidesByRank(): number[];
  /**
   * Returns the viewer who has given most to a side. Of two viewers with equal points, this is the one who
   * gave first.
   */
  getTopSupporter(side: number): (Supporter & { points: number }) | undefined;
  /** Returns the round's first gift. */
  getFirstGiftOfRound(): GiftEvent | undefined;
  /** Returns true if the points count in this round, and false if they wait for the next one. */
  addContribution(contribution: Contribution): boolean;
  /** Ends the round. Returns false if none is live, so that no result is shown twice. */
  endRound(): boolean;
  /**
   * Starts the next round. Call this when the result disappears. If gifts have arrived while the result was
   * shown, the new round is live at once and contains their points, and this returns true.
   */
  startNextRound(): boolean;
  /** For `registerRestorableState`. */
  save(isBackup?: boolean): SavedGiftContest;
  restore(saved: SavedGiftContest): void;
}

/**
 * Creates a contest in rounds. Gifts that come while a result is shown count in the next round, however long
 * the result stays.
 */
export const createGiftContest = (sideCount: number): GiftContest => {
  const createRound = (): Round => ({
    sides: Array.from({ length: sideCount }, () => ({
      score: 0,
      reached: 0,
      fans: createSupporterRanking(),
    })),
    isTest: false,
  });
  let phase: 'idle' | 'live' | 'over' = 'idle';
  let endedRounds = 0;
  let contributionCount = 0;
  let round = createRound();
  let nextRound = createRound();
  const getScores = ({ sides }: Round): number[] => sides.map(({ score }) => score);

  return {
    getPhase: () => phase,
    getEndedRoundCount: () => endedRounds,
    hasTestGift: () => round.isTest,
    getScores: () => getScores(round),
    getNextRoundScores: () => getScores(nextRound),
    getSidesByRank: () =>
      round.sides
        .map(({ score, reached }, side) => ({ score, reached, side }))
        .sort((a, b) => b.score - a.score || a.reached - b.reached || a.side - b.side)
        .map(({ side }) => side),
    getTopSupporter: (side) => round.sides[side]?.fans.getTopSupporter(),
    getFirstGiftOfRound: () => round.gift,
    addContribution({ side: sideNumber, points, viewer, gift, test }) {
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
    endRound() {
      if (phase !== 'live') return false;
      phase = 'over';
      endedRounds++;
      return true;
    },
    startNextRound() {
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
