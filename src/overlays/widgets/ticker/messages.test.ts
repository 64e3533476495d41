import { expect, test } from 'vitest';
import { getBannerSizes } from './bannerSizes.ts';
import { getTickerMessages, shortenMessage } from './messages.ts';

test.each([
  [['a', ' ', ' b ', 'c'], 4, ['a', 'b', 'c']],
  [['a', 'b', 'c'], 2, ['a', 'b']],
  [['  ', 'b'], 1, ['default']],
])('the messages %j, of which %i are used, become %j', (slots, count, messages) => {
  expect(getTickerMessages(slots, count, 'default')).toEqual(messages);
});

const LIKES = 'Tap the screen — likes count too!';
test.each([
  [LIKES, 99, LIKES],
  [LIKES, 30, 'Tap the screen — likes count…'],
  [LIKES, 22, 'Tap the screen…'],
  ['one, two', 6, 'one…'],
  ['averyveryverylongword and more', 8, 'averyve…'],
  ['🦄🦄🦄🦄🦄', 5, '🦄🦄…'],
  ['!', 0, '!'],
])('"%s" with space for %i letters becomes "%s"', (message, maxLength, shortened) => {
  expect(shortenMessage(message, (text) => text.length <= maxLength)).toBe(shortened);
});

test.each([
  ['pill', 800, 100, { plate: 74, length: 736.5, bubble: 74, overlap: 28.12, letters: 31.08 }],
  ['ribbon', 800, 100, { plate: 64, tail: 39.68, letters: 28.16 }],
  ['pill', 400, 400, { plate: 56 }],
  ['ribbon', 1, 1, { plate: 24, length: 43.2 }],
] as const)('the sizes of a %s in a frame of %i × %i', (style, width, height, sizes) => {
  const rounded = Object.fromEntries(
    Object.entries(getBannerSizes(width, height, { style, icon: true })).map(([name, px]) => [
      name,
      +px.toFixed(2),
    ]),
  );
  expect(rounded).toMatchObject(sizes);
});
