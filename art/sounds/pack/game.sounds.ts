import { bubble, whoosh } from '../studio/air.ts';
import { glide, line, vibrato } from '../studio/curve.ts';
import { kick, snare, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { chimeBar, lead, marimba, pluck } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { crackle, noise, players, rumble, tone } from '../studio/tone.ts';
import { voice } from '../studio/voice.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.5, wet: 0.18, dark: 7000 };

const shot = (high: number, low: number, seconds: number): Wave =>
  mix(
    players(seconds, glide([0, high], [seconds * 0.7, low]), 'saw', 3, 18).low(
      glide([0, 9000], [seconds, 900]),
      2.5,
    ),
    tone(seconds, glide([0, high * 1.5], [seconds * 0.6, low])).level(0.6),
    noise(0.02).high(3000).hit(0.02).level(0.4),
  ).hit(seconds * 1.4);

export const sounds: Recipes = {
  coin: () =>
    mix(
      mix(lead('E6', 0.07), struck(bodies.coin, 3100, { seconds: 0.2 }).level(0.3)),
      mix(
        lead('B6', 0.5, 0.8),
        chimeBar('B6', 0.7).level(0.6),
        struck(bodies.coin, 3900, { seconds: 0.35 }).level(0.2),
      ).after(0.075),
    ).room(studio),

  powerup: () =>
    mix(
      players(0.62, vibrato(glide([0, 180], [0.6, 1080]), 13, 0.05), 'square', 4, 14)
        .low(glide([0, 700], [0.6, 7000]), 2)
        .shape([0, 0], [0.02, 0.7], [0.55, 1], [0.62, 0]),
      noise(0.6)
        .band(glide([0, 500], [0.6, 6000]), 2)
        .shape([0, 0], [0.55, 0.4], [0.6, 0]),
      ...['A5', 'C#6', 'E6', 'A6'].map((pitch) => lead(pitch, 0.36).level(0.4).after(0.6)),
    ).room(studio),

  extra_life: () =>
    mix(
      ...(['G5', 'A5', 'C6', 'G5', 'E6'] as const).map((pitch, i) =>
        mix(marimba(pitch, 0.4), lead(pitch, 0.12).level(0.35)).after(i * 0.095),
      ),
      mix(
        ...['C6', 'E6', 'G6'].map((pitch) => chimeBar(pitch, 0.9).level(0.7)),
        lead('C7', 0.4, 0.6).level(0.25),
        marimba('C5', 0.5),
      ).after(0.5),
    ).room(studio),

  jump: () =>
    mix(
      players(0.26, glide([0, 210], [0.05, 260], [0.25, 830]), 'square', 3, 8)
        .low(2600, 1.2)
        .shape([0, 0], [0.008, 1], [0.18, 0.7], [0.26, 0]),
      tone(0.26, glide([0, 210], [0.25, 830]))
        .shape([0, 1], [0.26, 0])
        .level(0.7),
      whoosh(0.35, 500, 2600, 0.4).level(0.3),
    ).room(studio),

  laser: () =>
    mix(
      shot(3600, 260, 0.22).pan(-0.3),
      shot(3900, 280, 0.22).pan(0.3).after(0.16),
      shot(3300, 180, 0.34).after(0.32),
    ).room({ seconds: 0.5, wet: 0.25, gap: 0.04 }),

  blaster: () =>
    many(2, (i) =>
      mix(
        shot(1100, 60, 0.28).drive(3),
        noise(0.22)
          .low(glide([0, 5000], [0.2, 300]), 1.5)
          .hit(0.25)
          .level(0.9),
        kick(60, 0.25).level(0.9),
      )
        .pan(i * 0.5 - 0.25)
        .after(i * 0.27),
    ).room({ seconds: 0.6, wet: 0.25, dark: 4000 }),

  explosion: () =>
    mix(
      noise(0.06).hit(0.07).level(1.2),
      noise(1.4)
        .low(glide([0, 6500], [0.12, 1800], [1.4, 120]), 0.8)
        .hit(1.5, 0.004)
        .level(1.6),
      tone(0.9, glide([0, 130], [0.5, 30]))
        .hit(1)
        .level(1.5),
      rumble(1.5).low(300).shape([0, 0], [0.1, 1], [1.5, 0]),
      crackle(1.3, line([0, 900], [1.3, 40]))
        .band(2600, 0.8)
        .shape([0, 0], [0.12, 2.2], [1.3, 0]),
    )
      .drive(2.2)
      .room({ seconds: 1.3, wet: 0.3, dark: 2800 }),

  hit_impact: () =>
    mix(
      kick(75, 0.3, 5).level(1.2),
      noise(0.09).band(2300, 0.7).hit(0.09).level(1.4),
      struck(bodies.metal, 560, { seconds: 0.3, hard: 0.9 }).level(0.45),
      tone(0.2, glide([0, 1300], [0.19, 150]), 'square')
        .low(2600)
        .hit(0.22)
        .level(1.1),
    )
      .drive(2)
      .room({ seconds: 0.8, wet: 0.32 }),

  sword_clash: () =>
    mix(
      noise(0.012).high(2500).hit(0.015),
      struck(bodies.metal, 1240, { seconds: 1, hard: 1.05 }).level(0.45),
      struck(bodies.metal, 1730, { seconds: 0.8, hard: 1.1 }).level(0.35).pan(0.4),
      // One blade slides along the other.
      noise(0.34)
        .band(glide([0, 3500], [0.3, 9000]), 7)
        .shape([0, 0], [0.03, 0.9], [0.34, 0])
        .after(0.05)
        .pan(-0.3),
    ).room({ seconds: 0.9, wet: 0.25, dark: 9000 }),

  magic_sparkle: () => {
    const scale = ['C6', 'D6', 'E6', 'G6', 'A6', 'C7', 'D7', 'E7', 'G7', 'A7', 'C8'];
    return mix(
      many(24, (i) => {
        const step = Math.min(scale.length - 1, Math.floor((i / 24) * scale.length + luck(0, 2)));
        return chimeBar(scale[step] ?? 'C7', 0.6, 0.7)
          .level(luck(0.3, 0.7))
          .pan(luck(-0.9, 0.9))
          .after(i * 0.033 + luck(0, 0.012));
      }),
      noise(1).high(6500).shape([0, 0], [0.5, 0.1], [1, 0]),
    ).room({ seconds: 1.5, wet: 0.4, dark: 9000 });
  },

  teleport: () => {
    const spin = (now: number) => 0.5 + 0.5 * Math.sin(2 * Math.PI * (8 * now + 22 * now * now));
    return mix(
      players(0.7, vibrato(glide([0, 140], [0.7, 1500]), 31, 0.12), 'triangle', 5, 30)
        .level(spin)
        .shape([0, 0.35], [0.08, 0.6], [0.66, 1], [0.7, 0]),
      noise(0.7)
        .band(glide([0, 400], [0.68, 8000]), 3)
        .shape([0, 0], [0.66, 0.9], [0.7, 0]),
      // The thing disappears with a thump and leaves glitter behind.
      kick(60, 0.3).level(0.9).after(0.69),
      many(9, () =>
        chimeBar(luck(2200, 5200), 0.4)
          .level(0.2)
          .pan(luck(-0.9, 0.9))
          .after(0.7 + luck() * 0.25),
      ),
    ).room({ seconds: 1.1, wet: 0.35 });
  },

  shield: () =>
    mix(
      mix(...[98, 147, 196, 294].map((hz) => players(1.1, glide([0, hz * 0.8], [0.18, hz]), 'saw', 4, 14)))
        .low(line([0, 200], [0.16, 3600], [0.5, 1200], [1.1, 400]), 3)
        .shape([0, 0], [0.1, 1], [0.5, 0.6], [1.1, 0]),
      struck(bodies.glass, 880, { seconds: 1.3, hard: 0.7 }).level(0.35).after(0.1),
      struck(bodies.glass, 1318, { seconds: 1.1, hard: 0.7 }).level(0.25).pan(0.5).after(0.13),
    ).room({ seconds: 1, wet: 0.3 }),

  health_pickup: () =>
    mix(
      bubble(380, 0.12).level(0.7),
      ...['F4', 'A4', 'C5', 'F5', 'A5', 'C6'].map((pitch, i) =>
        pluck(pitch, 1.1, 0.45)
          .pan(i * 0.24 - 0.6)
          .after(0.05 + i * 0.055),
      ),
      ...['F5', 'A5', 'C6'].map((pitch) =>
        tone(0.6, 440 * (pitch === 'F5' ? 1.587 : pitch === 'A5' ? 2 : 2.378))
          .shape([0, 0], [0.15, 0.14], [0.6, 0])
          .after(0.3),
      ),
    ).room({ seconds: 0.9, wet: 0.3 }),

  game_over: () =>
    mix(
      ...(
        [
          ['C5', 0, 0.2],
          ['A4', 0.21, 0.2],
          ['F4', 0.42, 0.2],
        ] as const
      ).map(([pitch, start, seconds]) =>
        mix(lead(pitch, seconds), marimba(pitch, 0.3).level(0.6)).after(start),
      ),
      mix(
        ...[174.6, 207.7, 261.6].map((hz) =>
          players(0.8, vibrato(glide([0, hz], [0.3, hz], [0.8, hz * 0.89]), 5.5, 0.012, 0.2), 'square', 3, 9),
        ),
      )
        .low(line([0, 2400], [0.8, 500]))
        .shape([0, 0], [0.01, 0.8], [0.8, 0])
        .after(0.64),
      tom(87, 0.6).after(0.64),
    ).room({ seconds: 0.9, wet: 0.25 }),

  checkpoint: () =>
    mix(
      whoosh(0.28, 700, 4200, 0.8).level(line([0, 1.4], [0.15, 0.45])),
      struck(bodies.wood, 520, { seconds: 0.04 }).level(0.3),
      mix(lead('D5', 0.14), lead('A5', 0.14), marimba('D5')).level(0.6).after(0.2),
      mix(
        lead('G5', 0.55, 0.8),
        lead('D6', 0.55, 0.8),
        lead('B5', 0.55, 0.8),
        chimeBar('G6', 1),
        chimeBar('D7', 0.9),
      )
        .level(0.5)
        .after(0.36),
      snare(0.14).level(0.25).after(0.36),
    ).room(studio),

  boss_roar: () =>
    mix(
      ...[1, 0.74].map((pitch, i) =>
        voice(1.6, {
          pitch: vibrato(
            glide([0, 75 * pitch], [0.25, 140 * pitch], [0.9, 115 * pitch], [1.6, 55 * pitch]),
            9,
            0.05,
          ),
          says: [
            [0, 'o'],
            [0.3, 'a'],
            [1, 'ae'],
            [1.6, 'o'],
          ],
          size: 1.55 + i * 0.3,
          breath: 0.05,
          rough: 0.38,
        })
          .to(1)
          .pan(i - 0.5),
      ),
      rumble(1.6).low(150).level(0.5),
    )
      .shape([0, 0.25], [0.12, 0.8], [0.4, 1], [1, 0.85], [1.6, 0])
      .drive(1.9)
      .low(5200)
      .room({ seconds: 1.6, wet: 0.3, dark: 3000 }),
};
