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
 * meantime, it may get the state of the page that it replaces, which has already celebrated this goal.
 */
const OPENING_DELAY_MS = 400;
/** How long a reached goal is celebrated before the next round starts, in ms. */
const CELEBRATION_MS = 1800;
/**
 * How long a round is shown whose goal was reached before this page was open, in ms. Only the first of these
 * rounds is celebrated. The others are short, so that new gifts needn't wait.
 */
const SKIPPED_ROUND_MS = 200;
/**
 * How many reached rounds are registered as pending outcomes at most. They are registered before their
 * celebration, because another copy of the widget may celebrate them minutes earlier.
 */
const MAX_PENDING_ROUNDS = 50;

export interface GoalRoundsOptions {
  tally: GoalTally;
  /** With `static`, there is only one round. */
  mode: string;
  /** The game and the action that runs when the goal is reached. */
  wg: string;
  act: string;
  /** The page's IN GAME chip. */
  inGameChip: Element;
  /** Called when the tally has changed. `gained` is what the event has added; 0 if there was no event. */
  showTally: (move: MoveType, gained: number) => void;
  celebrate: () => void;
  /** Called when the celebration ends and the next round starts. */
  endCelebration: () => void;
}

/**
 * Controls the rounds of a goal: celebrates each reached goal, runs its action and starts the next round. A
 * large gift may reach several goals at once: each is celebrated, one after another. Gifts that come during a
 * celebration count for the next round.
 */
export const createGoalRounds = ({
  tally,
  mode,
  wg: gameId,
  act: actionId,
  inGameChip,
  showTally,
  celebrate,
  endCelebration,
}: GoalRoundsOptions) => {
  const timers = createShowTimers();
  let isCelebrating = false;
  let detachChip = (): void => {};
  /** The celebration that waits until the bar has reached the goal. */
  let pendingCelebration: (() => void) | undefined;
  /** The last round that is registered as a pending outcome. */
  let lastPendingRound = 0;
  /** The last round that was reached before this page was open. */
  let lastMissedRound = 0;

  const getOutcomeKey = (round: number): string => `goal${round}`;
  const registerReachedRounds = (): void => {
    const lastReachedRound = tally.round() - 1 + Math.min(tally.countReachedGoals(), MAX_PENDING_ROUNDS);
    for (
      lastPendingRound = Math.max(lastPendingRound, tally.round() - 1);
      lastPendingRound < lastReachedRound;
    )
      registerPendingOutcome(getOutcomeKey(++lastPendingRound), { isCounted: true });
  };

  const startCelebration = (delay: number): void => {
    isCelebrating = true;
    const test = !tally.canRunAction();
    const key = getOutcomeKey(tally.round());
    const showCelebration = (): void => {
      pendingCelebration = undefined;
      celebrate();
      const outcome = fireOutcome(gameId, actionId, { key, test });
      outcome.attachInGameChip(inGameChip);
      detachChip = outcome.detachInGameChip;
    };
    if (tally.round() <= lastMissedRound) {
      fireOutcome(gameId, actionId, { key, test });
      timers.schedule(SKIPPED_ROUND_MS, startNextRound);
      return;
    }
    // Wait until the bar has reached the goal, and then celebrate and run the action. `CELEBRATION_MS`
    // already starts now.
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

  // If another page replaces this one before the celebration has started, celebrate and run the action now:
  // the other page won't.
  beforePageIsReplaced(() => pendingCelebration?.());

  return {
    /** Call this when the page is ready. */
    start: () => update('snap'),
    /** Call this after an event. `gained` is what it has added to the tally. */
    handleGain(gained: number) {
      registerReachedRounds();
      update('grow', gained);
      if (isCatchingUp()) lastMissedRound = tally.round() - 1 + tally.countReachedGoals();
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
     * Continues from the state of the page that this one replaced. Returns whether a static goal has already
     * been reached.
     */
    restore(saved: SavedTally): boolean {
      tally.restore(saved);
      // If the goal of the saved round is reached, the replaced page has already celebrated it, so start the
      // next round. A large gift may have reached the next goal, too. This page will celebrate that one.
      if (tally.isReached()) tally.startNextRound();
      return updateSilently();
    },
  };
};
