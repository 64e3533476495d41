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
  /** Everybody, for `goOn`; only the best for a copy, which must not grow with the room */
  all(isCopy?: boolean): readonly Standing<K>[];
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

/** More than any board shows: whoever climbs after a restart has all that they gave before. */
const COPIED = 300;

interface Entry<K> {
  who: K;
  score: number;
  order: number;
}

/** What a copy has of totals that nobody keeps in order. */
export const bestOf = <K>(totals: ReadonlyMap<K, number>): Map<K, number> =>
  new Map([...totals].sort(([, one], [, other]) => other - one).slice(0, COPIED));

/** What is known of these viewers, such as their pictures. */
export const knownOf = <K, V>(known: ReadonlyMap<K, V>, viewers: readonly { who: K }[]): Map<K, V> =>
  new Map(
    viewers.flatMap(({ who }) => {
      const own = known.get(who);
      return own === undefined ? [] : [[who, own]];
    }),
  );

/**
 * The best of any number of viewers, kept up to date as scores come in: with a hundred thousand of them, sorting at
 * each repaint would hold the page for longer than a frame.
 */
export const ranking = <K = string>({ places, ties = 'first to score' }: RankingOptions): Ranking<K> => {
  const all = new Map<K, Entry<K>>();
  const most = Math.max(places, COPIED);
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
        const last = top[most - 1];
        if (last && !beats(entry, last)) return entry.score;
        place = Math.min(top.length, most - 1);
      }
      // Scores only grow, so whoever moves at all moves up.
      for (let above = top[place - 1]; above && beats(entry, above); above = top[place - 1]) {
        top[place--] = above;
      }
      top[place] = entry;
      return entry.score;
    },
    scoreOf: (who) => all.get(who)?.score ?? 0,
    top: () => top.slice(0, places),
    count: () => all.size,
    all: (isCopy) => (isCopy ? top : [...all.values()]),
    goOn(entries) {
      all.clear();
      for (const entry of entries) {
        all.set(entry.who, { ...entry });
        order = Math.max(order, entry.order);
      }
      top = [...all.values()].sort((a, b) => (beats(a, b) ? -1 : 1)).slice(0, most);
    },
    clear() {
      all.clear();
      top = [];
    },
  };
};
