import { getStoreGames, useStoreGames } from '../../data/games/gameList.ts';
import { isGameUnavailable, type StoreGame } from '../../data/games/storeGame.ts';

const canStartTour = (game: StoreGame) => !isGameUnavailable(game);

/** The games that a setup tour can be about. */
export const useTourGames = () => useStoreGames().filter(canStartTour);
export const hasTourGames = () => getStoreGames().some(canStartTour);
