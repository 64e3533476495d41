import { HANDS_FREE_AUTOPLAY, HANDS_FREE_VIEWER_RUN } from '../../../../shared/games/gameLists.ts';
import {
  isWithinDays,
  sortByRelease,
  withoutQuietGames,
  type StoreGame,
} from '../../data/games/storeGame.ts';

const MAX_GAMES_PER_ROW = 10;
const MAX_ROWS_PER_GAME = 2;
const MIN_GAMES_PER_ROW = 3;
/** For how many days a game counts as new. */
const NEW_DAYS = 7;
/** If too few games are new, the row with new games shows this many of the newest ones instead. */
const NEWEST_COUNT = 6;

interface StoreRows {
  continue: readonly StoreGame[];
  newReleases: readonly StoreGame[];
  viewerRun: readonly StoreGame[];
  autoplay: readonly StoreGame[];
}

/**
 * Chooses the games for the rows of the store below the trending games. A game appears in at most two rows, the
 * upper ones first. A row with too few games stays empty.
 */
export function fillStoreRows(
  games: readonly StoreGame[],
  trending: readonly StoreGame[],
  continueIds: readonly string[],
): StoreRows {
  const byId = new Map(games.map((game) => [game.id, game]));
  const findGames = (ids: readonly string[]) =>
    ids.map((id) => byId.get(id)).filter((game) => game !== undefined);

  /** How many rows contain each game, by the game's id. */
  const rowCounts = new Map(trending.map(({ id }) => [id, 1]));
  const fillRow = (candidates: readonly StoreGame[], minGames = MIN_GAMES_PER_ROW) => {
    const rowGames = candidates
      .filter(({ id }) => (rowCounts.get(id) ?? 0) < MAX_ROWS_PER_GAME)
      .slice(0, MAX_GAMES_PER_ROW);
    if (rowGames.length < minGames) return [];
    for (const { id } of rowGames) rowCounts.set(id, (rowCounts.get(id) ?? 0) + 1);
    return rowGames;
  };

  const newest = sortByRelease(withoutQuietGames(games));
  const newGames = newest.filter(({ releasedAt }) => isWithinDays(releasedAt, NEW_DAYS));
  return {
    continue: fillRow(findGames(continueIds), 1),
    newReleases: fillRow(newGames.length < MIN_GAMES_PER_ROW ? newest.slice(0, NEWEST_COUNT) : newGames),
    viewerRun: fillRow(findGames(HANDS_FREE_VIEWER_RUN)),
    autoplay: fillRow(findGames(HANDS_FREE_AUTOPLAY)),
  };
}
