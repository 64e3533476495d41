import { expect, test } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { seedFrom } from '../../kit/kit.ts';
import { bingoBoard, shuffled } from './board.ts';

test('each gift claims the first free tile that wants it or one of its family', () => {
  const board = bingoBoard([5655, 5269, 5655, 0]);
  const give = (giftId: number, more = {}) => {
    const tile = board.find(gift({ giftId, ...more }));
    if (tile >= 0) board.claim(tile, '');
    return tile;
  };
  expect([give(5655), give(5655), give(5655), give(0), give(7, { giftFamily: [7, 5269] })]).toEqual([
    0, 2, -1, -1, 1,
  ]);
  // Nobody can claim a tile without a gift.
  expect([board.isFull(), board.by(2), board.by(3)]).toEqual([false, '', undefined]);
  board.clear();
  expect(give(5655)).toBe(0);
});

test('a shuffle loses no tile', () => {
  const tiles = Array.from({ length: 25 }, (_, i) => i);
  const mixed = shuffled(tiles, seedFrom('any'));
  expect(mixed).not.toEqual(tiles);
  expect(mixed.sort((a, b) => a - b)).toEqual(tiles);
});

test('another board keeps the claims of tiles that still want their gift', () => {
  const old = bingoBoard([1, 2, 3]);
  for (const tile of [0, 1, 2]) old.claim(tile, 'mia');
  const board = bingoBoard([1, 7]);
  board.goOn(old.tell());
  expect([board.by(0), board.by(1), board.isFull()]).toEqual(['mia', undefined, false]);
});
