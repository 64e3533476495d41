import { type RandomSource, ease, pickWeighted } from '../../kit/kit.ts';

/** 0 is heads */
export type Side = 0 | 1;

/** Angles are degrees about the horizontal axis: heads is up at each even half turn. */
export interface Toss {
  side: Side;
  from: number;
  to: number;
  /** How high, design px */
  lift: number;
  /** To which side it leans when it rattles down, degrees */
  lean: number;
}

export interface CoinPose {
  /** From its place on the mat, design px */
  y: number;
  scale: number;
  wide: number;
  high: number;
  /** How far it leans back onto the mat, degrees */
  tilt: number;
  /** Rattling: how far it leans over, and to which side */
  wobble: number;
  lean: number;
  spin: number;
  /** How much of its shadow is there */
  shadow: number;
}

/** On the mat */
export const TILT = 26;

/** ms */
export interface TossTimes {
  flight: number;
  /** From the second hop until it lies still */
  rattle: number;
}

export const times = (isStill: boolean): TossTimes =>
  isStill ? { flight: 520, rattle: 0 } : { flight: 1150, rattle: 650 };

const DROP_IN = 330;
const PAUSE = 120;
const WIND_UP = 170;
const HOP = 110;
const SMALL_HOP = 90;

/** When it leaves the mat, and so on: ms from the start of a toss */
export const momentsOf = ({ flight, rattle }: TossTimes, dropsIn: boolean) => {
  const launch = (dropsIn ? DROP_IN : PAUSE) + WIND_UP;
  const land = launch + flight;
  return { launch, land, hop: land + HOP, rest: land + HOP + SMALL_HOP + rattle };
};

export const sideUp = (spin: number): Side => (((Math.round(spin / 180) % 2) + 2) % 2 === 0 ? 0 : 1);

/**
 * Draws the side first, then how it gets there. The end is counted from where the coin rests now, so that a surface whose
 * coin shows the other face lands on the same side.
 */
export const drawToss = (weights: readonly number[], chance: RandomSource, from: number, isStill = false): Toss => {
  const side: Side = pickWeighted(weights, chance) === 0 ? 0 : 1;
  const turns = isStill ? 2 : 5 + Math.floor(3 * chance());
  const lift = (isStill ? 34 : 130) * (0.94 + 0.12 * chance());
  const lean = 360 * chance();
  return { side, from, to: from + 360 * turns + (sideUp(from) === side ? 0 : 180), lift, lean };
};

export const resting = (spin: number): CoinPose => ({
  y: 0,
  scale: 1,
  wide: 1,
  high: 1,
  tilt: TILT,
  wobble: 0,
  lean: 0,
  spin,
  shadow: 1,
});

/** It squashes where it touches down, and is round again a third of a hop later. */
const squash = (share: number, strength: number): Partial<CoinPose> => {
  const left = strength * Math.max(0, 1 - 3.2 * share);
  return { wide: 1 + 0.1 * left, high: 1 - 0.14 * left };
};

export const poseAt = (toss: Toss, ms: number, length: TossTimes, dropsIn: boolean): CoinPose => {
  const { launch, land, hop, rest } = momentsOf(length, dropsIn);
  const { from, to, lift, lean } = toss;
  if (ms >= rest) return resting(to);

  if (ms < launch - WIND_UP) {
    if (!dropsIn) return resting(from);
    const scale = Math.max(0.01, 0.55 + 0.45 * ease.outBack(ms / DROP_IN));
    return { ...resting(from), scale, y: -34 * (1 - Math.min(1, ms / (0.7 * DROP_IN))) };
  }
  if (ms < launch) {
    // It sinks into the mat, like under a thumb.
    const down = Math.sin((Math.PI * (ms - launch + WIND_UP)) / WIND_UP);
    return { ...resting(from), y: 4 * down, wide: 1 + 0.07 * down, high: 1 - 0.1 * down };
  }
  if (ms < land) {
    const share = (ms - launch) / length.flight;
    const up = 4 * share * (1 - share);
    const stretch = Math.max(0, 1 - share / 0.12);
    return {
      ...resting(from + (to - from) * share),
      y: -lift * up,
      scale: 1 + 0.32 * up,
      wide: 1 - 0.06 * stretch,
      high: 1 + 0.1 * stretch,
      shadow: 1 - up,
    };
  }
  if (ms < hop) {
    const share = (ms - land) / HOP;
    const up = 4 * share * (1 - share);
    return { ...resting(to), y: -11 * up, wobble: 7 * Math.sin(Math.PI * share), lean, ...squash(share, 1) };
  }
  if (ms < hop + SMALL_HOP) {
    const share = (ms - hop) / SMALL_HOP;
    const up = 4 * share * (1 - share);
    return { ...resting(to), y: -4 * up, wobble: 3 * Math.sin(Math.PI * share), lean, ...squash(share, 0.5) };
  }
  // Like a coin that was spun: the flatter it lies, the faster it goes round.
  const share = (ms - hop - SMALL_HOP) / length.rattle;
  return {
    ...resting(to),
    wobble: 9 * (1 - share) ** 1.6,
    lean: lean + 360 * (1.2 * share + 2.6 * share * share),
  };
};
