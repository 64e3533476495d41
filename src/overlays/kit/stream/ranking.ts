export interface Ranked<K> {
  readonly who: K;
  readonly score: number;
}

export interface Standing<K> extends Ranked<K> {
  /** Of equal scores, the lower stands above */
  readonly order: number;
}

export interface Ranking<K> {
  /** Adds points, which never take any away, and answers the new score */
  add(who: K, points: number): number;
  scoreOf(who: K): number;
  /** The best, the first place first */
  top(): readonly Ranked<K>[];
  /** How many have scored */
  count(): number;
  /** Everybody, for `goOn` */
  all(): readonly Standing<K>[];
  /** Puts everybody back who stood on another board */
  goOn(all: readonly Standing<K>[]): void;
  clear(): void;
}

export interface RankingOptions {
  /** How many places are kept in order */
  places: number;
  /** Of two equal scores, which stands above: who scored first at all, or who had reached this score first */
  ties?: 'first to score' | 'first there';
}

interface Entry<K> {
  who: K;
  score: number;
  order: number;
}

/**
 * The best of any number of viewers, kept up to date as scores come in: with a hundred thousand of them, sorting at
 * each repaint would hold the page for longer than a frame.
 */
export const ranking = <K = string>({ places, ties = 'first to score' }: RankingOptions): Ranking<K> => {
  const all = new Map<K, Entry<K>>();
  let top: Entry<K>[] = [];
  let order = 0;

  const beats = (a: Entry<K>, b: Entry<K>): boolean =>
    a.score === b.score ? a.order < b.order : a.score > b.score;

  return {
    add(who, points) {
      let entry = all.get(who);
      if (!(points > 0)) return entry?.score ?? 0;
      if (!entry) {
        entry = { who, score: 0, order: ++order };
        all.set(who, entry);
      }
      entry.score += points;
      if (ties === 'first there') entry.order = ++order;

      let place = top.indexOf(entry);
      if (place < 0) {
        const last = top[places - 1];
        if (last && !beats(entry, last)) return entry.score;
        place = Math.min(top.length, places - 1);
      }
      // Scores only grow, so whoever moves at all moves up.
      for (let above = top[place - 1]; above && beats(entry, above); above = top[place - 1]) {
        top[place--] = above;
      }
      top[place] = entry;
      return entry.score;
    },
    scoreOf: (who) => all.get(who)?.score ?? 0,
    top: () => top,
    count: () => all.size,
    all: () => [...all.values()],
    goOn(entries) {
      all.clear();
      for (const entry of entries) {
        all.set(entry.who, { ...entry });
        order = Math.max(order, entry.order);
      }
      top = [...all.values()].sort((a, b) => (beats(a, b) ? -1 : 1)).slice(0, places);
    },
    clear() {
      all.clear();
      top = [];
    },
  };
};
