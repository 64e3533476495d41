/*
 * Checks the energy calculation without a page or a real clock, because times are plain numbers
 * handed to the meter. `playEvents` sends a meter through a timeline in frames of a chosen length,
 * and each timeline must end the same with short and long frames. The other tests cover the
 * levels, and the handover from one meter to the next through `save` and `restore`.
 */
import { expect, test } from 'vitest';
import { createHypeEnergy, levelFor } from './hypeEnergy.ts';

const OPTIONS = { goal: 1000, decay: 10, cool: 10_000 };

/**
 * Adds points at the given times, in ms. Returns the final energy, and how often the meter was full: "2 test"
 * is the second time, caused by a test.
 */
const playEvents = (
  events: readonly (readonly [at: number, points: number, isTest?: boolean])[],
  { frameMs = 1000, end = 0, options = OPTIONS } = {},
) => {
  const meter = createHypeEnergy(options);
  const maxes: string[] = [];
  let now = 0;
  // Ends exactly at `until`, even between two frames. Events must be in ascending order, because
  // `now` is set to `until` in any case.
  const advanceTo = (until: number) => {
    for (; now < until; now += frameMs) meter.advance(now);
    meter.advance((now = until));
  };
  for (const [time, points, isTest = false] of events) {
    advanceTo(time);
    const max = meter.add(points, isTest, now);
    if (max) maxes.push(`${max.timesFull}${max.canRunAction ? '' : ' test'}`);
  }
  advanceTo(end);
  return { energy: Math.round(meter.getEnergy()), maxes };
};

// In the first case, 12.5 s at 10 points per second take 125 from 500. In the `cool` case, the
// additions at 3000 and 9999 stop at 995, and only the one at 10,000 fills the meter again.
test.each([
  ['drains at the same speed with any frame rate', [[0, 500]], 12_500, { energy: 375, maxes: [] }],
  [
    'stays full for a moment and then falls; points beyond the goal are lost',
    [
      [0, 900],
      [0, 500],
    ],
    1900,
    { energy: 600, maxes: ['1'] },
  ],
  [
    'adds the points that come while it is full afterwards',
    [
      [0, 1000],
      [900, 300],
    ],
    1900,
    { energy: 900, maxes: ['1'] },
  ],
  [
    'is nearly full until `cool` has passed',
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
    'runs no action for a test',
    [
      [0, 1000, true],
      [11_000, 900],
    ],
    11_000,
    { energy: 1000, maxes: ['1 test', '2'] },
  ],
  [
    'runs no action if tests have filled more than half of it',
    [
      [0, 700, true],
      [0, 300],
    ],
    0,
    { energy: 1000, maxes: ['1 test'] },
  ],
] as const)('the meter %s', (_, events, end, expected) => {
  for (const frameMs of [16, 1000]) expect(playEvents(events, { frameMs, end })).toEqual(expected);
});

test('a level is lost only a little below the share at which it is reached', () => {
  // Level 3 starts at 0.4 and is kept above 0.375, so 0.376 still gives 3 but 0.375 gives 2. The
  // fall to 0.1 skips the levels between 5 and 1.
  const levels = [0.2, 0.4, 0.39, 0.376, 0.375, 0.4, 0.8, 1, 0.1];
  let level = 1;
  // Each result is the current level for the next share, so the order of the shares matters.
  expect(levels.map((share) => (level = levelFor(share, level)))).toEqual([2, 3, 3, 3, 2, 3, 5, 5, 1]);
});

// With the goal 500, the saved 800 becomes 0.6 × 500 = 300. In the last case, 9900 ms of cooldown
// remain, so adding 1000 points can't fill the meter.
test.each([
  ['the energy is the same', [800], OPTIONS, 0, { energy: 800, next: 1 }],
  [
    'if a lower goal is already reached, the meter falls and runs no action',
    [800],
    { ...OPTIONS, goal: 500 },
    0,
    { energy: 300, next: 1 },
  ],
  [
    'after the meter was full, it can’t be full again at once',
    [1000],
    OPTIONS,
    100,
    { energy: 600, next: undefined },
  ],
])('a new page continues from the saved energy: %s', (_, points, options, time, expected) => {
  const previousMeter = createHypeEnergy(OPTIONS);
  for (const each of points) previousMeter.add(each, false, 0);
  previousMeter.advance(time);
  const meter = createHypeEnergy(options);
  // Times count from the opening of a page. The new page restores the energy 50 ms after its own opening.
  meter.restore(previousMeter.save(time), 50);
  meter.advance(50);
  // Read the energy before `add` below changes it.
  const energy = Math.round(meter.getEnergy());
  expect({ energy, next: meter.add(1000, false, 50)?.timesFull }).toEqual(expected);
});
