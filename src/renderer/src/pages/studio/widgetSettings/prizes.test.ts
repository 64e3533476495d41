import { expect, test } from 'vitest';
import type { WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import { prizeWidgets, type PrizeWidget } from '../../../../../shared/widgets/prizeWidgets.ts';
import type { OverlayTranslator } from '../../../data/overlayTranslator.ts';
import { addPrize, fillPrizes, readPrizes, removePrize, storedPrizeName } from './prizes.ts';
import { type ParamChanges, readWidgetParams } from './widgetParams.ts';

const words: OverlayTranslator = Object.assign((key: string, { n = '' } = {}) => `${key}${n}`, {
  stock: (name: string) => (name === 'Nichts' ? 'prize.nothing' : name),
  toFieldText: (_: unknown, text: string) => text,
  toStoredText: (key: string | undefined, text: string) =>
    key === 'prize.nothing' && text === 'Nichts' ? null : text,
});
const widgetOf = (kind: string) => prizeWidgets.get(kind) as PrizeWidget;
const read = (kind: string, query: string) =>
  readPrizes(widgetOf(kind), readWidgetParams(`file:///x/${kind}.html?${query}`), words);
const column = (changes: ParamChanges, name: string) =>
  [1, 2, 3, 4, 5, 6].map((entry) => changes[name + entry]);

test('taking out the second of six prizes moves all that the others have', () => {
  const prizes = read('wheel', 'c3=%23000000&a3=third&w4=7&t5=Mine&a6=last&t3=Nichts');
  expect(prizes.map(({ text }) => text).slice(2, 5)).toEqual(['prize.nothing', 'prize.freeSkip', 'Mine']);
  const changes = removePrize(widgetOf('wheel'), prizes, 2);
  expect(changes.n).toBe('5');
  expect(column(changes, 't')).toEqual([
    undefined,
    'prize.nothing',
    'prize.freeSkip',
    'Mine',
    'prize.pickSong',
    null,
  ]);
  expect(column(changes, 'w')).toEqual([undefined, '1', '7', '1', '1', null]);
  expect(column(changes, 'a')).toEqual([undefined, 'third', null, null, 'last', null]);
  expect(column(changes, 'c')).toEqual([undefined, '#000000', '#1cb0f6', '#8b5cf6', '#ec4899', null]);
});

test('the odds are those of the widget, whatever was typed as a weight', () => {
  const shares = (query: string) => read('wheel', `n=2&${query}`).map(({ share }) => Math.round(share));
  expect([shares(''), shares('w1=3'), shares('w1=x&w2=-4'), shares('w1=0&w2=0')]).toEqual([
    [50, 50],
    [75, 25],
    [100, 0],
    [50, 50],
  ]);
  expect(read('case_open', 'n=5&w1=8&w2=4&w3=2&w4=1&w5=0').map(({ rarity }) => rarity)).toEqual([
    0, 1, 2, 3, 5,
  ]);
});

test('a new prize forgets what another left in its place, and a reel gets a symbol that is free', () => {
  expect(addPrize(widgetOf('wheel'), read('wheel', 'n=3'))).toEqual({
    n: '4',
    t4: null,
    w4: null,
    a4: null,
    c4: null,
  });
  expect(addPrize(widgetOf('slots'), read('slots', 'n=3&y2=gem'))).toMatchObject({
    n: '4',
    i4: null,
    y4: 'bell',
  });
});

test('only a name of its own is stored', () => {
  const stored = (entry: number, typed: string) => storedPrizeName(widgetOf('wheel'), entry, typed, words);
  expect([
    stored(3, 'prize.nothing'),
    stored(3, 'Nichts'),
    stored(3, ''),
    stored(4, 'Nichts'),
    stored(9, 'prize.n9'),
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

test('a game fills as many prizes as it has actions, and heads helps where tails hurts', () => {
  const [hurt, worse, help] = [action('hurt', 'damage'), action('worse', 'reset'), action('help', 'heal')];
  expect(fillPrizes(widgetOf('plinko'), [hurt, help], 'nothing')).toMatchObject({
    n: '3',
    t1: 'HURT',
    a2: 'help',
    t3: 'nothing',
    a3: null,
    t4: null,
  });
  const many = Array.from({ length: 20 }, (_, index) => action(`a${index}`, 'heal'));
  expect(fillPrizes(widgetOf('wheel'), many, 'nothing')).toMatchObject({ n: '16', a16: 'a15' });
  const coin = (actions: WidgetAction[]) => fillPrizes(widgetOf('coin_flip'), actions, 'nothing');
  expect(coin([hurt, help])).toMatchObject({ a1: 'help', a2: 'hurt' });
  expect(coin([hurt, worse])).toMatchObject({ a1: 'hurt', a2: 'worse' });
  expect(coin([help])).toMatchObject({ a1: 'help', t2: null, a2: null });
});
