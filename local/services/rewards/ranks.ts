/** The streamer ranks. `at` is the number of live days that a rank needs. */
export const RANKS = [
  { id: 'rookie', at: 0 },
  { id: 'regular', at: 5 },
  { id: 'rising', at: 15 },
  { id: 'pro', at: 30 },
  { id: 'veteran', at: 60 },
  { id: 'legend', at: 100 },
] as const;

export type Rank = (typeof RANKS)[number];

export const getRankForLiveDays = (liveDays: number): Rank =>
  RANKS.findLast(({ at }) => liveDays >= at) ?? RANKS[0];
