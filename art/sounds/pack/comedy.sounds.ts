import { bubble, gurgle, reed, whoosh } from '../studio/air.ts';
import { glide, line, note, vibrato } from '../studio/curve.ts';
import { clap, cymbal, kick, snare, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { whistle } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { noise, players, tone } from '../studio/tone.ts';
import { many, mix, SAMPLE_RATE, Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.4, wet: 0.16, dark: 6500 };

const slide = (from: number, to: number): Wave =>
  whistle(
    1.02,
    vibrato(glide([0, from], [0.12, from * (to > from ? 1.05 : 0.96)], [0.92, to], [1.02, to]), 6.5, 0.018),
    0.14,
  )
    .shape([0, 0], [0.025, 1], [0.92, 0.9], [1.02, 0])
    .room(studio);

const squeak = (seconds: number, low: number, high: number): Wave =>
  reed(
    seconds,
    glide([0, low], [seconds * 0.35, high], [seconds, low * 0.8]),
    [1700, 3100, 4600],
    0.35,
  ).shape([0, 0], [0.012, 1], [seconds * 0.7, 0.7], [seconds, 0]);

const bulbHorn = (seconds: number): Wave =>
  reed(
    seconds,
    glide([0, 250], [0.03, 318], [seconds * 0.8, 305], [seconds, 235]),
    [820, 1650, 2700],
    0.2,
  ).shape([0, 0], [0.015, 1], [seconds * 0.8, 0.85], [seconds, 0]);

/** Flapping lips or rubber. Each flap is a soft thump, and their rhythm is irregular. */
const flaps = (seconds: number, rate: (now: number) => number): Wave => {
  let turn = 1;
  let strength = 0;
  let limit = 1;
  return Wave.of(seconds, (now) => {
    turn += rate(now) / SAMPLE_RATE;
    if (turn >= limit) {
      turn = 0;
      limit = luck(0.9, 1.12);
      strength = luck(0.65, 1);
    }
    const open = Math.max(0, 1 - turn * 3.5);
    return strength * (Math.sin(open * Math.PI) * 0.8 + open * luck(-0.5, 0.5));
  });
};

export const sounds: Recipes = {
  boing: () => {
    // A jaw harp: its pitch stays the same, while the mouth around it changes the vowel.
    const bounce = (now: number) =>
      1250 + 950 * Math.cos(2 * Math.PI * (9 * now + 6 * now * now)) * Math.exp(-now * 2.2);
    return mix(
      players(0.78, glide([0, 165], [0.06, 125], [0.78, 118]), 'saw', 2, 6)
        .band(bounce, 5)
        .level(2.2),
      players(0.78, glide([0, 165], [0.06, 125], [0.78, 118]), 'saw', 2, 6)
        .low(500)
        .level(0.6),
      struck(bodies.wood, 500, { seconds: 0.05 }).level(0.3),
    )
      .hit(1.3, 0.003)
      .drive(1.6)
      .room(studio);
  },

  slide_whistle_up: () => slide(520, 2100),
  slide_whistle_down: () => slide(2050, 430),

  rimshot: () =>
    mix(
      mix(snare(0.2), tom(210, 0.25)),
      mix(tom(125, 0.4), snare(0.12).level(0.3)).after(0.17),
      mix(
        kick(62, 0.35),
        cymbal(0.9).level(0.75),
        struck(bodies.wood, 850, { seconds: 0.05 }).level(0.5),
      ).after(0.42),
    ).room({ seconds: 0.5, wet: 0.2 }),

  cartoon_pop: () =>
    mix(
      tone(0.075, glide([0, 310], [0.045, 1500], [0.075, 1900])).shape(
        [0, 0],
        [0.002, 1],
        [0.05, 0.8],
        [0.075, 0],
      ),
      noise(0.012).band(2600, 1).hit(0.012).level(0.8).after(0.05),
      struck(bodies.skin, 330, { seconds: 0.09, bend: 0.8 }).level(0.4),
      // A finger pops out of a cheek, then the lips close.
      tone(0.05, glide([0, 520], [0.05, 1150]))
        .hit(0.06)
        .level(0.4)
        .after(0.17),
    ).room({ seconds: 0.5, wet: 0.3 }),

  squeak_toy: () => mix(squeak(0.2, 820, 1620), squeak(0.3, 760, 1750).after(0.26)).room(studio),

  honk: () => mix(bulbHorn(0.2), bulbHorn(0.36).after(0.27)).room({ seconds: 0.4, wet: 0.16 }),

  kazoo: () => {
    const tune = [
      ['G4', 0, 0.15],
      ['E4', 0.16, 0.15],
      ['G4', 0.32, 0.15],
      ['C5', 0.48, 0.6],
    ] as const;
    return mix(
      ...tune.map(([pitch, start, seconds]) =>
        reed(
          seconds,
          vibrato(glide([0, note(pitch) * 0.88], [0.05, note(pitch)]), 5.6, 0.018, 0.12),
          [950, 2100, 3300],
          0.15,
        )
          .drive(1.8)
          .shape([0, 0], [0.02, 1], [seconds - 0.03, 0.85], [seconds, 0])
          .after(start),
      ),
    ).room(studio);
  },

  fart: () => {
    // Tight lips give a note, loose lips make it flutter.
    const toot = (seconds: number, rate: (now: number) => number, flutter: number) => {
      const skin = flaps(seconds, rate);
      return mix(
        skin.band(310, 1.4),
        skin.band(line([0, 640], [seconds * 0.5, 900], [seconds, 1300]), 3).level(2.6),
        skin.band(2300, 1.2).level(1.5),
      )
        .level((now) => 1 - 0.75 * Math.max(0, Math.sin(2 * Math.PI * flutter * now * (1 - now * 0.3))))
        .shape([0, 0], [0.012, 1], [seconds * 0.8, 0.85], [seconds, 0]);
    };
    return mix(
      toot(0.56, glide([0, 150], [0.1, 205], [0.35, 150], [0.56, 105]), 17),
      toot(0.2, glide([0, 190], [0.2, 390]), 3)
        .level(0.8)
        .after(0.64),
    )
      .drive(2.6)
      .room({ seconds: 0.3, wet: 0.12 });
  },

  slap: () =>
    mix(
      clap(1250).level(1.5),
      noise(0.05).band(2600, 0.7).hit(0.05).level(1.1),
      struck(bodies.skin, 240, { seconds: 0.1, bend: 0.6 }).level(0.8),
    )
      .drive(2)
      .room({ seconds: 0.6, wet: 0.3, gap: 0.02 }),

  bonk: () =>
    mix(
      struck(bodies.wood, 410, { seconds: 0.16, hard: 0.7, bend: 0.35 }).level(1.2),
      struck(bodies.skin, 205, { seconds: 0.2, bend: 0.5 }),
      // Twinkling, as of the stars around a dizzy head.
      many(4, (i) =>
        struck(bodies.bar, 2300 + 350 * (i % 2), { seconds: 0.25 })
          .level(0.13)
          .pan(i * 0.5 - 0.75)
          .after(0.16 + i * 0.1),
      ),
    ).room(studio),

  splat: () =>
    mix(
      noise(0.14)
        .low(glide([0, 5200], [0.13, 500]), 1.6)
        .hit(0.15)
        .level(1.5),
      kick(85, 0.16, 3).level(0.9),
      gurgle(0.35, 26, 240, 1500).level(1.4),
      // The rest of the splash slides down and drips.
      noise(0.3)
        .band(glide([0, 700], [0.3, 1500]), 5)
        .shape([0, 0], [0.2, 0.5], [0.3, 0])
        .after(0.3),
      bubble(520, 0.07).after(0.72).level(0.7),
      bubble(760, 0.05).after(0.84).level(0.4),
    )
      .drive(1.6)
      .room(studio),

  cricket_chirp: () => {
    const chirp = (hz: number, pulses: number) =>
      many(pulses, (i) =>
        mix(tone(0.021, hz * (1 + i * 0.004)), tone(0.021, hz * 2).level(0.12))
          .shape([0, 0], [0.006, 0.7 + i * 0.08], [0.014, 1], [0.021, 0])
          .after(i * 0.031),
      );
    return mix(
      ...[0, 0.62, 1.24, 1.86].map((start) => chirp(4350, 4).pan(-0.35).after(start)),
      ...[0.3, 0.98, 1.63].map((start) => chirp(4780, 3).level(0.3).pan(0.7).after(start)),
      noise(2.3).band(5200, 2).shape([0, 0], [0.4, 0.03], [2, 0.03], [2.3, 0]),
    ).room({ seconds: 0.9, wet: 0.2, gap: 0.05, dark: 9000 });
  },

  cartoon_run: () =>
    mix(
      many(12, (i) =>
        mix(
          struck(bodies.skin, i % 2 ? 320 : 245, { seconds: 0.12, bend: 0.3 }),
          struck(bodies.wood, 780, { seconds: 0.03 }).level(0.35),
        )
          .level(0.6 + i * 0.035)
          .pan(i % 2 ? 0.3 : -0.3)
          .after(0.055 * i * (1 - i * 0.006)),
      ),
      // The runner dashes off.
      whoosh(0.42, 700, 5200, 0.2).level(1.2).after(0.64),
      players(0.4, glide([0, 380], [0.08, 1500], [0.4, 260]), 'triangle', 2, 8)
        .shape([0, 0], [0.04, 0.6], [0.4, 0])
        .pan(line([0, 0], [0.4, 0.9]))
        .after(0.65),
    ).room(studio),

  anvil_drop: () =>
    mix(
      whistle(0.36, glide([0, 2300], [0.36, 780]), 0.06).shape([0, 0.25], [0.33, 0.45], [0.36, 0]),
      mix(
        struck(bodies.metal, 545, { seconds: 1.3 }).level(0.75),
        struck(bodies.bell, 1180, { seconds: 0.9, hard: 1 }).level(0.35),
        kick(60, 0.3).level(1.2),
        noise(0.03).hit(0.04),
      ).after(0.38),
      struck(bodies.metal, 545, { seconds: 0.5 }).level(0.25).after(0.66),
    ).room({ seconds: 0.7, wet: 0.2 }),

  spring_sproing: () => {
    // A ruler vibrates on the edge of a table. Its free end gets shorter, so the vibration gets faster.
    const swing = (now: number) => 2 * Math.PI * (15 * now + 17 * now * now);
    return mix(
      players(
        1.1,
        (now) => (235 + 190 * now) * (1 + 0.2 * Math.sin(swing(now)) * Math.exp(-now * 2)),
        'triangle',
        2,
        9,
      )
        .drive(2)
        .level((now) => 0.55 + 0.45 * Math.cos(swing(now))),
      struck(bodies.metal, 690, { seconds: 0.9, hard: 0.9 })
        .level((now) => 0.5 + 0.5 * Math.sin(swing(now)))
        .level(0.35),
      struck(bodies.wood, 300, { seconds: 0.06 }),
    )
      .hit(1.7)
      .room(studio);
  },
};
