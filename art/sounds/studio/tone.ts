import { valueAt, type Curve } from './curve.ts';
import { luck } from './luck.ts';
import { mix, SAMPLE_RATE, Wave } from './wave.ts';

export type Shape = 'sine' | 'triangle' | 'saw' | 'square';

/** Smooths the jump in a saw or square wave. Without this, high notes would have additional false tones. */
const smoothJump = (phase: number, step: number): number => {
  if (phase < step) return 2 * (phase / step) - (phase / step) ** 2 - 1;
  if (phase > 1 - step) return ((phase - 1) / step) ** 2 + 2 * ((phase - 1) / step) + 1;
  return 0;
};

const SHAPES: Record<Shape, (phase: number, step: number) => number> = {
  sine: (phase) => Math.sin(2 * Math.PI * phase),
  triangle: (phase) => 1 - 4 * Math.abs(((phase + 0.25) % 1) - 0.5),
  saw: (phase, step) => 2 * phase - 1 - smoothJump(phase, step),
  square: (phase, step) =>
    (phase < 0.5 ? 1 : -1) + smoothJump(phase, step) - smoothJump((phase + 0.5) % 1, step),
};

export const tone = (seconds: number, hz: Curve, shape: Shape = 'sine', phase = 0): Wave => {
  const getSample = SHAPES[shape];
  let phasePosition = phase;
  return Wave.of(seconds, (now) => {
    const step = Math.min(0.5, Math.max(0, valueAt(hz, now) / SAMPLE_RATE));
    const value = getSample(phasePosition, step);
    phasePosition = (phasePosition + step) % 1;
    return value;
  });
};

/**
 * Several players of the same note. They are slightly out of tune and spread from left to right, which makes
 * the sound wide and warm. `cents` is the detuning.
 */
export const players = (seconds: number, hz: Curve, shape: Shape, count = 5, cents = 12): Wave =>
  mix(
    ...Array.from({ length: count }, (_, i) => {
      const place = count === 1 ? 0 : (2 * i) / (count - 1) - 1;
      const detuning = 2 ** ((place * cents + luck(-2, 2)) / 1200);
      return tone(seconds, (now) => valueAt(hz, now) * detuning, shape, luck())
        .level(1 / count)
        .pan(place * 0.7);
    }),
  );

export const noise = (seconds: number): Wave => Wave.of(seconds, () => luck(-1, 1));

/** Noise with strong bass: wind, fire, thunder. */
export const rumble = (seconds: number): Wave => {
  let value = 0;
  return Wave.of(seconds, () => (value = value * 0.985 + luck(-1, 1) * 0.12));
};

/** Short clicks at random times, on average `rate` a second: fire, drops, gravel. */
export const crackle = (seconds: number, rate: Curve): Wave =>
  Wave.of(seconds, (now) => (luck() < valueAt(rate, now) / SAMPLE_RATE ? luck(-1, 1) : 0));
