import { whoosh } from '../studio/air.ts';
import { glide, line } from '../studio/curve.ts';
import { cymbal, kick, snare, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { brass, chimeBar, choir, lead, marimba, pluck } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { noise, players } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const stage = { seconds: 0.8, wet: 0.22, dark: 6500 };

const shower = (count: number, low: number, high: number, seconds: number): Wave =>
  many(count, (i) =>
    chimeBar(low * (high / low) ** luck(i / count / 2, 1), 0.6, 0.7)
      .level(luck(0.15, 0.4))
      .pan(luck(-0.9, 0.9))
      .after((i / count) * seconds),
  );

export const sounds: Recipes = {
  spin_whoosh: () =>
    mix(
      // A hand grips the rim, then the wheel starts with a rush of air.
      kick(90, 0.14, 2).level(0.6),
      whoosh(0.85, 240, 1900, 0.3),
      many(16, (i) => {
        const now = 0.06 + 0.68 * (i / 16) ** 1.15;
        return struck(bodies.wood, 1150, { seconds: 0.03 })
          .level(0.5 * (1 - i / 18))
          .after(now);
      }),
    ).room({ seconds: 0.4, wet: 0.12 }),

  prize_win: () =>
    mix(
      ...['G4', 'C5', 'E5'].map((pitch, i) =>
        mix(brass([pitch], 0.12, 0.8).level(0.7), marimba(pitch, 0.4)).after(i * 0.085),
      ),
      mix(
        brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.85, 0.9),
        marimba('C4', 0.6),
        ...['C6', 'E6', 'G6'].map((pitch) => chimeBar(pitch, 1.1).level(0.25)),
        cymbal(0.9).level(0.15),
        tom(98, 0.5).level(0.7),
      ).after(0.255),
      shower(14, 1568, 4186, 0.55).level(0.8).after(0.32),
    )
      .cut(1.3)
      .room(stage),

  card_flip: () =>
    mix(
      noise(0.07)
        .band(glide([0, 1500], [0.07, 4800]), 1.1)
        .shape([0, 0.15], [0.05, 0.7], [0.07, 0]),
      mix(
        noise(0.02).band(2600, 0.8).hit(0.025),
        struck(bodies.wood, 620, { seconds: 0.05 }).level(0.5),
        marimba('E5', 0.18).level(0.25),
      ).after(0.06),
    ).room({ seconds: 0.25, wet: 0.12 }),

  bingo_win: () =>
    mix(
      ...['C5', 'E5', 'G5', 'C6', 'G5', 'C6'].map((pitch, i) =>
        mix(marimba(pitch, 0.4), lead(pitch, 0.1).level(0.4), snare(0.08).level(0.2)).after(i * 0.1),
      ),
      mix(brass(['F4', 'A4', 'C5', 'F5'], 0.26, 1), tom(87, 0.4)).after(0.62),
      mix(
        brass(['G4', 'C5', 'E5', 'G5', 'C6'], 1, 1.1).level(1.1),
        cymbal(1.2).level(0.25),
        tom(65, 0.7),
        kick(55, 0.4).level(0.6),
      ).after(0.9),
      shower(22, 1046, 4186, 0.9).after(0.95),
    )
      .cut(2.1)
      .room(stage),

  tug_win: () =>
    mix(
      tom(110, 0.3),
      tom(110, 0.3).after(0.14),
      brass(['C4', 'G4', 'C5'], 0.13, 1).after(0.14),
      mix(brass(['F4', 'C5', 'F5', 'A5'], 0.75, 1.1), cymbal(1).level(0.25), kick(58, 0.4)).after(0.29),
    )
      .cut(1.2)
      .room(stage),

  throne_take: () =>
    mix(
      mix(kick(48, 0.6), tom(73, 0.8), struck(bodies.bell, 294, { seconds: 1.6, hard: 0.8 }).level(0.35)),
      brass(['D3', 'A3', 'D4', 'F#4'], 0.28, 0.8).level(0.8),
      brass(['G3', 'D4', 'G4', 'B4'], 0.24, 0.9).after(0.3),
      mix(brass(['A3', 'D4', 'A4', 'D5', 'F#5'], 0.95, 1.1), cymbal(1.1).level(0.22), tom(73, 0.7)).after(
        0.56,
      ),
      shower(10, 1174, 3520, 0.5).level(0.7).after(0.62),
    )
      .cut(1.65)
      .room({ seconds: 1.5, wet: 0.3, dark: 4500 }),

  chest_open: () =>
    mix(
      // The lock opens, the lid flies up, and the treasure shines.
      mix(
        struck(bodies.metal, 640, { seconds: 0.14 }).level(0.5),
        kick(85, 0.2),
        struck(bodies.wood, 210, { seconds: 0.16 }),
      ),
      whoosh(0.45, 350, 3800, 0.4).level(0.7).after(0.03),
      ...['D5', 'G5', 'B5', 'D6', 'G6'].map((pitch, i) =>
        pluck(pitch, 0.9, 0.6)
          .level(0.5)
          .pan(i * 0.3 - 0.6)
          .after(0.08 + i * 0.04),
      ),
      shower(16, 1568, 5200, 0.5).after(0.14),
    )
      .cut(0.95)
      .room(stage),

  reveal_common: () =>
    mix(
      marimba('C5', 0.45),
      marimba('G5', 0.5).after(0.09),
      chimeBar('C6', 0.6).level(0.35).after(0.18),
    ).room(stage),

  reveal_rare: () =>
    mix(
      ...['E5', 'G5', 'B5', 'E6'].map((pitch, i) =>
        mix(marimba(pitch, 0.4), lead(pitch, 0.14).level(0.5)).after(i * 0.075),
      ),
      mix(...['E5', 'B5', 'E6', 'G#6'].map((pitch) => lead(pitch, 0.6, 0.7).level(0.35))).after(0.3),
      shower(10, 1318, 4200, 0.4).after(0.32),
    )
      .cut(1)
      .room(stage),

  reveal_legendary: () =>
    mix(
      mix(kick(46, 0.7, 5), cymbal(1.6).level(0.3)),
      mix(...[110, 164.8, 220, 277.2, 329.6].map((hz) => players(1.7, hz, 'saw', 5, 16)))
        .low(line([0, 500], [0.15, 4200], [0.7, 2000], [1.7, 500]))
        .shape([0, 0], [0.03, 0.8], [0.9, 0.7], [1.7, 0])
        .level(0.7),
      brass(['A3', 'E4', 'A4', 'C#5'], 0.3, 0.9).after(0.02),
      brass(['D4', 'A4', 'D5', 'F#5'], 0.28, 1).after(0.34),
      brass(['E4', 'A4', 'C#5', 'E5', 'A5'], 1.1, 1.2).level(1.1).after(0.64),
      choir(['A3', 'E4', 'A4', 'C#5', 'E5'], 1.3).after(0.64),
      shower(34, 1108, 5200, 1.2).after(0.2),
    )
      .cut(2)
      .room({ seconds: 1.6, wet: 0.3, dark: 6000 }),
};
