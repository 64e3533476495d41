/*
 * Builds the eight-second sound of one trailer from two layers: a tune with a snare on every
 * off-beat, and effects placed at the moments in `times`. The shared `times` object keeps noises
 * and picture together, so a change there moves the effects but not the music. Nothing is rendered
 * on import. `sound` builds both layers anew on each call.
 */
import { giantKicker as times } from '../../games/trailers/times.ts';
import { sounds as impact } from '../pack/impact.sounds.ts';
import { whoosh } from '../studio/air.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { kick, snare } from '../studio/drums.ts';
import { brass, chimeBar, marimba, whistle } from '../studio/instruments.ts';
import { noise, detunedTones, rumble, tone } from '../studio/tone.ts';
import { mixWithMusic, playMelody } from '../studio/melody.ts';
import { mixMany, mix } from '../studio/wave.ts';

/** The music: a small band with a tuba, a snare drum and a marimba, always a little late. */
const music = () =>
  mix(
    playMelody(
      0.25,
      'G2 . D2 . G2 . D2 . | C3 . G2 . C3 . G2 . | A2 . E2 . D3 . A2 . | G2 . D2 . G2 A2 B2 D3',
      (pitch) => brass([pitch], 0.2, 0.5).normalize(0.34),
    ),
    playMelody(
      0.25,
      'D5 B4 G4 B4 D5 . G5 . | E5 C5 G4 C5 E5 . G5 . | F#5 E5 C5 E5 D5 . F#5 . | G5 . D5 . B4 C5 D5 F#5',
      (pitch) => marimba(pitch, 0.3).gain(0.32),
    ),
    mixMany(16, (i) =>
      snare(0.1)
        .gain(i % 2 ? 0.14 : 0.07)
        .delay(0.25 + i * 0.5),
    ),
  );

/** The springs of a small car. */
const boing = (loud: number) =>
  tone(0.45, vibrato(glide([0, 150], [0.08, 300], [0.45, 210]), 13, 0.14)).gain(ramp([0, loud], [0.45, 0]));

/**
 * The first landing gets a drum and a loud spring, later ones only a softer spring, so the list is
 * split here. An empty list puts the first landing at 0.
 */
const [first = 0, ...others] = times.lands;
/**
 * The low saw tone starts and ends at pitch 92 and gain 0.2, so the end joins the start when the
 * sound repeats. It is silent from 5.1 to 7.2. Sounds that lead up to an event start early by
 * their own length: the falling whistle lasts 0.45 and starts at `first - 0.45`, so it stops as
 * the drum hits. Later springs get 0.4, then 0.25, then 0.1.
 */
const effects = () =>
  mix(
    detunedTones(
      8,
      ramp([0, 92], [1.9, 96], [2.2, 190], [3.7, 200], [4.5, 70], [7.3, 62], [8, 92]),
      'saw',
      2,
      14,
    )
      .lowPass(620)
      .envelope([0, 0.2], [4.9, 0.16], [5.1, 0], [7.2, 0], [7.5, 0.2], [8, 0.2]),
    ...times.stomps.map((at) => (impact['stomp']?.() ?? noise(0.01)).normalize(0.75).delay(at)),
    whoosh(0.45, 180, 1500, 0.5)
      .gain(1.1)
      .delay(times.miss - 0.2),
    ...times.passes.map((at, i) =>
      mix(
        chimeBar(['G5', 'B5', 'D6'][i] ?? 'G5', 0.7),
        chimeBar(['D6', 'G6', 'B6'][i] ?? 'D6', 0.8).delay(0.07),
      )
        .gain(0.55)
        .delay(at + 0.05),
    ),
    mix(
      noise(1.8).bandPass(glide([0, 500], [0.2, 1500], [1.8, 800]), 0.8),
      rumble(1.8).lowPass(300).gain(1.2),
    )
      .envelope([0, 0], [0.06, 0.75], [1.5, 0.4], [1.8, 0])
      .delay(times.boost.from),
    mix(impact['punch']?.() ?? noise(0.01), kick(48, 0.5).gain(1.2))
      .normalize(1.1)
      .delay(times.kick.hits - 0.05),
    whistle(0.8, glide([0, 520], [0.8, 2300]))
      .envelope([0, 0.3], [0.6, 0.2], [0.8, 0])
      .delay(times.kick.hits + 0.05),
    ...times.taps.map((at) => kick(60, 0.2, 2).gain(0.6).delay(at)),
    whistle(0.45, glide([0, 2100], [0.45, 700]))
      .envelope([0, 0], [0.1, 0.2], [0.45, 0.3])
      .delay(first - 0.45),
    mix(kick(70, 0.3).gain(1.1), boing(0.6)).delay(first),
    ...others.map((at, i) => boing(0.4 - i * 0.15).delay(at)),
  );

export const sound = () => mixWithMusic(music(), effects());
