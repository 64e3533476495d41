import {
  registerActionAfterAnimation,
  fireActionAndShowStatus,
  isReceivingMissedEvents,
  createTimerGroup,
  runBeforePageIsReplaced,
} from '../../kit/kit.ts';
import type { GoalMode, SavedGoalProgress, GoalProgress } from './goalProgress.ts';
import { type BarMoveType, MOVE_MS } from './goalBar.ts';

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
 * For how many reached rounds the action is registered with `registerActionAfterAnimation` at most. This
 * happens before the celebration, because another copy of the widget may celebrate the round minutes earlier.
 */
const MAX_PENDING_ROUNDS = 50;

type GameId = string;
/** The action that runs when the goal is reached. */
type GoalActionId = string;

export interface GoalRoundControllerOptions {
  progress: GoalProgress;
  /** Called when the progress has changed. `gainedAmount` is what the event has added; 0 without an event. */
  showProgress: (moveType: BarMoveType, gainedAmount: number) => void;
  celebrate: () => void;
  /** Called when the celebration ends and the next round starts. */
  endCelebration: () => void;
  /** The label "IN GAME". It lights up when the game has run the action of the reached goal. */
  actionStatusChip: Element;
  /** With `static`, there is only one round. */
  mode: GoalMode;
  // The streamer's settings:
  wg: GameId;
  act: GoalActionId;
}

/**
 * Controls the rounds of a goal: celebrates each reached goal, runs its action and starts the next round. A
 * large gift may reach several goals at once: each is celebrated, one after another. Gifts that come during a
 * celebration count for the next round.
 */
export const createGoalRoundController = ({
  progress,
  mode,
  wg: gameId,
  act: actionId,
  actionStatusChip,
  showProgress,
  celebrate,
  endCelebration,
}: GoalRoundControllerOptions) => {
  const timers = createTimerGroup();
  let isCelebrating = false;
  let detachStatusChip = (): void => {};
  /** The celebration that waits until the bar has reached the goal. */
  let pendingCelebration: (() => void) | undefined;
  /**
   * The last round whose action was registered with `registerActionAfterAnimation`. The action itself only
   * runs when the round is celebrated.
   */
  let lastRoundWithRegisteredAction = 0;
  /** The last round that was reached before this page was open. */
  let lastRoundReachedBeforePageLoad = 0;

  const getActionKey = (round: number): string => `goal${round}`;
  const registerActionsOfReachedRounds = (): void => {
    const lastReachedRound =
      progress.getRoundNumber() - 1 + Math.min(progress.countReachedGoals(), MAX_PENDING_ROUNDS);
    for (
      lastRoundWithRegisteredAction = Math.max(lastRoundWithRegisteredAction, progress.getRoundNumber() - 1);
      lastRoundWithRegisteredAction < lastReachedRound;
    )
      registerActionAfterAnimation(getActionKey(++lastRoundWithRegisteredAction), { isCounted: true });
  };

  const startCelebration = (delay: number): void => {
    isCelebrating = true;
    const test = !progress.canRunGoalAction();
    const key = getActionKey(progress.getRoundNumber());
    const showCelebration = (): void => {
      pendingCelebration = undefined;
      celebrate();
      const statusDisplay = fireActionAndShowStatus(gameId, actionId, { key, test });
      statusDisplay.attachStatusChip(actionStatusChip);
      detachStatusChip = statusDisplay.detachStatusChip;
    };
    if (progress.getRoundNumber() <= lastRoundReachedBeforePageLoad) {
      fireActionAndShowStatus(gameId, actionId, { key, test });
      timers.schedule(SKIPPED_ROUND_MS, startNextRound);
      return;
    }
    // Wait until the bar has reached the goal, and then celebrate and run the action. The time until the next
    // round, `CELEBRATION_MS`, is counted from now and not from the start of the celebration.
    pendingCelebration = showCelebration;
    if (delay > 0) timers.schedule(delay, showCelebration);
    else showCelebration();
    if (mode !== 'static') timers.schedule(CELEBRATION_MS, startNextRound);
  };

  const finishRound = (): void => {
    timers.clear();
    detachStatusChip();
    endCelebration();
    isCelebrating = false;
  };

  const startNextRound = (): void => {
    finishRound();
    progress.startNextRound();
    update('drain');
  };

  const update = (moveType: BarMoveType, gainedAmount = 0): void => {
    const hasJustReachedGoal = progress.isReached() && !isCelebrating;
    showProgress(hasJustReachedGoal && moveType === 'grow' ? 'surge' : moveType, gainedAmount);
    if (hasJustReachedGoal)
      startCelebration(moveType === 'grow' ? MOVE_MS.surge : moveType === 'snap' ? OPENING_DELAY_MS : 0);
  };

  /**
   * Shows progress that was made before this page was open. If it has already reached a static goal, which
   * has only one round, this isn't celebrated, and the function returns true.
   */
  const updateSilently = (): boolean => {
    if (isCelebrating && mode !== 'static') finishRound();
    const wasReachedBefore = mode === 'static' && progress.isReached() && !isCelebrating;
    isCelebrating ||= wasReachedBefore;
    update('snap');
    return wasReachedBefore;
  };

  // If another page replaces this one before the celebration has started, celebrate and run the action now:
  // the other page won't.
  runBeforePageIsReplaced(() => pendingCelebration?.());

  return {
    /** Call this when the page is ready. */
    start: () => update('snap'),
    /** Call this after an event. `gainedAmount` is what the event has added. */
    handleGain(gainedAmount: number) {
      registerActionsOfReachedRounds();
      update('grow', gainedAmount);
      if (isReceivingMissedEvents())
        lastRoundReachedBeforePageLoad = progress.getRoundNumber() - 1 + progress.countReachedGoals();
    },
    /**
     * Adds what happened before this page was open, for instance likes. Nothing is celebrated. Returns
     * whether this has reached a static goal.
     */
    addMissedTotal(total: number): boolean {
      return progress.skipTo(total) && updateSilently();
    },
    save: (): SavedGoalProgress => progress.save(),
    /**
     * Continues from the state of the page that this one replaced. Returns whether a static goal has already
     * been reached.
     */
    restore(saved: SavedGoalProgress): boolean {
      progress.restore(saved);
      // If the goal of the saved round is reached, the replaced page has already celebrated it, so start the
      // next round. A large gift may have reached the next goal, too. This page will celebrate that one.
      if (progress.isReached()) progress.startNextRound();
      return updateSilently();
    },
  };
};
