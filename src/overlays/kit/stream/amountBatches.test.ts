import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createAmountBatches } from './amountBatches.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('gains that come every 40 ms show as a few amounts, and none is lost', () => {
  const shown: [at: number, who: string, amount: number][] = [];
  const start = performance.now();
  const gains = createAmountBatches<string>(650, (who, amount) =>
    shown.push([performance.now() - start, who, amount]),
  );
  for (let i = 0; i < 50; i++) {
    gains.add('mia', 1);
    if (i === 10) gains.add('lou', 7);
    vi.advanceTimersByTime(40);
  }
  vi.advanceTimersByTime(5000);
  expect(shown.map(([at, who]) => [at, who])).toEqual([
    [0, 'mia'],
    [400, 'lou'],
    [650, 'mia'],
    [1300, 'mia'],
    [1950, 'mia'],
    [2600, 'mia'],
  ]);
  expect(shown.reduce((sum, [, , amount]) => sum + amount, 0)).toBe(57);
  expect(vi.getTimerCount()).toBe(0);

  gains.add('mia', 1);
  gains.clear();
  vi.advanceTimersByTime(5000);
  expect(shown).toHaveLength(6);
});
