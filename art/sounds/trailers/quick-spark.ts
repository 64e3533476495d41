import { quickSpark as times } from '../../games/trailers/times.ts';
import { sounds as game } from '../pack/game.sounds.ts';
import { gurgle, whoosh } from '../studio/air.ts';
import { glide, line, vibrato } from '../studio/curve.ts';
import { kick, tom } from '../studio/drums.ts';
import { chimeBar, pluck, whistle } from '../studio/players.ts';
import { crackle, noise, tone } from '../studio/tone.ts';
import { mixWithMusic, tune } from '../studio/tune.ts';
import { many, mix } from '../studio/wave.ts';

/** The music: fast strings and festival drums. */
const music = () =>
  mix(
    tune(
      0.125,
      `A3 E4 A4 C5 B4 A4 E4 C4 A3 E4 A4 C5 D5 C5 A4 E4 | F3 C4 F4 A4 G4 F4 C4 A3 F3 C4 F4 A4 C5 A4 F4 C4 |
       D4 A4 D5 F5 E5 D5 A4 F4 G3 D4 G4 B4 D5 B4 G4 D4 | E3 B3 E4 G#4 B4 G#4 E4 B3 E3 B3 E4 G#4 B4 D5 E5 G#5`,
      (pitch) => pluck(pitch, 0.4, 0.6).to(0.24),
    ),
    tune(
      0.25,
      'A2 . A2 A2 . A2 . A2 | F2 . F2 F2 . F2 . F2 | D3 . D3 D3 G2 . G2 . | E2 . E2 E2 . E2 E2 E2',
      (pitch) => pluck(pitch, 0.5, 0.3).to(0.4),
    ),
    many(16, (i) =>
      tom(i % 4 === 3 ? 130 : 92, 0.3)
        .level(i % 2 ? 0.3 : 0.45)
        .after(i * 0.5),
    ),
  );

const hiss = (seconds: number) =>
  mix(noise(seconds).high(4500).level(0.08), crackle(seconds, 160).high(2000).level(0.5));
const boom = (pitch: number) =>
  mix(
    kick(pitch, 0.5, 3).level(1.2),
    noise(0.4)
      .low(glide([0, 4000], [0.4, 300]))
      .hit(0.4)
      .level(0.9),
    crackle(0.8, line([0, 500], [0.8, 30]))
      .high(2500)
      .shape([0, 0], [0.15, 0.9], [0.8, 0]),
  );

const { rocket, splash } = times;
const effects = () =>
  mix(
    hiss(splash).after(0),
    (game['jump']?.() ?? noise(0.01)).to(0.5).after(times.jump),
    mix(
      gurgle(0.7, 26).level(0.9),
      noise(0.4)
        .band(glide([0, 2600], [0.4, 700]), 0.7)
        .hit(0.4)
        .level(1),
      kick(90, 0.2, 2).level(0.6),
    ).after(splash),
    chimeBar('A5', 0.6)
      .level(0.5)
      .after(splash + 0.04),
    whoosh(0.6, 300, 1500)
      .level(0.5)
      .after(times.lantern.from - 0.3),
    ...times.levels.map((at, i) =>
      chimeBar(['C6', 'D6', 'E6', 'G6', 'A6'][i] ?? 'A6', 0.6)
        .level(0.6)
        .after(at),
    ),
    kick(80, 0.2, 2).level(0.6).after(times.lands),
    hiss(0.85)
      .level(line([0, 1], [0.85, 2.2]))
      .after(rocket.burns),
    mix(
      noise(0.65)
        .band(glide([0, 600], [0.65, 3800]), 1)
        .level(1.2),
      whistle(0.65, glide([0, 500], [0.65, 2600])).level(0.35),
    )
      .shape([0, 0], [0.04, 1], [0.45, 0.7], [0.65, 0])
      .after(rocket.starts),
    ...rocket.bursts.map((at, i) =>
      boom(50 + i * 14)
        .level(i ? 0.6 : 1)
        .pan([0, -0.6, 0.6][i] ?? 0)
        .after(at),
    ),
    whistle(0.45, glide([0, 1900], [0.45, 600]))
      .shape([0, 0], [0.1, 0.2], [0.45, 0.3])
      .after(times.falls - 0.45),
    mix(kick(62, 0.3).level(1.1), noise(0.08).low(900).hit(0.08)).after(times.falls),
    tone(0.5, vibrato(glide([0, 340], [0.5, 250]), 9, 0.12))
      .level(line([0, 0.25], [0.5, 0]))
      .after(times.falls + 0.08),
    mix(hiss(8 - times.lit), noise(0.06).high(2500).hit(0.06).level(0.7)).after(times.lit),
  );

export const sound = () => mixWithMusic(music(), effects());
