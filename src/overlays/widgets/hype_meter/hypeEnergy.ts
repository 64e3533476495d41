/** How long the meter stays full, in ms. */
export const FULL_MS = 1900;
/** After `FULL_MS`, the meter falls to this share of the goal. */
const SHARE_AFTER_FULL = 0.6;
/**
 * The meter can only become full again when the time `cool` has passed. Until then, it stops at this share of
 * the goal.
 */
const MAX_SHARE_BETWEEN_FULL = 0.995;
/**
 * A level is only lost when the meter is this much below the level's start. Otherwise the level would change
 * all the time while likes keep the meter near that point.
 */
const LEVEL_MARGIN = 0.025;

type PointsPerSecond = number;
/** How long the meter can't become full again, in ms. */
type CooldownMs = number;
type RemainingCooldownMs = number;
/** How often the meter was full. */
type TimesFull = number;
/** How much of the energy comes from the streamer's tests, and not from viewers. */
type TestEnergy = number;

export interface HypeEnergyOptions {
  /** How many points fill the meter. */
  goal: number;
  /** What the meter loses. */
  decay: PointsPerSecond;
  /** The shortest time between two moments at which the meter becomes full, in ms. */
  cool: CooldownMs;
}

/** The moment at which the meter becomes full. Viewers see it as HYPE MAX! */
export interface MeterFullEvent {
  /** 1 when the meter is full for the first time. */
  timesFull: number;
  /**
   * False if test gifts have caused it: the last event was a test, or tests have filled more than half of the
   * meter.
   */
  canRunAction: boolean;
}

/** The state for the page that replaces this one. The launcher also stores it: don't rename the fields. */
export interface SavedHypeEnergy {
  energy: number;
  tested: TestEnergy;
  maxes: TimesFull;
  rest: RemainingCooldownMs;
}

/**
 * Keeps the points in the meter, its energy. They are calculated from the elapsed time and not frame by
 * frame, so all copies of the widget agree, whatever their frame rate. Call `advance` before any other
 * method.
 */
export const createHypeEnergy = (
  { goal, decay: lossPerSecond, cool: cooldownMs }: HypeEnergyOptions,
  startEnergy = 0,
) => {
  let energy = startEnergy;
  /** How much of `energy` doesn't come from viewers: tests, and the energy with which a preview starts. */
  let testEnergy = startEnergy;
  let updatedAt = 0;
  /**
   * Undefined unless the meter is full at the moment. `queuedPoints` have come since then, and are added at
   * the end. `queuedTestPoints` is the part of them that comes from tests.
   */
  let fullMeterPeriod: { endsAt: number; queuedPoints: number; queuedTestPoints: number } | undefined;
  /** The meter can't become full again before this time. */
  let coolUntil = -Infinity;
  let timesFull = 0;

  /** Returns the energy for the moment when the meter stops being full. */
  const getEnergyAfterFullPeriod = ({
    queuedPoints,
    queuedTestPoints,
  }: {
    queuedPoints: number;
    queuedTestPoints: number;
  }) => {
    const share = energy > 0 ? testEnergy / energy : 0;
    const newEnergy = Math.min(goal * SHARE_AFTER_FULL + queuedPoints, goal * MAX_SHARE_BETWEEN_FULL);
    return {
      energy: newEnergy,
      tested: Math.min(newEnergy, goal * SHARE_AFTER_FULL * share + queuedTestPoints),
    };
  };

  return {
    save: (now: number): SavedHypeEnergy => ({
      ...(fullMeterPeriod ? getEnergyAfterFullPeriod(fullMeterPeriod) : { energy, tested: testEnergy }),
      maxes: timesFull,
      rest: Math.max(0, coolUntil - now),
    }),
    /**
     * Continues from the state of the page that this one replaced. If the goal is lower now and already
     * reached, the meter runs no action. It only falls, as it does after being full.
     */
    restore(saved: SavedHypeEnergy, now: number): void {
      ({ energy, tested: testEnergy, maxes: timesFull } = saved);
      if (energy >= goal) {
        testEnergy *= (goal * SHARE_AFTER_FULL) / energy;
        energy = goal * SHARE_AFTER_FULL;
      }
      coolUntil = now + Math.min(saved.rest, cooldownMs);
      updatedAt = now;
    },
    getEnergy: () => energy,
    isFull: () => fullMeterPeriod !== undefined,
    getTimesFull: () => timesFull,
    isCooling: (now: number): boolean => now < coolUntil,

    /** Updates the energy to this time. Returns whether the meter has just stopped being full. */
    advance(now: number): boolean {
      const hasEnded = fullMeterPeriod !== undefined && now >= fullMeterPeriod.endsAt;
      if (fullMeterPeriod && !hasEnded) {
        updatedAt = now;
        return false;
      }
      if (fullMeterPeriod) {
        ({ energy, tested: testEnergy } = getEnergyAfterFullPeriod(fullMeterPeriod));
        updatedAt = fullMeterPeriod.endsAt;
        fullMeterPeriod = undefined;
      }
      const remainingEnergy = Math.max(0, energy - (lossPerSecond * Math.max(0, now - updatedAt)) / 1000);
      if (energy > 0) testEnergy *= remainingEnergy / energy;
      energy = remainingEnergy;
      updatedAt = now;
      return hasEnded;
    },

    /**
     * Adds points. Returns a `MeterFullEvent` if they fill the meter. While it is full, points are kept and
     * added afterwards.
     */
    add(points: number, isTest: boolean, now: number): MeterFullEvent | undefined {
      if (fullMeterPeriod) {
        fullMeterPeriod.queuedPoints += points;
        if (isTest) fullMeterPeriod.queuedTestPoints += points;
        return undefined;
      }
      energy += points;
      if (isTest) testEnergy += points;
      if (now < coolUntil || energy < goal) {
        energy = Math.min(energy, now < coolUntil ? goal * MAX_SHARE_BETWEEN_FULL : goal);
        testEnergy = Math.min(testEnergy, energy);
        return undefined;
      }
      const canRunAction = !isTest && testEnergy <= energy / 2;
      testEnergy *= goal / energy;
      energy = goal;
      fullMeterPeriod = { endsAt: now + FULL_MS, queuedPoints: 0, queuedTestPoints: 0 };
      coolUntil = now + Math.max(cooldownMs, FULL_MS + 400);
      return { timesFull: ++timesFull, canRunAction };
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
