import { at, type Course, line } from './curve.ts';
import { filtered } from './filter.ts';
import { luck } from './luck.ts';
import { RATE, Wave } from './wave.ts';

/** Where a mouth rings, in Hz. */
const VOWELS = {
  a: [760, 1180, 2500, 3500, 4600],
  ae: [680, 1750, 2500, 3600, 4700],
  e: [510, 1900, 2550, 3600, 4700],
  i: [290, 2300, 3050, 3700, 4800],
  o: [480, 860, 2450, 3300, 4500],
  u: [310, 780, 2250, 3300, 4400],
  m: [240, 1050, 2200, 3100, 4200],
} as const;
export type Vowel = keyof typeof VOWELS;
const LEVELS: Record<Vowel, readonly number[]> = {
  a: [1, 0.8, 0.4, 0.3, 0.16],
  ae: [1, 0.7, 0.5, 0.3, 0.16],
  e: [1, 0.55, 0.45, 0.3, 0.14],
  i: [1, 0.4, 0.4, 0.3, 0.14],
  o: [1, 0.6, 0.14, 0.1, 0.05],
  u: [1, 0.4, 0.07, 0.05, 0.03],
  m: [1, 0.14, 0.06, 0.03, 0.01],
};

export interface Throat {
  pitch: Course;
  /** Which vowel when: `[[0, 'm'], [0.2, 'u']]` */
  says: readonly (readonly [seconds: number, vowel: Vowel])[];
  /** Beside a grown man's: 0.8 is a child, 1.6 a cow */
  size?: number;
  /** Air beside tone, 0 to 1 */
  breath?: Course;
  /** From clear (0) to a growl (1) */
  rough?: Course;
}

/** The mouth moves from vowel to vowel; so does whatever depends on it. */
const moving = (says: Throat['says'], of: (vowel: Vowel) => number) =>
  line(...says.map(([when, vowel]) => [when, of(vowel)] as const));

/** Vocal folds and a mouth, for people and for animals. */
export const voice = (seconds: number, { pitch, says, size = 1, breath = 0.1, rough = 0 }: Throat): Wave => {
  let turn = 0;
  let cycle = 0;
  let strength = 1;
  let off = 0;
  let soft = 0;
  const folds = Wave.of(seconds, (now) => {
    const rasp = at(rough, now);
    const step = (at(pitch, now) * (1 + off)) / RATE;
    turn += step;
    if (turn >= 1) {
      turn -= 1;
      cycle++;
      // No two cycles of a living voice are alike; a growl also lets every other one drop.
      strength = 1 - rasp * (0.45 * (cycle % 2) + luck(0, 0.5)) - luck(0, 0.06);
      off = luck(-1, 1) * (0.006 + 0.07 * rasp);
    }
    const edge = turn < step ? 1 - turn / step : 0;
    const pulse = (1 - 2 * turn) * (1 - edge) * strength;
    const air = luck(-1, 1) * at(breath, now) * (0.4 + 1.2 * (1 - turn));
    soft += (pulse - soft) * 0.55;
    return soft + air;
  });
  const [source = new Float32Array(0)] = folds.channels;
  const sum = new Float32Array(source.length);
  for (let formant = 0; formant < 5; formant++) {
    const hz = moving(says, (vowel) => (VOWELS[vowel][formant] ?? 1000) / size);
    const level = moving(says, (vowel) => LEVELS[vowel][formant] ?? 0);
    const middle = hz(seconds / 2);
    const rung = filtered(source, 'band', hz, middle / (70 + 0.055 * middle));
    const side = formant % 2 === 0 ? 1 : -1;
    for (let i = 0; i < sum.length; i++) sum[i] = (sum[i] ?? 0) + (rung[i] ?? 0) * level(i / RATE) * side;
  }
  return new Wave(sum);
};
