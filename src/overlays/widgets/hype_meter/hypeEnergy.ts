/** How long the meter stays full, in ms. */
export const FULL_MS = 1900;
/** How full the meter is when it stops being full, as a share of the goal. */
const AFTER = 0.6;
/** How full the meter can be at most until `cool` has passed, as a share of the goal. */
const MAX_COOLING_SHARE = 0.995;
/**
 * A level is only lost when the meter is this much below the level's start. Otherwise the level would change
 * all the time while likes keep the meter near that point.
 */
const LEVEL_MARGIN = 0.025;

export interface EnergyOptions {
  /** How many points fill the meter. */
  goal: number;
  /** How many points the meter loses each second. */
  decay: number;
  /** The shortest time between two moments at which the meter becomes full, in ms. */
  cool: number;
}

/** The moment at which the meter becomes full. Viewers see it as HYPE MAX! */
export interface HypeMax {
  /** 1 when the meter is full for the first time. */
  number: number;
  /**
   * False if test gifts have caused it: the last event was a test, or tests have filled more than half of the
   * meter.
   */
  canRunAction: boolean;
}

/** The state for the widget's next page. The launcher also stores it: don't rename the fields. */
export interface SavedEnergy {
  energy: number;
  /** How much of `energy` comes from tests. */
  tested: number;
  /** How often the meter was full. */
  maxes: number;
  /** How long the meter can't become full again, in ms. */
  rest: number;
}

/**
 * Keeps the points in the meter, its energy. They are calculated from the elapsed time and not frame by
 * frame, so all copies of the widget agree, whatever their frame rate. Call `advance` before any other
 * method.
 */
export const createHypeEnergy = ({ goal, decay, cool }: EnergyOptions, start = 0) => {
  let energy = start;
  /** How much of `energy` comes from tests. */
  let testEnergy = start;
  let updatedAt = 0;
  /**
   * Undefined unless the meter is full at the moment. `waitingPoints` have come since then, and are added at
   * the end. `waitingTestPoints` is the part of them that comes from tests.
   */
  let fullState: { endsAt: number; waitingPoints: number; waitingTestPoints: number } | undefined;
  let coolUntil = -Infinity;
  let fullCount = 0;

  /** Returns the energy for the moment when the meter stops being full. */
  const getEnergyAfterFull = ({
    waitingPoints,
    waitingTestPoints,
  }: {
    waitingPoints: number;
    waitingTestPoints: number;
  }) => {
    const share = energy > 0 ? testEnergy / energy : 0;
    const newEnergy = Math.min(goal * AFTER + waitingPoints, goal * MAX_COOLING_SHARE);
    return { energy: newEnergy, tested: Math.min(newEnergy, goal * AFTER * share + waitingTestPoints) };
  };

  return {
    save: (now: number): SavedEnergy => ({
      ...(fullState ? getEnergyAfterFull(fullState) : { energy, tested: testEnergy }),
      maxes: fullCount,
      rest: Math.max(0, coolUntil - now),
    }),
    /**
     * Continues from the state of the previous page. If the goal is lower now and already reached, the meter
     * counts as having been full.
     */
    restore(saved: SavedEnergy, now: number): void {
      ({ energy, tested: testEnergy, maxes: fullCount } = saved);
      if (energy >= goal) {
        testEnergy *= (goal * AFTER) / energy;
        energy = goal * AFTER;
      }
      coolUntil = now + Math.min(saved.rest, cool);
      updatedAt = now;
    },
    energy: () => energy,
    isFull: () => fullState !== undefined,
    getFullCount: () => fullCount,
    isCooling: (now: number): boolean => now < coolUntil,

    /** Updates the energy to this time. Returns whether the meter has just stopped being full. */
    advance(now: number): boolean {
      const hasEnded = fullState !== undefined && now >= fullState.endsAt;
      if (fullState && !hasEnded) {
        updatedAt = now;
        return false;
      }
      if (fullState) {
        ({ energy, tested: testEnergy } = getEnergyAfterFull(fullState));
        updatedAt = fullState.endsAt;
        fullState = undefined;
      }
      const remainingEnergy = Math.max(0, energy - (decay * Math.max(0, now - updatedAt)) / 1000);
      if (energy > 0) testEnergy *= remainingEnergy / energy;
      energy = remainingEnergy;
      updatedAt = now;
      return hasEnded;
    },

    /**
     * Adds points. Returns a `HypeMax` if they fill the meter. While it is full, points are kept and added
     * afterwards.
     */
    add(points: number, isTest: boolean, now: number): HypeMax | undefined {
      if (fullState) {
        fullState.waitingPoints += points;
        if (isTest) fullState.waitingTestPoints += points;
        return undefined;
      }
      energy += points;
      if (isTest) testEnergy += points;
      if (now < coolUntil || energy < goal) {
        energy = Math.min(energy, now < coolUntil ? goal * MAX_COOLING_SHARE : goal);
        testEnergy = Math.min(testEnergy, energy);
        return undefined;
      }
      const canRunAction = !isTest && testEnergy <= energy / 2;
      testEnergy *= goal / energy;
      energy = goal;
      fullState = { endsAt: now + FULL_MS, waitingPoints: 0, waitingTestPoints: 0 };
      coolUntil = now + Math.max(cool, FULL_MS + 400);
      return { number: ++fullCount, canRunAction };
    },
  };
};

/**
 * Returns the level, from 1 to 5, of a meter that is filled to `share`. `level` is the present level: the
 * meter only loses it when it is `LEVEL_MARGIN` below the level's start.
 */
export const levelFor = (share: number, level: number): number => {
  const newLevel = Math.min(5, Math.max(1, 1 + Math.floor(5 * share + 1e-9)));
  return newLevel < level && share > (level - 1) / 5 - LEVEL_MARGIN ? level : newLevel;
};
