/**
 * What happens when the goal is reached:
 * - `restart`: the next round starts at 0, plus what was counted beyond the target.
 * - `grow`: the next round has a higher target, and the count continues.
 * - `static`: there is no next round, and the count continues.
 */
export type GoalMode = 'restart' | 'grow' | 'static';

/**
 * Counts towards a goal, round after round. Example with a goal of 1000 and the mode `restart`:
 * 1. A gift adds 2300. This is enough for two rounds: `countReached()` is 2, and `round()` is still 1.
 * 2. The page celebrates, and then calls `startNextRound`. `amount()` is now 1300, so round 2 is
 *    reached, too.
 * 3. After the second celebration, round 3 begins with an `amount()` of 300.
 */
export interface GoalTally {
  /**
   * The number of the current round, from 1. It is the same in all copies of the widget, so it is used in the
   * key of the round's outcome.
   */
  round(): number;
  /** How much must be counted in this round. */
  target(): number;
  /** How much has been counted in this round. May be more than the target. */
  amount(): number;
  /** The number to show. When the target is reached and another round follows, this is the target. */
  shownAmount(): number;
  /** How full the bar is, from 0 to 1. */
  share(): number;
  isReached(): boolean;
  /** Returns how many goals are reached whose rounds haven't ended yet. A large gift may reach several. */
  countReached(): number;
  /**
   * Whether reaching this goal may run an action. False if a test gift has reached it, or if it was reached
   * before the page was opened.
   */
  canRunAction(): boolean;
  add(amount: number, isTest?: boolean): void;
  /**
   * Sets the room's total, for instance of its likes. It may arrive late or twice, so lower totals are
   * ignored. Returns the added amount.
   */
  raiseTo(total: number, isTest?: boolean): number;
  /**
   * Adds what happened before the page was opened. Rounds that end because of that run no actions. Returns
   * false if the total isn't higher than the present one.
   */
  skipTo(total: number): boolean;
  /** Starts the next round. A static goal has none. */
  startNextRound(): void;
  save(): SavedTally;
  /**
   * Continues from the state of the previous page. If the goal's settings have changed, rounds that have
   * already been reached run no actions.
   */
  restore(saved: SavedTally): void;
}

/** The widget's next page gets this, and the launcher stores it: don't rename the fields. */
export interface SavedTally {
  goal: number;
  mode: GoalMode;
  /** Everything that was counted since the beginning. */
  total: number;
  /** The total at which the round began. Always 0 unless the mode is `restart`. */
  floor: number;
  target: number;
  number: number;
  /** Targets up to this total run no action, because they were reached before any page was open. */
  quietBelow: number;
  /** Which parts of `total` test gifts have added. */
  tests: { from: number; to: number }[];
}

export interface GoalOptions {
  goal: number;
  mode: GoalMode;
  /** The count at the start, from the settings. */
  start?: number;
}

/**
 * How many of `tests` are kept. These are enough for a whole stream; older ones belong to rounds that have
 * ended.
 */
const MAX_TESTS = 24;

export const createGoalTally = ({ goal, mode, start = 0 }: GoalOptions): GoalTally => {
  let total = start;
  /** See `SavedTally.floor`. */
  let roundStart = 0;
  let target = goal;
  let roundNumber = 1;
  /** See `SavedTally.quietBelow`. */
  let missedTotal = start;
  let tests: SavedTally['tests'] = [];

  const amount = (): number => Math.max(0, total - roundStart);
  const isReached = (): boolean => amount() >= target;

  const add = (added: number, isTest = false): void => {
    if (!(added > 0)) return;
    if (isTest) {
      const last = tests.at(-1);
      if (last?.to === total) last.to += added;
      else tests = [...tests, { from: total, to: total + added }].slice(-MAX_TESTS);
    }
    total += added;
  };

  const startNextRound = (): void => {
    if (mode === 'static') return;
    roundNumber++;
    if (mode === 'grow') target += goal;
    else roundStart += target;
  };

  const countReached = (): number => {
    if (mode === 'static') return isReached() ? 1 : 0;
    return mode === 'grow' ? Math.floor(total / goal) + 1 - roundNumber : Math.floor(amount() / target);
  };

  /**
   * Ends all rounds whose goal is reached, without actions. This is a single calculation and not a loop,
   * because a room with millions of likes has thousands of rounds behind it.
   */
  const skipReachedRounds = (): void => {
    missedTotal = total;
    if (mode === 'static') return;
    const skippedRounds = countReached();
    if (skippedRounds <= 0) return;
    roundNumber += skippedRounds;
    if (mode === 'grow') target += skippedRounds * goal;
    else roundStart += skippedRounds * target;
  };

  return {
    round: () => roundNumber,
    target: () => target,
    amount,
    shownAmount: () => (mode === 'static' ? amount() : Math.min(amount(), target)),
    share: () => Math.min(1, amount() / target),
    isReached,
    countReached,
    canRunAction() {
      const targetTotal = roundStart + target;
      return (
        isReached() &&
        targetTotal > missedTotal &&
        !tests.some(({ from, to }) => from < targetTotal && targetTotal <= to)
      );
    },
    add,
    raiseTo(newTotal, isTest) {
      const added = Math.max(0, newTotal - total);
      add(added, isTest);
      return added;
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
      floor: roundStart,
      target,
      number: roundNumber,
      quietBelow: missedTotal,
      tests,
    }),
    restore(saved) {
      ({ total, floor: roundStart, target, number: roundNumber, quietBelow: missedTotal, tests } = saved);
      if (saved.goal === goal && saved.mode === mode) return;
      target = goal;
      if (mode !== 'restart') roundStart = 0;
      if (roundStart === 0) roundNumber = 1;
      skipReachedRounds();
    },
  };
};
