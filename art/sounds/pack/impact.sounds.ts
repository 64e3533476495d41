import { whoosh } from '../studio/air.ts';
import { glide, line } from '../studio/curve.ts';
import { clap, kick, snare, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { bodies, struck } from '../studio/struck.ts';
import { crackle, noise, players, rumble, tone } from '../studio/tone.ts';
import { many, mix } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

export const sounds: Recipes = {
  whoosh: () => whoosh(0.72, 260, 2300).room({ seconds: 0.4, wet: 0.14 }),

  swoosh_fast: () =>
    mix(
      whoosh(0.24, 900, 7200, 0.5),
      // The blade rings a little.
      tone(0.22, glide([0, 1300], [0.1, 3100], [0.22, 1500])).shape([0, 0], [0.1, 0.1], [0.22, 0]),
      whoosh(0.2, 1300, 8500, 0.5).level(0.55).after(0.22),
    ).room({ seconds: 0.5, wet: 0.25, gap: 0.03, dark: 9000 }),

  bass_drop: () =>
    mix(
      tone(1.7, glide([0, 210], [0.35, 95], [1.6, 31]))
        .drive(2.6)
        .shape([0, 0], [0.01, 1], [1.1, 0.9], [1.7, 0]),
      players(1.5, glide([0, 420], [0.35, 190], [1.5, 62]), 'saw', 4, 18)
        .low(glide([0, 4200], [0.8, 1900], [1.5, 700]), 1.5)
        .shape([0, 1.2], [0.8, 1], [1.5, 0]),
      noise(0.3)
        .low(glide([0, 7000], [0.3, 300]))
        .hit(0.3)
        .level(0.5),
    ).room({ seconds: 0.8, wet: 0.15, dark: 2500 }),

  deep_boom: () => {
    const stroke = mix(
      struck(bodies.skin, 58, { seconds: 1.6, hard: 0.6, bend: 0.8 }).level(1.4),
      struck(bodies.skin, 87, { seconds: 0.9, hard: 0.7, bend: 0.5 }).level(0.6),
      struck(bodies.skin, 174, { seconds: 0.5, bend: 0.4 }).level(0.5),
      // The drumstick on the skin. A phone's speaker plays only this part of a drum.
      noise(0.2).band(900, 0.6).hit(0.22).level(3),
    ).drive(2.2);
    return mix(stroke, stroke.level(0.8).after(0.58)).room({
      seconds: 2.2,
      wet: 0.45,
      dark: 3000,
      gap: 0.03,
    });
  },

  thud: () =>
    mix(
      mix(kick(68, 0.22, 2.2), noise(0.09).low(700).hit(0.1).level(1.1)),
      mix(kick(82, 0.16, 1.8), noise(0.06).low(900).hit(0.07))
        .level(0.45)
        .after(0.13),
      mix(kick(90, 0.12, 1.6), noise(0.05).low(1100).hit(0.06))
        .level(0.22)
        .after(0.31),
      noise(0.11).band(850, 0.7).hit(0.13).level(2),
      struck(bodies.wood, 310, { seconds: 0.08, hard: 0.7 }).level(0.5),
      noise(0.2).band(1300, 0.6).shape([0, 0.2], [0.2, 0]),
    )
      .drive(1.6)
      .room({ seconds: 0.6, wet: 0.28, dark: 2500 }),

  punch: () =>
    mix(
      whoosh(0.07, 700, 2600, 0.9).level(0.6),
      mix(
        noise(0.06).band(1500, 0.7).hit(0.07).level(2),
        noise(0.03).high(3500).hit(0.03).level(0.8),
        kick(88, 0.2, 3).level(1.3),
      )
        .drive(2.4)
        .after(0.055),
    ).room({ seconds: 0.8, wet: 0.34, dark: 4500 }),

  metal_clang: () =>
    mix(
      struck(bodies.metal, 287, { seconds: 1.8 }),
      struck(bodies.metal, 431, { seconds: 1.2 }).level(0.6).pan(0.5),
      noise(0.015).high(1500).hit(0.02).level(0.8),
    ).room({ seconds: 1.1, wet: 0.3, dark: 6000 }),

  wood_knock: () =>
    many(3, (i) =>
      mix(
        struck(bodies.wood, 340, { seconds: 0.13, hard: 1 }),
        struck(bodies.skin, 170, { seconds: 0.1 }).level(0.5),
        noise(0.014).band(1500, 0.8).hit(0.016).level(1.2),
      )
        .level(1 - i * 0.08)
        .after(i * 0.155),
    ).room({ seconds: 0.35, wet: 0.2, dark: 3500 }),

  stomp: () =>
    mix(
      kick(46, 0.4, 3).level(1.4),
      noise(0.16)
        .low(glide([0, 1800], [0.15, 250]))
        .hit(0.18)
        .level(1.5),
      // Things on the floor rattle: cups, dust, small stones.
      many(20, () =>
        struck(bodies.wood, luck(700, 2400), { seconds: luck(0.02, 0.06) })
          .level(luck(0.06, 0.25))
          .pan(luck(-0.9, 0.9))
          .after(0.08 + luck() ** 1.5 * 0.4),
      ),
      rumble(0.6).low(160).shape([0, 1], [0.6, 0]),
    )
      .drive(1.7)
      .room({ seconds: 0.6, wet: 0.2, dark: 2500 }),

  sub_hit: () =>
    mix(
      tone(1.1, glide([0, 190], [0.035, 74], [0.2, 52], [1.1, 47]))
        .hit(1.25)
        .drive(4),
      // Overtones: they make the bass audible on speakers that can't play it.
      players(1, glide([0, 380], [0.035, 148], [0.2, 104], [1, 94]), 'saw', 3, 12)
        .drive(3)
        .band(glide([0, 2400], [0.25, 900], [1, 500]), 0.8)
        .hit(1.1)
        .level(1.7),
      snare(0.09).level(0.7),
    ),

  impact_reverb: () =>
    mix(
      kick(70, 0.25, 4).level(0.7),
      tom(147, 0.3),
      clap(1100).level(1.2),
      snare(0.22).level(1.1),
      struck(bodies.metal, 294, { seconds: 0.9, hard: 0.8 }).level(0.35),
    )
      .high(90)
      .room({ seconds: 3.6, wet: 1, dark: 7000, gap: 0.05 }),

  glitch: () => {
    const slices = [
      () => tone(0.028, luck(300, 2400), 'square').low(6000),
      () => noise(0.022).band(luck(900, 6000), 3),
      () => players(0.034, luck(90, 260), 'saw', 2, 30).drive(3),
      () => tone(0.03, glide([0, 4200], [0.03, 300]), 'saw').low(5000),
    ];
    let now = 0;
    const parts = Array.from({ length: 11 }, () => {
      const slice = luck.pick(slices)().shape([0, 1], [0.018, 1], [0.034, 0.4]);
      const times = luck.pick([1, 2, 3, 4]);
      const gap = luck.pick([0.022, 0.034]);
      const part = many(times, (i) => slice.after(i * gap))
        .pan(luck(-0.8, 0.8))
        .after(now);
      now += times * gap + luck.pick([0, 0, 0.02]);
      return part;
    });
    return mix(...parts, crackle(0.9, line([0, 200], [0.9, 60])).high(2000), kick(60, 0.2).level(0.8))
      .cut(0.92)
      .drive(1.8)
      .room({ seconds: 0.3, wet: 0.1 });
  },
};
