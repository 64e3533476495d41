// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest';
import { createTranslator, loadAllTexts } from '../../i18n/index.ts';
import { buildGameList } from '../games/gameList.ts';
import { buildHomeNews, readRemoteNews } from './homeNews.ts';

beforeAll(() => loadAllTexts('en'));

const ITEM = { kind: 'update', title: 'Hello', date: '2026-11-05T10:00:00Z' };
const createStoreGames = (...ids: string[]) => buildGameList({ games: ids.map((id) => ({ id })) });
const getNewsIds = (remote: unknown, games = createStoreGames('playground')) =>
  buildHomeNews(remote, createTranslator('en'), games).map(({ id }) => id);

test.for([
  ['a date with a time', {}, { id: 'update-2026-11-05-0', date: '2026-11-05', art: null, action: null }],
  ['a short date', { date: '2026-1-5' }, undefined],
  ['an unknown kind', { kind: 'Game' }, undefined],
  ['a blank title', { title: '  ' }, undefined],
  ['a link that leads elsewhere', { action: { label: 'Go', url: 'ftp://x' } }, { action: null }],
  [
    'a link',
    { action: { label: ' Go ', url: 'page:library' } },
    { action: { label: 'Go', url: 'page:library' } },
  ],
  ['a picture of another host in disguise', { art: '//x.example/a.png' }, { art: null }],
  [
    'long texts',
    { title: 'x'.repeat(200), tag: 'y'.repeat(20) },
    { title: 'x'.repeat(90), tag: 'y'.repeat(14) },
  ],
] as const)('news with %s', ([, fields, expected]) => {
  const [item] = readRemoteNews({ items: [{ ...ITEM, ...fields }] }) ?? [];
  if (expected) expect(item).toMatchObject(expected);
  else expect(item).toBeUndefined();
});

test('the launcher shows built-in news if the service sends none, but only about games in the store', () => {
  expect(getNewsIds(undefined)[0]).toBe('playground-2');
  expect(getNewsIds('nonsense', createStoreGames())).toEqual([
    'auto-soak-circuit',
    'game-languages',
    'lose-line',
  ]);
  // An empty list is valid. Only the item about the newest game is added.
  expect(getNewsIds({ items: [] })).toEqual(['auto-soak-circuit']);
});

test('featured news comes first, then the newest; news about games comes first on the same day', () => {
  const items = [
    { ...ITEM, id: 'old', date: '2026-01-01', featured: true },
    { ...ITEM, id: 'update' },
    { ...ITEM, id: 'game', kind: 'game' },
    { ...ITEM, id: 'quiet', games: ['pony-derby'] },
    { ...ITEM, id: 'chat', kind: 'community' },
    ...Array.from({ length: 9 }, (_, day) => ({ ...ITEM, id: `${day}`, date: `2026-02-0${day + 1}` })),
  ];
  expect(getNewsIds({ items }, createStoreGames('pony-derby'))).toEqual([
    'old',
    'auto-soak-circuit',
    'game',
    'update',
    '8',
    '7',
    '6',
    '5',
  ]);
});
