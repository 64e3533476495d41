import { type SavedRankedEntry, filterByViewers, createRanking } from '../../kit/kit.ts';

/** A viewer who supports a side. The page that replaces this one gets these fields: don't rename them. */
export interface Supporter {
  /** The viewer's handle, or the display name if the event has no handle. */
  who: string;
  /** The name to show. */
  name: string;
  /** The URL of the profile picture, or "". */
  avatar: string;
}

export interface SupporterRanking {
  add(viewer: Supporter, points: number): void;
  /**
   * Returns the viewer who has given most. Of two viewers with equal points, this is the one who gave first.
   */
  getTopSupporter(): (Supporter & { points: number }) | undefined;
  save(isBackup?: boolean): SavedSupporterRanking;
  restore(saved: SavedSupporterRanking): void;
}

export interface SavedSupporterRanking {
  viewers: ReadonlyMap<string, Supporter>;
  board: readonly SavedRankedEntry<string>[];
}

/** The viewers who have supported one side in a round, with their points. */
export const createSupporterRanking = (): SupporterRanking => {
  const ranking = createRanking({ topCount: 1 });
  const viewers = new Map<string, Supporter>();

  return {
    add(viewer, points) {
      const earlierEntry = viewers.get(viewer.who);
      viewers.set(viewer.who, { ...viewer, avatar: viewer.avatar || (earlierEntry?.avatar ?? '') });
      ranking.add(viewer.who, points);
    },
    getTopSupporter() {
      const [leader] = ranking.top();
      const viewer = leader && viewers.get(leader.who);
      return viewer && { ...viewer, points: leader.score };
    },
    save(isBackup) {
      const entries = ranking.save(isBackup);
      return { viewers: filterByViewers(viewers, entries), board: entries };
    },
    restore(saved) {
      for (const [who, viewer] of saved.viewers) viewers.set(who, viewer);
      ranking.restore(saved.board);
    },
  };
};
