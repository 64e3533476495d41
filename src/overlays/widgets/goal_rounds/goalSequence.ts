import { registerPendingOutcome, fireOutcome, isCatchingUp, createShowTimers, beforePageIsReplaced } from '../../kit/kit.ts';
import type { Counted, GoalTally } from './goalTally.ts';
import { type Move, MOVES } from './goalBar.ts';

/** A page that opens waits so long before it celebrates what was there: it may go on from another one. ms */
const OPENING_MS = 400;
/** How long a met goal stays before the next round, ms */
const STAY_MS = 1800;
/** Of those that were met before the page was there, only the first stays: new gifts are not to wait for the others */
const PASS_MS = 200;
/** Rounds that may wait for their celebration: another surface may be minutes ahead with them */
const EXPECTED_MOST = 50;

export interface GoalSequenceOptions {
  tally: GoalTally;
  /** `static`: the first goal is the last */
  mode: string;
  wg: string;
  act: string;
  /** The page's `wk-ingame` chip */
  chip: Element;
  /** Shows the tally as it is now. `gained` is what the event added, 0 without one */
  paint: (move: Move, gained: number) => void;
  celebrate: () => void;
  /** Ends the celebration: the next round opens */
  calm: () => void;
}

/**
 * Leads from goal to goal. A gift worth several rounds celebrates each in its turn, and whatever comes meanwhile counts
 * for the next.
 */
export const goalSequence = ({ tally, mode, wg, act, chip, paint, celebrate, calm }: GoalSequenceOptions) => {
  const steps = createShowTimers();
  let isMet = false;
  let end = (): void => {};
  /** Waits for the bar */
  let due: (() => void) | undefined;
  let expected = 0;
  /** The last round that was met before the page was there */
  let lastOld = 0;

  const keyOf = (round: number): string => `goal${round}`;
  const expectRounds = (): void => {
    const last = tally.number() - 1 + Math.min(tally.met(), EXPECTED_MOST);
    for (expected = Math.max(expected, tally.number() - 1); expected < last;)
      registerPendingOutcome(keyOf(++expected), { isCounted: true });
  };

  const meet = (delay: number): void => {
    isMet = true;
    const test = !tally.isReal();
    const key = keyOf(tally.number());
    const finish = (): void => {
      due = undefined;
      celebrate();
      const outcome = fireOutcome(wg, act, { key, test });
      outcome.attachChip(chip);
      end = outcome.detachChip;
    };
    if (tally.number() <= lastOld) {
      fireOutcome(wg, act, { key, test });
      steps.schedule(PASS_MS, roll);
      return;
    }
    // Light, sound and game wait for the bar to arrive; the next round doesn't.
    due = finish;
    if (delay > 0) steps.schedule(delay, finish);
    else finish();
    if (mode !== 'static') steps.schedule(STAY_MS, roll);
  };

  const close = (): void => {
    steps.clear();
    end();
    calm();
    isMet = false;
  };

  const roll = (): void => {
    close();
    tally.next();
    show('drain');
  };

  const show = (move: Move, gained = 0): void => {
    const isFirst = tally.isMet() && !isMet;
    paint(isFirst && move === 'grow' ? 'surge' : move, gained);
    if (isFirst) meet(move === 'grow' ? MOVES.surge : move === 'snap' ? OPENING_MS : 0);
  };

  /** What the tally has come to is no news. Answers whether it has met a static goal */
  const settle = (): boolean => {
    if (isMet && mode !== 'static') close();
    const isOld = mode === 'static' && tally.isMet() && !isMet;
    isMet ||= isOld;
    show('snap');
    return isOld;
  };

  // The game still gets what viewers have reached: the next page won't fire it.
  beforePageIsReplaced(() => due?.());

  return {
    /** At load */
    open: () => show('snap'),
    /** After an event that added so much */
    gain(gained: number) {
      expectRounds();
      show('grow', gained);
      if (isCatchingUp()) lastOld = tally.number() - 1 + tally.met();
    },
    /** What happened before the page listened. Answers whether it met a static goal: that is no news */
    catchUp(total: number): boolean {
      return tally.skipTo(total) && settle();
    },
    tell: (): Counted => tally.tell(),
    /** From what another page has counted; answers as `catchUp` does */
    goOn(counted: Counted): boolean {
      tally.goOn(counted);
      // That page has celebrated its round, and not yet those that the same gift was worth besides.
      if (tally.isMet()) tally.next();
      return settle();
    },
  };
};
