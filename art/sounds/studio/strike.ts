import { random } from './random.ts';
import { SAMPLE_RATE, Wave } from './wave.ts';

/**
 * How a body rings when it is struck. Each partial has its frequency as a multiple of the main one, its
 * level, and its share of the ringing time.
 */
export type BodyOvertones = readonly (readonly [ratio: number, level: number, share: number])[];

export const bodies = {
  /** Glockenspiel and music box. */
  bar: [
    [1, 1, 1],
    [2.756, 0.42, 0.42],
    [5.404, 0.24, 0.2],
    [8.933, 0.1, 0.1],
  ],
  bell: [
    [0.5, 0.45, 1],
    [1, 1, 0.85],
    [1.19, 0.5, 0.62],
    [1.5, 0.28, 0.55],
    [2, 0.75, 0.5],
    [2.52, 0.3, 0.36],
    [2.67, 0.24, 0.3],
    [3.01, 0.32, 0.26],
    [4.17, 0.24, 0.18],
    [5.43, 0.16, 0.12],
    [6.8, 0.1, 0.08],
  ],
  marimba: [
    [1, 1, 1],
    [3.93, 0.32, 0.3],
    [9.6, 0.12, 0.12],
  ],
  wood: [
    [1, 1, 1],
    [1.57, 0.5, 0.8],
    [2.61, 0.55, 0.55],
    [3.9, 0.3, 0.4],
    [5.7, 0.2, 0.25],
  ],
  metal: [
    [1, 0.8, 1],
    [1.41, 0.7, 0.9],
    [1.83, 0.65, 0.95],
    [2.43, 0.7, 0.7],
    [2.98, 0.5, 0.75],
    [3.71, 0.5, 0.5],
    [4.62, 0.45, 0.5],
    [5.83, 0.4, 0.35],
    [7.1, 0.3, 0.3],
    [8.9, 0.25, 0.2],
  ],
  glass: [
    [1, 1, 1],
    [2.32, 0.6, 0.7],
    [4.25, 0.4, 0.45],
    [6.63, 0.25, 0.3],
  ],
  coin: [
    [1, 1, 1],
    [1.34, 0.8, 0.8],
    [1.73, 0.5, 0.8],
    [2.41, 0.5, 0.5],
    [3.05, 0.3, 0.4],
  ],
  /** The skin of a drum. */
  skin: [
    [1, 1, 1],
    [1.59, 0.55, 0.6],
    [2.14, 0.4, 0.45],
    [2.65, 0.25, 0.35],
    [2.92, 0.2, 0.3],
  ],
} satisfies Record<string, BodyOvertones>;

export interface StrikeOptions {
  /** The time until the sound is 60 dB quieter. */
  seconds: number;
  /** How hard the mallet is, from 0 to 1. A soft one excites fewer high partials. */
  hardness?: number;
  /** By how much the pitch starts higher, for drum skins and springs: 0.3 is 30 %. */
  pitchBend?: number;
}

/**
 * The sound of a struck body. Each partial consists of two slightly different frequencies, which makes metal
 * shimmer.
 */
export const strike = (
  overtones: BodyOvertones,
  hz: number,
  { seconds, hardness = 1, pitchBend = 0 }: StrikeOptions,
): Wave => {
  const partials = overtones
    .filter(([ratio]) => hz * ratio < 17_000)
    .map(([ratio, level, relativeRingTime]) => {
      const phaseStep = 2 * Math.PI * hz * ratio;
      return {
        step: phaseStep,
        detunedStep: phaseStep * (1 + random(0.0006, 0.002)),
        level: level * hardness ** Math.log2(Math.max(1, ratio)),
        decayRate: (3 * Math.LN10) / (seconds * relativeRingTime),
        phase: random(0, 0.5),
      };
    });
  let pitchBendTime = 0;
  return Wave.generate(seconds, (now) => {
    pitchBendTime += (pitchBend * Math.exp(-now * 28)) / SAMPLE_RATE;
    const bentTime = now + pitchBendTime;
    let sum = 0;
    for (const { step: phaseStep, detunedStep, level, decayRate, phase } of partials) {
      const partialLevel = level * Math.exp(-decayRate * now);
      if (partialLevel > 0.0002)
        sum +=
          partialLevel *
          (Math.sin(phaseStep * bentTime + phase) * 0.7 + Math.sin(detunedStep * bentTime) * 0.3);
    }
    return sum * Math.min(1, now / 0.0007);
  });
};
