import {
  registerPendingOutcome,
  fireOutcome,
  isCatchingUp,
  createShowTimers,
  beforePageIsReplaced,
} from '../../kit/kit.ts';
import type { SavedTally, GoalTally } from './goalTally.ts';
import { type MoveType, MOVE_MS } from './goalBar.ts';

/**
 * A new page waits for this time, in ms, before it celebrates a goal that is already reached. In the
 * meantime, it may get the state of the previous page.
 */
const OPENING_DELAY_MS = 400;
/** How long a reached goal is celebrated before the next round starts, in ms. */
const CELEBRATION_MS = 1800;
/**
 * Several goals may have been reached before this page was open. Only the first is celebrated. The others are
 * shown for this time, in ms, so that new gifts needn't wait.
 */
const SKIPPED_ROUND_MS = 200;
/**
 * How many rounds may be registered as pending outcomes. Another copy of the widget may celebrate them
 * minutes earlier.
 */
const MAX_PENDING_ROUNDS = 50;

export interface GoalSequenceOptions {
  tally: GoalTally;
  /** With `static`, there is only one round. */
  mode: string;
  /** The game and the action that runs when the goal is reached. */
  wg: string;
  act: string;
  /** The page's IN GAME chip. */
  chip: Element;
  /** Called when the tally has changed. `gained` is what the event has added; 0 if there was no event. */
  showTally: (move: MoveType, gained: number) => void;
  celebrate: () => void;
  /** Called when the celebration ends and the next round starts. */
  endCelebration: () => void;
}

/**
 * Leads from goal to goal. A large gift may reach several goals at once: each is celebrated, one after
 * another. Gifts that come during a celebration count for the next round.
 */
export const createGoalSequence = ({
  tally,
  mode,
  wg,
  act,
  chip,
  showTally,
  celebrate,
  endCelebration,
}: GoalSequenceOptions) => {
  const timers = createShowTimers();
  let isCelebrating = false;
  let detachChip = (): void => {};
  /** The celebration that waits until the bar has reached the goal. */
  let pendingCelebration: (() => void) | undefined;
  /** The last round that is registered as a pending outcome. */
  let lastPendingRound = 0;
  /** The last round that was reached before this page was open. */
  let lastMissedRound = 0;

  const getKey = (round: number): string => `goal${round}`;
  const registerReachedRounds = (): void => {
    const lastReachedRound = tally.round() - 1 + Math.min(tally.countReached(), MAX_PENDING_ROUNDS);
    for (
      lastPendingRound = Math.max(lastPendingRound, tally.round() - 1);
      lastPendingRound < lastReachedRound;
    )
      registerPendingOutcome(getKey(++lastPendingRound), { isCounted: true });
  };

  const startCelebration = (delay: number): void => {
    isCelebrating = true;
    const test = !tally.canRunAction();
    const key = getKey(tally.round());
    const showCelebration = (): void => {
      pendingCelebration = undefined;
      celebrate();
      const outcome = fireOutcome(wg, act, { key, test });
      outcome.attachInGameChip(chip);
      detachChip = outcome.detachInGameChip;
    };
    if (tally.round() <= lastMissedRound) {
      fireOutcome(wg, act, { key, test });
      timers.schedule(SKIPPED_ROUND_MS, startNextRound);
      return;
    }
    // Celebrate and run the action when the bar has reached the goal. The time until the next round already
    // starts now.
    pendingCelebration = showCelebration;
    if (delay > 0) timers.schedule(delay, showCelebration);
    else showCelebration();
    if (mode !== 'static') timers.schedule(CELEBRATION_MS, startNextRound);
  };

  const finishRound = (): void => {
    timers.clear();
    detachChip();
    endCelebration();
    isCelebrating = false;
  };

  const startNextRound = (): void => {
    finishRound();
    tally.startNextRound();
    update('drain');
  };

  const update = (moveType: MoveType, gained = 0): void => {
    const hasJustReachedGoal = tally.isReached() && !isCelebrating;
    showTally(hasJustReachedGoal && moveType === 'grow' ? 'surge' : moveType, gained);
    if (hasJustReachedGoal)
      startCelebration(moveType === 'grow' ? MOVE_MS.surge : moveType === 'snap' ? OPENING_DELAY_MS : 0);
  };

  /**
   * Shows a tally that has changed without a new event, and celebrates nothing. Returns whether a static goal
   * has been reached that way.
   */
  const updateSilently = (): boolean => {
    if (isCelebrating && mode !== 'static') finishRound();
    const wasReachedBefore = mode === 'static' && tally.isReached() && !isCelebrating;
    isCelebrating ||= wasReachedBefore;
    update('snap');
    return wasReachedBefore;
  };

  // Another page replaces this one in the middle of a celebration. Run the action now, because the next page
  // won't.
  beforePageIsReplaced(() => pendingCelebration?.());

  return {
    /** Call this when the page is ready. */
    start: () => update('snap'),
    /** Call this after an event. `gained` is what it has added to the tally. */
    handleGain(gained: number) {
      registerReachedRounds();
      update('grow', gained);
      if (isCatchingUp()) lastMissedRound = tally.round() - 1 + tally.countReached();
    },
    /**
     * Adds what happened before this page was open, for instance likes. Nothing is celebrated. Returns
     * whether this has reached a static goal.
     */
    addMissedTotal(total: number): boolean {
      return tally.skipTo(total) && updateSilently();
    },
    save: (): SavedTally => tally.save(),
    /**
     * Continues from the state of the previous page. Returns whether a static goal has already been reached.
     */
    restore(saved: SavedTally): boolean {
      tally.restore(saved);
      // The previous page has celebrated the current round. If a large gift has reached further goals, they
      // are still to come.
      if (tally.isReached()) tally.startNextRound();
      return updateSilently();
    },
  };
};
