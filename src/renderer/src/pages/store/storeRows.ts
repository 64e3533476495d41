import { HANDS_FREE_AUTOPLAY, HANDS_FREE_VIEWER_RUN } from '../../../../shared/games/gameLists.ts';
import {
  isWithinDays,
  sortByRelease,
  withoutQuietGames,
  type StoreGame,
} from '../../data/games/storeGame.ts';

const MOST_GAMES = 10;
const MOST_ROWS_PER_GAME = 2;
const FEWEST_GAMES = 3;
const NEW_DAYS = 7;
const NEWEST = 6;

interface StoreRows {
  trending: readonly StoreGame[];
  continue: readonly StoreGame[];
  newReleases: readonly StoreGame[];
  viewerRun: readonly StoreGame[];
  autoplay: readonly StoreGame[];
}

/** A game that three rows want stays in the first two. A row that is left with too few games is empty. */
export function fillStoreRows(
  games: readonly StoreGame[],
  trending: readonly StoreGame[],
  continueIds: readonly string[],
): StoreRows {
  const byId = new Map(games.map((game) => [game.id, game]));
  const pick = (ids: readonly string[]) => ids.map((id) => byId.get(id)).filter((game) => game !== undefined);

  const rowsOf = new Map<string, number>();
  const fill = (candidates: readonly StoreGame[], fewest = FEWEST_GAMES) => {
    const taken = candidates
      .filter(({ id }) => (rowsOf.get(id) ?? 0) < MOST_ROWS_PER_GAME)
      .slice(0, MOST_GAMES);
    if (taken.length < fewest) return [];
    for (const { id } of taken) rowsOf.set(id, (rowsOf.get(id) ?? 0) + 1);
    return taken;
  };

  const newest = sortByRelease(withoutQuietGames(games));
  const recent = newest.filter(({ releasedAt }) => isWithinDays(releasedAt, NEW_DAYS));
  return {
    trending: fill(trending, 1),
    continue: fill(pick(continueIds), 1),
    newReleases: fill(recent.length < FEWEST_GAMES ? newest.slice(0, NEWEST) : recent),
    viewerRun: fill(pick(HANDS_FREE_VIEWER_RUN)),
    autoplay: fill(pick(HANDS_FREE_AUTOPLAY)),
  };
}
