import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { launchPad } from './launchPad.ts';
import { volley } from './shells.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([1, 6, 20])('a rush never has more than %i rockets in the air, and every gift bursts', (most) => {
  const launches: number[] = [];
  let flying = 0;
  let busiest = 0;
  let worth = 0;
  const pad = launchPad({
    most,
    inTheAir: () => flying,
    launch(shell) {
      launches.push(performance.now());
      busiest = Math.max(busiest, ++flying);
      setTimeout(() => {
        flying--;
        worth += shell.worth;
        pad.next();
      }, 1300);
    },
  });
  for (let i = 0; i < 600; i++) {
    for (const shell of volley(gift({ sender: `viewer${i % 40}`, coins: 5 }), 1 + (i % 3))) pad.add(shell);
    vi.advanceTimersByTime(33);
  }
  vi.advanceTimersByTime(60_000);
  expect(busiest).toBe(Math.min(most, 11));
  expect(Math.min(...launches.slice(1).map((at, i) => at - (launches[i] ?? 0)))).toBeGreaterThanOrEqual(120);
  expect([flying, worth]).toEqual([0, 6000]);
});
