import { at, type Course } from './curve.ts';
import { luck } from './luck.ts';
import { mix, RATE, Wave } from './wave.ts';

export type Shape = 'sine' | 'triangle' | 'saw' | 'square';

/** Rounds the corner of a jump at the start of each turn, which else would whistle. */
const corner = (phase: number, step: number): number => {
  if (phase < step) return 2 * (phase / step) - (phase / step) ** 2 - 1;
  if (phase > 1 - step) return ((phase - 1) / step) ** 2 + 2 * ((phase - 1) / step) + 1;
  return 0;
};

const SHAPES: Record<Shape, (phase: number, step: number) => number> = {
  sine: (phase) => Math.sin(2 * Math.PI * phase),
  triangle: (phase) => 1 - 4 * Math.abs(((phase + 0.25) % 1) - 0.5),
  saw: (phase, step) => 2 * phase - 1 - corner(phase, step),
  square: (phase, step) => (phase < 0.5 ? 1 : -1) + corner(phase, step) - corner((phase + 0.5) % 1, step),
};

export const tone = (seconds: number, hz: Course, shape: Shape = 'sine', phase = 0): Wave => {
  const draw = SHAPES[shape];
  let turn = phase;
  return Wave.of(seconds, (now) => {
    const step = Math.min(0.5, Math.max(0, at(hz, now) / RATE));
    const value = draw(turn, step);
    turn = (turn + step) % 1;
    return value;
  });
};

/** Several players of one note, each a little off and from another place: wide and warm. */
export const players = (seconds: number, hz: Course, shape: Shape, count = 5, cents = 12): Wave =>
  mix(
    ...Array.from({ length: count }, (_, i) => {
      const place = count === 1 ? 0 : (2 * i) / (count - 1) - 1;
      const off = 2 ** ((place * cents + luck(-2, 2)) / 1200);
      return tone(seconds, (now) => at(hz, now) * off, shape, luck())
        .level(1 / count)
        .pan(place * 0.7);
    }),
  );

export const noise = (seconds: number): Wave => Wave.of(seconds, () => luck(-1, 1));

/** Noise whose deep part is strongest: wind, fire, thunder. */
export const rumble = (seconds: number): Wave => {
  let value = 0;
  return Wave.of(seconds, () => (value = value * 0.985 + luck(-1, 1) * 0.12));
};

/** Single clicks at random moments, `rate` of them a second: crackle, drops, gravel. */
export const crackle = (seconds: number, rate: Course): Wave =>
  Wave.of(seconds, (now) => (luck() < at(rate, now) / RATE ? luck(-1, 1) : 0));
