import { vaultGrab as times } from '../../games/trailers/times.ts';
import { sounds as impact } from '../pack/impact.sounds.ts';
import { bubble, whoosh } from '../studio/air.ts';
import { glide, line, vibrato } from '../studio/curve.ts';
import { clap, kick } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { chimeBar, marimba, pluck, whistle } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { noise, rumble, tone } from '../studio/tone.ts';
import { mixWithMusic, tune } from '../studio/tune.ts';
import { voice } from '../studio/voice.ts';
import { many, mix, type Wave } from '../studio/wave.ts';

/** The music, for people who sneak: a plucked bass, snapping fingers and a marimba. */
const music = () =>
  mix(
    tune(
      0.25,
      'A2 . E3 . C3 . E3 . | A2 . E3 . C3 . D#3 . | D2 . A2 . F2 . A2 . | E2 . B2 . G#2 . E2 .',
      (pitch) => pluck(pitch, 1.5, 0.45).to(0.5),
    ),
    tune(
      0.25,
      '. . A4 . C5 . B4 A4 | . E4 . . G#4 A4 . . | . . D5 . F5 . E5 D5 | B4 . G#4 . E4 . . .',
      (pitch) => marimba(pitch, 0.6, 0.8).level(0.5),
    ),
    many(8, (i) =>
      clap(2600)
        .high(1500)
        .level(0.13)
        .pan(0.3)
        .after(0.5 + i),
    ),
    // A brush on a drum keeps the rhythm.
    many(32, (i) =>
      noise(0.16)
        .band(i % 2 ? 5200 : 3600, 0.7)
        .shape([0, 0], [0.03, i % 2 ? 0.14 : 0.08], [0.16, 0])
        .after(i * 0.25),
    ),
  );

const CLIMB = ['A5', 'B5', 'C6', 'D6', 'E6', 'F6', 'G#6', 'A6', 'B6', 'C7', 'D7', 'E7'];
/** A bundle of money falls into the bag. */
const stuffed = (i: number) =>
  mix(noise(0.07).band(700, 0.8).hit(0.08).level(0.7), chimeBar(CLIMB[i] ?? 'E7', 0.5, 0.7).level(0.5));
const flutter = (seconds: number): Wave =>
  noise(seconds)
    .band(2400, 0.9)
    .level((now) => 0.3 + 0.3 * Math.sin(now * 130))
    .shape([0, 0], [0.04, 0.5], [seconds, 0]);

const effects = () =>
  mix(
    ...times.throws.flatMap((at, i) => [
      whoosh(0.22, 500, 2400)
        .level(0.3)
        .after(at - 0.06),
      stuffed(i).after(at + times.flight),
    ]),
    rumble(0.4)
      .low(260)
      .shape([0, 0], [0.4, 1.4])
      .after(times.crew.out - 0.4),
    impact['stomp']?.().to(0.8).after(times.crew.out) ?? noise(0.01),
    ...times.crew.scoops.flatMap((at, half) => [
      whoosh(0.3, 400, 2600).level(0.6).after(at),
      flutter(0.45).after(at + 0.1),
      ...[0, 1, 2, 3].map((i) => stuffed(4 + half * 4 + i).after(at + 0.48 + i * 0.05)),
    ]),
    bubble(300, 0.12)
      .level(0.6)
      .after(times.crew.gone - 0.05),
    whistle(0.5, glide([0, 1900], [0.5, 620]))
      .shape([0, 0], [0.1, 0.25], [0.5, 0.35])
      .after(times.safe.lands - 0.5),
    mix(
      struck(bodies.metal, 174, { seconds: 1.1 }).level(0.8),
      kick(52, 0.5, 4).level(1.5),
      noise(0.12).band(1500, 0.6).hit(0.12).level(1.3),
    )
      .drive(1.5)
      .room({ seconds: 0.8, wet: 0.25, dark: 3500 })
      .after(times.safe.lands),
    flutter(0.9)
      .level(1.3)
      .after(times.safe.lands + 0.1),
    ...CLIMB.toReversed().map((pitch, i) =>
      marimba(pitch, 0.2)
        .level(0.22)
        .after(times.safe.lands + 0.2 + i * 0.05),
    ),
    voice(0.5, {
      pitch: glide([0, 330], [0.12, 300], [0.5, 190]),
      says: [
        [0, 'o'],
        [0.45, 'u'],
      ],
      size: 0.85,
    })
      .to(0.3)
      .shape([0, 0], [0.03, 1], [0.35, 0.8], [0.5, 0])
      .after(5.95),
    whoosh(0.5, 300, 1300, 0.7).level(0.35).after(times.safe.leaves),
    tone(0.5, vibrato(glide([0, 170], [0.1, 330], [0.5, 240]), luck(11, 12), 0.16))
      .level(line([0, 0.5], [0.5, 0]))
      .after(times.bagSprings),
  );

export const sound = () => mixWithMusic(music(), effects());
