/**
 * A value that may change during a sound: a number, or a function that returns the value at a time in
 * seconds.
 */
export type Curve = number | ((seconds: number) => number);
export type Point = readonly [seconds: number, value: number];

const createInterpolation =
  (blend: (from: number, to: number, share: number) => number) =>
  (...points: readonly Point[]) => {
    const first = points[0]?.[1] ?? 0;
    const last = points.at(-1)?.[1] ?? 0;
    return (seconds: number): number => {
      if (seconds <= (points[0]?.[0] ?? 0)) return first;
      for (let i = 1; i < points.length; i++) {
        const [to, end] = points[i] as Point;
        if (seconds >= to) continue;
        const [from, start] = points[i - 1] as Point;
        return blend(start, end, (seconds - from) / (to - from));
      }
      return last;
    };
  };

/** A curve through the points in straight lines: for levels. */
export const line = createInterpolation((from, to, share) => from + (to - from) * share);

/** A curve through the points that the ear hears as even: for pitches. No value may be 0. */
export const glide = createInterpolation((from, to, share) => from * (to / from) ** share);

/**
 * Adds a vibrato to a curve. It swings `rate` times a second. A `depth` of 0.01 is a sixth of a semitone.
 * `from` is the second in which the vibrato starts.
 */
export const vibrato =
  (curve: Curve, rate: number, depth: number, from = 0) =>
  (seconds: number): number => {
    const fadeIn = Math.min(1, Math.max(0, (seconds - from) / 0.15 + (from === 0 ? 1 : 0)));
    return valueAt(curve, seconds) * (1 + depth * fadeIn * Math.sin(2 * Math.PI * rate * seconds));
  };

export const valueAt = (curve: Curve, seconds: number): number =>
  typeof curve === 'number' ? curve : curve(seconds);

const NOTE_NAMES = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

/** Returns the frequency of a note in Hz: `note('A4')` is 440. */
export const note = (name: string): number => {
  const [, key = 'A', octave = '4'] = /^([A-G]#?)(-?\d)$/.exec(name) ?? [];
  return 440 * 2 ** ((NOTE_NAMES.indexOf(key) - 9) / 12 + Number(octave) - 4);
};
