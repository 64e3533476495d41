import { type RandomGenerator, ease, pickWeighted } from '../../kit/kit.ts';

/** 0 is heads, 1 is tails. */
export type Side = 0 | 1;

/** An angle around the horizontal axis, in degrees. Heads is up at 0 and 360, tails at 180. */
type CoinAngle = number;

/** A flip of the coin. */
export interface Toss {
  /** The side that wins. */
  side: Side;
  from: CoinAngle;
  to: CoinAngle;
  /** How high the coin flies, in design pixels. */
  lift: number;
  /** To which side the coin first leans when it rattles after landing, in degrees. */
  wobbleDirection: number;
}

/** How the coin is drawn at a certain moment. */
export interface CoinPose {
  /** The distance from the coin's place on the mat, in design pixels. Negative is up. */
  y: number;
  scale: number;
  /** These stretch or squash the coin. 1 is its normal width and height. */
  stretchX: number;
  stretchY: number;
  /** How far the coin leans back, in degrees. See `TILT`. */
  tilt: number;
  /** While the coin rattles: how far it leans over, and to which side, in degrees. */
  wobble: number;
  wobbleDirection: number;
  spin: CoinAngle;
  /** The size and opacity of the shadow, from 0 to 1. */
  shadow: number;
}

/** The `tilt` of the coin when it lies on the mat. */
export const TILT = 26;

/** How long the parts of a flip take. */
export interface TossDurations {
  flightMs: number;
  /** From the end of the second hop until the coin lies still. */
  rattleMs: number;
}

export const getTossDurations = (isMotionReduced: boolean): TossDurations =>
  isMotionReduced ? { flightMs: 520, rattleMs: 0 } : { flightMs: 1150, rattleMs: 650 };

const DROP_ONTO_MAT_MS = 330;
const START_DELAY_MS = 120;
const WIND_UP_MS = 170;
const FIRST_HOP_MS = 110;
const SECOND_HOP_MS = 90;

/** Returns when the coin leaves the mat, lands, hops again and lies still, in ms from the start. */
export const getTossSchedule = ({ flightMs, rattleMs }: TossDurations, startsWithDropOntoMat: boolean) => {
  const launchMs = (startsWithDropOntoMat ? DROP_ONTO_MAT_MS : START_DELAY_MS) + WIND_UP_MS;
  const landingMs = launchMs + flightMs;
  return {
    launchMs,
    landingMs,
    secondHopMs: landingMs + FIRST_HOP_MS,
    endMs: landingMs + FIRST_HOP_MS + SECOND_HOP_MS + rattleMs,
  };
};

/** Returns which side is up at this angle. */
export const getSideUp = (angle: number): Side => (((Math.round(angle / 180) % 2) + 2) % 2 === 0 ? 0 : 1);

/**
 * Decides which side wins, and then how the coin flies. Before the flip, the coin may show another side in
 * another copy of the widget. The flip is calculated from `startAngle`, so it ends on the same side in all
 * copies.
 */
export const createToss = (
  weights: readonly number[],
  random: RandomGenerator,
  startAngle: number,
  isMotionReduced = false,
): Toss => {
  const side: Side = pickWeighted(weights, random) === 0 ? 0 : 1;
  const turns = isMotionReduced ? 2 : 5 + Math.floor(3 * random());
  const flightHeight = (isMotionReduced ? 34 : 130) * (0.94 + 0.12 * random());
  const wobbleDirection = 360 * random();
  return {
    side,
    from: startAngle,
    to: startAngle + 360 * turns + (getSideUp(startAngle) === side ? 0 : 180),
    lift: flightHeight,
    wobbleDirection,
  };
};

/** Returns the pose of a coin that lies on the mat. */
export const getRestingPose = (angle: number): CoinPose => ({
  y: 0,
  scale: 1,
  stretchX: 1,
  stretchY: 1,
  tilt: TILT,
  wobble: 0,
  wobbleDirection: 0,
  spin: angle,
  shadow: 1,
});

/** The coin is squashed when it touches the mat. It is round again after a third of the hop. */
const getSquash = (progress: number, strength: number): Partial<CoinPose> => {
  const amount = strength * Math.max(0, 1 - 3.2 * progress);
  return { stretchX: 1 + 0.1 * amount, stretchY: 1 - 0.14 * amount };
};

/**
 * Returns the pose `elapsedMs` after the start of the flip. `startsWithDropOntoMat`: the coin has to drop
 * onto the mat first.
 */
export const getCoinPose = (
  toss: Toss,
  elapsedMs: number,
  durations: TossDurations,
  dropsOntoMat: boolean,
): CoinPose => {
  const { launchMs, landingMs, secondHopMs, endMs } = getTossSchedule(durations, dropsOntoMat);
  const { from: startAngle, to: endAngle, lift: flightHeight, wobbleDirection } = toss;
  if (elapsedMs >= endMs) return getRestingPose(endAngle);

  if (elapsedMs < launchMs - WIND_UP_MS) {
    if (!dropsOntoMat) return getRestingPose(startAngle);
    const scale = Math.max(0.01, 0.55 + 0.45 * ease.outBack(elapsedMs / DROP_ONTO_MAT_MS));
    return {
      ...getRestingPose(startAngle),
      scale,
      y: -34 * (1 - Math.min(1, elapsedMs / (0.7 * DROP_ONTO_MAT_MS))),
    };
  }
  if (elapsedMs < launchMs) {
    // Before the flip, the coin is pressed into the mat, as if by a thumb.
    const down = Math.sin((Math.PI * (elapsedMs - launchMs + WIND_UP_MS)) / WIND_UP_MS);
    return {
      ...getRestingPose(startAngle),
      y: 4 * down,
      stretchX: 1 + 0.07 * down,
      stretchY: 1 - 0.1 * down,
    };
  }
  if (elapsedMs < landingMs) {
    const progress = (elapsedMs - launchMs) / durations.flightMs;
    const rise = 4 * progress * (1 - progress);
    const stretch = Math.max(0, 1 - progress / 0.12);
    return {
      ...getRestingPose(startAngle + (endAngle - startAngle) * progress),
      y: -flightHeight * rise,
      scale: 1 + 0.32 * rise,
      stretchX: 1 - 0.06 * stretch,
      stretchY: 1 + 0.1 * stretch,
      shadow: 1 - rise,
    };
  }
  if (elapsedMs < secondHopMs) {
    const progress = (elapsedMs - landingMs) / FIRST_HOP_MS;
    const rise = 4 * progress * (1 - progress);
    return {
      ...getRestingPose(endAngle),
      y: -11 * rise,
      wobble: 7 * Math.sin(Math.PI * progress),
      wobbleDirection,
      ...getSquash(progress, 1),
    };
  }
  if (elapsedMs < secondHopMs + SECOND_HOP_MS) {
    const progress = (elapsedMs - secondHopMs) / SECOND_HOP_MS;
    const rise = 4 * progress * (1 - progress);
    return {
      ...getRestingPose(endAngle),
      y: -4 * rise,
      wobble: 3 * Math.sin(Math.PI * progress),
      wobbleDirection,
      ...getSquash(progress, 0.5),
    };
  }
  // The coin rattles like one that was spun: the flatter it lies, the faster it goes round.
  const progress = (elapsedMs - secondHopMs - SECOND_HOP_MS) / durations.rattleMs;
  return {
    ...getRestingPose(endAngle),
    wobble: 9 * (1 - progress) ** 1.6,
    wobbleDirection: wobbleDirection + 360 * (1.2 * progress + 2.6 * progress * progress),
  };
};
