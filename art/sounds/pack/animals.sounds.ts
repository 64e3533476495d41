import { glide, line, vibrato } from '../studio/curve.ts';
import { luck } from '../studio/luck.ts';
import { whistle } from '../studio/players.ts';
import { noise, tone } from '../studio/tone.ts';
import { voice } from '../studio/voice.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const yard = { seconds: 0.5, wet: 0.14, dark: 5000, gap: 0.02 };

const bark = (high: number): Wave =>
  mix(
    voice(0.2, {
      pitch: glide([0, high * 0.55], [0.05, high], [0.11, high * 0.85], [0.2, high * 0.42]),
      says: [
        [0, 'u'],
        [0.05, 'a'],
        [0.12, 'a'],
        [0.2, 'o'],
      ],
      size: 0.95,
      breath: 0.35,
      rough: 0.45,
    }).to(1),
    noise(0.05).band(1400, 0.8).hit(0.06).level(0.3),
  )
    .shape([0, 0], [0.012, 1], [0.11, 0.8], [0.2, 0])
    .drive(2.2);

const quack = (): Wave =>
  voice(0.17, {
    pitch: glide([0, 250], [0.04, 235], [0.17, 165]),
    says: [
      [0, 'e'],
      [0.04, 'ae'],
      [0.17, 'ae'],
    ],
    size: 0.72,
    breath: 0.12,
    rough: 0.35,
  })
    .peak(1350, 10, 2.5)
    .peak(2700, 8, 2.5)
    .high(500)
    .to(1)
    .shape([0, 0], [0.01, 1], [0.11, 0.75], [0.17, 0])
    .drive(2.5);

/** One syllable of a rooster. */
const crow = (from: number, to: number, seconds: number): Wave =>
  voice(seconds, {
    pitch: vibrato(
      glide([0, from], [seconds * 0.25, to], [seconds * 0.65, to * 0.97], [seconds, to * 0.72]),
      14,
      0.015,
    ),
    says: [
      [0, 'u'],
      [seconds * 0.2, 'ae'],
      [seconds, 'u'],
    ],
    size: 0.62,
    breath: 0.14,
    rough: 0.22,
  })
    .to(1)
    .shape([0, 0], [0.02, 1], [seconds * 0.8, 0.8], [seconds, 0]);

export const sounds: Recipes = {
  dog_bark: () => mix(bark(420), bark(455).after(0.31)).room(yard),

  cat_meow: () =>
    voice(1.05, {
      pitch: vibrato(glide([0, 480], [0.16, 660], [0.45, 740], [0.8, 560], [1.05, 400]), 6, 0.012, 0.4),
      says: [
        [0, 'm'],
        [0.09, 'i'],
        [0.28, 'e'],
        [0.5, 'a'],
        [0.8, 'o'],
        [1.05, 'u'],
      ],
      size: 0.66,
      breath: 0.06,
      rough: 0.05,
    })
      .shape([0, 0.12], [0.05, 0.35], [0.22, 0.8], [0.5, 1], [0.85, 0.5], [1.05, 0])
      .drive(1.5)
      .room(yard),

  rooster: () =>
    mix(
      crow(420, 640, 0.13),
      crow(560, 790, 0.12).after(0.17),
      crow(600, 860, 0.14).after(0.32),
      crow(620, 1020, 0.78).level(1.1).after(0.5),
    )
      .drive(1.9)
      .room({ ...yard, seconds: 0.8 }),

  cow_moo: () =>
    voice(1.4, {
      pitch: vibrato(glide([0, 118], [0.35, 165], [0.9, 172], [1.4, 112]), 5, 0.008),
      says: [
        [0, 'm'],
        [0.22, 'm'],
        [0.45, 'u'],
        [1, 'o'],
        [1.4, 'u'],
      ],
      size: 1.25,
      breath: 0.06,
      rough: 0.14,
    })
      .shape([0, 0.1], [0.1, 0.6], [0.5, 1], [1.1, 0.9], [1.4, 0])
      .drive(2.2)
      .peak(700, 5, 1)
      .room(yard),

  duck_quack: () => mix(quack(), quack().level(0.9).after(0.22), quack().level(0.75).after(0.43)).room(yard),

  monkey: () => {
    const hoot = (high: number) =>
      voice(0.15, {
        pitch: glide([0, high * 0.7], [0.09, high], [0.15, high * 0.85]),
        says: [
          [0, 'u'],
          [0.15, 'o'],
        ],
        size: 0.8,
        breath: 0.25,
      })
        .to(0.9)
        .shape([0, 0], [0.04, 1], [0.1, 0.9], [0.15, 0]);
    const scream = (high: number) =>
      voice(0.15, {
        pitch: glide([0, high * 0.6], [0.05, high], [0.15, high * 0.7]),
        says: [
          [0, 'e'],
          [0.05, 'ae'],
          [0.15, 'a'],
        ],
        size: 0.7,
        breath: 0.2,
        rough: 0.35,
      })
        .to(1)
        .shape([0, 0], [0.015, 1], [0.1, 0.9], [0.15, 0]);
    return mix(
      ...[390, 430, 480].map((high, i) => hoot(high).after(i * 0.19)),
      ...[760, 880, 960, 900, 780].map((high, i) => scream(high).after(0.58 + i * 0.165)),
    )
      .drive(1.8)
      .room(yard);
  },

  lion_roar: () =>
    mix(
      voice(1.4, {
        pitch: glide([0, 95], [0.3, 190], [0.7, 165], [1.4, 70]),
        says: [
          [0, 'm'],
          [0.22, 'o'],
          [0.45, 'a'],
          [0.9, 'o'],
          [1.4, 'u'],
        ],
        size: 1.3,
        breath: line([0, 0.1], [0.4, 0.3], [1.4, 0.5]),
        rough: line([0, 0.3], [0.4, 0.6], [1.4, 0.75]),
      }).to(1),
      tone(1.4, glide([0, 47], [0.3, 95], [0.7, 82], [1.4, 35]), 'saw')
        .low(260)
        .level(0.4),
    )
      .shape([0, 0.08], [0.1, 0.4], [0.38, 1], [0.85, 0.85], [1.4, 0])
      .drive(2.4)
      .room({ seconds: 1, wet: 0.22, dark: 3000 }),

  bird_chirp: () => {
    const call = (low: number, high: number, seconds: number) =>
      whistle(seconds, glide([0, low], [seconds * 0.4, high], [seconds, low * 1.1]), 0.02).shape(
        [0, 0],
        [seconds * 0.25, 1],
        [seconds * 0.7, 0.8],
        [seconds, 0],
      );
    return mix(
      call(2700, 4300, 0.09),
      call(2900, 4700, 0.09).after(0.13),
      // A trill
      many(8, (i) =>
        call(3300, 5200 - i * 90, 0.034)
          .level(0.9 - i * 0.04)
          .after(0.29 + i * 0.039),
      ),
      call(4600, 2900, 0.13).after(0.64),
      call(3600, 5000, 0.06).level(0.2).pan(0.8).after(0.5),
    ).room({ seconds: 0.9, wet: 0.25, gap: 0.04, dark: 9000 });
  },

  horse_neigh: () =>
    mix(
      voice(1.12, {
        pitch: vibrato(
          glide([0, 620], [0.12, 1050], [0.45, 960], [0.8, 690], [1.12, 380]),
          11.5,
          0.085,
          0.12,
        ),
        says: [
          [0, 'i'],
          [0.2, 'e'],
          [0.7, 'ae'],
          [1.12, 'a'],
        ],
        size: 0.98,
        breath: 0.12,
        rough: 0.28,
      })
        .to(1)
        .shape([0, 0.1], [0.06, 1], [0.8, 0.8], [1.12, 0]),
      // The horse blows through its lips.
      noise(0.3)
        .band(850, 0.8)
        .level((now) => 0.5 + 0.5 * Math.sin(2 * Math.PI * 27 * now))
        .shape([0, 0], [0.05, 1.3], [0.3, 0])
        .after(1.12),
    )
      .drive(1.9)
      .room(yard),

  sheep_baa: () =>
    voice(1.02, {
      pitch: vibrato(glide([0, 235], [0.15, 285], [0.8, 262], [1.02, 215]), 8.2, 0.08, 0.1),
      says: [
        [0, 'm'],
        [0.07, 'm'],
        [0.16, 'ae'],
        [0.9, 'ae'],
        [1.02, 'e'],
      ],
      size: 0.86,
      breath: 0.12,
      rough: 0.16,
    })
      .level((now) => 1 - 0.7 * (0.5 + 0.5 * Math.sin(2 * Math.PI * 8.2 * now + luck(0, 0.02))))
      .shape([0, 0.1], [0.12, 1], [0.8, 0.85], [1.02, 0])
      .drive(1.9)
      .room(yard),
};
