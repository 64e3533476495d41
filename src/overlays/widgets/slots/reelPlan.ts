/*
 * How a reel comes to its stop, worked out before it starts. Positions are symbols on the drum, times are ms from the
 * reel's own start. A reel lands on its symbol because its speed is chosen so, never by a correction at the end.
 */

export const SETTLE_MS = 340;
/** Symbols that the settling reel runs past its stop, and that it swings back before it starts */
const OVERSHOOT = 0.3;
const KICK = 0.22;
/** Speeds, symbols a ms: at full turn, and as a plain stop is reached */
const FULL_SPEED = 0.0155;
const STOP_SPEED = 0.0042;
/** Of the last reel: as its crawl begins, as it hangs over the winner, and as the winner drops */
const CRAWL_SPEED = 0.0034;
const HANG_SPEED = 0.0009;
const DROP_SPEED = 0.00008;
/** The last stretch, which the winner falls, symbols */
const DROP_LENGTH = 0.42;

interface Segment {
  startsAt: number;
  endsAt: number;
  /** The position when it ends */
  endPosition: number;
  getPosition(ms: number): number;
}

export interface ReelPlan {
  /** When the reel stops; it settles for `SETTLE_MS` more */
  stopsAt: number;
  /** The symbol on the payline then */
  stopPosition: number;
  segments: readonly Segment[];
  /** Of a reel that keeps everybody waiting: when it begins to slow down, and to crawl */
  hotAt?: number;
  crawlAt?: number;
  /** From when the whirr of the reels fades */
  fadeAt: number;
}

export interface ReelPlanOptions {
  /** The symbol on the payline now */
  startPosition: number;
  stopsAt: number;
  /** How long the reel crawls before it stops; 0 for a plain stop */
  maxCrawlMs: number;
  /** Of the slowest steps: a short spin has short ones */
  pace: number;
  /** The viewer asked for less motion */
  isMotionReduced: boolean;
}

/** Even acceleration from one speed to another. */
const ramp = (startPosition: number, startsAt: number, endsAt: number, startSpeed: number, endSpeed: number): Segment => {
  const length = Math.max(0, endsAt - startsAt);
  const acceleration = (endSpeed - startSpeed) / Math.max(1, length);
  return {
    startsAt,
    endsAt: Math.max(startsAt, endsAt),
    endPosition: startPosition + ((startSpeed + endSpeed) / 2) * length,
    getPosition: (ms) => startPosition + startSpeed * (ms - startsAt) + (acceleration * (ms - startsAt) ** 2) / 2,
  };
};

/** Ramps one after another: each is its end and the speed then. */
const joinRamps = (startPosition: number, startsAt: number, steps: readonly (readonly [to: number, speed: number])[]) => {
  const segments: Segment[] = [];
  let speed = 0;
  for (const [endsAt, endSpeed] of steps) {
    const previous = segments.at(-1);
    segments.push(ramp(previous?.endPosition ?? startPosition, previous?.endsAt ?? startsAt, endsAt, speed, endSpeed));
    speed = endSpeed;
  }
  return segments;
};

const createSettleSegment = (stopPosition: number, startsAt: number): Segment => ({
  startsAt,
  endsAt: startsAt + SETTLE_MS,
  endPosition: stopPosition,
  getPosition(ms) {
    const share = (ms - startsAt) / SETTLE_MS;
    return stopPosition + OVERSHOOT * Math.exp(-4.6 * share) * Math.sin(2.1 * Math.PI * share);
  },
});

export const planReel = ({ startPosition, stopsAt, maxCrawlMs, pace, isMotionReduced }: ReelPlanOptions): ReelPlan => {
  const kickMs = isMotionReduced ? 0 : Math.min(150, 0.11 * stopsAt);
  const accelerationMs = Math.min(260, 0.17 * stopsAt);
  const kick: Segment = {
    startsAt: 0,
    endsAt: kickMs,
    endPosition: startPosition,
    getPosition: (t) => startPosition - KICK * Math.sin((Math.PI * t) / kickMs),
  };
  const kickSegments = kickMs > 0 ? [kick] : [];
  const fullSpeedAt = kickMs + accelerationMs;

  if (maxCrawlMs === 0) {
    const brakeMs = Math.min(560, 0.36 * stopsAt);
    const fullSpeedMs = accelerationMs / 2 + Math.max(0, stopsAt - fullSpeedAt - brakeMs) + brakeMs / 2;
    const brakeDistance = (STOP_SPEED * brakeMs) / 2;
    const symbols = Math.max(5, Math.round(FULL_SPEED * fullSpeedMs + brakeDistance));
    const speed = (symbols - brakeDistance) / fullSpeedMs;
    const stopPosition = startPosition + symbols;
    const ramps = joinRamps(startPosition, kickMs, [
      [fullSpeedAt, speed],
      [stopsAt - brakeMs, speed],
      [stopsAt, STOP_SPEED],
    ]);
    return { stopsAt, stopPosition, segments: [...kickSegments, ...ramps, createSettleSegment(stopPosition, stopsAt)], fadeAt: stopsAt };
  }

  // Backwards from the stop: the winner drops, hangs just above the payline, and crawls there.
  const dropMs = 200 * pace;
  const hangMs = 300 * pace;
  const brakeMs = Math.min(460, 0.2 * stopsAt) * pace;
  const hangSpeed = HANG_SPEED / pace;
  const dropsAt = stopsAt - dropMs;
  const hangsAt = dropsAt - hangMs;
  const crawlMs = Math.min(maxCrawlMs, Math.max(120, hangsAt - brakeMs - fullSpeedAt - 40));
  const crawlAt = hangsAt - crawlMs;
  const hotAt = crawlAt - brakeMs;
  const fullSpeedMs = accelerationMs / 2 + Math.max(0, hotAt - fullSpeedAt) + brakeMs / 2;
  const remainingDistance =
    (CRAWL_SPEED * brakeMs) / 2 +
    ((CRAWL_SPEED + hangSpeed) / 2) * crawlMs +
    ((hangSpeed + DROP_SPEED) / 2) * hangMs +
    DROP_LENGTH;
  const symbols = Math.max(6, Math.round(FULL_SPEED * fullSpeedMs + remainingDistance));
  const speed = (symbols - remainingDistance) / fullSpeedMs;
  const stopPosition = startPosition + symbols;
  const ramps = joinRamps(startPosition, kickMs, [
    [fullSpeedAt, speed],
    [hotAt, speed],
    [crawlAt, CRAWL_SPEED],
    [hangsAt, hangSpeed],
    [dropsAt, DROP_SPEED],
    [stopsAt, (2 * DROP_LENGTH) / dropMs - DROP_SPEED],
  ]);
  return {
    stopsAt,
    stopPosition,
    segments: [...kickSegments, ...ramps, createSettleSegment(stopPosition, stopsAt)],
    hotAt,
    crawlAt,
    fadeAt: hotAt + 0.6 * brakeMs,
  };
};

export const getReelPosition = ({ segments, stopPosition }: ReelPlan, ms: number): number => {
  const segment = segments.find(({ endsAt }) => endsAt > ms);
  return segment ? segment.getPosition(Math.max(segment.startsAt, ms)) : stopPosition;
};

/** Of the whole machine, drawn for one pull: when each reel stops, in ms from the launch */
export interface SpinTiming {
  stopTimes: readonly [number, number, number];
  /** How long the last reel crawls */
  crawlMs: number;
  pace: number;
}

/** By rarity step: the rarer the prize, the longer everybody holds their breath */
const CRAWL_MS = [520, 660, 820, 980] as const;
const JACKPOT_CRAWL_MS = 1350;

export const drawSpinTiming = (
  spinMs: number,
  prize: { step: number; isJackpot: boolean },
  random: () => number,
  isMotionReduced: boolean,
): SpinTiming => {
  const pace = Math.min(1.6, Math.max(0.5, spinMs / 2600));
  const baseCrawlMs = prize.isJackpot ? JACKPOT_CRAWL_MS : (CRAWL_MS[prize.step] ?? CRAWL_MS[3]);
  const crawlMs = isMotionReduced ? 0 : Math.round(pace * baseCrawlMs);
  const durationMs = isMotionReduced ? Math.round(0.6 * spinMs) : spinMs;
  return { stopTimes: [durationMs * (0.48 + 0.04 * random()), durationMs * (0.71 + 0.03 * random()), durationMs + crawlMs], crawlMs, pace };
};
