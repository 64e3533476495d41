import { expect, test } from 'vitest';
import type { SceneElement } from '../../../../../shared/records/studio.ts';
import { applyActionBoardLayout } from './applyActionBoardLayout.ts';

const CANVAS = { width: 1080, height: 1920 };
const createBoard = (id: string, query = ''): SceneElement => ({
  id,
  name: 'Board',
  url: `file:///app/overlays/action_board.html?${query}`,
  x: 5,
  y: 6,
  width: 300,
  height: 920,
});
const listQueries = (scene: readonly SceneElement[]) => scene.map(({ id, url }) => [id, url.split('?')[1]]);

test('the layout "teams" splits a board into two elements, and any other layout joins them again', () => {
  const scene = [createBoard('under'), createBoard('board', 'teamB=Foes'), createBoard('over')];
  const splitScene = applyActionBoardLayout(
    scene,
    'board',
    { layout: 'teams', otherSettings: { t1: 'Boo' } },
    CANVAS,
    'p',
  );
  expect(splitScene.map(({ id, name, x, y, width, height }) => [id, name, x, y, width, height])).toEqual([
    ['under', 'Board', 5, 6, 300, 920],
    ['board', 'Board · GOOD', 22, 500, 300, 920],
    ['over', 'Board', 5, 6, 300, 920],
    ['board_bp', 'Board · Foes', 758, 500, 300, 920],
  ]);
  expect(listQueries(splitScene)[1]).toEqual(['board', 'teamB=Foes&t1=Boo&layout=teams&only=a&pair=p']);

  const unchangedScene = applyActionBoardLayout(splitScene, 'board', { layout: 'teams' }, CANVAS, 'q');
  expect(listQueries(unchangedScene)).toEqual(listQueries(splitScene));

  const joinedScene = applyActionBoardLayout(splitScene, 'board_bp', { layout: 'grid' }, CANVAS, 'q');
  expect(joinedScene.map(({ id, name }) => [id, name])).toEqual([
    ['under', 'Board'],
    ['over', 'Board'],
    ['board_bp', 'Board'],
  ]);
  expect(listQueries(joinedScene)[2]).toEqual(['board_bp', 'teamB=Foes&t1=Boo&layout=grid']);
});

test('if the streamer has not filled a board, both of its halves show the sample cards', () => {
  const splitScene = applyActionBoardLayout([createBoard('a')], 'a', { layout: 'teams' }, CANVAS, 'p');
  expect(listQueries(splitScene)).toEqual([
    ['a', 'c1=1&c2=1&layout=teams&only=a&pair=p'],
    ['a_bp', 'c1=1&c2=1&layout=teams&only=b&pair=p'],
  ]);
});

test('other layouts keep a board in one element, and an unknown element id changes nothing', () => {
  const scene = [createBoard('a', 'pair='), createBoard('b', 'pair=')];
  expect(listQueries(applyActionBoardLayout(scene, 'a', { layout: 'row' }, CANVAS, 'p'))).toEqual([
    ['a', 'pair=&layout=row'],
    ['b', 'pair='],
  ]);
  expect(applyActionBoardLayout(scene, 'gone', { layout: 'teams' }, CANVAS, 'p')).toBe(scene);
});
