import { whoosh } from '../studio/air.ts';
import { glide } from '../studio/curve.ts';
import { cymbal, kick, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { brass, chimeBar, lead, marimba } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { noise, players, tone } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Loops, Recipes } from '../workshop.ts';

const studio = { seconds: 0.35, wet: 0.14, dark: 5500 };
const stage = { seconds: 0.9, wet: 0.22, dark: 6000 };

const coinHit = (seconds: number, hz = 2350): Wave =>
  mix(
    struck(bodies.coin, hz, { seconds, hard: 0.9 }).level(0.8),
    struck(bodies.wood, 420, { seconds: 0.05 }).level(0.4),
    noise(0.005).high(3000).hit(0.006).level(0.5),
  );

export const sounds: Recipes = {
  slot_lever: () =>
    mix(
      struck(bodies.metal, 520, { seconds: 0.12 }).level(0.5),
      many(7, (i) =>
        struck(bodies.wood, 880 + i * 40, { seconds: 0.03 })
          .level(0.5)
          .after(0.02 + i * 0.028),
      ),
      players(0.2, glide([0, 95], [0.2, 150]), 'saw', 2, 12)
        .low(900)
        .shape([0, 0], [0.05, 0.4], [0.2, 0]),
      mix(kick(85, 0.18), struck(bodies.metal, 310, { seconds: 0.25 }).level(0.5)).after(0.22),
      // The spring pulls the lever back.
      players(0.25, (now) => 190 * (1 + 0.3 * Math.sin(now * 90) * Math.exp(-now * 9)), 'triangle', 2, 9)
        .hit(0.3)
        .level(0.3)
        .after(0.33),
    ).room(studio),

  slot_stop: () =>
    mix(
      kick(92, 0.16, 3).level(1.1),
      struck(bodies.metal, 440, { seconds: 0.18, hard: 0.8 }).level(0.45),
      struck(bodies.wood, 330, { seconds: 0.09 }),
      chimeBar('G5', 0.35).level(0.3),
    ).room(studio),

  slot_jackpot: () =>
    mix(
      many(11, (i) =>
        struck(bodies.bell, 1570, { seconds: 0.3, hard: 0.8 })
          .level(0.45)
          .pan(i % 2 ? 0.3 : -0.3)
          .after(i * 0.1),
      ),
      ...['C5', 'E5', 'G5', 'C6', 'E6', 'G6'].map((pitch, i) =>
        lead(pitch, 0.13)
          .level(0.7)
          .after(i * 0.075),
      ),
      mix(brass(['C4', 'G4', 'C5', 'E5'], 0.3, 1.1), kick(52, 0.5), cymbal(1.2).level(0.25)).after(0.46),
      brass(['D4', 'A4', 'D5', 'F5'], 0.28, 1.1).after(0.78),
      mix(
        brass(['E4', 'G4', 'C5', 'E5', 'G5', 'C6'], 1.2, 1.2),
        cymbal(1.4).level(0.28),
        tom(65, 0.7),
        kick(52, 0.5),
      ).after(1.08),
      // Coins fall out of the machine, more and more of them.
      many(70, () =>
        struck(bodies.coin, luck(2400, 5800), { seconds: luck(0.08, 0.2) })
          .level(luck(0.1, 0.3))
          .pan(luck(-0.9, 0.9))
          .after(0.5 + luck() * 1.7),
      ),
    )
      .cut(2.5)
      .room(stage),

  plinko_peg: () =>
    mix(marimba('C6', 0.16, 0.8), struck(bodies.wood, 1500, { seconds: 0.03 }).level(0.35)).room({
      seconds: 0.15,
      wet: 0.1,
    }),

  plinko_land: () =>
    mix(
      mix(kick(88, 0.2, 2), struck(bodies.wood, 250, { seconds: 0.14 })),
      struck(bodies.wood, 250, { seconds: 0.08 }).level(0.3).after(0.1),
      marimba('G4', 0.4).level(0.6),
      marimba('D5', 0.4).level(0.6).after(0.06),
    ).room(studio),

  coin_flip: () =>
    mix(
      // A thumbnail flips the coin. The turning coin rings, and a hand catches it at 945 ms.
      coinHit(0.9, 2900),
      struck(bodies.coin, 2900, { seconds: 1.5 })
        .level((now) => 0.35 * (0.5 + 0.5 * Math.cos(2 * Math.PI * 17 * now)))
        .cut(0.94),
      whoosh(0.5, 600, 2400, 0.3).level(0.35),
      mix(noise(0.03).band(1900, 0.8).hit(0.035), struck(bodies.wood, 540, { seconds: 0.05 }))
        .level(1.2)
        .after(0.945),
    ).room({ seconds: 0.25, wet: 0.1 }),

  coin_land: () =>
    mix(
      // The page moves the coin at the same times as these bounces. The felt is heard first, so that the file
      // doesn't start with silence.
      noise(0.025).band(900, 0.8).level(0.12),
      ...[0.025, 0.125, 0.225].map((start, i) =>
        coinHit(0.3 - i * 0.05)
          .level(1 - i * 0.22)
          .after(start),
      ),
      many(20, (i) =>
        coinHit(0.07, 2350 + i * 12)
          .level(0.36 * (1 - i / 22))
          .pan(i % 2 ? 0.12 : -0.12)
          .after(0.27 + 0.58 * (1 - 0.9 ** i) * 1.13),
      ),
    ).room({ seconds: 0.2, wet: 0.08 }),

  race_go: () =>
    mix(
      mix(noise(0.05).hit(0.06).level(0.9), kick(75, 0.25)),
      mix(lead('C5', 0.5), lead('G5', 0.5), lead('C6', 0.5, 0.8)).level(0.5),
      whoosh(0.6, 400, 3600, 0.3).level(0.5).after(0.05),
    )
      .room(stage)
      .cut(0.9),

  race_step: () =>
    mix(
      struck(bodies.skin, 260, { seconds: 0.07, bend: 0.3 }),
      noise(0.03).band(1300, 0.7).hit(0.035).level(0.7),
    ).room({
      seconds: 0.12,
      wet: 0.08,
    }),
};

/** This sound is a loop: whatever still rings at its end is heard at its start. */
const REELS = 0.96;
const CATCHES = 24;
export const loops: Loops = {
  slot_spin: {
    seconds: REELS,
    make: () =>
      mix(
        many(CATCHES, (i) =>
          struck(bodies.wood, [760, 860, 980][i % 3] ?? 760, { seconds: 0.045 })
            .level(luck(0.5, 0.65))
            .pan(((i % 3) - 1) * 0.5)
            .after((i * REELS) / CATCHES),
        ),
        noise(REELS + 0.2)
          .band((now) => 620 + 160 * Math.cos((2 * Math.PI * now * 3) / REELS), 1.2)
          .level((now) => Math.sqrt(Math.min(1, now / 0.2, Math.max(0, (REELS + 0.2 - now) / 0.2))) * 0.35),
        // The hum has a whole number of waves, so that the end of the loop fits its start.
        tone(REELS, 100 / REELS, 'triangle').level(0.025),
        tone(REELS, 150 / REELS).level(0.02),
      ),
  },
};
