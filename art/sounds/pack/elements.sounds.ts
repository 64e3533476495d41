import { bubble, gurgle, whoosh } from '../studio/air.ts';
import { glide, line } from '../studio/curve.ts';
import { kick } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { bodies, struck } from '../studio/struck.ts';
import { crackle, noise, players, rumble, tone } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/** A level that rises and falls at random, about `rate` times a second, like wind and flames. */
const gusts = (seconds: number, rate: number, depth: number) => {
  const points = Array.from(
    { length: Math.ceil(seconds * rate) + 2 },
    (_, i) => [i / rate, 1 - luck(0, depth)] as const,
  );
  return line(...points);
};

const drop = (): Wave =>
  mix(noise(0.006).high(3000).hit(0.007), bubble(luck(1100, 3600), luck(0.015, 0.035)).level(0.7));

export const sounds: Recipes = {
  thunder: () =>
    mix(
      many(7, (i) =>
        noise(0.3)
          .low(glide([0, luck(3500, 9000)], [0.25, 350]))
          .hit(luck(0.08, 0.3))
          .level(luck(0.6, 1.3))
          .pan(luck(-0.7, 0.7))
          .after(i * luck(0.012, 0.05)),
      ),
      rumble(2.4)
        .low(glide([0, 900], [2.4, 140]))
        .level(gusts(2.4, 7, 0.75))
        .shape([0, 0.7], [0.25, 2], [2.4, 0])
        .pan(-0.4),
      rumble(2.4)
        .low(glide([0, 700], [2.4, 120]))
        .level(gusts(2.4, 5, 0.75))
        .shape([0, 0.7], [0.5, 2], [2.4, 0])
        .pan(0.4),
    )
      .drive(1.8)
      .room({ seconds: 2.2, wet: 0.4, dark: 1500, gap: 0.05 }),

  rain_burst: () =>
    mix(
      noise(2.4).band(5200, 0.5).pan(-0.5).level(0.3),
      noise(2.4).band(3600, 0.5).pan(0.5).level(0.3),
      noise(2.4).low(500).level(0.14),
      many(230, () =>
        drop()
          .level(luck(0.15, 0.8))
          .pan(luck(-0.9, 0.9))
          .after(luck() * 2.3),
      ),
    )
      .shape([0, 0.4], [0.25, 1], [1.6, 0.9], [2.4, 0])
      .room({ seconds: 0.4, wet: 0.12 }),

  wind_gust: () => {
    const howl = glide([0, 330], [0.5, 780], [0.8, 640], [1.05, 860], [1.45, 300]);
    return mix(
      noise(1.45)
        .band(howl, 9)
        .level(2.6)
        .pan(line([0, -0.6], [1.45, 0.4])),
      noise(1.45)
        .band((now) => howl(now) * 1.52, 12)
        .level(1.5)
        .pan(line([0, 0.5], [1.45, -0.5])),
      noise(1.45)
        .low((now) => howl(now) * 1.2)
        .level(0.5),
    )
      .level(gusts(1.45, 9, 0.35))
      .shape([0, 0.1], [0.5, 1], [1, 0.9], [1.45, 0])
      .room({ seconds: 0.8, wet: 0.2, dark: 3000 });
  },

  fire_whoosh: () =>
    mix(
      noise(0.8)
        .low(glide([0, 400], [0.22, 3800], [0.8, 500]), 0.9)
        .shape([0, 0.25], [0.2, 1.1], [0.8, 0]),
      rumble(1.9)
        .low(glide([0, 300], [0.22, 1500], [1.9, 350]))
        .level(gusts(1.9, 17, 0.65))
        .shape([0, 0.4], [0.22, 2.4], [0.8, 1.3], [1.9, 0]),
      crackle(1.7, line([0, 20], [0.4, 130], [1.7, 50]))
        .band(2800, 0.7)
        .shape([0, 2], [1.2, 2.2], [1.7, 0])
        .after(0.15),
    )
      .drive(1.7)
      .room({ seconds: 0.6, wet: 0.16, dark: 3500 }),

  water_splash: () =>
    mix(
      mix(kick(95, 0.18, 2).level(0.9), noise(0.1).low(2200).hit(0.12)),
      noise(0.9)
        .band(glide([0, 900], [0.12, 3600], [0.9, 5200]), 0.6)
        .shape([0, 0.3], [0.06, 1], [0.25, 0.55], [0.9, 0]),
      gurgle(1.2, 95, 260, 3200).level(1.1),
      many(34, () =>
        drop()
          .level(luck(0.1, 0.5))
          .pan(luck(-0.9, 0.9))
          .after(0.4 + luck() ** 1.3 * 1.3),
      ),
    ).room({ seconds: 0.8, wet: 0.22 }),

  electric_zap: () => {
    const arc = gusts(1.05, 38, 1);
    return mix(
      players(1.05, (now) => 100 * (1 + 0.6 * arc(now)), 'saw', 3, 40)
        .drive(4)
        .high(500)
        .level((now) => arc(now) ** 2),
      noise(1.05)
        .band((now) => 2500 + 4500 * arc(now), 1.5)
        .level((now) => 1.3 * arc(now) ** 3),
      crackle(1.05, 420).high(2500).level(1.5),
      tone(0.12, glide([0, 5200], [0.12, 400]), 'saw')
        .hit(0.15)
        .level(0.9),
    )
      .shape([0, 1], [0.15, 0.75], [0.7, 0.85], [1.05, 0])
      .drive(1.6)
      .room({ seconds: 0.5, wet: 0.18 });
  },

  bubble: () =>
    mix(
      bubble(430, 0.1),
      bubble(620, 0.08).level(0.75).pan(-0.3).after(0.12),
      bubble(820, 0.07).level(0.65).pan(0.3).after(0.2),
      bubble(540, 0.09).level(0.8).after(0.31),
    ).room({ seconds: 0.4, wet: 0.2 }),

  freeze_ice: () =>
    mix(
      whoosh(0.4, 1200, 6500, 0.3).level(0.4),
      many(60, (i) => {
        const share = i / 60;
        return struck(bodies.glass, 1500 * 4 ** (share * 0.8 + luck(0, 0.25)), { seconds: luck(0.05, 0.25) })
          .level(luck(0.15, 0.5))
          .pan(luck(-0.9, 0.9))
          .after(share ** 0.8 * 0.6);
      }),
      crackle(0.7, line([0, 900], [0.7, 150]))
        .band(4200, 0.8)
        .shape([0, 1.8], [0.7, 0.5]),
      // The ice is solid now: a cold chord.
      ...[1568, 2349, 3136].map((hz) => struck(bodies.glass, hz, { seconds: 0.8 }).level(0.3).after(0.62)),
    ).room({ seconds: 1, wet: 0.3, dark: 10_000 }),
};
