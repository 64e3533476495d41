import { expect, test } from 'vitest';
import { ACTION_BOARD_PRESETS, type ActionBoardPreset, placeBoardsOnCanvas } from './actionBoardPresets.ts';

const getBoardBoxes = (
  id: ActionBoardPreset['id'],
  width: number,
  height: number,
  [a, b]: [number, number],
) =>
  ACTION_BOARD_PRESETS.filter((layout) => layout.id === id)
    .flatMap((layout) => placeBoardsOnCanvas(layout, { width, height }, { total: a + b, a, b }))
    .map((box) => [box.x, box.y, box.width, box.height]);

test.each<[ActionBoardPreset['id'], number, number, [number, number], number[][]]>([
  [
    'sides-chips',
    1080,
    1920,
    [7, 5],
    [
      [27, 269, 324, 574],
      [729, 269, 324, 409],
    ],
  ],
  [
    'sides-stickers',
    1080,
    1920,
    [7, 5],
    [
      [27, 269, 141, 883],
      [869, 269, 184, 830],
    ],
  ],
  [
    'sides-stickers',
    800,
    600,
    [1, 2],
    [
      [15, 36, 88, 88],
      [697, 36, 88, 165],
    ],
  ],
  [
    'sides-chips',
    800,
    600,
    [0, 2],
    [
      [15, 36, 176, 43],
      [609, 36, 176, 88],
    ],
  ],
  [
    'sides-chips',
    960,
    1008,
    [7, 5],
    [
      [24, 60, 211, 374],
      [725, 60, 211, 267],
    ],
  ],
  ['left-stickers', 1080, 1920, [1, 2], [[27, 269, 184, 507]]],
  ['top-ticker', 800, 600, [1, 2], [[0, 36, 800, 42]]],
])('%s on a canvas of %i × %i', (id, width, height, counts, expected) => {
  expect(getBoardBoxes(id, width, height, counts)).toEqual(expected);
});

test('all boards stay on the canvas, for any canvas size and number of cards', () => {
  const boardsOutside = ACTION_BOARD_PRESETS.flatMap((layout) =>
    [
      [160, 160],
      [160, 3840],
      [3840, 160],
      [1080, 1920],
    ].flatMap(([width = 0, height = 0]) =>
      [1, 12].flatMap((total) =>
        placeBoardsOnCanvas(layout, { width, height }, { total, a: total, b: 0 }).filter(
          (box) => box.x < 0 || box.y < 0 || box.x + box.width > width || box.y + box.height > height,
        ),
      ),
    ),
  );
  expect(boardsOutside).toEqual([]);
});
