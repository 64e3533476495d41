/*
 * Layers many randomised single voices and claps into crowd sounds. `cheer` joins the shouts, the
 * applause and two whistles, then puts them through one shared boost, reverb and fade, so that
 * they seem to be in one place. Nearly every property is drawn from `random`, so changing the
 * order or number of draws changes the sounds that follow.
 */
import { glide, ramp, vibrato } from './curve.ts';
import { clap } from './drums.ts';
import { random } from './random.ts';
import { whistle } from './instruments.ts';
import { voice } from './voice.ts';
import { mixMany, mix, type Wave } from './wave.ts';

/** One person shouts "yeah" or "woo". */
const createShout = (seconds: number): Wave => {
  // Drawn once, because the pitch range and the vowels must match.
  const isWoo = random() < 0.35;
  const highestHz = isWoo ? random(380, 720) : random(210, 440);
  const length = seconds * random(0.55, 1);
  return voice(length, {
    pitch: vibrato(
      glide(
        [0, highestHz * 0.7],
        [length * 0.2, highestHz],
        [length * 0.7, highestHz * random(0.9, 1.08)],
        [length, highestHz * 0.62],
      ),
      random(4, 7),
      0.02,
    ),
    vowels: isWoo
      ? [
          [0, 'u'],
          [length, random.pick(['u', 'o'])],
        ]
      : [
          [0, 'i'],
          [length * 0.15, 'e'],
          [length * 0.4, random.pick(['a', 'ae'])],
          [length, 'a'],
        ],
    mouthSize: random(0.78, 1.08),
    breathiness: 0.22,
    roughness: random(0.05, 0.4),
  })
    .envelope([0, 0], [length * 0.12, 1], [length * 0.6, 0.8], [length, 0])
    .normalize(random(0.3, 1))
    .pan(random(-0.9, 0.9));
};

/**
 * Squaring the draw crowds the starts towards the beginning: with 2 seconds, a draw of 0.5 delays
 * a shout by 0.15 s.
 */
export const shouts = (seconds: number, people: number): Wave =>
  mixMany(people, () => createShout(seconds * 0.85).delay(random() ** 2 * seconds * 0.3));

/** People clap, each at their own speed. */
export const applause = (seconds: number, people: number): Wave =>
  mixMany(people, () => {
    const hz = random(850, 2100);
    const secondsPerClap = random(0.17, 0.27);
    const start = random() ** 2 * 0.35;
    // Made once per person, so that their claps share pitch and position; only level and timing
    // vary below.
    const oneClap = clap(hz).normalize(random(0.35, 1)).pan(random(-0.9, 0.9));
    // Adding 0.12 keeps the jitter from going negative, so no clap comes before `start`.
    return mixMany(Math.floor((seconds - start) / secondsPerClap), (i) =>
      oneClap.gain(random(0.6, 1)).delay(start + (i + random(-0.12, 0.12) + 0.12) * secondsPerClap),
    );
  });

/** A loud whistle with two fingers between the lips. */
export const fingerWhistle = (seconds: number, lowHz = 1500, highHz = 2700): Wave =>
  whistle(
    seconds,
    vibrato(
      glide([0, lowHz], [seconds * 0.35, highHz], [seconds * 0.55, highHz * 0.95], [seconds, lowHz * 0.85]),
      7,
      0.006,
    ),
    0.2,
  ).envelope([0, 0], [0.03, 1], [seconds * 0.8, 0.9], [seconds, 0]);

/**
 * Ten people give ten shouts but three clappers. The closing ramp holds 0.15 after `seconds`, so
 * late shouts and reverb fade quietly.
 */
export const cheer = (seconds: number, people: number): Wave =>
  mix(
    shouts(seconds, people).normalize(1),
    applause(seconds, Math.round(people / 3)).normalize(0.4),
    fingerWhistle(0.5)
      .gain(0.07)
      .delay(seconds * 0.28)
      .pan(-0.5),
    fingerWhistle(0.4, 1700, 3000)
      .gain(0.05)
      .delay(seconds * 0.5)
      .pan(0.6),
  )
    .boost(2400, 6, 0.7)
    .reverb({ seconds: 1.4, wetLevel: 0.45, dampingHz: 5500 })
    .gain(ramp([0, 0.6], [0.25, 1], [seconds * 0.7, 1], [seconds, 0.15]));
