import { GAMES_BY_ID } from '../games/games.ts';

export const DEFAULT_AMOUNT_CAP = 1_000_000;

/** Returns the highest amount that the streamer can set for an action of this game. */
export const amountCapFor = (gameId?: string): number =>
  GAMES_BY_ID.get(gameId ?? '')?.maxActionAmount ?? DEFAULT_AMOUNT_CAP;

/**
 * The highest amount that an action can have in the settings file, in any game. Higher amounts are saved as
 * this one.
 */
export const SAVED_AMOUNT_CAP = 99_000_000_000;
