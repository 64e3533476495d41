import { expect, test, vi } from 'vitest';
import { gift } from '../../../../tests/overlays/gifts.ts';
import { type AnimationQueueOptions, createAnimationQueue } from './animationQueue.ts';

/** `at`: when the gift was given, in seconds on the launcher's clock. Older launchers don't send it. */
const createTrigger = (
  name: number,
  { at, ...fields }: { at?: number; hasActionRun?: boolean; isRestored?: boolean } = {},
) => ({
  name,
  key: `${name}`,
  hasActionRun: false,
  isRestored: false,
  gift: gift(at === undefined ? {} : { at: 1000 * at }),
  ...fields,
});

/** Creates a queue, and a function that plays all animations and returns what has happened. */
const createQueue = (options: Partial<AnimationQueueOptions<ReturnType<typeof createTrigger>>> = {}) => {
  const log: string[] = [];
  const queue = createAnimationQueue({
    canAnimationsWait: true,
    estimatedAnimationMs: 9700,
    ...options,
    playAnimation: ({ name }: ReturnType<typeof createTrigger>, isNext) =>
      log.push(isNext ? `then ${name}` : `${name}`),
    onIdle: () => log.push('idle'),
  });
  const playAll = () => {
    while (queue.isBusy()) queue.finishAnimation();
    return log;
  };
  return { ...queue, playAll };
};

test.each([
  [
    'one short animation plays, and five wait',
    {},
    ['0', 'then 1', 'then 2', 'then 3', 'then 4', 'then 5', 'idle'],
  ],
  [
    'one long animation plays, and two wait',
    { estimatedAnimationMs: 90_000 },
    ['0', 'then 1', 'then 2', 'idle'],
  ],
  [
    'only one animation plays if the streamer has turned off the queue',
    { canAnimationsWait: false },
    ['0', 'idle'],
  ],
])('when ten gifts come at once, %s', (_, options, log) => {
  for (const at of [undefined, 5]) {
    const { add, playAll } = createQueue(options);
    for (let n = 0; n < 10; n++) add(createTrigger(n, at === undefined ? {} : { at }));
    expect(playAll()).toEqual(log);
  }
});

test.each([
  ['a gift every 3 s', true, 3],
  ['a gift every 9 s', true, 9],
  ['a gift every 4 s, without a queue', false, 4],
])(
  'a copy of the widget that receives all gifts late accepts the same ones as a copy that receives them in time: %s',
  (_, canAnimationsWait, interval) => {
    const animationIntervalMs = 10_000;
    const triggers = Array.from({ length: 12 }, (__, n) => createTrigger(n, { at: n * interval }));
    const [lateQueue, punctualQueue] = [
      createQueue({ canAnimationsWait, animationIntervalMs }),
      createQueue({ canAnimationsWait, animationIntervalMs }),
    ];
    let animationEnd = 0;
    const acceptedTriggers = triggers.filter((trigger) => {
      const time = trigger.gift.at!;
      for (; punctualQueue.isBusy() && animationEnd <= time; animationEnd += animationIntervalMs)
        punctualQueue.finishAnimation();
      if (!punctualQueue.isBusy()) animationEnd = time + animationIntervalMs;
      return punctualQueue.add(trigger);
    });
    expect(acceptedTriggers.length).toBeGreaterThan(2);
    expect(triggers.filter(lateQueue.add)).toEqual(acceptedTriggers);
  },
);

test('an idle widget accepts every gift, even after the launcher’s clock was set back', () => {
  const { add, finishAnimation, isBusy } = createQueue({ canAnimationsWait: false });
  expect([100, 101].map((at) => add(createTrigger(0, { at })))).toEqual([true, false]);
  finishAnimation();
  expect(add(createTrigger(0, { at: 102 }))).toBe(true);
  expect([103, 50, 51].map((at) => add(createTrigger(0, { at })))).toEqual([false, true, false]);
  expect(isBusy()).toBe(true);
});

test('a copy that receives missed gifts after a lost connection only accepts those that the other copies have accepted', () => {
  const now = vi.spyOn(performance, 'now').mockReturnValue(0);
  const { add, playAll } = createQueue({ estimatedAnimationMs: 30_000, animationIntervalMs: 30_000 });
  expect([0, 0, 0, 0].map((at, n) => add(createTrigger(n, { at })))).toEqual([true, true, true, false]);
  playAll();
  now.mockReturnValue(100_000);
  // These gifts arrive late, but are accepted as if they had arrived in time. At 20 s, two animations would
  // have been waiting, so there was no room. At 40 s, only one would have been waiting.
  expect([20, 40, 50].map((at, n) => add(createTrigger(n, { at })))).toEqual([false, true, false]);
  playAll();
  // These gifts arrive in time: the idle widget plays the first one at once, and the second one waits.
  expect([100, 100].map((at, n) => add(createTrigger(n, { at })))).toEqual([true, true]);
  now.mockRestore();
});

test('a waiting animation whose action the game has already run is dropped for a new one, and at most 20 animations wait', () => {
  const { add, waitingTriggers } = createQueue();
  const getWaitingNames = () => waitingTriggers().map(({ name }) => name);
  for (const n of [0, 1, 2]) add(createTrigger(n, { at: 20 * n, hasActionRun: true }));
  expect(getWaitingNames()).toEqual([1, 2]);
  add(createTrigger(3, { at: 60 }));
  add(createTrigger(4, { at: 80, hasActionRun: true }));
  expect(getWaitingNames()).toEqual([3]);
  const results = Array.from({ length: 30 }, (_, n) => add(createTrigger(n, { at: 100 + 20 * n })));
  expect([getWaitingNames().length, results.filter(Boolean).length]).toEqual([20, 19]);
});
