import { expect, test } from 'vitest';
import { parseWidgetBackups, mapsAndSetsToJson } from './mapsAndSetsToJson.ts';

test('totals stay the same when they are saved as JSON and read again', () => {
  const totals = {
    parts: new Map([[0, { of: '[1]', told: { score: new Map([['mia', 3]]), fans: new Set(['leo']) } }]]),
    best: [-Infinity, null, 'Rose'],
  };
  const json = JSON.stringify({ goal: mapsAndSetsToJson(totals) });
  expect(parseWidgetBackups(JSON.parse(json))).toEqual(new Map([['goal', totals]]));
});
