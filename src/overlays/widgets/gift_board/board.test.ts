import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { seedFrom } from '../../kit/kit.ts';
import { createBingoBoard, shuffle } from './board.ts';

test('a gift claims the first free tile for this gift or for one of its family', () => {
  const board = createBingoBoard([5655, 5269, 5655, 0]);
  const giveGift = (giftId: number, fields = {}) => {
    const tile = board.findFreeTile(gift({ giftId, ...fields }));
    if (tile >= 0) board.claim(tile, '');
    return tile;
  };
  expect([
    giveGift(5655),
    giveGift(5655),
    giveGift(5655),
    giveGift(0),
    giveGift(7, { giftFamily: [7, 5269] }),
  ]).toEqual([0, 2, -1, -1, 1]);
  // Tile 3 has no gift. So nobody can claim it, and the board isn't full.
  expect([board.isFull(), board.getClaimer(2), board.getClaimer(3)]).toEqual([false, '', undefined]);
  board.clear();
  expect(giveGift(5655)).toBe(0);
});

test('a shuffle loses no tile', () => {
  const tiles = Array.from({ length: 25 }, (_, i) => i);
  const shuffledTiles = shuffle(tiles, seedFrom('any'));
  expect(shuffledTiles).not.toEqual(tiles);
  expect(shuffledTiles.sort((a, b) => a - b)).toEqual(tiles);
});

test('a new page keeps the claims of tiles that still need the same gift', () => {
  const oldBoard = createBingoBoard([1, 2, 3]);
  for (const tile of [0, 1, 2]) oldBoard.claim(tile, 'mia');
  const board = createBingoBoard([1, 7]);
  board.restore(oldBoard.save());
  expect([board.getClaimer(0), board.getClaimer(1), board.isFull()]).toEqual(['mia', undefined, false]);
});
