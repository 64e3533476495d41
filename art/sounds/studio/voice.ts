import { getValueAt, type Curve, ramp } from './curve.ts';
import { applyFilter } from './filter.ts';
import { random } from './random.ts';
import { SAMPLE_RATE, Wave } from './wave.ts';

/** The formants of each vowel in Hz: the frequencies at which the mouth resonates. */
const FORMANTS = {
  a: [760, 1180, 2500, 3500, 4600],
  ae: [680, 1750, 2500, 3600, 4700],
  e: [510, 1900, 2550, 3600, 4700],
  i: [290, 2300, 3050, 3700, 4800],
  o: [480, 860, 2450, 3300, 4500],
  u: [310, 780, 2250, 3300, 4400],
  m: [240, 1050, 2200, 3100, 4200],
} as const;
export type Vowel = keyof typeof FORMANTS;
const FORMANT_LEVELS: Record<Vowel, readonly number[]> = {
  a: [1, 0.8, 0.4, 0.3, 0.16],
  ae: [1, 0.7, 0.5, 0.3, 0.16],
  e: [1, 0.55, 0.45, 0.3, 0.14],
  i: [1, 0.4, 0.4, 0.3, 0.14],
  o: [1, 0.6, 0.14, 0.1, 0.05],
  u: [1, 0.4, 0.07, 0.05, 0.03],
  m: [1, 0.14, 0.06, 0.03, 0.01],
};

export interface VoiceOptions {
  pitch: Curve;
  /** The vowels and when they begin: `[[0, 'm'], [0.2, 'u']]`. */
  vowels: readonly (readonly [seconds: number, vowel: Vowel])[];
  /** The size of the mouth, compared with a grown man's: 0.8 is a child, 1.6 a cow. */
  mouthSize?: number;
  /** How much breath is heard, from 0 to 1. */
  breathiness?: Curve;
  /** From a clear voice (0) to a growl (1). */
  roughness?: Curve;
}

/** Returns a curve that moves from each vowel's value to the next one's. */
const interpolateVowels = (vowels: VoiceOptions['vowels'], getValue: (vowel: Vowel) => number) =>
  ramp(...vowels.map(([time, vowel]) => [time, getValue(vowel)] as const));

/** The voice of a person or an animal: vocal folds, and a mouth that forms vowels. */
export const voice = (
  seconds: number,
  { pitch, vowels, mouthSize = 1, breathiness = 0.1, roughness = 0 }: VoiceOptions,
): Wave => {
  let phase = 0;
  let cycle = 0;
  let strength = 1;
  let pitchError = 0;
  let smoothedPulse = 0;
  const vocalFolds = Wave.generate(seconds, (now) => {
    const rasp = getValueAt(roughness, now);
    const step = (getValueAt(pitch, now) * (1 + pitchError)) / SAMPLE_RATE;
    phase += step;
    if (phase >= 1) {
      phase -= 1;
      cycle++;
      // Make each vibration of the vocal folds a little different, like in a real voice. In a growl, every
      // second one is also weaker.
      strength = 1 - rasp * (0.45 * (cycle % 2) + random(0, 0.5)) - random(0, 0.06);
      pitchError = random(-1, 1) * (0.006 + 0.07 * rasp);
    }
    const edge = phase < step ? 1 - phase / step : 0;
    const pulse = (1 - 2 * phase) * (1 - edge) * strength;
    const air = random(-1, 1) * getValueAt(breathiness, now) * (0.4 + 1.2 * (1 - phase));
    smoothedPulse += (pulse - smoothedPulse) * 0.55;
    return smoothedPulse + air;
  });
  const [source = new Float32Array(0)] = vocalFolds.channels;
  const sum = new Float32Array(source.length);
  for (let formant = 0; formant < 5; formant++) {
    const hz = interpolateVowels(vowels, (vowel) => (FORMANTS[vowel][formant] ?? 1000) / mouthSize);
    const level = interpolateVowels(vowels, (vowel) => FORMANT_LEVELS[vowel][formant] ?? 0);
    const middle = hz(seconds / 2);
    const formantWave = applyFilter(source, 'band', hz, middle / (70 + 0.055 * middle));
    const side = formant % 2 === 0 ? 1 : -1;
    for (let i = 0; i < sum.length; i++)
      sum[i] = (sum[i] ?? 0) + (formantWave[i] ?? 0) * level(i / SAMPLE_RATE) * side;
  }
  return new Wave(sum);
};
