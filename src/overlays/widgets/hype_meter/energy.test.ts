/*
 * Plays timed points into the energy meter and checks its level, its maxes and what another page
 * takes over. `play` moves a simulated clock, so the same events can run at different frame
 * lengths with equal results.
 */
import { expect, test } from 'vitest';
import { hypeEnergy, levelFor } from './energy.ts';

const GOAL = { goal: 1000, decay: 10, cool: 10_000 };

/** Adds points at these times, ms, and answers the maxes: "2 test" is the second, of which the game hears nothing. */
const play = (
  events: readonly (readonly [at: number, points: number, isTest?: boolean])[],
  { frameMs = 1000, end = 0, options = GOAL } = {},
) => {
  const meter = hypeEnergy(options);
  const maxes: string[] = [];
  let now = 0;
  const pass = (until: number) => {
    for (; now < until; now += frameMs) meter.advance(now);
    // Lands exactly on the requested time, which needn't be a multiple of the frame, so that `add`
    // finds a meter that is up to date. Events must therefore be in order of time.
    meter.advance((now = until));
  };
  for (const [at, points, isTest = false] of events) {
    pass(at);
    const max = meter.add(points, isTest, now);
    if (max) maxes.push(`${max.number}${max.isReal ? '' : ' test'}`);
  }
  pass(end);
  return { energy: Math.round(meter.energy()), maxes };
};

test.each([
  ['drains by the time, not by the frame', [[0, 500]], 12_500, { energy: 375, maxes: [] }],
  [
    'stays full, then falls; what was beyond is gone',
    [
      [0, 900],
      [0, 500],
    ],
    1900,
    { energy: 600, maxes: ['1'] },
  ],
  [
    'keeps what comes meanwhile',
    [
      [0, 1000],
      [900, 300],
    ],
    1900,
    { energy: 900, maxes: ['1'] },
  ],
  [
    'looks full until the next may come',
    [
      [0, 1000],
      [3000, 900],
      [9999, 900],
      [10_000, 900],
    ],
    10_000,
    { energy: 1000, maxes: ['1', '2'] },
  ],
  [
    'a test asks nothing of the game',
    [
      [0, 1000, true],
      [11_000, 900],
    ],
    11_000,
    { energy: 1000, maxes: ['1 test', '2'] },
  ],
  [
    'nor does what tests filled by more than half',
    [
      [0, 700, true],
      [0, 300],
    ],
    0,
    { energy: 1000, maxes: ['1 test'] },
  ],
] as const)('the meter %s', (_, events, end, expected) => {
  // Draining in 16 ms steps or 1000 ms steps must give the same energy: 500 points lose 125 in
  // 12.5 s either way.
  for (const frameMs of [16, 1000]) expect(play(events, { frameMs, end })).toEqual(expected);
});

test('a level is reached at its line, and lost a little below it', () => {
  const levels = [0.2, 0.4, 0.39, 0.376, 0.375, 0.4, 0.8, 1, 0.1];
  let level = 1;
  // Each result is the next call's level. From level 3, 0.376 is still above 0.4 minus the margin
  // of 0.025, but 0.375 isn't, so the level falls to 2.
  expect(levels.map((share) => (level = levelFor(share, level)))).toEqual([2, 3, 3, 3, 2, 3, 5, 5, 1]);
});

test.each([
  ['as full as it was', [800], GOAL, 0, { energy: 800, next: 1 }],
  ['full by a lower goal, without another max', [800], { ...GOAL, goal: 500 }, 0, { energy: 300, next: 1 }],
  ['after a max, which rests on', [1000], GOAL, 100, { energy: 600, next: undefined }],
])('another page goes on: %s', (_, points, options, at, expected) => {
  const old = hypeEnergy(GOAL);
  for (const each of points) old.add(each, false, 0);
  old.advance(at);
  const meter = hypeEnergy(options);
  // Its clock began later.
  meter.goOn(old.tell(at), 50);
  // Nothing drains here, because `goOn` has set the meter's time to 50.
  meter.advance(50);
  const energy = Math.round(meter.energy());
  // After the max, 9900 ms of rest are handed over, so even 1000 more points bring no max.
  expect({ energy, next: meter.add(1000, false, 50)?.number }).toEqual(expected);
});
