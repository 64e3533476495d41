import { glide, line, note } from '../studio/curve.ts';
import { luck } from '../studio/luck.ts';
import { chimeBar, marimba, pluck } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { noise, tone } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.5, wet: 0.18, dark: 7000 };
const hall = { seconds: 1.1, wet: 0.25, dark: 6500 };

/** A coin falls on a table and spins until it lies still. It hits the table faster and faster. */
export const coinLanding = (hz: number, hits: number, first = 0.13): Wave =>
  many(hits, (i) => {
    const share = i / hits;
    return struck(bodies.coin, hz * (1 + 0.012 * (i % 3)), { seconds: 0.4 - 0.25 * share, hard: 0.9 })
      .level(0.7 * (1 - share) ** 1.2 + 0.04)
      .after(first * (1 - 0.8 ** i) * 4)
      .pan(share - 0.5);
  });

export const sounds: Recipes = {
  ding: () => chimeBar('E6', 1.2, 0.75).room(studio),

  chime: () =>
    mix(
      ...['C6', 'E6', 'G6', 'C7'].map((pitch, i) =>
        chimeBar(pitch, 1.3, 0.7)
          .level(1 - i * 0.1)
          .after(i * 0.085)
          .pan(i * 0.4 - 0.6),
      ),
    ).room(hall),

  notify: () =>
    mix(
      mix(marimba('G5', 0.5), chimeBar('G6', 0.5).level(0.3)),
      mix(marimba('D6', 0.7), chimeBar('D7', 0.8).level(0.35)).after(0.13),
    ).room(studio),

  bell: () => struck(bodies.bell, 620, { seconds: 2.2, hard: 0.95 }).room(hall),

  doorbell: () =>
    mix(
      struck(bodies.bar, note('E5'), { seconds: 1.6, hard: 0.55 }),
      struck(bodies.bar, note('C5'), { seconds: 1.8, hard: 0.55 }).after(0.42),
      noise(0.01).band(900, 1).hit(0.02).level(0.3),
    ).room({ seconds: 0.8, wet: 0.3, dark: 4000 }),

  ping: () =>
    mix(
      struck(bodies.glass, 1850, { seconds: 0.9, hard: 0.5 }),
      tone(0.02, glide([0, 4500], [0.02, 1850]))
        .hit(0.02)
        .level(0.4),
    ).room({ seconds: 0.7, wet: 0.3, gap: 0.05 }),

  blip: () =>
    mix(
      tone(0.11, glide([0, 620], [0.09, 1240])).shape([0, 0], [0.004, 1], [0.07, 0.8], [0.11, 0]),
      tone(0.11, glide([0, 1240], [0.09, 2480]), 'triangle')
        .hit(0.1)
        .level(0.25),
    ).room({ seconds: 0.35, wet: 0.3 }),

  alert_beep: () =>
    many(4, (i) => {
      const hz = i % 2 ? 2093 : 1568;
      return mix(tone(0.08, hz, 'square').level(0.3), tone(0.08, hz), tone(0.08, hz / 2).level(0.4))
        .low(6500)
        .shape([0, 0], [0.004, 1], [0.065, 0.85], [0.08, 0])
        .after([0, 0.095, 0.31, 0.405][i] ?? 0);
    }).room({ seconds: 0.45, wet: 0.2 }),

  message_pop: () =>
    mix(
      tone(0.09, glide([0, 300], [0.06, 900])).shape([0, 0], [0.003, 1], [0.05, 0.7], [0.09, 0]),
      marimba('A5', 0.35).level(0.6).after(0.075),
    ).room(studio),

  cash_register: () =>
    mix(
      // The cash register's catch, its bell, then the drawer full of coins.
      mix(noise(0.03).band(1900, 1.5).hit(0.03), struck(bodies.wood, 420, { seconds: 0.07 })).level(0.8),
      struck(bodies.bell, 2050, { seconds: 1.3, hard: 0.7 }).level(0.8).after(0.07),
      noise(0.22)
        .band(line([0, 700], [0.2, 1600]), 1.2)
        .shape([0, 0], [0.15, 0.5], [0.22, 0])
        .after(0.16),
      struck(bodies.skin, 130, { seconds: 0.14 }).level(0.7).after(0.38),
      many(14, () =>
        struck(bodies.coin, luck(3200, 6400), { seconds: luck(0.06, 0.18) })
          .level(luck(0.08, 0.3))
          .after(0.38 + luck() ** 1.6 * 0.4)
          .pan(luck(-0.7, 0.7)),
      ),
    ).room(studio),

  coin_drop: () => mix(coinLanding(2900, 11), noise(0.01).high(4000).hit(0.01).level(0.2)).room(studio),

  tip_jar: () =>
    mix(
      ...[0, 0.11, 0.2, 0.34, 0.47].map((start, i) =>
        mix(
          struck(bodies.glass, 1350 + 90 * (i % 3), { seconds: 0.5, hard: 0.8 }).level(0.6),
          struck(bodies.coin, luck(3600, 5600), { seconds: 0.22 }).level(0.5),
        )
          .level(luck(0.6, 1))
          .after(start)
          .pan(luck(-0.5, 0.5)),
      ),
      pluck('C6', 0.6, 0.8).level(0.35).after(0.6),
      pluck('G6', 0.6, 0.8).level(0.35).after(0.66),
    ).room(studio),
};
