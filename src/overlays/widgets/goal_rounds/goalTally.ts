/** At the target: `restart` begins at 0 with what went beyond it, `grow` raises the target, `static` goes on counting */
export type GoalMode = 'restart' | 'grow' | 'static';

export interface GoalTally {
  /** From 1; alike on every surface, and so the name of what the round fires */
  number(): number;
  target(): number;
  /** What this round has, beyond the target too */
  amount(): number;
  /** What to write: a round that is about to end stops at its target */
  shown(): number;
  /** The bar, 0 to 1 */
  share(): number;
  isMet(): boolean;
  /** How many rounds the total is worth that haven't ended yet */
  met(): number;
  /** Viewers have met this target on stream: a test did not, nor did what was there before the page */
  isReal(): boolean;
  add(amount: number, isTest?: boolean): void;
  /** The room's own total, which may come late or twice: it never takes anything away. Answers what it added */
  raiseTo(total: number, isTest?: boolean): number;
  /**
   * What happened before the page listened: its rounds pass in silence, and none of them fires. Answers false when the
   * page has seen it all
   */
  skipTo(total: number): boolean;
  /** After the celebration; a static goal has no next round */
  next(): void;
  tell(): Counted;
  /** Goes on as another page stood. Towards another target, whatever that page had reached passes in silence */
  goOn(counted: Counted): void;
}

export interface Counted {
  goal: number;
  mode: GoalMode;
  total: number;
  /** Where the round began: only `restart` begins each at 0 */
  floor: number;
  target: number;
  number: number;
  /** Up to here the tally was there before any page */
  quietBelow: number;
  /** Where test events moved the tally */
  tests: { from: number; to: number }[];
}

export interface GoalOptions {
  goal: number;
  mode: GoalMode;
  /** What the streamer begins with */
  start?: number;
}

/** Tests of a whole stream; a longer list would only hold rounds long gone. */
const TESTS_MAX = 24;

export const goalTally = ({ goal, mode, start = 0 }: GoalOptions): GoalTally => {
  let total = start;
  let floor = 0;
  let target = goal;
  let number = 1;
  let quietBelow = start;
  let tests: Counted['tests'] = [];

  const amount = (): number => Math.max(0, total - floor);
  const isMet = (): boolean => amount() >= target;

  const add = (gained: number, isTest = false): void => {
    if (!(gained > 0)) return;
    if (isTest) {
      const last = tests.at(-1);
      if (last?.to === total) last.to += gained;
      else tests = [...tests, { from: total, to: total + gained }].slice(-TESTS_MAX);
    }
    total += gained;
  };

  const next = (): void => {
    if (mode === 'static') return;
    number++;
    if (mode === 'grow') target += goal;
    else floor += target;
  };

  const met = (): number => {
    if (mode === 'static') return isMet() ? 1 : 0;
    return mode === 'grow' ? Math.floor(total / goal) + 1 - number : Math.floor(amount() / target);
  };

  /** All of it was there before the page. At once: a room with millions of likes has thousands of rounds behind it. */
  const hush = (): void => {
    quietBelow = total;
    if (mode === 'static') return;
    const passed = met();
    if (passed <= 0) return;
    number += passed;
    if (mode === 'grow') target += passed * goal;
    else floor += passed * target;
  };

  return {
    number: () => number,
    target: () => target,
    amount,
    shown: () => (mode === 'static' ? amount() : Math.min(amount(), target)),
    share: () => Math.min(1, amount() / target),
    isMet,
    met,
    isReal() {
      const line = floor + target;
      return isMet() && line > quietBelow && !tests.some(({ from, to }) => from < line && line <= to);
    },
    add,
    raiseTo(to, isTest) {
      const gained = Math.max(0, to - total);
      add(gained, isTest);
      return gained;
    },
    skipTo(to) {
      if (to <= total) return false;
      total = to;
      hush();
      return true;
    },
    next,
    tell: () => ({ goal, mode, total, floor, target, number, quietBelow, tests }),
    goOn(counted) {
      ({ total, floor, target, number, quietBelow, tests } = counted);
      if (counted.goal === goal && counted.mode === mode) return;
      target = goal;
      if (mode !== 'restart') floor = 0;
      if (floor === 0) number = 1;
      hush();
    },
  };
};
