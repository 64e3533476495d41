import { glide, line, vibrato } from '../studio/curve.ts';
import { kick } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { lead, marimba } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { crackle, noise, players, tone } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.45, wet: 0.16, dark: 6000 };

/** A trombone with a hand in front of its bell, which makes a "wah" sound. */
const wah = (hz: (now: number) => number, seconds: number, flutter = 0): Wave =>
  mix(players(seconds, hz, 'saw', 2, 5), noise(seconds).level(0.03))
    .low(line([0, 350], [0.07, 2100], [seconds * 0.6, 1500], [seconds, 450]), 2.2)
    .peak(620, 6, 1.2)
    .level((now) => 1 - flutter * (0.5 + 0.5 * Math.sin(2 * Math.PI * 5.2 * now)))
    .shape([0, 0], [0.03, 1], [seconds * 0.75, 0.85], [seconds, 0])
    .drive(1.8);

/** Broken pieces fall: many at first, then a few late ones. */
export const shards = (count: number, seconds: number, low = 2100, high = 8500): Wave =>
  many(count, () => {
    const when = luck() ** 2.4;
    return struck(bodies.glass, luck(low, high), { seconds: luck(0.08, 0.5), hard: 0.9 })
      .level(luck(0.1, 0.6) * (1 - 0.7 * when))
      .pan(luck(-0.9, 0.9))
      .after(when * seconds);
  });

/** A record needle dragged back and forth through the groove. Pitch and tone follow the speed of the hand. */
const scratch = (seconds: number, hand: (now: number) => number): Wave => {
  const speed = (now: number) => Math.max(0.03, Math.abs(hand(now)));
  return mix(
    players(seconds, (now) => 190 * speed(now), 'saw', 4, 30),
    noise(seconds).level(0.8),
  )
    .band((now) => 900 * speed(now) + 120, 1.2)
    .peak((now) => 2100 * speed(now) + 200, 9, 2)
    .level((now) => Math.min(1, speed(now)))
    .drive(2.5);
};

export const sounds: Recipes = {
  buzzer: () =>
    mix(...[98, 103.5, 147].map((hz) => players(0.82, hz, 'square', 3, 10)))
      .drive(2.2)
      .peak(900, 8, 1)
      .low(4200)
      .level((now) => 0.8 + 0.2 * Math.sin(2 * Math.PI * 49 * now))
      .shape([0, 0], [0.006, 1], [0.78, 1], [0.82, 0])
      .room(studio),

  wrong: () =>
    mix(
      ...(
        [
          [233, 0, 0.17],
          [165, 0.2, 0.42],
        ] as const
      ).map(([hz, start, seconds]) =>
        mix(
          lead(hz, seconds, 1.8),
          lead(hz * 1.06, seconds, 1.8).level(0.8),
          marimba(hz * 2, 0.3).level(0.5),
        ).after(start),
      ),
    )
      .drive(2)
      .peak(900, 6, 0.8)
      .room(studio),

  fail_descend: () =>
    mix(
      ...['E5', 'D#5', 'D5', 'C#5', 'C5'].map((pitch, i) =>
        mix(lead(pitch, 0.11), marimba(pitch, 0.2)).after(i * 0.105),
      ),
      players(0.55, vibrato(glide([0, 494], [0.5, 116]), 11, 0.05), 'square', 3, 9)
        .low(glide([0, 3200], [0.55, 500]), 1.5)
        .shape([0, 0.9], [0.4, 0.8], [0.55, 0])
        .after(0.525),
      kick(55, 0.2).after(1.03),
    ).room(studio),

  sad_trombone: () =>
    mix(
      wah(glide([0, 280], [0.04, 293.7], [0.24, 290]), 0.25),
      wah(glide([0, 264], [0.04, 277.2], [0.24, 273]), 0.25).after(0.26),
      wah(glide([0, 250], [0.04, 261.6], [0.24, 257]), 0.25).after(0.52),
      wah(vibrato(glide([0, 235], [0.05, 246.9], [0.35, 244], [0.7, 214]), 5.2, 0.025), 0.7, 0.45).after(
        0.78,
      ),
    ).room({ seconds: 0.8, wet: 0.25, dark: 4000 }),

  error_beep: () =>
    mix(
      ...[0, 0.19].map((start) =>
        mix(
          struck(bodies.bar, 392, { seconds: 0.5, hard: 0.9 }),
          struck(bodies.bar, 554, { seconds: 0.5, hard: 0.9 }),
        )
          .drive(2)
          .shape([0, 1], [0.15, 0.5], [0.5, 0])
          .after(start),
      ),
      tone(0.34, 98, 'square').low(1500).shape([0, 0.4], [0.3, 0.3], [0.34, 0]),
    ).room(studio),

  deflate: () => {
    const flap = vibrato(glide([0, 620], [0.2, 760], [0.6, 520], [1.02, 130]), 19, 0.16);
    const slap = (now: number) => 0.55 + 0.45 * Math.sin(2 * Math.PI * (46 * now - 14 * now * now));
    return mix(
      players(1.05, flap, 'saw', 2, 25)
        .band(glide([0, 1900], [1.05, 500]), 1.5)
        .level(1.2),
      noise(1.05)
        .band(glide([0, 3800], [1.05, 900]), 0.8)
        .level(0.45),
    )
      .level(slap)
      .shape([0, 0.3], [0.03, 1], [0.8, 0.8], [1.05, 0])
      .pan((now) => 0.8 * Math.sin(now * 11))
      .drive(1.8)
      .room(studio);
  },

  glass_break: () =>
    mix(
      noise(0.07).high(1800).hit(0.08).level(1.6),
      struck(bodies.wood, 260, { seconds: 0.1 }).level(0.7),
      shards(150, 1.75),
      crackle(1.8, line([0, 2600], [0.8, 90], [1.8, 20]))
        .high(3500)
        .shape([0, 1.6], [0.8, 1], [1.8, 0]),
    ).room({ seconds: 0.8, wet: 0.22, dark: 9000 }),

  record_scratch: () =>
    mix(
      scratch(0.62, (now) =>
        now < 0.1
          ? 2.4 * Math.sin((now / 0.1) * Math.PI)
          : now < 0.24
            ? -2 * Math.sin(((now - 0.1) / 0.14) * Math.PI)
            : 3.4 * Math.sin(((now - 0.24) / 0.38) * Math.PI) ** 0.7,
      ),
      // The needle drops and runs through dust.
      kick(90, 0.1).level(0.5).after(0.66),
      crackle(0.34, 160).band(3000, 0.6).level(2).after(0.64),
    ).room(studio),

  alarm: () =>
    many(5, (i) =>
      mix(players(0.17, 988, 'square', 3, 6), players(0.17, 740, 'square', 3, 6).after(0.17))
        .low(5200)
        .drive(1.8)
        .shape([0, 0], [0.004, 1], [0.32, 1], [0.34, 0])
        .after(i * 0.34),
    ).room({ seconds: 0.8, wet: 0.28, gap: 0.03 }),

  siren: () => {
    const wail = glide([0, 560], [0.55, 1380], [1.15, 560], [1.7, 1380], [2.35, 520]);
    return mix(players(2.4, wail, 'saw', 3, 9), tone(2.4, wail).level(0.8))
      .peak(1200, 7, 0.9)
      .low(4600)
      .drive(2)
      .shape([0, 0], [0.03, 1], [1.5, 1], [2.25, 0.5], [2.4, 0])
      .pan(line([0, -0.6], [2.4, 0.6]))
      .room({ seconds: 1.6, wet: 0.35, gap: 0.05, dark: 3500 });
  },

  crash: () =>
    mix(
      kick(52, 0.5, 5).level(1.5),
      noise(0.5)
        .low(glide([0, 8000], [0.4, 500]))
        .hit(0.5)
        .level(1.4),
      ...[233, 317, 489].map((hz) =>
        struck(bodies.metal, hz, { seconds: 0.9 }).level(0.35).pan(luck(-0.6, 0.6)),
      ),
      shards(45, 0.9).level(0.6).after(0.05),
      struck(bodies.metal, 390, { seconds: 0.5 }).level(0.35).after(0.33),
      // A hubcap rolls until it falls over.
      many(15, (i) =>
        struck(bodies.metal, 820, { seconds: 0.2, hard: 0.8 })
          .level(0.3 * (1 - i / 16))
          .pan(i / 16)
          .after(0.72 + 0.92 * (1 - 0.86 ** i)),
      ),
    )
      .drive(1.8)
      .room({ seconds: 1, wet: 0.25, dark: 4500 }),

  static_burst: () =>
    mix(
      noise(0.92)
        .band((now) => 1800 + 1500 * Math.sin(now * 23) * Math.sin(now * 7), 0.8)
        .level((now) => (Math.sin(now * 61) + Math.sin(now * 37) > 1.2 ? 0.25 : 1)),
      crackle(0.92, 900).high(2500).level(1.2),
      // The radio passes a station.
      tone(0.92, vibrato(glide([0, 2600], [0.3, 700], [0.6, 1800], [0.92, 3200]), 27, 0.05)).level(0.16),
    )
      .shape([0, 1], [0.85, 1], [0.92, 0])
      .drive(1.5),
};
