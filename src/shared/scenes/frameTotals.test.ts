import { beforeEach, expect, test } from 'vitest';
import type { HostMessage } from './frameMessages.ts';
import { createFrameTotals, type FrameTotals } from './frameTotals.ts';

let totals: FrameTotals;
let said: string[];
let late: () => void;
beforeEach(() => {
  said = [];
  totals = createFrameTotals((_ms, step) => (late = step));
});

const tell = (page: string) => (message: HostMessage) => {
  const what = message.__zl === 'forward' ? message.channel : message.__zl;
  said.push(`${page} ${what}${message.__zl === 'goOn' ? ` ${String(message.totals)}` : ''}`);
};
const event = (page: string, name: string) =>
  totals.forward('goal', { __zl: 'forward', channel: name, args: [] }, tell(page));
const hear = (page: string, data: object) => totals.hear('goal', data, tell(page));
const change = (from: string, to: string) => totals.change('goal', tell(from), () => said.push(`open ${to}`));

test('a page goes on from the totals of the one before it, then hears what came in between', () => {
  hear('a', { __zl: 'counting' });
  event('a', '1');
  change('a', 'b');
  event('a', '2');
  hear('a', { __zl: 'totals', totals: 31_000 });
  event('b', '3');
  // The streamer types on, before the second page has begun.
  change('b', 'c');
  hear('c', { __zl: 'ready' });
  event('c', '4');
  hear('c', { __zl: 'counting' });
  event('c', '5');
  late();
  expect(said).toEqual([
    'a 1',
    'a askTotals',
    'open b',
    'open c',
    'c goOn 31000',
    'c 2',
    'c 3',
    'c 4',
    'c 5',
  ]);
});

test('a page that counts nothing goes at once, and one that hangs after a while', () => {
  change('a', 'b');
  event('b', '1');
  hear('b', { __zl: 'counting' });
  change('b', 'c');
  event('b', '2');
  late();
  hear('b', { __zl: 'totals', totals: 5 });
  hear('c', { __zl: 'counting' });
  expect(said).toEqual(['open b', 'b 1', 'b askTotals', 'open c', 'c 2']);
});

test('an element that was taken away begins anew', () => {
  hear('a', { __zl: 'counting' });
  change('a', 'b');
  hear('a', { __zl: 'totals', totals: 5 });
  totals.forget('goal');
  event('b', '1');
  hear('b', { __zl: 'counting' });
  expect(said).toEqual(['a askTotals', 'open b', 'b 1']);
});
