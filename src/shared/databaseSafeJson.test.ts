/*
 * Checks that `toDatabaseSafeJson` replaces only the rejected characters, and that its result is
 * still valid JSON.
 */
import { expect, test } from 'vitest';
import { toDatabaseSafeJson } from './databaseSafeJson.ts';

test.each([
  ['the first half of an emoji', 'Lea \ud83c', 'Lea \uFFFD'],
  ['the second half of an emoji', '\udf39 Lea', '\uFFFD Lea'],
  ['the character 0', 'a\0b', 'a\uFFFDb'],
  ['a whole emoji', 'Lea 🌹', 'Lea 🌹'],
  ['text that looks like an escape', String.raw`C:\ud83c\u0000 \\ud83c`, String.raw`C:\ud83c\u0000 \\ud83c`],
  [
    'text that looks like an escape, before half an emoji',
    String.raw`\ud83c` + '\ud83c"',
    String.raw`\ud83c` + '\uFFFD"',
  ],
])('toStorableJson: %s', (_, text, stored) => {
  // The text is both key and value, because field names must be cleaned like values.
  expect(JSON.parse(toDatabaseSafeJson(JSON.stringify({ [text]: text })))).toEqual({ [stored]: stored });
});
