import { type RandomGenerator, ease } from '../../kit/kit.ts';

/** Where the hearts start. */
export type Origin = 'bottom' | 'bottom-right' | 'bottom-left' | 'center';

export interface Point {
  x: number;
  y: number;
}

/** The frame in which hearts fly. Lengths are in px. */
export interface FlightArea {
  w: number;
  h: number;
  /** The width of a heart. */
  heartSize: number;
  origin: Origin;
  /** Hearts don't sway, and rise only a short way. */
  isMotionReduced: boolean;
}

/** How a heart starts. */
export interface HeartLaunchOptions {
  start: Point;
  /** The size, as a multiple of `FlightArea.heartSize`. */
  scale?: number;
  /** Hearts of a burst fly apart before they rise: this far, in px, and for this time, in seconds. */
  burstDistanceX?: number;
  burstDistanceY?: number;
  burstSeconds?: number;
  /** How far the heart rises, as a share of the way to the top of the frame. */
  shareOfWayToTop?: number;
}

/**
 * Describes a heart's flight. `getHeartPose` calculates its position from this. Lengths are in px, times in
 * seconds and angles in radians.
 */
export interface HeartFlight {
  start: Point;
  size: number;
  /** How far the heart rises. */
  riseHeight: number;
  /** How long the heart flies. */
  lifeSeconds: number;
  /** How far the heart moves sideways in the end. */
  drift: number;
  /** The width of the heart's sideways swinging. */
  swayWidth: number;
  /** Swings per second. */
  swayFrequency: number;
  swayPhase: number;
  /** The heart's rotation, and how much it changes while the heart swings. */
  tilt: number;
  tiltChange: number;
  burstDistanceX: number;
  burstDistanceY: number;
  burstSeconds: number;
}

/** A heart at one moment. */
export interface HeartPose extends Point {
  size: number;
  tilt: number;
  opacity: number;
}

/** Returns a random number from -1 to 1. */
const randomSigned = (random: RandomGenerator): number => 2 * random() - 1;

/**
 * Returns how far a heart moves sideways. From a corner, it moves towards the middle; otherwise, to either
 * side.
 */
const getDrift = ({ w, origin }: FlightArea, random: RandomGenerator): number => {
  if (origin === 'bottom' || origin === 'center') return randomSigned(random) * 0.2 * w;
  const direction = origin === 'bottom-right' ? -1 : 1;
  return direction * w * (0.02 + 0.26 * random()) + randomSigned(random) * 0.05 * w;
};

/** Creates a heart's flight. It is random, so that hearts spread and don't follow each other. */
export const createHeartFlight = (
  area: FlightArea,
  {
    start,
    scale = 1,
    burstDistanceX = 0,
    burstDistanceY = 0,
    burstSeconds = 0.7,
    shareOfWayToTop,
  }: HeartLaunchOptions,
  random: RandomGenerator,
): HeartFlight => {
  const { w, h, isMotionReduced } = area;
  const size = area.heartSize * scale * (0.82 + 0.3 * random());
  const burstOffset = isMotionReduced ? { x: 0, y: 0 } : { x: burstDistanceX, y: burstDistanceY };
  const availableHeight = start.y + burstOffset.y - Math.max(0.7 * size, 0.04 * h);
  const riseHeight =
    Math.max(0.5 * size, availableHeight) *
    (shareOfWayToTop ?? 0.62 + 0.34 * random()) *
    (isMotionReduced ? 0.35 : 1);
  const lifeSeconds = Math.max(
    isMotionReduced ? 2.2 : 1.9,
    Math.min(4.4, riseHeight / (h * (0.2 + 0.1 * random()))),
  );
  const swayWidth = isMotionReduced ? 0 : size * (0.3 + 0.45 * random());
  const x = start.x + randomSigned(random) * 0.3 * size;
  const endX = x + burstOffset.x + getDrift(area, random);
  const margin = 0.55 * size + swayWidth;
  const limitedEndX = Math.min(Math.max(margin, w - margin), Math.max(margin, endX));
  return {
    start: { x, y: start.y },
    size,
    riseHeight,
    lifeSeconds,
    drift: isMotionReduced ? 0 : limitedEndX - x - burstOffset.x,
    swayWidth,
    swayFrequency: 0.45 + 0.45 * random(),
    swayPhase: 2 * Math.PI * random(),
    tilt: isMotionReduced ? 0 : randomSigned(random) * 0.2,
    tiltChange: isMotionReduced ? 0 : 0.08 + 0.12 * random(),
    burstDistanceX: burstOffset.x,
    burstDistanceY: burstOffset.y,
    burstSeconds,
  };
};

/**
 * Returns where a heart is `elapsedSeconds` after its start. It tilts to both sides, but never turns upside
 * down.
 */
export const getHeartPose = (flight: HeartFlight, elapsedSeconds: number, frameWidth: number): HeartPose => {
  const { start, lifeSeconds, swayWidth, swayFrequency, swayPhase } = flight;
  const progress = elapsedSeconds / lifeSeconds;
  const burstProgress = ease.outCubic(Math.min(1, elapsedSeconds / flight.burstSeconds));
  const swayAngle = 2 * Math.PI * swayFrequency * elapsedSeconds + swayPhase;
  const size =
    flight.size *
    (elapsedSeconds < 0.3 ? 0.25 + 0.75 * ease.outBack(elapsedSeconds / 0.3) : 1) *
    (1 + 0.1 * progress);
  const x =
    start.x +
    flight.drift * (0.35 * progress + 0.65 * progress * progress) +
    swayWidth * Math.sin(swayAngle) * Math.min(1, 2.2 * elapsedSeconds) +
    flight.burstDistanceX * burstProgress;
  return {
    // Keep the heart inside the frame, which may have become narrower.
    x: Math.max(size / 2, Math.min(frameWidth - size / 2, x)),
    y: start.y - flight.riseHeight * (1 - (1 - progress) ** 1.4) + flight.burstDistanceY * burstProgress,
    size,
    tilt: flight.tilt + flight.tiltChange * Math.cos(swayAngle),
    opacity: Math.min(1, elapsedSeconds / 0.1) * (progress > 0.72 ? (1 - progress) / 0.28 : 1),
  };
};

/** The hearts of a burst fly apart in a fan with this angle, in radians. */
const BURST_ANGLE = 2.3;
/** In a corner of the frame, the fan is rotated towards the middle, in radians. */
const BURST_ROTATIONS = { bottom: 0, 'bottom-right': -0.42, 'bottom-left': 0.42 } as const;

/** Returns how far a heart of a burst can fly in this direction before it reaches the frame's edge. */
const getMaxBurstDistance = (
  { w, h, heartSize }: FlightArea,
  { x, y }: Point,
  dx: number,
  dy: number,
): number => {
  const margin = 0.7 * heartSize;
  const maxDistanceX = Math.abs(dx) > 0.01 ? ((dx > 0 ? w - margin : margin) - x) / dx : Infinity;
  const maxDistanceY = Math.abs(dy) > 0.01 ? ((dy > 0 ? h - margin : margin) - y) / dy : Infinity;
  return Math.min(maxDistanceX, maxDistanceY);
};

/**
 * Returns the hearts of a burst. They fly apart in a fan, or to all sides if the hearts start in the center.
 * Then they rise like all others.
 */
export const createHeartBurst = (
  flightArea: FlightArea,
  start: Point,
  heartCount: number,
  random: RandomGenerator,
): HeartLaunchOptions[] =>
  Array.from({ length: heartCount }, (_, i) => {
    const angle =
      flightArea.origin === 'center'
        ? (i / heartCount) * 2 * Math.PI + 0.3 * random()
        : -Math.PI / 2 +
          BURST_ROTATIONS[flightArea.origin] +
          (i / (heartCount - 1) - 0.5) * BURST_ANGLE +
          (random() - 0.5) * 0.18;
    const dx = Math.cos(angle);
    const dy = 0.85 * Math.sin(angle);
    const wantedDistance = 0.5 * Math.min(flightArea.w, flightArea.h) * (0.35 + 0.55 * random());
    const distance = Math.max(
      0.4 * flightArea.heartSize,
      Math.min(wantedDistance, getMaxBurstDistance(flightArea, start, dx, dy)),
    );
    return {
      start,
      scale: 1.05 + 0.35 * random(),
      burstDistanceX: dx * distance,
      burstDistanceY: dy * distance,
      burstSeconds: 0.5 + 0.3 * random(),
      shareOfWayToTop: 0.3 + 0.35 * random(),
    };
  });
