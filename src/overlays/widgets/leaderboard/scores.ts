import { type SavedRankedEntry, createRanking } from '../../kit/kit.ts';

export interface Place {
  who: string;
  score: number;
  /** 1 is the leader */
  rank: number;
  /** Stood lower when the board was last drawn */
  hasClimbed: boolean;
  /** What the viewer has scored since then */
  gain: number;
}

export interface Standings {
  places: readonly Place[];
  /** Another leader than when the board was last drawn; the first one takes nothing from anybody */
  isTakeover: boolean;
}

/** Who leads, and what has changed from one drawing of the board to the next. */
export const scores = (places: number) => {
  const board = createRanking({ places });
  const gained = new Map<string, number>();
  let ranks = new Map<string, number>();
  let leader: string | undefined;

  return {
    scoreOf: board.scoreOf,
    add(who: string, points: number): void {
      board.add(who, points);
      gained.set(who, (gained.get(who) ?? 0) + points);
    },
    /** Ask once a drawing */
    standings(): Standings {
      const now = board.top().map(({ who, score }, i) => ({
        who,
        score,
        rank: i + 1,
        hasClimbed: (ranks.get(who) ?? 0) > i + 1,
        gain: gained.get(who) ?? 0,
      }));
      const isTakeover = leader !== undefined && now[0]?.who !== leader;
      ranks = new Map(now.map(({ who, rank }) => [who, rank]));
      leader = now[0]?.who;
      gained.clear();
      return { places: now, isTakeover };
    },
    all: board.save,
    /** Nobody has gained or climbed by it */
    goOn(all: readonly SavedRankedEntry<string>[]): void {
      board.restore(all);
      gained.clear();
      ranks = new Map(board.top().map(({ who }, i) => [who, i + 1]));
      leader = board.top()[0]?.who;
    },
    clear(): void {
      board.clear();
      gained.clear();
      ranks.clear();
      leader = undefined;
    },
  };
};
