import { type RocketGift, enqueue } from './rocketGifts.ts';

/** The shortest time between two launches, in ms, however fast gifts come. */
const STAGGER_MS = 120;

/** Launches queued rockets one after another, but never more than `maxFlying` at once. */
export const createRocketLaunchQueue = ({
  maxFlying,
  getFlyingCount,
  launch,
}: {
  maxFlying: number;
  getFlyingCount: () => number;
  launch: (gift: RocketGift) => void;
}) => {
  let queue: readonly RocketGift[] = [];
  let lastLaunchAt = -Infinity;
  let isLaunchScheduled = false;

  const canLaunch = (): boolean => queue.length > 0 && getFlyingCount() < maxFlying;

  const scheduleNextLaunch = (): void => {
    if (isLaunchScheduled || !canLaunch()) return;
    isLaunchScheduled = true;
    const launchFirstInQueue = (): void => {
      isLaunchScheduled = false;
      const [rocketGift, ...remainingQueue] = queue;
      if (!rocketGift || !canLaunch()) return;
      queue = remainingQueue;
      lastLaunchAt = performance.now();
      launch(rocketGift);
      scheduleNextLaunch();
    };
    setTimeout(launchFirstInQueue, Math.max(0, lastLaunchAt + STAGGER_MS - performance.now()));
  };

  return {
    add(rocketGift: RocketGift): void {
      queue = enqueue(queue, rocketGift);
      scheduleNextLaunch();
    },
    /** Call this when a rocket has burst, because the next one may then start. */
    scheduleNextLaunch,
  };
};
