import { glide, line, vibrato } from './curve.ts';
import { clap } from './drums.ts';
import { luck } from './luck.ts';
import { whistle } from './players.ts';
import { voice } from './voice.ts';
import { many, mix, type Wave } from './wave.ts';

/** One person shouts "yeah" or "woo". */
const createShout = (seconds: number): Wave => {
  const isWoo = luck() < 0.35;
  const high = isWoo ? luck(380, 720) : luck(210, 440);
  const length = seconds * luck(0.55, 1);
  return voice(length, {
    pitch: vibrato(
      glide(
        [0, high * 0.7],
        [length * 0.2, high],
        [length * 0.7, high * luck(0.9, 1.08)],
        [length, high * 0.62],
      ),
      luck(4, 7),
      0.02,
    ),
    says: isWoo
      ? [
          [0, 'u'],
          [length, luck.pick(['u', 'o'])],
        ]
      : [
          [0, 'i'],
          [length * 0.15, 'e'],
          [length * 0.4, luck.pick(['a', 'ae'])],
          [length, 'a'],
        ],
    size: luck(0.78, 1.08),
    breath: 0.22,
    rough: luck(0.05, 0.4),
  })
    .shape([0, 0], [length * 0.12, 1], [length * 0.6, 0.8], [length, 0])
    .to(luck(0.3, 1))
    .pan(luck(-0.9, 0.9));
};

export const shouts = (seconds: number, people: number): Wave =>
  many(people, () => createShout(seconds * 0.85).after(luck() ** 2 * seconds * 0.3));

/** People clap, each at their own speed. */
export const applause = (seconds: number, people: number): Wave =>
  many(people, () => {
    const hz = luck(850, 2100);
    const pause = luck(0.17, 0.27);
    const start = luck() ** 2 * 0.35;
    const hands = clap(hz).to(luck(0.35, 1)).pan(luck(-0.9, 0.9));
    return many(Math.floor((seconds - start) / pause), (i) =>
      hands.level(luck(0.6, 1)).after(start + (i + luck(-0.12, 0.12) + 0.12) * pause),
    );
  });

/** A loud whistle with two fingers between the lips. */
export const fingers = (seconds: number, low = 1500, high = 2700): Wave =>
  whistle(
    seconds,
    vibrato(
      glide([0, low], [seconds * 0.35, high], [seconds * 0.55, high * 0.95], [seconds, low * 0.85]),
      7,
      0.006,
    ),
    0.2,
  ).shape([0, 0], [0.03, 1], [seconds * 0.8, 0.9], [seconds, 0]);

export const cheer = (seconds: number, people: number): Wave =>
  mix(
    shouts(seconds, people).to(1),
    applause(seconds, Math.round(people / 3)).to(0.4),
    fingers(0.5)
      .level(0.07)
      .after(seconds * 0.28)
      .pan(-0.5),
    fingers(0.4, 1700, 3000)
      .level(0.05)
      .after(seconds * 0.5)
      .pan(0.6),
  )
    .peak(2400, 6, 0.7)
    .room({ seconds: 1.4, wet: 0.45, dark: 5500 })
    .level(line([0, 0.6], [0.25, 1], [seconds * 0.7, 1], [seconds, 0.15]));
