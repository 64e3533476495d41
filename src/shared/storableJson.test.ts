import { expect, test } from 'vitest';
import { toStorableJson } from './storableJson.ts';

test.each([
  ['half an emoji', 'Lea \ud83c', 'Lea \uFFFD'],
  ['the other half', '\udf39 Lea', '\uFFFD Lea'],
  ['the character of number 0', 'a\0b', 'a\uFFFDb'],
  ['a whole emoji', 'Lea 🌹', 'Lea 🌹'],
  ['what only looks like an escape', String.raw`C:\ud83c\u0000 \\ud83c`, String.raw`C:\ud83c\u0000 \\ud83c`],
  ['both at once', String.raw`\ud83c` + '\ud83c"', String.raw`\ud83c` + '\uFFFD"'],
])('%s', (_, text, stored) => {
  expect(JSON.parse(toStorableJson(JSON.stringify({ [text]: text })))).toEqual({ [stored]: stored });
});
