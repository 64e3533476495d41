import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createThrottledSums } from './throttledSums.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('amounts that come every 40 ms are passed on as a few sums, and none is lost', () => {
  const passedOn: [at: number, who: string, amount: number][] = [];
  const start = performance.now();
  const throttledSums = createThrottledSums<string>(650, (who, amount) =>
    passedOn.push([performance.now() - start, who, amount]),
  );
  for (let i = 0; i < 50; i++) {
    throttledSums.add('mia', 1);
    if (i === 10) throttledSums.add('lou', 7);
    vi.advanceTimersByTime(40);
  }
  vi.advanceTimersByTime(5000);
  expect(passedOn.map(([at, who]) => [at, who])).toEqual([
    [0, 'mia'],
    [400, 'lou'],
    [650, 'mia'],
    [1300, 'mia'],
    [1950, 'mia'],
    [2600, 'mia'],
  ]);
  expect(passedOn.reduce((sum, [, , amount]) => sum + amount, 0)).toBe(57);
  expect(vi.getTimerCount()).toBe(0);

  throttledSums.add('mia', 1);
  throttledSums.clear();
  vi.advanceTimersByTime(5000);
  expect(passedOn).toHaveLength(6);
});
