/** Something that may change while a sound runs: a value, or its course over the seconds. */
export type Course = number | ((seconds: number) => number);
export type Point = readonly [seconds: number, value: number];

const through =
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

/** Straight from point to point: levels. */
export const line = through((from, to, share) => from + (to - from) * share);

/** Even to the ear from point to point: pitches. No value may be 0. */
export const glide = through((from, to, share) => from * (to / from) ** share);

/** Adds a wobble to a course; depth 0.01 is a sixth of a semitone. It sets in after `from` seconds. */
export const vibrato =
  (course: Course, rate: number, depth: number, from = 0) =>
  (seconds: number): number => {
    const grown = Math.min(1, Math.max(0, (seconds - from) / 0.15 + (from === 0 ? 1 : 0)));
    return at(course, seconds) * (1 + depth * grown * Math.sin(2 * Math.PI * rate * seconds));
  };

export const at = (course: Course, seconds: number): number =>
  typeof course === 'number' ? course : course(seconds);

const NAMES = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

/** The pitch of a note in Hz: `note('A4')` is 440. */
export const note = (name: string): number => {
  const [, key = 'A', octave = '4'] = /^([A-G]#?)(-?\d)$/.exec(name) ?? [];
  return 440 * 2 ** ((NAMES.indexOf(key) - 9) / 12 + Number(octave) - 4);
};
