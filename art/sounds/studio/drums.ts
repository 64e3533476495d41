import { glide, line } from './curve.ts';
import { luck } from './luck.ts';
import { bodies, struck } from './struck.ts';
import { noise, tone } from './tone.ts';
import { many, mix, type Wave } from './wave.ts';

/** A bass drum. Its pitch starts at `from` times `hz` and falls to `hz` at once. */
export const kick = (hz = 50, seconds = 0.4, from = 4): Wave =>
  mix(
    tone(seconds, glide([0, hz * from], [0.03, hz * 1.6], [0.16, hz]))
      .hit(seconds)
      .drive(1.6),
    // The beater's knock. A phone's speaker can't play the rest of the drum.
    noise(0.035).band(1300, 0.6).hit(0.04).level(1.1),
  );

export const snare = (seconds = 0.28): Wave =>
  mix(
    struck(bodies.skin, 190, { seconds: seconds * 0.6, bend: 0.4 }).level(0.4),
    noise(seconds).high(1400).peak(4500, 5).hit(seconds).level(0.5),
  );

export const tom = (hz: number, seconds = 0.5): Wave =>
  mix(
    struck(bodies.skin, hz, { seconds, hard: 0.6, bend: 0.5 }).level(0.6),
    noise(0.03).low(2500).hit(0.03).level(0.3),
  );

/** A cymbal: noise and so many overtones that no single pitch is heard. */
export const cymbal = (seconds = 1.4, bright = 1): Wave =>
  mix(
    many(14, () => tone(seconds, luck(2200, 9500) * bright, 'square').level(0.05)).high(3500 * bright),
    noise(seconds)
      .high(5200 * bright)
      .level(0.55),
  )
    .level(line([0, 0.4], [0.004, 1], [0.09, 0.55]))
    .hit(seconds);

/** Clapping hands: three very short bursts of noise that are heard as one. */
export const clap = (hz = luck(900, 1900)): Wave =>
  many(3, (i) =>
    noise(i === 2 ? 0.09 : 0.012)
      .band(hz, 1.6)
      .hit(i === 2 ? 0.08 : 0.014)
      .after(i * luck(0.004, 0.009)),
  );
