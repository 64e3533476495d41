/**
 * What happens when the goal is reached:
 * - `restart`: the next round starts at 0, plus what was counted beyond the target.
 * - `grow`: the next round has a higher target, and the count continues.
 * - `static`: there is no next round, and the count continues.
 */
export type GoalMode = 'restart' | 'grow' | 'static';

/**
 * Counts towards a goal, round after round. Example with a goal of 1000 and the mode `restart`:
 * 1. A gift adds 2300. This is enough for two rounds: `countReachedGoals()` is 2, and `getRoundNumber()` is
 *    still 1.
 * 2. The page celebrates, and then calls `startNextRound`. `getAmount()` is now 1300, so round 2 is reached,
 *    too.
 * 3. After the second celebration, round 3 begins with a `getAmount()` of 300.
 */
export interface GoalProgress {
  /**
   * The number of the current round, from 1. It is the same in all copies of the widget, so it is used in the
   * key of the round's action.
   */
  getRoundNumber(): number;
  /** How much must be counted in this round. */
  getTarget(): number;
  /** How much has been counted in this round. May be more than the target. */
  getAmount(): number;
  /** The number to show. When the target is reached and another round follows, this is the target. */
  getShownAmount(): number;
  /** How full the bar is, from 0 to 1. */
  getFilledShare(): number;
  isReached(): boolean;
  /** Returns how many goals are reached whose rounds haven't ended yet. A large gift may reach several. */
  countReachedGoals(): number;
  /**
   * Whether reaching this goal may run an action. False if a test gift has reached it, or if it was reached
   * before the page was opened.
   */
  canRunGoalAction(): boolean;
  add(amount: number, isTest?: boolean): void;
  /**
   * Sets the room's total, for instance of its likes. It may arrive late or twice, so lower totals are
   * ignored. Returns the added amount.
   */
  raiseTotalTo(total: number, isTest?: boolean): number;
  /**
   * Adds what happened before the page was opened. Rounds that end because of that run no actions. Returns
   * false if the total isn't higher than the present one.
   */
  skipTo(total: number): boolean;
  /** Starts the next round. A static goal has none. */
  startNextRound(): void;
  save(): SavedGoalProgress;
  /**
   * Continues from the state of the page that this one replaced. If the goal's settings have changed, rounds
   * that have already been reached run no actions.
   */
  restore(saved: SavedGoalProgress): void;
}

/** A part of the total that test gifts have added: the total before and after them. */
interface TestGiftRange {
  from: number;
  to: number;
}

type RoundNumber = number;
/** The total at which the round began. Always 0 unless the mode is `restart`. */
type TotalAtRoundStart = number;
/** Targets up to this total run no action, because they were reached before any page was open. */
type NoActionsUpToTotal = number;

/** The page that replaces this one gets this, and the launcher stores it: don't rename the fields. */
export interface SavedGoalProgress {
  goal: number;
  mode: GoalMode;
  /** Everything that was counted since the beginning. */
  total: number;
  floor: TotalAtRoundStart;
  target: number;
  /** From 1. */
  number: RoundNumber;
  quietBelow: NoActionsUpToTotal;
  tests: TestGiftRange[];
}

export interface GoalProgressOptions {
  goal: number;
  mode: GoalMode;
  /** The count at the start, from the settings. */
  start?: number;
}

/**
 * The most ranges of test gifts that are remembered. These are enough for a whole stream: older ranges belong
 * to rounds that have ended.
 */
const MAX_TEST_GIFT_RANGES = 24;

export const createGoalProgress = ({
  goal,
  mode,
  start: initialTotal = 0,
}: GoalProgressOptions): GoalProgress => {
  let total = initialTotal;
  let totalAtRoundStart: TotalAtRoundStart = 0;
  let target = goal;
  let roundNumber = 1;
  let quietBelow: NoActionsUpToTotal = initialTotal;
  let testGiftRanges: TestGiftRange[] = [];

  const getAmount = (): number => Math.max(0, total - totalAtRoundStart);
  const isReached = (): boolean => getAmount() >= target;

  const add = (addedAmount: number, isTest = false): void => {
    if (!(addedAmount > 0)) return;
    if (isTest) {
      const lastTestGiftRange = testGiftRanges.at(-1);
      if (lastTestGiftRange?.to === total) lastTestGiftRange.to += addedAmount;
      else
        testGiftRanges = [...testGiftRanges, { from: total, to: total + addedAmount }].slice(
          -MAX_TEST_GIFT_RANGES,
        );
    }
    total += addedAmount;
  };

  const startNextRound = (): void => {
    if (mode === 'static') return;
    roundNumber++;
    if (mode === 'grow') target += goal;
    else totalAtRoundStart += target;
  };

  const countReachedGoals = (): number => {
    if (mode === 'static') return isReached() ? 1 : 0;
    return mode === 'grow' ? Math.floor(total / goal) + 1 - roundNumber : Math.floor(getAmount() / target);
  };

  /**
   * Ends all rounds whose goal is reached, without actions. This is a single calculation and not a loop,
   * because a room with millions of likes has thousands of rounds behind it.
   */
  const skipReachedRounds = (): void => {
    quietBelow = total;
    if (mode === 'static') return;
    const skippedRounds = countReachedGoals();
    if (skippedRounds <= 0) return;
    roundNumber += skippedRounds;
    if (mode === 'grow') target += skippedRounds * goal;
    else totalAtRoundStart += skippedRounds * target;
  };

  return {
    getRoundNumber: () => roundNumber,
    getTarget: () => target,
    getAmount,
    getShownAmount: () => (mode === 'static' ? getAmount() : Math.min(getAmount(), target)),
    getFilledShare: () => Math.min(1, getAmount() / target),
    isReached,
    countReachedGoals,
    canRunGoalAction() {
      const targetTotal = totalAtRoundStart + target;
      return (
        isReached() &&
        targetTotal > quietBelow &&
        !testGiftRanges.some(({ from, to }) => from < targetTotal && targetTotal <= to)
      );
    },
    add,
    raiseTotalTo(newTotal, isTest) {
      const addedAmount = Math.max(0, newTotal - total);
      add(addedAmount, isTest);
      return addedAmount;
    },
    skipTo(newTotal) {
      if (newTotal <= total) return false;
      total = newTotal;
      skipReachedRounds();
      return true;
    },
    startNextRound,
    save: () => ({
      goal,
      mode,
      total,
      floor: totalAtRoundStart,
      target,
      number: roundNumber,
      quietBelow,
      tests: testGiftRanges,
    }),
    restore(saved) {
      ({
        total,
        floor: totalAtRoundStart,
        target,
        number: roundNumber,
        quietBelow,
        tests: testGiftRanges,
      } = saved);
      if (saved.goal === goal && saved.mode === mode) return;
      target = goal;
      if (mode !== 'restart') totalAtRoundStart = 0;
      if (totalAtRoundStart === 0) roundNumber = 1;
      skipReachedRounds();
    },
  };
};
