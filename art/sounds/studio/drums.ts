import { glide, ramp } from './curve.ts';
import { random } from './random.ts';
import { bodies, strike } from './strike.ts';
import { noise, tone } from './tone.ts';
import { mixMany, mix, type Wave } from './wave.ts';

/** A bass drum. Its pitch starts at `startRatio` times `hz` and falls to `hz` within a sixth of a second. */
export const kick = (hz = 50, seconds = 0.4, startRatio = 4): Wave =>
  mix(
    tone(seconds, glide([0, hz * startRatio], [0.03, hz * 1.6], [0.16, hz]))
      .decay(seconds)
      .distort(1.6),
    // The beater's knock. A phone's speaker can't play the rest of the drum.
    noise(0.035).bandPass(1300, 0.6).decay(0.04).gain(1.1),
  );

export const snare = (seconds = 0.28): Wave =>
  mix(
    strike(bodies.skin, 190, { seconds: seconds * 0.6, pitchBend: 0.4 }).gain(0.4),
    noise(seconds).highPass(1400).boost(4500, 5).decay(seconds).gain(0.5),
  );

export const tom = (hz: number, seconds = 0.5): Wave =>
  mix(
    strike(bodies.skin, hz, { seconds, hardness: 0.6, pitchBend: 0.5 }).gain(0.6),
    noise(0.03).lowPass(2500).decay(0.03).gain(0.3),
  );

/** A cymbal: noise and so many overtones that no single pitch is heard. */
export const cymbal = (seconds = 1.4, brightness = 1): Wave =>
  mix(
    mixMany(14, () => tone(seconds, random(2200, 9500) * brightness, 'square').gain(0.05)).highPass(
      3500 * brightness,
    ),
    noise(seconds)
      .highPass(5200 * brightness)
      .gain(0.55),
  )
    .gain(ramp([0, 0.4], [0.004, 1], [0.09, 0.55]))
    .decay(seconds);

/** Clapping hands: three very short bursts of noise that are heard as one. */
export const clap = (hz = random(900, 1900)): Wave =>
  mixMany(3, (i) =>
    noise(i === 2 ? 0.09 : 0.012)
      .bandPass(hz, 1.6)
      .decay(i === 2 ? 0.08 : 0.014)
      .delay(i * random(0.004, 0.009)),
  );
