/*
 * Follows one board through a series of drawings. Each `draw` reads the standings, which resets
 * the changes, so an expectation shows only what happened since the drawing before it.
 */
import { expect, test } from 'vitest';
import { scores } from './scores.ts';

const draw = (board: ReturnType<typeof scores>) => {
  const { places, isTakeover } = board.standings();
  const rows = places.map(
    ({ who, score, hasClimbed, gain }) =>
      `${who} ${score}${gain ? ` +${gain}` : ''}${hasClimbed ? ' up' : ''}`,
  );
  return [...rows, ...(isTakeover ? ['takeover'] : [])];
};

test('a board tells what has changed since it was last drawn', () => {
  const board = scores(2);
  board.add('mia', 5);
  board.add('lou', 5);
  // Equal scores keep the order of arrival.
  expect(draw(board)).toEqual(['mia 5 +5', 'lou 5 +5']);
  board.add('lou', 1);
  board.add('lou', 2);
  expect(draw(board)).toEqual(['lou 8 +3 up', 'mia 5', 'takeover']);
  // From outside the places nobody climbs: they enter.
  board.add('kim', 6);
  expect(draw(board)).toEqual(['lou 8', 'kim 6 +6']);
  board.add('mia', 1);
  expect(draw(board)).toEqual(['lou 8', 'mia 6 +1']);
  // Clearing also forgets the leader and the scores, so kim restarts at 1 and takes over from
  // nobody.
  board.clear();
  board.add('kim', 1);
  expect(draw(board)).toEqual(['kim 1 +1']);
});
