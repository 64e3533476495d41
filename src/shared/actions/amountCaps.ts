import { GAMES_BY_ID } from '../games/games.ts';

export const DEFAULT_AMOUNT_CAP = 1_000_000;

/** The most that a streamer can give an action in this game. */
export const amountCapFor = (gameId?: string): number =>
  GAMES_BY_ID.get(gameId ?? '')?.amountCap ?? DEFAULT_AMOUNT_CAP;

/** The most that is ever saved, whatever the game. */
export const SAVED_AMOUNT_CAP = 99_000_000_000;
