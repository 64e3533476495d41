import { valueAt, glide, line, note, vibrato } from './curve.ts';
import { luck } from './luck.ts';
import { bodies, struck } from './struck.ts';
import { noise, players, tone } from './tone.ts';
import { voice } from './voice.ts';
import { mix, SAMPLE_RATE, type Wave } from './wave.ts';

type Pitch = string | number;
const toHz = (pitch: Pitch): number => (typeof pitch === 'number' ? pitch : note(pitch));

/** A brass section. The greater the `force`, the brighter the sound. */
export const brass = (pitches: readonly Pitch[], seconds: number, force = 1): Wave =>
  mix(
    ...pitches.map((pitch) => {
      const hz = toHz(pitch);
      const scoop = vibrato(glide([0, hz * 0.94], [0.045, hz]), 5.4, 0.006, 0.3);
      const open = hz * (2 + 5 * force);
      return mix(
        players(seconds, scoop, 'saw', 3, 9),
        noise(seconds)
          .band(hz * 3, 1)
          .shape([0, 0.14], [0.05, 0.015]),
      )
        .low(line([0, hz * 1.5], [0.05, open * 1.5], [0.16, open], [seconds, hz * 2.2]), 0.9)
        .peak(1300, 5, 0.8)
        .shape([0, 0], [0.025, 1], [0.12, 0.8], [Math.max(0.13, seconds - 0.07), 0.75], [seconds, 0])
        .drive(1.4)
        .level(1 / Math.sqrt(pitches.length));
    }),
  );

/** A plucked string, by the Karplus-Strong method: noise runs through a loop and gets softer each time. */
export const pluck = (pitch: Pitch, seconds: number, bright = 0.5): Wave => {
  const hz = toHz(pitch);
  const sound = tone(seconds, 0);
  const [channel = new Float32Array(0)] = sound.channels;
  const loop = SAMPLE_RATE / hz - 0.5;
  const start = Math.floor(loop);
  const damping = 10 ** (-3 / (seconds * hz));
  let softNoise = 0;
  for (let i = 0; i < channel.length; i++) {
    if (i <= start) {
      softNoise += (luck(-1, 1) - softNoise) * bright;
      channel[i] = softNoise;
      continue;
    }
    const place = i - loop;
    const j = Math.floor(place);
    const share = place - j;
    const value = (channel[j] ?? 0) * (1 - share) + (channel[j + 1] ?? 0) * share;
    const before = (channel[j - 1] ?? 0) * (1 - share) + (channel[j] ?? 0) * share;
    channel[i] = damping * (value + before) * 0.5;
  }
  // Remove the lowest frequencies: the loop would never dampen them.
  return sound.high(hz * 0.7);
};

/** A music box or glockenspiel: a small metal bar, hit with a mallet. */
export const chimeBar = (pitch: Pitch, seconds = 1, hard = 0.8): Wave =>
  mix(
    struck(bodies.bar, toHz(pitch), { seconds, hard }).level(0.6),
    noise(0.006).high(3000).hit(0.006).level(0.1),
  );

export const marimba = (pitch: Pitch, seconds = 0.5, hard = 1): Wave =>
  mix(
    struck(bodies.marimba, toHz(pitch), { seconds, hard }).level(0.8),
    noise(0.01).band(1800, 1).hit(0.01).level(0.2),
  );

/** A soft electronic note with a bright start, for melodies in game sounds. */
export const lead = (pitch: Pitch, seconds: number, bright = 1): Wave => {
  const hz = toHz(pitch);
  return mix(
    players(seconds, hz, 'square', 3, 7).level(0.7),
    players(seconds, hz * 2, 'saw', 3, 10).level(0.3),
    tone(seconds, hz).level(0.5),
  )
    .low(line([0, hz * 9 * bright], [0.08, hz * 5 * bright], [seconds, hz * 1.8]), 1.1)
    .shape([0, 0], [0.004, 1], [0.08, 0.65], [seconds * 0.7, 0.45], [seconds, 0]);
};

/** A whistle, with the lips or a pipe. `air` is the amount of noise. */
export const whistle = (seconds: number, hz: (now: number) => number, air = 0.12): Wave =>
  mix(
    tone(seconds, hz).level(0.8),
    tone(seconds, (now) => valueAt(hz, now) * 2).level(0.07),
    noise(seconds)
      .band(hz, 9)
      .level(air * 3),
  );

/** A choir that sings "ah", with two voices for each note. */
export const choir = (pitches: readonly Pitch[], seconds: number): Wave =>
  mix(
    ...pitches.flatMap((pitch) =>
      [-1, 1].map((side) =>
        voice(seconds, {
          pitch: vibrato(toHz(pitch) * (1 + side * 0.003), luck(4.8, 6), 0.009),
          says: [
            [0, 'a'],
            [seconds, 'o'],
          ],
          size: luck(0.85, 1.02),
          breath: 0.06,
        })
          .to(1 / pitches.length)
          .shape([0, 0], [0.05, 1], [seconds * 0.5, 0.75], [seconds, 0])
          .pan(side * luck(0.3, 0.8)),
      ),
    ),
  );
