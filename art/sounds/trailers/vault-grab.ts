/*
 * Builds the sound of one trailer: quiet plucked music under the noises of a robbery. Most effects
 * take their moment from `times`, and small negative offsets let a noise begin just before its
 * event. One rising scale, `CLIMB`, links the scenes: each bundle of money plays the next note,
 * and the falling safe plays the whole scale backwards. One effect draws a random number, so the
 * generator must be seeded before `sound` is called.
 */
import { vaultGrab as times } from '../../games/trailers/times.ts';
import { sounds as impact } from '../pack/impact.sounds.ts';
import { bubble, whoosh } from '../studio/air.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { clap, kick } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { chimeBar, marimba, pluck, whistle } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { noise, rumble, tone } from '../studio/tone.ts';
import { mixWithMusic, playMelody } from '../studio/melody.ts';
import { voice } from '../studio/voice.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';

/** The music, for people who sneak: a plucked bass, snapping fingers and a marimba. */
const music = () =>
  mix(
    playMelody(
      0.25,
      'A2 . E3 . C3 . E3 . | A2 . E3 . C3 . D#3 . | D2 . A2 . F2 . A2 . | E2 . B2 . G#2 . E2 .',
      (pitch) => pluck(pitch, 1.5, 0.45).normalize(0.5),
    ),
    playMelody(
      0.25,
      '. . A4 . C5 . B4 A4 | . E4 . . G#4 A4 . . | . . D5 . F5 . E5 D5 | B4 . G#4 . E4 . . .',
      (pitch) => marimba(pitch, 0.6, 0.8).gain(0.5),
    ),
    mixMany(8, (i) =>
      clap(2600)
        .highPass(1500)
        .gain(0.13)
        .pan(0.3)
        .delay(0.5 + i),
    ),
    // A brush on a drum keeps the rhythm.
    mixMany(32, (i) =>
      noise(0.16)
        .bandPass(i % 2 ? 5200 : 3600, 0.7)
        .envelope([0, 0], [0.03, i % 2 ? 0.14 : 0.08], [0.16, 0])
        .delay(i * 0.25),
    ),
  );

/**
 * Twelve notes, one for each bundle: the throws count from 0, the first scoop takes 4 to 7 and the
 * second 8 to 11. With another number of throws or scoops, notes repeat or are skipped. Past the
 * end, `stuffed` stays on E7.
 */
const CLIMB = ['A5', 'B5', 'C6', 'D6', 'E6', 'F6', 'G#6', 'A6', 'B6', 'C7', 'D7', 'E7'];
/** A bundle of money falls into the bag. */
const stuffed = (i: number) =>
  mix(noise(0.07).bandPass(700, 0.8).decay(0.08).gain(0.7), chimeBar(CLIMB[i] ?? 'E7', 0.5, 0.7).gain(0.5));
/**
 * The sine makes the gain swing between 0 and 0.6 about 21 times a second (130 / 2π), which sounds
 * like flapping paper. `seconds` must be more than 0.04, or the envelope's points are out of
 * order.
 */
const flutter = (seconds: number): Wave =>
  noise(seconds)
    .bandPass(2400, 0.9)
    .gain((now) => 0.3 + 0.3 * Math.sin(now * 130))
    .envelope([0, 0], [0.04, 0.5], [seconds, 0]);

/**
 * A bundle sounds when it arrives, `times.flight` after its throw. The rumble swells for 0.4
 * seconds and ends exactly at `crew.out`, where the stomp takes over. `toReversed` copies the
 * scale, so `CLIMB` keeps its order for `stuffed`; the twelve notes start 0.2 to 0.75 seconds
 * after the safe lands. The voice has a fixed place at 5.95, so it doesn't follow changes in
 * `times`.
 */
const effects = () =>
  mix(
    ...times.throws.flatMap((at, i) => [
      whoosh(0.22, 500, 2400)
        .gain(0.3)
        .delay(at - 0.06),
      stuffed(i).delay(at + times.flight),
    ]),
    rumble(0.4)
      .lowPass(260)
      .envelope([0, 0], [0.4, 1.4])
      .delay(times.crew.out - 0.4),
    impact['stomp']?.().normalize(0.8).delay(times.crew.out) ?? noise(0.01),
    ...times.crew.scoops.flatMap((at, half) => [
      whoosh(0.3, 400, 2600).gain(0.6).delay(at),
      flutter(0.45).delay(at + 0.1),
      ...[0, 1, 2, 3].map((i) => stuffed(4 + half * 4 + i).delay(at + 0.48 + i * 0.05)),
    ]),
    bubble(300, 0.12)
      .gain(0.6)
      .delay(times.crew.gone - 0.05),
    whistle(0.5, glide([0, 1900], [0.5, 620]))
      .envelope([0, 0], [0.1, 0.25], [0.5, 0.35])
      .delay(times.safe.lands - 0.5),
    mix(
      strike(bodies.metal, 174, { seconds: 1.1 }).gain(0.8),
      kick(52, 0.5, 4).gain(1.5),
      noise(0.12).bandPass(1500, 0.6).decay(0.12).gain(1.3),
    )
      .distort(1.5)
      .reverb({ seconds: 0.8, wetLevel: 0.25, dampingHz: 3500 })
      .delay(times.safe.lands),
    flutter(0.9)
      .gain(1.3)
      .delay(times.safe.lands + 0.1),
    ...CLIMB.toReversed().map((pitch, i) =>
      marimba(pitch, 0.2)
        .gain(0.22)
        .delay(times.safe.lands + 0.2 + i * 0.05),
    ),
    voice(0.5, {
      pitch: glide([0, 330], [0.12, 300], [0.5, 190]),
      vowels: [
        [0, 'o'],
        [0.45, 'u'],
      ],
      mouthSize: 0.85,
    })
      .normalize(0.3)
      .envelope([0, 0], [0.03, 1], [0.35, 0.8], [0.5, 0])
      .delay(5.95),
    whoosh(0.5, 300, 1300, 0.7).gain(0.35).delay(times.safe.leaves),
    tone(0.5, vibrato(glide([0, 170], [0.1, 330], [0.5, 240]), random(11, 12), 0.16))
      .gain(ramp([0, 0.5], [0.5, 0]))
      .delay(times.bagSprings),
  );

export const sound = () => mixWithMusic(music(), effects());
