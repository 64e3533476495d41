import { registerRestorableState } from '../page/restorableState.ts';
import type { GiftTriggerHit } from '../stream/giftTrigger.ts';
import { removeActionAfterAnimation } from '../stream/actionsAfterAnimations.ts';

// Plays a widget's animations one after another, for instance the spins of a wheel.
//
// A widget may be open on several pages, its copies. All of them must play the same gifts, although a gift
// reaches some of them late. So whether a gift still finds room doesn't depend on the copy's own queue, but
// on the times at which the gifts were given.
//
// Example: an animation takes 10 s, so five may wait. Ten gifts are given at the same moment. Every copy
// accepts the first six: one animation plays, five wait. A copy that was offline for 30 s accepts the same
// six, although it is idle when they arrive.

/** How long a gift may wait for its animation, in ms. Later, viewers no longer watch for it. */
const MAX_WAIT_MS = 45_000;
/**
 * The most animations that can wait in this copy of the widget. Usually `maxWaiting` is the limit. But after
 * a lost connection, or on a slow computer, many accepted gifts arrive at once, and more animations wait.
 */
const MAX_WAITING = 20;
/**
 * If a gift takes this much longer to arrive than the fastest one, the connection was lost meanwhile. In ms.
 */
const LATE_GIFT_MS = 3000;
/** How long animations are kept while the streamer hides the widget, in ms: viewers have paid for them. */
const MAX_HIDDEN_MS = 5 * 60_000;

type QueuedTrigger = Pick<GiftTriggerHit, 'gift' | 'hasActionRun' | 'isRestored' | 'key'>;

export interface AnimationQueueOptions<T> {
  /** If false, a trigger that comes during an animation is dropped. */
  canAnimationsWait: boolean;
  /** About how long one animation takes, in ms. The longer an animation is, the fewer may wait. */
  estimatedAnimationMs: number;
  /**
   * The exact time from the start of one animation to the start of the next, in ms. By default, it is
   * `estimatedAnimationMs`.
   */
  animationIntervalMs?: number;
  /**
   * Starts an animation. `followsAnotherAnimation`: the previous animation has just ended, so the widget is
   * still on screen.
   */
  playAnimation: (trigger: T, followsAnotherAnimation: boolean) => void;
  /** Called when an animation has ended and no other is waiting. */
  onIdle: () => void;
}

export interface AnimationQueue<T> {
  /** Plays the trigger's animation now or later. Returns false if the trigger was dropped. */
  add(trigger: T): boolean;
  /** Ends the animation, and starts the next one. Call it when its result was visible for long enough. */
  finishAnimation(): void;
  isBusy(): boolean;
  waitingTriggers(): readonly T[];
}

/** Creates a queue that holds about 45 seconds of animations, but at least 2 and at most 8 animations. */
export const createAnimationQueue = <T extends QueuedTrigger>({
  canAnimationsWait,
  estimatedAnimationMs,
  animationIntervalMs = estimatedAnimationMs,
  playAnimation,
  onIdle,
}: AnimationQueueOptions<T>): AnimationQueue<T> => {
  const maxWaiting = canAnimationsWait
    ? Math.max(2, Math.min(8, Math.round(MAX_WAIT_MS / estimatedAnimationMs)))
    : 0;
  let waitingTriggers: T[] = [];
  let isBusy = false;
  /**
   * The times of an imagined queue in which every gift arrived without delay. They are the same in all copies
   * of the widget, so all copies accept the same gifts. In ms on the launcher's clock.
   * - `at`: when the latest gift was given.
   * - `until`: when the last accepted animation would end.
   */
  let scheduleOnLauncherClock = { at: -Infinity, until: -Infinity };
  /**
   * The difference between this page's clock and the launcher's, measured with the gift that has arrived
   * fastest.
   */
  let launcherClockOffset = Infinity;

  registerRestorableState({
    endsSoon: () => true,
    keptWhileHiddenMs: MAX_HIDDEN_MS,
    save: () => scheduleOnLauncherClock,
    restore: (saved) => void (scheduleOnLauncherClock = saved),
  });

  /**
   * Returns whether there is time for the trigger's animation, now or later. If so, reserves this time in
   * `scheduleOnLauncherClock`.
   */
  const reserveTime = ({ gift: { at } }: T): boolean => {
    // Older launchers don't send the time of a gift. Then only check whether the queue has room.
    if (at === undefined) return !isBusy || waitingTriggers.length < maxWaiting;
    const offset = performance.now() - at;
    const wasClockSetBack = at < scheduleOnLauncherClock.at;
    launcherClockOffset = wasClockSetBack ? offset : Math.min(launcherClockOffset, offset);
    const isIdleAndOnTime = !isBusy && offset - launcherClockOffset < LATE_GIFT_MS;
    const until = wasClockSetBack || isIdleAndOnTime ? at : Math.max(at, scheduleOnLauncherClock.until);
    const animationsBefore = Math.ceil((until - at) / animationIntervalMs);
    const hasRoom = animationsBefore === 0 || animationsBefore <= maxWaiting;
    scheduleOnLauncherClock = { at, until: hasRoom ? until + animationIntervalMs : until };
    return hasRoom;
  };

  return {
    add(trigger) {
      if (!trigger.isRestored && !reserveTime(trigger)) return false;
      if (!isBusy) {
        isBusy = true;
        playAnimation(trigger, false);
        return true;
      }
      const triggers = [...waitingTriggers, trigger];
      // The game has already run the actions of some of these animations, for another copy of the widget.
      // Drop these animations if the game must still run the action of another one.
      const hasUnrunAction = triggers.some(({ hasActionRun }) => !hasActionRun);
      for (const { key, hasActionRun } of triggers)
        if (hasUnrunAction && hasActionRun) removeActionAfterAnimation(key);
      waitingTriggers = triggers.filter(({ hasActionRun }) => !hasUnrunAction || !hasActionRun);
      if (waitingTriggers.length <= MAX_WAITING) return true;
      waitingTriggers.pop();
      return false;
    },
    finishAnimation() {
      const nextTrigger = waitingTriggers.shift();
      if (nextTrigger !== undefined) {
        playAnimation(nextTrigger, true);
        return;
      }
      isBusy = false;
      onIdle();
    },
    isBusy: () => isBusy,
    waitingTriggers: () => waitingTriggers,
  };
};
