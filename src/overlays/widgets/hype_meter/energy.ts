/** How long a full meter stays, ms */
export const MAX_MS = 1900;
/** Where it lands after that, and how full it looks at most until the next max may come: shares of the goal */
const AFTER = 0.6;
const CEILING = 0.995;
/** What a level needs to be lost, below what it takes to reach it: likes hover around every line. */
const MARGIN = 0.025;

export interface EnergyOptions {
  /** Points for a full meter */
  goal: number;
  /** Points lost a second */
  decay: number;
  /** The least time between two maxes, ms */
  cool: number;
}

export interface Max {
  /** From 1, counted since the page loaded */
  number: number;
  /** Viewers brought it about: neither a test nor, for the most part, what tests left in the meter */
  isReal: boolean;
}

/** What a page has counted; the rest is a time in ms */
export interface Told {
  energy: number;
  tested: number;
  maxes: number;
  /** Until the next max may come */
  rest: number;
}

/**
 * The room's energy. It is worked out from the time that passed, so surfaces with the same events agree at 1 and at 60
 * frames a second. Call `advance` before anything else.
 */
export const hypeEnergy = ({ goal, decay, cool }: EnergyOptions, start = 0) => {
  let energy = start;
  /** The part of it that tests brought */
  let tested = start;
  let updatedAt = 0;
  let max: { until: number; bank: number; bankTested: number } | undefined;
  let coolUntil = -Infinity;
  let maxes = 0;

  /** Where the meter lands when a max ends */
  const landing = ({ bank, bankTested }: { bank: number; bankTested: number }) => {
    const share = energy > 0 ? tested / energy : 0;
    const lands = Math.min(goal * AFTER + bank, goal * CEILING);
    return { energy: lands, tested: Math.min(lands, goal * AFTER * share + bankTested) };
  };

  return {
    tell: (now: number): Told => ({
      ...(max ? landing(max) : { energy, tested }),
      maxes,
      rest: Math.max(0, coolUntil - now),
    }),
    /** What is full by a lower goal has had its max: it lands where one ends */
    goOn(told: Told, now: number): void {
      ({ energy, tested, maxes } = told);
      if (energy >= goal) {
        tested *= (goal * AFTER) / energy;
        energy = goal * AFTER;
      }
      coolUntil = now + Math.min(told.rest, cool);
      updatedAt = now;
    },
    energy: () => energy,
    isMax: () => max !== undefined,
    maxes: () => maxes,
    isCooling: (now: number): boolean => now < coolUntil,

    /** Brings the meter up to this time. Answers whether a max has ended */
    advance(now: number): boolean {
      const ended = max !== undefined && now >= max.until;
      if (max && !ended) {
        updatedAt = now;
        return false;
      }
      if (max) {
        ({ energy, tested } = landing(max));
        updatedAt = max.until;
        max = undefined;
      }
      const left = Math.max(0, energy - (decay * Math.max(0, now - updatedAt)) / 1000);
      if (energy > 0) tested *= left / energy;
      energy = left;
      updatedAt = now;
      return ended;
    },

    /** Answers the max that these points bring about, if they do. What comes during one is added when it ends */
    add(points: number, isTest: boolean, now: number): Max | undefined {
      if (max) {
        max.bank += points;
        if (isTest) max.bankTested += points;
        return undefined;
      }
      energy += points;
      if (isTest) tested += points;
      if (now < coolUntil || energy < goal) {
        energy = Math.min(energy, now < coolUntil ? goal * CEILING : goal);
        tested = Math.min(tested, energy);
        return undefined;
      }
      const isReal = !isTest && tested <= energy / 2;
      tested *= goal / energy;
      energy = goal;
      max = { until: now + MAX_MS, bank: 0, bankTested: 0 };
      coolUntil = now + Math.max(cool, MAX_MS + 400);
      return { number: ++maxes, isReal };
    },
  };
};

/** 1 to 5 for a share of the goal. Rising never waits; falling needs a margin. */
export const levelFor = (share: number, level: number): number => {
  const reached = Math.min(5, Math.max(1, 1 + Math.floor(5 * share + 1e-9)));
  return reached < level && share > (level - 1) / 5 - MARGIN ? level : reached;
};
