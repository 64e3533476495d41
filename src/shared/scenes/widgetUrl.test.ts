import { expect, test } from 'vitest';
import { widgets } from '../widgets/widgets.ts';
import { toZlgameUrl, mergeSavedUrl, previewUrl, setUrlParams, urlParam, widgetKindOf } from './widgetUrl.ts';

const GOAL = 'file:///app/overlays/goal.html';

test.each([
  [`${GOAL}?a=1&b=2&a=3`, { a: 'x y', b: null, c: '' }, `${GOAL}?a=x+y&c=`],
  ['zlgame://game/lightning.html', { on: '1' }, 'zlgame://game/lightning.html?on=1'],
  ['overlays/goal.html?a=1', { a: '2' }, 'overlays/goal.html?a=1'],
])('setting the parameters of %s to %j gives %s', (url, params, expected) => {
  expect(setUrlParams(url, params)).toBe(expected);
});

test('the kind of a widget and its settings are read from its URL', () => {
  const kinds = [`${GOAL}?x=1`, 'file:///app/overlays/strange.html', 'zlgame://game/goal.html', null];
  expect(kinds.map((url) => widgetKindOf(url, widgets))).toEqual(['goal', null, null, null]);
  expect([urlParam(`${GOAL}?x=&y=2`, 'x'), urlParam(GOAL, 'x'), urlParam('goal.html', 'x')]).toEqual([
    '',
    null,
    null,
  ]);
});

test('the URL of a preview has the parameter `frame` and the language of the launcher', () => {
  expect(previewUrl(`${GOAL}?lang=de&x=1`, 'en')).toBe(`${GOAL}?x=1&frame=1`);
  expect(previewUrl(GOAL, 'pt-BR')).toBe(`${GOAL}?frame=1&lang=pt`);
  expect(previewUrl('goal.html', 'de')).toBe('goal.html');
});

test.each([
  ['file:///old/overlays/goal.html?color=red&x=1', `${GOAL}?color=red&n=2&x=1`],
  ['file:///old/overlays/wheel.html?color=red', `${GOAL}?color=blue&n=2`],
  ['', `${GOAL}?color=blue&n=2`],
])('a game’s overlay keeps its page and gets the settings of %s', (savedUrl, expected) => {
  expect(mergeSavedUrl(`${GOAL}?color=blue&n=2`, savedUrl)).toBe(expected);
});

test.each([
  [
    'file:///C:/B%C3%BChne%20%231%20100%25/overlays/goal.html?a=%2Foverlays%2F#x',
    'zlgame://overlays/goal.html?a=%2Foverlays%2F#x',
  ],
  ['file:///D:/overlays/app/overlays/goal.html', 'zlgame://overlays/goal.html'],
  ['zlgame://game/meter.html?a=1', 'zlgame://game/meter.html?a=1'],
  ['https://example.com/overlays/goal.html', 'https://example.com/overlays/goal.html'],
])('a frame for %s loads %s', (url, frameUrl) => expect(toZlgameUrl(url)).toBe(frameUrl));
