/*
 * Checks that a gift named in a game's description is the default gift of one of that game's
 * actions.
 */
import { expect, test } from 'vitest';
import { builtInActions } from '../actions/builtInActions.ts';
import { builtInGifts } from '../builtInGifts.ts';
import { GAME_DESCRIPTIONS } from './descriptions.ts';

/** Gifts whose names have no other meaning in a description. */
const GIFT_NAMES = [
  'Rose',
  'TikTok',
  'Finger Heart',
  'Perfume',
  'Hand Hearts',
  'Doughnut',
  'GG',
  'Rosa',
  'Friendship Necklace',
];

test('every gift that a description mentions fires an action of the game', () => {
  const faults = Object.entries(GAME_DESCRIPTIONS).flatMap(([gameId, text]) => {
    const giftIds = builtInActions.get(gameId)?.map(({ defaultGiftId }) => defaultGiftId);
    // Names match as whole words, also with an "s": "Rose" finds "Roses", but not "Rosebud". Games
    // without built-in actions are skipped: their `giftIds` is undefined, so the comparison with
    // false fails.
    return builtInGifts
      .filter(({ name }) => GIFT_NAMES.includes(name) && new RegExp(`\\b${name}s?\\b`).test(text))
      .filter(({ id }) => giftIds?.includes(id) === false)
      .map(({ name, id }) => `${gameId} mentions a ${name}, but no action has the defaultGiftId ${id}`);
  });
  expect(faults, 'src/shared/games/descriptions.ts').toEqual([]);
});
