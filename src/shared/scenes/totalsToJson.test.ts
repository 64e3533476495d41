import { expect, test } from 'vitest';
import { readBackups, totalsToJson } from './totalsToJson.ts';

test('a copy on the disk gives back what a page has told', () => {
  const told = {
    parts: new Map([[0, { of: '[1]', told: { score: new Map([['mia', 3]]), fans: new Set(['leo']) } }]]),
    best: [-Infinity, null, 'Rose'],
  };
  const written = JSON.stringify({ goal: totalsToJson(told) });
  expect(readBackups(JSON.parse(written))).toEqual(new Map([['goal', told]]));
});
