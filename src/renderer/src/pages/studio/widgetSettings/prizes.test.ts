import { expect, test } from 'vitest';
import type { WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import { prizeWidgets, type PrizeWidgetInfo } from '../../../../../shared/widgets/prizeWidgets.ts';
import type { OverlayTranslator } from '../../../data/overlayTranslator.ts';
import {
  getUrlChangesToAddPrize,
  createPrizeParams,
  getPrizeContent,
  type Prize,
  readPrizes,
  getUrlChangesToRemovePrize,
  getCustomPrizeNameOrNull,
} from './prizes.ts';
import { type UrlParamChanges, readWidgetParams } from './widgetParams.ts';

const translateOverlayText: OverlayTranslator = Object.assign(
  (key: string, { n = '' } = {}) => `${key}${n}`,
  {
    translateNameIfDefault: (name: string) => (name === 'Nichts' ? 'prize.nothing' : name),
    getTextToShow: (_: unknown, text: string) => text,
    getTextToStore: (key: string | undefined, text: string) =>
      key === 'prize.nothing' && text === 'Nichts' ? null : text,
  },
);
const getPrizeWidget = (kind: string) => prizeWidgets.get(kind) as PrizeWidgetInfo;
const readPrizesFromQuery = (kind: string, query: string) =>
  readPrizes(getPrizeWidget(kind), readWidgetParams(`file:///x/${kind}.html?${query}`), translateOverlayText);
const listValues = (changes: UrlParamChanges, name: string) =>
  [1, 2, 3, 4, 5, 6].map((prizeNumber) => changes[name + prizeNumber]);

test('if a prize is removed, the settings of the prizes after it move up', () => {
  const prizes = readPrizesFromQuery('wheel', 'c3=%23000000&a3=third&w4=7&t5=Mine&a6=last&t3=Nichts');
  expect(prizes.map(({ name }) => name).slice(2, 5)).toEqual(['prize.nothing', 'prize.freeSkip', 'Mine']);
  const changes = getUrlChangesToRemovePrize(getPrizeWidget('wheel'), prizes, 2);
  expect(changes.n).toBe('5');
  expect(listValues(changes, 't')).toEqual([
    undefined,
    'prize.nothing',
    'prize.freeSkip',
    'Mine',
    'prize.pickSong',
    null,
  ]);
  expect(listValues(changes, 'w')).toEqual([undefined, '1', '7', '1', '1', null]);
  expect(listValues(changes, 'a')).toEqual([undefined, 'third', null, null, 'last', null]);
  expect(listValues(changes, 'c')).toEqual([undefined, '#000000', '#1cb0f6', '#8b5cf6', '#ec4899', null]);
});

test.for(['wheel', 'slots', 'plinko', 'case_open'])(
  'the prizes of %s are recognised by their content when an earlier one is removed',
  (kind) => {
    const prizeWidget = getPrizeWidget(kind);
    const getContents = (prizes: readonly Prize[]) =>
      prizes.map((prize) => getPrizeContent(prizeWidget, prize));
    const prizes = readPrizesFromQuery(kind, 'n=5&w2=7&a3=third&t4=Mine');
    const changes = getUrlChangesToRemovePrize(prizeWidget, prizes, 1);
    const storedChanges = Object.entries(changes).filter(([, value]) => value !== null) as [string, string][];
    const remainingPrizes = readPrizesFromQuery(kind, String(new URLSearchParams(storedChanges)));
    expect(getContents(remainingPrizes)).toEqual(getContents(prizes).slice(1));
  },
);

test('the chances are calculated like in the widget, even if a weight is invalid', () => {
  const getChances = (query: string) =>
    readPrizesFromQuery('wheel', `n=2&${query}`).map(({ chancePercent }) => Math.round(chancePercent));
  expect([getChances(''), getChances('w1=3'), getChances('w1=x&w2=-4'), getChances('w1=0&w2=0')]).toEqual([
    [50, 50],
    [75, 25],
    [100, 0],
    [50, 50],
  ]);
  expect(
    readPrizesFromQuery('case_open', 'n=5&w1=8&w2=4&w3=2&w4=1&w5=0').map(({ rarityLevel }) => rarityLevel),
  ).toEqual([0, 1, 2, 3, 5]);
});

test('a new prize has no settings of a removed one, and on a slot machine it gets an unused symbol', () => {
  expect(getUrlChangesToAddPrize(getPrizeWidget('wheel'), readPrizesFromQuery('wheel', 'n=3'))).toEqual({
    n: '4',
    t4: null,
    w4: null,
    a4: null,
    c4: null,
  });
  expect(
    getUrlChangesToAddPrize(getPrizeWidget('slots'), readPrizesFromQuery('slots', 'n=3&y2=gem')),
  ).toMatchObject({
    n: '4',
    i4: null,
    y4: 'bell',
  });
});

test('a name is only stored if it differs from the default name', () => {
  const getStoredName = (prizeNumber: number, typed: string) =>
    getCustomPrizeNameOrNull(getPrizeWidget('wheel'), prizeNumber, typed, translateOverlayText);
  expect([
    getStoredName(3, 'prize.nothing'),
    getStoredName(3, 'Nichts'),
    getStoredName(3, ''),
    getStoredName(4, 'Nichts'),
    getStoredName(9, 'prize.n9'),
  ]).toEqual([null, null, '', 'Nichts', null]);
});

const action = (id: string, effect: WidgetAction['effect']): WidgetAction => ({
  id,
  label: id.toUpperCase(),
  giftId: null,
  giftName: '',
  coins: 0,
  imageUrl: '',
  sticker: null,
  ...(effect && { effect }),
});

test('each action of a game becomes a prize, and on a coin, heads helps and tails hurts', () => {
  const [hurtAction, worseAction, helpAction] = [
    action('hurt', 'damage'),
    action('worse', 'reset'),
    action('help', 'heal'),
  ];
  expect(createPrizeParams(getPrizeWidget('plinko'), [hurtAction, helpAction], 'nothing')).toMatchObject({
    n: '3',
    t1: 'HURT',
    a2: 'help',
    t3: 'nothing',
    a3: null,
    t4: null,
  });
  const manyActions = Array.from({ length: 20 }, (_, index) => action(`a${index}`, 'heal'));
  expect(createPrizeParams(getPrizeWidget('wheel'), manyActions, 'nothing')).toMatchObject({
    n: '16',
    a16: 'a15',
  });
  const fillCoin = (actions: WidgetAction[]) =>
    createPrizeParams(getPrizeWidget('coin_flip'), actions, 'nothing');
  expect(fillCoin([hurtAction, helpAction])).toMatchObject({ a1: 'help', a2: 'hurt' });
  expect(fillCoin([hurtAction, worseAction])).toMatchObject({ a1: 'hurt', a2: 'worse' });
  expect(fillCoin([helpAction])).toMatchObject({ a1: 'help', t2: null, a2: null });
});
