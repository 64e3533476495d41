// Plans how a reel turns, before it starts. A plan is a list of segments:
// - Most reels swing back a little, accelerate, turn at full speed, brake and stop. Then they settle.
// - The last reel may keep viewers waiting: it brakes early, crawls to its symbol, hangs just before the
//   payline, and then drops onto it.
//
// The speeds are chosen so that the reel reaches exactly its symbol, without a correction at the end.
// Positions are in symbols on the drum, times in ms since the start of the reel.

export const SETTLE_MS = 340;
/**
 * How far a reel runs past its stop while it settles, and how far it swings back before it starts. In
 * symbols.
 */
const OVERSHOOT = 0.3;
const KICK_BACK = 0.22;
/** Speeds in symbols per ms: at full speed, and when a reel stops that doesn't crawl. */
const FULL_SPEED = 0.0155;
const STOP_SPEED = 0.0042;
/**
 * Speeds of a reel that crawls: at the start of the crawl, when it hangs just before its symbol, and when the
 * symbol starts to drop onto the payline.
 */
const CRAWL_SPEED = 0.0034;
const HANG_SPEED = 0.0009;
const DROP_SPEED = 0.00008;
/** How far the symbol drops, in symbols. */
const DROP_LENGTH = 0.42;

interface Segment {
  startsAt: number;
  endsAt: number;
  endPosition: number;
  getPosition(ms: number): number;
}

export interface ReelPlan {
  /** When the reel stops. After that, it settles for `SETTLE_MS`. */
  stopsAt: number;
  /** The position at which the reel stops. */
  stopPosition: number;
  segments: readonly Segment[];
  /** Only if the reel crawls: when it starts to brake, and when it starts to crawl. */
  hotAt?: number;
  crawlsAt?: number;
  /** When the sound of the turning reels starts to fade out. */
  fadeAt: number;
}

export interface ReelPlanOptions {
  /** The position from which the reel starts. */
  startPosition: number;
  stopsAt: number;
  /** How long the reel may crawl before it stops; 0 for a reel that doesn't crawl. */
  maxCrawlMs: number;
  /** A factor for the length of the slow segments. It is lower for short spins. */
  durationFactor: number;
  isMotionReduced: boolean;
}

/** Creates a segment in which the reel accelerates or brakes evenly. */
const createRamp = (
  startPosition: number,
  startsAt: number,
  endsAt: number,
  startSpeed: number,
  endSpeed: number,
): Segment => {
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

/** Creates segments that follow each other. `steps`: the end of each segment, and the speed at that time. */
const joinRamps = (
  startPosition: number,
  startsAt: number,
  steps: readonly (readonly [endsAt: number, speed: number])[],
) => {
  const segments: Segment[] = [];
  let speed = 0;
  for (const [endsAt, endSpeed] of steps) {
    const previous = segments.at(-1);
    segments.push(
      createRamp(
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

const createSettleSegment = (stopPosition: number, startsAt: number): Segment => ({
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
  maxCrawlMs,
  durationFactor,
  isMotionReduced,
}: ReelPlanOptions): ReelPlan => {
  const kickMs = isMotionReduced ? 0 : Math.min(150, 0.11 * stopsAt);
  const accelerationMs = Math.min(260, 0.17 * stopsAt);
  const kick: Segment = {
    startsAt: 0,
    endsAt: kickMs,
    endPosition: startPosition,
    getPosition: (t) => startPosition - KICK_BACK * Math.sin((Math.PI * t) / kickMs),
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
    return {
      stopsAt,
      stopPosition,
      segments: [...kickSegments, ...ramps, createSettleSegment(stopPosition, stopsAt)],
      fadeAt: stopsAt,
    };
  }

  // Calculate these times backwards from the stop: the drop, the hanging and the crawl before it.
  const dropMs = 200 * durationFactor;
  const hangMs = 300 * durationFactor;
  const brakeMs = Math.min(460, 0.2 * stopsAt) * durationFactor;
  const hangSpeed = HANG_SPEED / durationFactor;
  const dropsAt = stopsAt - dropMs;
  const hangsAt = dropsAt - hangMs;
  const crawlMs = Math.min(maxCrawlMs, Math.max(120, hangsAt - brakeMs - fullSpeedAt - 40));
  const crawlsAt = hangsAt - crawlMs;
  const hotAt = crawlsAt - brakeMs;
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
    [crawlsAt, CRAWL_SPEED],
    [hangsAt, hangSpeed],
    [dropsAt, DROP_SPEED],
    [stopsAt, (2 * DROP_LENGTH) / dropMs - DROP_SPEED],
  ]);
  return {
    stopsAt,
    stopPosition,
    segments: [...kickSegments, ...ramps, createSettleSegment(stopPosition, stopsAt)],
    hotAt,
    crawlsAt,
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
  /** How long the last reel crawls, in ms. */
  lastReelCrawlMs: number;
  durationFactor: number;
}

/** How long the last reel crawls for each rarity, in ms. The rarer the prize, the longer the suspense. */
const CRAWL_MS = [520, 660, 820, 980] as const;
const JACKPOT_CRAWL_MS = 1350;

export const pickSpinTiming = (
  spinMs: number,
  prize: { step: number; isJackpot: boolean },
  random: () => number,
  isMotionReduced: boolean,
): SpinTiming => {
  const durationFactor = Math.min(1.6, Math.max(0.5, spinMs / 2600));
  const baseCrawlMs = prize.isJackpot ? JACKPOT_CRAWL_MS : (CRAWL_MS[prize.step] ?? CRAWL_MS[3]);
  const lastReelCrawlMs = isMotionReduced ? 0 : Math.round(durationFactor * baseCrawlMs);
  const durationMs = isMotionReduced ? Math.round(0.6 * spinMs) : spinMs;
  return {
    reelStopTimes: [
      durationMs * (0.48 + 0.04 * random()),
      durationMs * (0.71 + 0.03 * random()),
      durationMs + lastReelCrawlMs,
    ],
    lastReelCrawlMs,
    durationFactor,
  };
};
