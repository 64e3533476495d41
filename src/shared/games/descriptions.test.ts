import { expect, test } from 'vitest';
import { builtInActions } from '../actions/builtInActions.ts';
import { GAME_DESCRIPTIONS } from './descriptions.ts';
import { GAMES } from './games.ts';

const GIFTS: readonly [name: string, id: number][] = [
  ['Rose', 5655],
  ['TikTok', 5269],
  ['Finger Heart', 5487],
  ['Perfume', 5658],
  ['Hand Hearts', 5660],
  ['Doughnut', 5879],
  ['GG', 6064],
  ['Rosa', 8913],
  ['Friendship Necklace', 9947],
];

test('every game has a description, and every gift that it mentions fires an action of the game', () => {
  expect(Object.keys(GAME_DESCRIPTIONS)).toEqual(GAMES.map(({ id }) => id));
  const unusedGifts = Object.entries(GAME_DESCRIPTIONS).flatMap(([gameId, text]) => {
    const actions = builtInActions.get(gameId);
    return GIFTS.filter(([name]) => new RegExp(`\\b${name}s?\\b`).test(text))
      .filter(([, id]) => actions?.every(({ defaultGiftId }) => defaultGiftId !== id))
      .map(([name]) => `${gameId}: ${name}`);
  });
  expect(unusedGifts).toEqual([]);
});
