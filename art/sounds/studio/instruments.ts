import { getValueAt, glide, ramp, noteToHz, vibrato } from './curve.ts';
import { random } from './random.ts';
import { bodies, strike } from './strike.ts';
import { noise, detunedTones, tone } from './tone.ts';
import { voice } from './voice.ts';
import { mix, SAMPLE_RATE, type Wave } from './wave.ts';

type Pitch = string | number;
const toHz = (pitch: Pitch): number => (typeof pitch === 'number' ? pitch : noteToHz(pitch));

/** A brass section. The greater the `force`, the brighter the sound. */
export const brass = (pitches: readonly Pitch[], seconds: number, force = 1): Wave =>
  mix(
    ...pitches.map((pitch) => {
      const hz = toHz(pitch);
      const risingPitch = vibrato(glide([0, hz * 0.94], [0.045, hz]), 5.4, 0.006, 0.3);
      const brightestHz = hz * (2 + 5 * force);
      return mix(
        detunedTones(seconds, risingPitch, 'saw', 3, 9),
        noise(seconds)
          .bandPass(hz * 3, 1)
          .envelope([0, 0.14], [0.05, 0.015]),
      )
        .lowPass(
          ramp([0, hz * 1.5], [0.05, brightestHz * 1.5], [0.16, brightestHz], [seconds, hz * 2.2]),
          0.9,
        )
        .boost(1300, 5, 0.8)
        .envelope([0, 0], [0.025, 1], [0.12, 0.8], [Math.max(0.13, seconds - 0.07), 0.75], [seconds, 0])
        .distort(1.4)
        .gain(1 / Math.sqrt(pitches.length));
    }),
  );

/** A plucked string, by the Karplus-Strong method: noise runs through a loop and gets softer each time. */
export const pluck = (pitch: Pitch, seconds: number, brightness = 0.5): Wave => {
  const hz = toHz(pitch);
  const sound = tone(seconds, 0);
  const [channel = new Float32Array(0)] = sound.channels;
  const loopLength = SAMPLE_RATE / hz - 0.5;
  const noiseLength = Math.floor(loopLength);
  const damping = 10 ** (-3 / (seconds * hz));
  let softNoise = 0;
  for (let i = 0; i < channel.length; i++) {
    if (i <= noiseLength) {
      softNoise += (random(-1, 1) - softNoise) * brightness;
      channel[i] = softNoise;
      continue;
    }
    const position = i - loopLength;
    const j = Math.floor(position);
    const share = position - j;
    const value = (channel[j] ?? 0) * (1 - share) + (channel[j + 1] ?? 0) * share;
    const previousValue = (channel[j - 1] ?? 0) * (1 - share) + (channel[j] ?? 0) * share;
    channel[i] = damping * (value + previousValue) * 0.5;
  }
  // Remove the lowest frequencies: the loop would never dampen them.
  return sound.highPass(hz * 0.7);
};

/** A music box or glockenspiel: a small metal bar, hit with a mallet. */
export const chimeBar = (pitch: Pitch, seconds = 1, hardness = 0.8): Wave =>
  mix(
    strike(bodies.bar, toHz(pitch), { seconds, hardness }).gain(0.6),
    noise(0.006).highPass(3000).decay(0.006).gain(0.1),
  );

export const marimba = (pitch: Pitch, seconds = 0.5, hardness = 1): Wave =>
  mix(
    strike(bodies.marimba, toHz(pitch), { seconds, hardness }).gain(0.8),
    noise(0.01).bandPass(1800, 1).decay(0.01).gain(0.2),
  );

/** A soft electronic note with a bright start, for melodies in game sounds. */
export const leadSynth = (pitch: Pitch, seconds: number, brightness = 1): Wave => {
  const hz = toHz(pitch);
  return mix(
    detunedTones(seconds, hz, 'square', 3, 7).gain(0.7),
    detunedTones(seconds, hz * 2, 'saw', 3, 10).gain(0.3),
    tone(seconds, hz).gain(0.5),
  )
    .lowPass(ramp([0, hz * 9 * brightness], [0.08, hz * 5 * brightness], [seconds, hz * 1.8]), 1.1)
    .envelope([0, 0], [0.004, 1], [0.08, 0.65], [seconds * 0.7, 0.45], [seconds, 0]);
};

/** A whistle, with the lips or a pipe. The noise is the sound of the air. */
export const whistle = (seconds: number, hz: (now: number) => number, noiseLevel = 0.12): Wave =>
  mix(
    tone(seconds, hz).gain(0.8),
    tone(seconds, (now) => getValueAt(hz, now) * 2).gain(0.07),
    noise(seconds)
      .bandPass(hz, 9)
      .gain(noiseLevel * 3),
  );

/** A choir that sings "ah", with two voices for each note. */
export const choir = (pitches: readonly Pitch[], seconds: number): Wave =>
  mix(
    ...pitches.flatMap((pitch) =>
      [-1, 1].map((side) =>
        voice(seconds, {
          pitch: vibrato(toHz(pitch) * (1 + side * 0.003), random(4.8, 6), 0.009),
          vowels: [
            [0, 'a'],
            [seconds, 'o'],
          ],
          mouthSize: random(0.85, 1.02),
          breathiness: 0.06,
        })
          .normalize(1 / pitches.length)
          .envelope([0, 0], [0.05, 1], [seconds * 0.5, 0.75], [seconds, 0])
          .pan(side * random(0.3, 0.8)),
      ),
    ),
  );
