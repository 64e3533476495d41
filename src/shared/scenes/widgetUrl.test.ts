import { expect, test } from 'vitest';
import { widgets } from '../widgets/widgets.ts';
import { getFrameUrl, mergeSavedUrl, previewUrl, setUrlParams, urlParam, widgetKindOf } from './widgetUrl.ts';

const GOAL = 'file:///app/overlays/goal.html';

test.each([
  [`${GOAL}?a=1&b=2&a=3`, { a: 'x y', b: null, c: '' }, `${GOAL}?a=x+y&c=`],
  ['zlgame://game/lightning.html', { on: '1' }, 'zlgame://game/lightning.html?on=1'],
  ['overlays/goal.html?a=1', { a: '2' }, 'overlays/goal.html?a=1'],
])('%s with %j is %s', (address, params, expected) => {
  expect(setUrlParams(address, params)).toBe(expected);
});

test('a widget is known by its page, and read by its query', () => {
  const kinds = [`${GOAL}?x=1`, 'file:///app/overlays/strange.html', 'zlgame://game/goal.html', null];
  expect(kinds.map((address) => widgetKindOf(address, widgets))).toEqual(['goal', null, null, null]);
  expect([urlParam(`${GOAL}?x=&y=2`, 'x'), urlParam(GOAL, 'x'), urlParam('goal.html', 'x')]).toEqual([
    '',
    null,
    null,
  ]);
});

test('on the canvas a widget knows that it is arranged, and follows the language of the launcher', () => {
  expect(previewUrl(`${GOAL}?lang=de&x=1`, 'en')).toBe(`${GOAL}?x=1&frame=1`);
  expect(previewUrl(GOAL, 'pt-BR')).toBe(`${GOAL}?frame=1&lang=pt`);
  expect(previewUrl('goal.html', 'de')).toBe('goal.html');
});

test.each([
  ['file:///old/overlays/goal.html?color=red&x=1', `${GOAL}?color=red&n=2&x=1`],
  ['file:///old/overlays/wheel.html?color=red', `${GOAL}?color=blue&n=2`],
  ['', `${GOAL}?color=blue&n=2`],
])('a built-in overlay stays where it is and takes the settings of %s', (saved, expected) => {
  expect(mergeSavedUrl(`${GOAL}?color=blue&n=2`, saved)).toBe(expected);
});

test.each([
  [
    'file:///C:/B%C3%BChne%20%231%20100%25/overlays/goal.html?a=%2Foverlays%2F#x',
    'zlgame://overlays/goal.html?a=%2Foverlays%2F#x',
  ],
  ['file:///D:/overlays/app/overlays/goal.html', 'zlgame://overlays/goal.html'],
  ['zlgame://game/meter.html?a=1', 'zlgame://game/meter.html?a=1'],
  ['https://example.com/overlays/goal.html', 'https://example.com/overlays/goal.html'],
])('the frame of %s loads %s', (address, drawn) => expect(getFrameUrl(address)).toBe(drawn));
