import { type SavedRankedEntry, createRanking } from '../../kit/kit.ts';

/** A viewer on the board. */
export interface LeaderboardEntry {
  who: string;
  score: number;
  /** The leader has 1. */
  rank: number;
  /** The viewer had a lower place when the standings were last read. */
  hasClimbed: boolean;
  /** The points that the viewer has got since the standings were last read. */
  gain: number;
}

export interface Standings {
  entries: readonly LeaderboardEntry[];
  /** There is another leader than when the standings were last read. False for the first leader. */
  hasNewLeader: boolean;
}

/** Ranks the viewers, and remembers what has changed since the board was last drawn. */
export const createStandings = (maxEntries: number) => {
  const ranking = createRanking({ topCount: maxEntries });
  const gained = new Map<string, number>();
  let ranks = new Map<string, number>();
  let leader: string | undefined;

  return {
    getScore: ranking.scoreOf,
    add(who: string, points: number): void {
      ranking.add(who, points);
      gained.set(who, (gained.get(who) ?? 0) + points);
    },
    /** Returns the viewers on the board. Call this once for each drawing, because it resets the changes. */
    readChanges(): Standings {
      const entries = ranking.top().map(({ who, score }, i) => ({
        who,
        score,
        rank: i + 1,
        hasClimbed: (ranks.get(who) ?? 0) > i + 1,
        gain: gained.get(who) ?? 0,
      }));
      const hasNewLeader = leader !== undefined && entries[0]?.who !== leader;
      ranks = new Map(entries.map(({ who, rank }) => [who, rank]));
      leader = entries[0]?.who;
      gained.clear();
      return { entries, hasNewLeader };
    },
    save: ranking.save,
    /**
     * Continues from the state of the page that this one replaced. Nothing in that state counts as a change.
     */
    restore(saved: readonly SavedRankedEntry<string>[]): void {
      ranking.restore(saved);
      gained.clear();
      ranks = new Map(ranking.top().map(({ who }, i) => [who, i + 1]));
      leader = ranking.top()[0]?.who;
    },
    clear(): void {
      ranking.clear();
      gained.clear();
      ranks.clear();
      leader = undefined;
    },
  };
};
