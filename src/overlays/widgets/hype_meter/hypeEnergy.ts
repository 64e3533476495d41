/** How long the meter stays full, in ms. */
export const FULL_MS = 1900;
/** How full the meter is when it stops being full, as a share of the goal. */
const SHARE_AFTER_FULL = 0.6;
/** How full the meter can be at most until `cool` has passed, as a share of the goal. */
const MAX_COOLING_SHARE = 0.995;
/**
 * A level is only lost when the meter is this much below the level's start. Otherwise the level would change
 * all the time while likes keep the meter near that point.
 */
const LEVEL_MARGIN = 0.025;

export interface HypeEnergyOptions {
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
  fullCount: number;
  /**
   * False if test gifts have caused it: the last event was a test, or tests have filled more than half of the
   * meter.
   */
  canRunAction: boolean;
}

/** The state for the page that replaces this one. The launcher also stores it: don't rename the fields. */
export interface SavedHypeEnergy {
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
export const createHypeEnergy = (
  { goal, decay: lossPerSecond, cool: minFullGapMs }: HypeEnergyOptions,
  startEnergy = 0,
) => {
  let energy = startEnergy;
  /** How much of `energy` comes from tests. */
  let testEnergy = startEnergy;
  let updatedAt = 0;
  /**
   * Undefined unless the meter is full at the moment. `waitingPoints` have come since then, and are added at
   * the end. `waitingTestPoints` is the part of them that comes from tests.
   */
  let fullState: { endsAt: number; waitingPoints: number; waitingTestPoints: number } | undefined;
  let canBeFullAt = -Infinity;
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
    const newEnergy = Math.min(goal * SHARE_AFTER_FULL + waitingPoints, goal * MAX_COOLING_SHARE);
    return {
      energy: newEnergy,
      tested: Math.min(newEnergy, goal * SHARE_AFTER_FULL * share + waitingTestPoints),
    };
  };

  return {
    save: (now: number): SavedHypeEnergy => ({
      ...(fullState ? getEnergyAfterFull(fullState) : { energy, tested: testEnergy }),
      maxes: fullCount,
      rest: Math.max(0, canBeFullAt - now),
    }),
    /**
     * Continues from the state of the page that this one replaced. If the goal is lower now and already
     * reached, the meter runs no action. It only falls, as it does after being full.
     */
    restore(saved: SavedHypeEnergy, now: number): void {
      ({ energy, tested: testEnergy, maxes: fullCount } = saved);
      if (energy >= goal) {
        testEnergy *= (goal * SHARE_AFTER_FULL) / energy;
        energy = goal * SHARE_AFTER_FULL;
      }
      canBeFullAt = now + Math.min(saved.rest, minFullGapMs);
      updatedAt = now;
    },
    energy: () => energy,
    isFull: () => fullState !== undefined,
    getFullCount: () => fullCount,
    isCooling: (now: number): boolean => now < canBeFullAt,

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
      const remainingEnergy = Math.max(0, energy - (lossPerSecond * Math.max(0, now - updatedAt)) / 1000);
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
      if (now < canBeFullAt || energy < goal) {
        energy = Math.min(energy, now < canBeFullAt ? goal * MAX_COOLING_SHARE : goal);
        testEnergy = Math.min(testEnergy, energy);
        return undefined;
      }
      const canRunAction = !isTest && testEnergy <= energy / 2;
      testEnergy *= goal / energy;
      energy = goal;
      fullState = { endsAt: now + FULL_MS, waitingPoints: 0, waitingTestPoints: 0 };
      canBeFullAt = now + Math.max(minFullGapMs, FULL_MS + 400);
      return { fullCount: ++fullCount, canRunAction };
    },
  };
};

/**
 * Returns the level, from 1 to 5, of a meter that is filled to `filledShare`. `currentLevel` is the level
 * until now: the meter only loses it when it is `LEVEL_MARGIN` below the level's start.
 */
export const levelFor = (filledShare: number, currentLevel: number): number => {
  const newLevel = Math.min(5, Math.max(1, 1 + Math.floor(5 * filledShare + 1e-9)));
  return newLevel < currentLevel && filledShare > (currentLevel - 1) / 5 - LEVEL_MARGIN
    ? currentLevel
    : newLevel;
};
