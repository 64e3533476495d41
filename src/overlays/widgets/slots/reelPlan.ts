// Plans how a reel turns, before it starts. A plan is a list of segments:
// - Most reels swing back a little, accelerate, turn at full speed, brake and stop. Then they settle.
// - The last reel may keep viewers waiting: it brakes early, turns slowly to its symbol, hangs just before
//   the payline, and then drops onto it.
//
// The speeds are chosen so that the reel reaches exactly its symbol, without a correction at the end.
// Positions are in symbols on the drum, times in ms since the start of the reel.

import type { RarityLevel } from './prizeTable.ts';

export const SETTLE_MS = 340;
/**
 * How far a reel runs past its stop while it settles, and how far it swings back before it starts. In
 * symbols.
 */
const OVERSHOOT = 0.3;
const KICK_BACK = 0.22;
/** Speeds in symbols per ms: of a reel at full speed, and of an ordinary reel at the moment when it stops. */
const FULL_SPEED = 0.0155;
const STOP_SPEED = 0.0042;
/**
 * Speeds of a reel that keeps viewers waiting: when it starts to turn slowly, when it hangs just before its
 * symbol, and when the symbol starts to drop onto the payline.
 */
const SLOW_TURN_SPEED = 0.0034;
const HANG_SPEED = 0.0009;
const DROP_SPEED = 0.00008;
/** How far the symbol drops, in symbols. */
const DROP_LENGTH = 0.42;

/** A time in ms since the start of the reel. */
type MsSinceStart = number;

/** When the reel starts to brake early, to keep viewers waiting. */
type SuspenseStart = MsSinceStart;
/** When the sound of the turning reels starts to fade out. */
type SoundFadeStart = MsSinceStart;

interface SpinSegment {
  startsAt: MsSinceStart;
  endsAt: MsSinceStart;
  endPosition: number;
  getPosition(ms: number): number;
}

export interface ReelPlan {
  /** When the reel stops. After that, it settles for `SETTLE_MS`. */
  stopsAt: MsSinceStart;
  /** The position at which the reel stops. */
  stopPosition: number;
  segments: readonly SpinSegment[];
  /** These are only set if the reel keeps viewers waiting. */
  hotAt?: SuspenseStart;
  slowTurnStartsAt?: MsSinceStart;
  fadeAt: SoundFadeStart;
}

export interface ReelPlanOptions {
  /** The position from which the reel starts. */
  startPosition: number;
  stopsAt: MsSinceStart;
  /** How long the reel may turn slowly before it stops; 0 for an ordinary reel. */
  maxSlowTurnMs: number;
  /** A factor for the length of the slow segments. It is lower for short spins. */
  durationFactor: number;
  isMotionReduced: boolean;
}

/** Creates a segment in which the reel accelerates or brakes evenly. */
const createSpeedChange = (
  startPosition: number,
  startsAt: number,
  endsAt: number,
  startSpeed: number,
  endSpeed: number,
): SpinSegment => {
  const length = Math.max(0, endsAt - startsAt);
  const acceleration = (endSpeed - startSpeed) / Math.max(1, length);
  return {
    startsAt,
    endsAt: Math.max(startsAt, endsAt),
    endPosition: startPosition + ((startSpeed + endSpeed) / 2) * length,
    getPosition: (ms) =>
      startPosition + startSpeed * (ms - startsAt) + (acceleration * (ms - startsAt) ** 2) / 2,
  };
};

/**
 * Creates segments that follow each other. In each of them, the reel accelerates or brakes evenly. `steps`:
 * when each segment ends, and the reel's speed at that time.
 */
const joinSpeedChanges = (
  startPosition: number,
  startsAt: number,
  steps: readonly (readonly [endsAt: number, speed: number])[],
) => {
  const segments: SpinSegment[] = [];
  let speed = 0;
  for (const [endsAt, endSpeed] of steps) {
    const previous = segments.at(-1);
    segments.push(
      createSpeedChange(
        previous?.endPosition ?? startPosition,
        previous?.endsAt ?? startsAt,
        endsAt,
        speed,
        endSpeed,
      ),
    );
    speed = endSpeed;
  }
  return segments;
};

const createSettleSegment = (stopPosition: number, startsAt: number): SpinSegment => ({
  startsAt,
  endsAt: startsAt + SETTLE_MS,
  endPosition: stopPosition,
  getPosition(ms) {
    const progress = (ms - startsAt) / SETTLE_MS;
    return stopPosition + OVERSHOOT * Math.exp(-4.6 * progress) * Math.sin(2.1 * Math.PI * progress);
  },
});

export const planReel = ({
  startPosition,
  stopsAt,
  maxSlowTurnMs,
  durationFactor,
  isMotionReduced,
}: ReelPlanOptions): ReelPlan => {
  const kickMs = isMotionReduced ? 0 : Math.min(150, 0.11 * stopsAt);
  const accelerationMs = Math.min(260, 0.17 * stopsAt);
  const kick: SpinSegment = {
    startsAt: 0,
    endsAt: kickMs,
    endPosition: startPosition,
    getPosition: (t) => startPosition - KICK_BACK * Math.sin((Math.PI * t) / kickMs),
  };
  const kickSegments = kickMs > 0 ? [kick] : [];
  const fullSpeedAt = kickMs + accelerationMs;

  if (maxSlowTurnMs === 0) {
    const brakeMs = Math.min(560, 0.36 * stopsAt);
    const fullSpeedMs = accelerationMs / 2 + Math.max(0, stopsAt - fullSpeedAt - brakeMs) + brakeMs / 2;
    const brakeDistance = (STOP_SPEED * brakeMs) / 2;
    const symbols = Math.max(5, Math.round(FULL_SPEED * fullSpeedMs + brakeDistance));
    const speed = (symbols - brakeDistance) / fullSpeedMs;
    const stopPosition = startPosition + symbols;
    const speedChanges = joinSpeedChanges(startPosition, kickMs, [
      [fullSpeedAt, speed],
      [stopsAt - brakeMs, speed],
      [stopsAt, STOP_SPEED],
    ]);
    return {
      stopsAt,
      stopPosition,
      segments: [...kickSegments, ...speedChanges, createSettleSegment(stopPosition, stopsAt)],
      fadeAt: stopsAt,
    };
  }

  // At the end, the reel brakes, turns slowly, hangs just before its symbol, and drops onto the payline.
  // Calculate these times backwards from the stop.
  const dropMs = 200 * durationFactor;
  const hangMs = 300 * durationFactor;
  const brakeMs = Math.min(460, 0.2 * stopsAt) * durationFactor;
  const hangSpeed = HANG_SPEED / durationFactor;
  const dropsAt = stopsAt - dropMs;
  const hangsAt = dropsAt - hangMs;
  const slowTurnMs = Math.min(maxSlowTurnMs, Math.max(120, hangsAt - brakeMs - fullSpeedAt - 40));
  const slowTurnStartsAt = hangsAt - slowTurnMs;
  const hotAt = slowTurnStartsAt - brakeMs;
  const fullSpeedMs = accelerationMs / 2 + Math.max(0, hotAt - fullSpeedAt) + brakeMs / 2;
  const remainingDistance =
    (SLOW_TURN_SPEED * brakeMs) / 2 +
    ((SLOW_TURN_SPEED + hangSpeed) / 2) * slowTurnMs +
    ((hangSpeed + DROP_SPEED) / 2) * hangMs +
    DROP_LENGTH;
  const symbols = Math.max(6, Math.round(FULL_SPEED * fullSpeedMs + remainingDistance));
  const speed = (symbols - remainingDistance) / fullSpeedMs;
  const stopPosition = startPosition + symbols;
  const speedChanges = joinSpeedChanges(startPosition, kickMs, [
    [fullSpeedAt, speed],
    [hotAt, speed],
    [slowTurnStartsAt, SLOW_TURN_SPEED],
    [hangsAt, hangSpeed],
    [dropsAt, DROP_SPEED],
    [stopsAt, (2 * DROP_LENGTH) / dropMs - DROP_SPEED],
  ]);
  return {
    stopsAt,
    stopPosition,
    segments: [...kickSegments, ...speedChanges, createSettleSegment(stopPosition, stopsAt)],
    hotAt,
    slowTurnStartsAt,
    fadeAt: hotAt + 0.6 * brakeMs,
  };
};

export const getReelPosition = ({ segments, stopPosition }: ReelPlan, ms: number): number => {
  const segment = segments.find(({ endsAt }) => endsAt > ms);
  return segment ? segment.getPosition(Math.max(segment.startsAt, ms)) : stopPosition;
};

/**
 * The times for one spin of the machine. `reelStopTimes`: when each reel stops, in ms since the start of the
 * spin.
 */
export interface SpinTiming {
  reelStopTimes: readonly [number, number, number];
  /** How long the last reel turns slowly before it stops, in ms. */
  lastReelSlowTurnMs: number;
  durationFactor: number;
}

/**
 * How long the last reel turns slowly for each rarity, in ms. The rarer the prize, the longer the suspense.
 */
const SLOW_TURN_MS_BY_RARITY = [520, 660, 820, 980] as const;
const JACKPOT_SLOW_TURN_MS = 1350;

export const pickSpinTiming = (
  spinMs: number,
  prize: { step: RarityLevel; isJackpot: boolean },
  random: () => number,
  isMotionReduced: boolean,
): SpinTiming => {
  const durationFactor = Math.min(1.6, Math.max(0.5, spinMs / 2600));
  const baseSlowTurnMs = prize.isJackpot
    ? JACKPOT_SLOW_TURN_MS
    : (SLOW_TURN_MS_BY_RARITY[prize.step] ?? SLOW_TURN_MS_BY_RARITY[3]);
  const lastReelSlowTurnMs = isMotionReduced ? 0 : Math.round(durationFactor * baseSlowTurnMs);
  const durationMs = isMotionReduced ? Math.round(0.6 * spinMs) : spinMs;
  return {
    reelStopTimes: [
      durationMs * (0.48 + 0.04 * random()),
      durationMs * (0.71 + 0.03 * random()),
      durationMs + lastReelSlowTurnMs,
    ],
    lastReelSlowTurnMs,
    durationFactor,
  };
};
