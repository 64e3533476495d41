/*
 * Builds the sound of one trailer by laying effects over fast plucked music with drums every half
 * second. The effects follow one spark through `times`: a hiss until the splash, a rocket with its
 * bursts, a fall, and a new hiss up to the eighth second. `hiss` and `boom` are the shared
 * building blocks, and `sound` joins the two layers.
 */
import { quickSpark as times } from '../../games/trailers/times.ts';
import { sounds as game } from '../pack/game.sounds.ts';
import { gurgle, whoosh } from '../studio/air.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { kick, tom } from '../studio/drums.ts';
import { chimeBar, pluck, whistle } from '../studio/instruments.ts';
import { crackle, noise, tone } from '../studio/tone.ts';
import { mixWithMusic, playMelody } from '../studio/melody.ts';
import { mixMany, mix } from '../studio/wave.ts';

/** The music: fast strings and festival drums. */
const music = () =>
  mix(
    playMelody(
      0.125,
      `A3 E4 A4 C5 B4 A4 E4 C4 A3 E4 A4 C5 D5 C5 A4 E4 | F3 C4 F4 A4 G4 F4 C4 A3 F3 C4 F4 A4 C5 A4 F4 C4 |
       D4 A4 D5 F5 E5 D5 A4 F4 G3 D4 G4 B4 D5 B4 G4 D4 | E3 B3 E4 G#4 B4 G#4 E4 B3 E3 B3 E4 G#4 B4 D5 E5 G#5`,
      (pitch) => pluck(pitch, 0.4, 0.6).normalize(0.24),
    ),
    playMelody(
      0.25,
      'A2 . A2 A2 . A2 . A2 | F2 . F2 F2 . F2 . F2 | D3 . D3 D3 G2 . G2 . | E2 . E2 E2 . E2 E2 E2',
      (pitch) => pluck(pitch, 0.5, 0.3).normalize(0.4),
    ),
    mixMany(16, (i) =>
      tom(i % 4 === 3 ? 130 : 92, 0.3)
        .gain(i % 2 ? 0.3 : 0.45)
        .delay(i * 0.5),
    ),
  );

/**
 * A steady high noise with crackles on top. It has no fade of its own, so the caller decides how
 * it starts and ends.
 */
const hiss = (seconds: number) =>
  mix(noise(seconds).highPass(4500).gain(0.08), crackle(seconds, 160).highPass(2000).gain(0.5));
/**
 * Three layers make one explosion: a drum at `pitch`, a noise whose low-pass closes from 4000 to
 * 300, and crackles that thin out from 500 to 30. The crackles peak only after 0.15 seconds, so
 * the drum is heard first.
 */
const boom = (pitch: number) =>
  mix(
    kick(pitch, 0.5, 3).gain(1.2),
    noise(0.4)
      .lowPass(glide([0, 4000], [0.4, 300]))
      .decay(0.4)
      .gain(0.9),
    crackle(0.8, ramp([0, 500], [0.8, 30]))
      .highPass(2500)
      .envelope([0, 0], [0.15, 0.9], [0.8, 0]),
  );

/**
 * Read once on import, because both are used several times in `effects`.
 */
const { rocket, splash } = times;
/**
 * The first hiss lasts exactly `splash` seconds, so it stops as the gurgle starts. The last one
 * lasts `8 - times.lit`, so it reaches the end of the eight seconds, where the repetition starts
 * with a hiss again. Bursts get the pitches 50, 64 and 78: the first is loud and in the middle,
 * the next two are softer and on opposite sides. A level after the fifth repeats A6.
 */
const effects = () =>
  mix(
    hiss(splash).delay(0),
    (game['jump']?.() ?? noise(0.01)).normalize(0.5).delay(times.jump),
    mix(
      gurgle(0.7, 26).gain(0.9),
      noise(0.4)
        .bandPass(glide([0, 2600], [0.4, 700]), 0.7)
        .decay(0.4)
        .gain(1),
      kick(90, 0.2, 2).gain(0.6),
    ).delay(splash),
    chimeBar('A5', 0.6)
      .gain(0.5)
      .delay(splash + 0.04),
    whoosh(0.6, 300, 1500)
      .gain(0.5)
      .delay(times.lantern.from - 0.3),
    ...times.levels.map((at, i) =>
      chimeBar(['C6', 'D6', 'E6', 'G6', 'A6'][i] ?? 'A6', 0.6)
        .gain(0.6)
        .delay(at),
    ),
    kick(80, 0.2, 2).gain(0.6).delay(times.lands),
    hiss(0.85)
      .gain(ramp([0, 1], [0.85, 2.2]))
      .delay(rocket.burns),
    mix(
      noise(0.65)
        .bandPass(glide([0, 600], [0.65, 3800]), 1)
        .gain(1.2),
      whistle(0.65, glide([0, 500], [0.65, 2600])).gain(0.35),
    )
      .envelope([0, 0], [0.04, 1], [0.45, 0.7], [0.65, 0])
      .delay(rocket.starts),
    ...rocket.bursts.map((at, i) =>
      boom(50 + i * 14)
        .gain(i ? 0.6 : 1)
        .pan([0, -0.6, 0.6][i] ?? 0)
        .delay(at),
    ),
    whistle(0.45, glide([0, 1900], [0.45, 600]))
      .envelope([0, 0], [0.1, 0.2], [0.45, 0.3])
      .delay(times.falls - 0.45),
    mix(kick(62, 0.3).gain(1.1), noise(0.08).lowPass(900).decay(0.08)).delay(times.falls),
    tone(0.5, vibrato(glide([0, 340], [0.5, 250]), 9, 0.12))
      .gain(ramp([0, 0.25], [0.5, 0]))
      .delay(times.falls + 0.08),
    mix(hiss(8 - times.lit), noise(0.06).highPass(2500).decay(0.06).gain(0.7)).delay(times.lit),
  );

export const sound = () => mixWithMusic(music(), effects());
