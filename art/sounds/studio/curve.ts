/**
 * A value that may change during a sound: a number, or a function that returns the value at a time in
 * seconds.
 */
export type Curve = number | ((seconds: number) => number);
export type CurvePoint = readonly [seconds: number, value: number];

const createInterpolation =
  (interpolate: (from: number, to: number, share: number) => number) =>
  (...points: readonly CurvePoint[]) => {
    const first = points[0]?.[1] ?? 0;
    const last = points.at(-1)?.[1] ?? 0;
    return (seconds: number): number => {
      if (seconds <= (points[0]?.[0] ?? 0)) return first;
      for (let i = 1; i < points.length; i++) {
        const [to, end] = points[i] as CurvePoint;
        if (seconds >= to) continue;
        const [from, start] = points[i - 1] as CurvePoint;
        return interpolate(start, end, (seconds - from) / (to - from));
      }
      return last;
    };
  };

/** A curve through the points in straight lines: for levels. */
export const ramp = createInterpolation((from, to, share) => from + (to - from) * share);

/** An exponential curve through the points, for pitches: the ear hears an even change. No value may be 0. */
export const glide = createInterpolation((from, to, share) => from * (to / from) ** share);

/**
 * Adds a vibrato to a curve. A `depth` of 0.01 is a sixth of a semitone. The vibrato starts after
 * `startSeconds`.
 */
export const vibrato =
  (curve: Curve, swingsPerSecond: number, depth: number, startSeconds = 0) =>
  (seconds: number): number => {
    const fadeIn = Math.min(1, Math.max(0, (seconds - startSeconds) / 0.15 + (startSeconds === 0 ? 1 : 0)));
    return (
      getValueAt(curve, seconds) * (1 + depth * fadeIn * Math.sin(2 * Math.PI * swingsPerSecond * seconds))
    );
  };

export const getValueAt = (curve: Curve, seconds: number): number =>
  typeof curve === 'number' ? curve : curve(seconds);

const NOTE_NAMES = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

/** Returns the frequency of a note in Hz: `noteToHz('A4')` is 440. */
export const noteToHz = (noteName: string): number => {
  const [, letter = 'A', octave = '4'] = /^([A-G]#?)(-?\d)$/.exec(noteName) ?? [];
  return 440 * 2 ** ((NOTE_NAMES.indexOf(letter) - 9) / 12 + Number(octave) - 4);
};
