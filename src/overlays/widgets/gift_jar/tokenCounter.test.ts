import { expect, test } from 'vitest';
import { gift, streak } from '../../../../tests/overlays/gifts.ts';
import { getKeptObjects } from '../../kit/stream/keepAcrossReloads.ts';
import { createJarTokenCounter } from './tokenCounter.ts';

const settings = { mode: 'gift', per: 10, max: 8, cap: 6, empty: true } as const;
const createRoses = (n: number) => Array.from({ length: n }, () => gift());

test.each([
  ['a gift event drops at most `max` tokens', {}, [gift({ count: 20 })], [8]],
  ['a streak drops a token for each new gift', {}, streak(3), [1, 1, 1, 0]],
  [
    'in coins mode, cheap gifts add up to a token',
    { mode: 'coins' },
    createRoses(11),
    [0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0],
  ],
  [
    'in coins mode, a large gift drops at most `max` tokens, and the rest is lost',
    { mode: 'coins' },
    [gift({ coins: 30_000 }), ...createRoses(2)],
    [8, 0, 0],
  ],
] as const)('%s', (_, changedSettings, gifts, tokenCounts) => {
  const jar = createJarTokenCounter({ ...settings, ...changedSettings });
  expect(gifts.map(jar.addGift)).toEqual(tokenCounts);
});

test('a full jar spills, ignores gifts meanwhile, and then starts again', () => {
  const jar = createJarTokenCounter(settings);
  const addSix = () => Array.from({ length: 6 }, jar.addToken).filter(Boolean);
  expect(addSix()).toEqual([{ timesFull: 1, isSpilling: true }]);
  expect(jar.addGift(gift())).toBe(0);
  jar.resetCount();
  expect(jar.count()).toBe(0);
  jar.finishSpilling();
  expect(jar.addGift(gift())).toBe(1);
  expect(addSix()).toEqual([{ timesFull: 2, isSpilling: true }]);
});

test('a streak that ends while the jar spills is removed from memory', () => {
  const jar = createJarTokenCounter(settings);
  const [firstEvent, ...laterEvents] = streak(3);
  jar.addGift(firstEvent!);
  for (let i = 0; i < 6; i++) jar.addToken();
  expect(laterEvents.map(jar.addGift)).toEqual([0, 0, 0]);
  expect(getKeptObjects().at(-1)).toEqual({ steps: new Map(), totals: new Map() });
});

test('a jar that never spills reports only once that it is full, and continues to count', () => {
  const jar = createJarTokenCounter({ ...settings, empty: false });
  expect(Array.from({ length: 30 }, jar.addToken).filter(Boolean)).toEqual([
    { timesFull: 1, isSpilling: false },
  ]);
  expect([jar.count(), jar.addGift(gift())]).toEqual([30, 1]);
});

test.each([
  ['with the same settings, the count stays', {}, 5],
  ['if the jar is smaller now, it has spilled', { cap: 4 }, 1],
  ['if the jar never spills, the count stays', { cap: 4, empty: false }, 5],
])('a new page restores the level: %s', (_, changedSettings, count) => {
  const previousJar = createJarTokenCounter(settings);
  for (let i = 0; i < 5; i++) previousJar.addToken();
  const jar = createJarTokenCounter({ ...settings, ...changedSettings });
  jar.restore(previousJar.save());
  expect([jar.count(), jar.addToken()?.timesFull]).toEqual([
    count,
    count === 5 && !('cap' in changedSettings) ? 1 : undefined,
  ]);
});
