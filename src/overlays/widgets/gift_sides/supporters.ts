import { type SavedRankedEntry, pickForViewers, createRanking } from '../../kit/kit.ts';

export interface Supporter {
  /** The handle, or what else tells viewers apart */
  who: string;
  name: string;
  /** An address, or "" */
  avatar: string;
}

export interface Supporters {
  add(viewer: Supporter, points: number): void;
  /** Who has given most; of equals, who began first */
  top(): (Supporter & { points: number }) | undefined;
  tell(isCopy?: boolean): ToldSupporters;
  goOn(told: ToldSupporters): void;
}

export interface ToldSupporters {
  viewers: ReadonlyMap<string, Supporter>;
  board: readonly SavedRankedEntry<string>[];
}

/** Who has given what to one side of a round. */
export const supporters = (): Supporters => {
  const board = createRanking({ places: 1 });
  const viewers = new Map<string, Supporter>();

  return {
    add(viewer, points) {
      const known = viewers.get(viewer.who);
      viewers.set(viewer.who, { ...viewer, avatar: viewer.avatar || (known?.avatar ?? '') });
      board.add(viewer.who, points);
    },
    top() {
      const [first] = board.top();
      const viewer = first && viewers.get(first.who);
      return viewer && { ...viewer, points: first.score };
    },
    tell(isCopy) {
      const all = board.save(isCopy);
      return { viewers: pickForViewers(viewers, all), board: all };
    },
    goOn(told) {
      for (const [who, viewer] of told.viewers) viewers.set(who, viewer);
      board.restore(told.board);
    },
  };
};
