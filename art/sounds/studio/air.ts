import { valueAt, type Curve, glide, line } from './curve.ts';
import { luck } from './luck.ts';
import { noise, tone } from './tone.ts';
import { mix, type Wave } from './wave.ts';

/**
 * Something flies past: noise that rises and falls in pitch, and moves from the left ear to the right one.
 */
export const whoosh = (seconds: number, low: number, high: number, peakAt = 0.45): Wave => {
  const top = seconds * peakAt;
  const pitch = glide([0, low], [top, high], [seconds, low * 1.3]);
  return mix(
    noise(seconds).band(pitch, 1.5).band(pitch, 1).level(1.4),
    noise(seconds)
      .band((now) => valueAt(pitch, now) * 2.4, 2)
      .level(0.35),
    noise(seconds).low(low).level(0.15),
  )
    .shape([0, 0.12], [top * 0.6, 0.45], [top, 1], [top + (seconds - top) * 0.4, 0.35], [seconds, 0])
    .pan(line([0, -0.7], [seconds, 0.7]));
};

/** A bursting bubble: its pitch rises because the bubble shrinks. */
export const bubble = (hz: number, seconds = 0.09): Wave =>
  tone(seconds, glide([0, hz], [seconds, hz * 2.1])).shape(
    [0, 0],
    [0.004, 1],
    [seconds * 0.5, 0.5],
    [seconds, 0],
  );

/**
 * Moving water: many small bubbles, deep ones first. `deep` and `high` are the limits of their pitch in Hz.
 */
export const gurgle = (seconds: number, count: number, deep = 350, high = 2400): Wave =>
  mix(
    ...Array.from({ length: count }, () => {
      const when = luck() ** 1.5;
      return bubble(deep * (high / deep) ** luck(when * 0.5, 1), luck(0.02, 0.08))
        .level(luck(0.15, 0.6) * (1 - when * 0.7))
        .pan(luck(-0.8, 0.8))
        .after(when * seconds);
    }),
  );

/**
 * A reed in a tube: party horns, bulb horns, squeaky toys, kazoos. `ring` lists the tube's resonances in Hz,
 * `air` is the amount of noise.
 */
export const reed = (seconds: number, hz: Curve, ring: readonly number[], air = 0.1): Wave => {
  const buzz = mix(tone(seconds, hz, 'saw'), noise(seconds).level(air)).drive(2.2);
  return mix(buzz.low(ring[0] ?? 1000).level(0.4), ...ring.map((place) => buzz.band(place, 3.5).level(0.8)));
};
