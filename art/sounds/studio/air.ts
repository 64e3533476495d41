import { getValueAt, type Curve, glide, ramp } from './curve.ts';
import { random } from './random.ts';
import { noise, tone } from './tone.ts';
import { mix, type Wave } from './wave.ts';

/**
 * Something flies past: noise that rises and falls in pitch, and moves from the left ear to the right one.
 */
export const whoosh = (seconds: number, lowHz: number, highHz: number, peakShare = 0.45): Wave => {
  const peakSeconds = seconds * peakShare;
  const pitch = glide([0, lowHz], [peakSeconds, highHz], [seconds, lowHz * 1.3]);
  return mix(
    noise(seconds).bandPass(pitch, 1.5).bandPass(pitch, 1).gain(1.4),
    noise(seconds)
      .bandPass((now) => getValueAt(pitch, now) * 2.4, 2)
      .gain(0.35),
    noise(seconds).lowPass(lowHz).gain(0.15),
  )
    .envelope(
      [0, 0.12],
      [peakSeconds * 0.6, 0.45],
      [peakSeconds, 1],
      [peakSeconds + (seconds - peakSeconds) * 0.4, 0.35],
      [seconds, 0],
    )
    .pan(ramp([0, -0.7], [seconds, 0.7]));
};

/** A bursting bubble: its pitch rises because the bubble shrinks. */
export const bubble = (startHz: number, seconds = 0.09): Wave =>
  tone(seconds, glide([0, startHz], [seconds, startHz * 2.1])).envelope(
    [0, 0],
    [0.004, 1],
    [seconds * 0.5, 0.5],
    [seconds, 0],
  );

/** Moving water: many small bubbles, those with a low pitch first. */
export const gurgle = (seconds: number, bubbleCount: number, lowHz = 350, highHz = 2400): Wave =>
  mix(
    ...Array.from({ length: bubbleCount }, () => {
      const startShare = random() ** 1.5;
      return bubble(lowHz * (highHz / lowHz) ** random(startShare * 0.5, 1), random(0.02, 0.08))
        .gain(random(0.15, 0.6) * (1 - startShare * 0.7))
        .pan(random(-0.8, 0.8))
        .delay(startShare * seconds);
    }),
  );

/**
 * A reed in a tube: party horns, bulb horns, squeaky toys, kazoos. `resonances` are those of the tube, in Hz.
 */
export const reedInstrument = (
  seconds: number,
  hz: Curve,
  resonances: readonly number[],
  noiseLevel = 0.1,
): Wave => {
  const buzz = mix(tone(seconds, hz, 'saw'), noise(seconds).gain(noiseLevel)).distort(2.2);
  return mix(
    buzz.lowPass(resonances[0] ?? 1000).gain(0.4),
    ...resonances.map((resonanceHz) => buzz.bandPass(resonanceHz, 3.5).gain(0.8)),
  );
};
