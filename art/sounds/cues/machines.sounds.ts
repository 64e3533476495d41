/*
 * Synthesises the sounds of the slot machine, the plinko board, the coin and the race. The recipes
 * in `sounds` play once: they layer struck objects and notes at fixed delays in seconds and then
 * add an echo. `loops` holds the spinning reels, which repeat without a break, so every part of
 * that sound has to fit its length.
 */
import { whoosh } from '../studio/air.ts';
import { glide } from '../studio/curve.ts';
import { cymbal, kick, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { brass, chimeBar, leadSynth, marimba } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { noise, detunedTones, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Loops, Recipes } from '../workshop.ts';

const studio = { seconds: 0.35, wetLevel: 0.14, dampingHz: 5500 };
const stage = { seconds: 0.9, wetLevel: 0.22, dampingHz: 6000 };

/**
 * `hz` changes only the ring of the coin. The wooden knock and the tick of noise stay the same, so
 * hits of different pitch still sound like one coin on one table.
 */
const coinHit = (seconds: number, hz = 2350): Wave =>
  mix(
    strike(bodies.coin, hz, { seconds, hardness: 0.9 }).gain(0.8),
    strike(bodies.wood, 420, { seconds: 0.05 }).gain(0.4),
    noise(0.005).highPass(3000).decay(0.006).gain(0.5),
  );

export const sounds: Recipes = {
  // Seven clicks rise from 880 to 1120 Hz and end before the lever hits its stop at 0.22 s. The
  // spring's pitch swings around 190 Hz about 14 times a second, by up to 30 percent at first and
  // by about 3 percent after 0.25 s.
  slot_lever: () =>
    mix(
      strike(bodies.metal, 520, { seconds: 0.12 }).gain(0.5),
      mixMany(7, (i) =>
        strike(bodies.wood, 880 + i * 40, { seconds: 0.03 })
          .gain(0.5)
          .delay(0.02 + i * 0.028),
      ),
      detunedTones(0.2, glide([0, 95], [0.2, 150]), 'saw', 2, 12)
        .lowPass(900)
        .envelope([0, 0], [0.05, 0.4], [0.2, 0]),
      mix(kick(85, 0.18), strike(bodies.metal, 310, { seconds: 0.25 }).gain(0.5)).delay(0.22),
      // The spring pulls the lever back.
      detunedTones(0.25, (now) => 190 * (1 + 0.3 * Math.sin(now * 90) * Math.exp(-now * 9)), 'triangle', 2, 9)
        .decay(0.3)
        .gain(0.3)
        .delay(0.33),
    ).reverb(studio),

  slot_stop: () =>
    mix(
      kick(92, 0.16, 3).gain(1.1),
      strike(bodies.metal, 440, { seconds: 0.18, hardness: 0.8 }).gain(0.45),
      strike(bodies.wood, 330, { seconds: 0.09 }),
      chimeBar('G5', 0.35).gain(0.3),
    ).reverb(studio),

  // The chords start at 0.46, 0.78 and 1.08 s, and each of the first two ends 20 ms before the
  // next. The bell goes on beneath them until its last stroke at 1 s, alternating between the
  // sides.
  slot_jackpot: () =>
    mix(
      mixMany(11, (i) =>
        strike(bodies.bell, 1570, { seconds: 0.3, hardness: 0.8 })
          .gain(0.45)
          .pan(i % 2 ? 0.3 : -0.3)
          .delay(i * 0.1),
      ),
      ...['C5', 'E5', 'G5', 'C6', 'E6', 'G6'].map((pitch, i) =>
        leadSynth(pitch, 0.13)
          .gain(0.7)
          .delay(i * 0.075),
      ),
      mix(brass(['C4', 'G4', 'C5', 'E5'], 0.3, 1.1), kick(52, 0.5), cymbal(1.2).gain(0.25)).delay(0.46),
      brass(['D4', 'A4', 'D5', 'F5'], 0.28, 1.1).delay(0.78),
      mix(
        brass(['E4', 'G4', 'C5', 'E5', 'G5', 'C6'], 1.2, 1.2),
        cymbal(1.4).gain(0.28),
        tom(65, 0.7),
        kick(52, 0.5),
      ).delay(1.08),
      // Coins fall out of the machine, more and more of them.
      mixMany(70, () =>
        strike(bodies.coin, random(2400, 5800), { seconds: random(0.08, 0.2) })
          .gain(random(0.1, 0.3))
          .pan(random(-0.9, 0.9))
          .delay(0.5 + random() * 1.7),
      ),
    )
      .truncate(2.5)
      .reverb(stage),

  plinko_peg: () =>
    mix(marimba('C6', 0.16, 0.8), strike(bodies.wood, 1500, { seconds: 0.03 }).gain(0.35)).reverb({
      seconds: 0.15,
      wetLevel: 0.1,
    }),

  // The quieter second knock at the same pitch is a small bounce.
  plinko_land: () =>
    mix(
      mix(kick(88, 0.2, 2), strike(bodies.wood, 250, { seconds: 0.14 })),
      strike(bodies.wood, 250, { seconds: 0.08 }).gain(0.3).delay(0.1),
      marimba('G4', 0.4).gain(0.6),
      marimba('D5', 0.4).gain(0.6).delay(0.06),
    ).reverb(studio),

  // The cosine swells the ring 17 times a second between silence and a gain of 0.35, as the coin's
  // faces turn. The ring is cut at 0.94 s, 5 ms before the catch, because a held coin doesn't
  // ring.
  coin_flip: () =>
    mix(
      // A thumbnail flips the coin. The turning coin rings, and a hand catches it at 945 ms.
      coinHit(0.9, 2900),
      strike(bodies.coin, 2900, { seconds: 1.5 })
        .gain((now) => 0.35 * (0.5 + 0.5 * Math.cos(2 * Math.PI * 17 * now)))
        .truncate(0.94),
      whoosh(0.5, 600, 2400, 0.3).gain(0.35),
      mix(noise(0.03).bandPass(1900, 0.8).decay(0.035), strike(bodies.wood, 540, { seconds: 0.05 }))
        .gain(1.2)
        .delay(0.945),
    ).reverb({ seconds: 0.25, wetLevel: 0.1 }),

  // After three bounces the coin rattles to rest. Each gap is 0.9 times the one before, from about
  // 66 ms down to 10 ms, so the 20 hits run from 0.27 to about 0.84 s while they get quieter and
  // slightly higher.
  coin_land: () =>
    mix(
      // These are the moments at which the page shows the coin bouncing. The first sound is the felt under
      // the coin, so that the file doesn't start with silence.
      noise(0.025).bandPass(900, 0.8).gain(0.12),
      ...[0.025, 0.125, 0.225].map((start, i) =>
        coinHit(0.3 - i * 0.05)
          .gain(1 - i * 0.22)
          .delay(start),
      ),
      mixMany(20, (i) =>
        coinHit(0.07, 2350 + i * 12)
          .gain(0.36 * (1 - i / 22))
          .pan(i % 2 ? 0.12 : -0.12)
          .delay(0.27 + 0.58 * (1 - 0.9 ** i) * 1.13),
      ),
    ).reverb({ seconds: 0.2, wetLevel: 0.08 }),

  race_go: () =>
    mix(
      mix(noise(0.05).decay(0.06).gain(0.9), kick(75, 0.25)),
      mix(leadSynth('C5', 0.5), leadSynth('G5', 0.5), leadSynth('C6', 0.5, 0.8)).gain(0.5),
      whoosh(0.6, 400, 3600, 0.3).gain(0.5).delay(0.05),
    )
      .reverb(stage)
      .truncate(0.9),

  race_step: () =>
    mix(
      strike(bodies.skin, 260, { seconds: 0.07, pitchBend: 0.3 }),
      noise(0.03).bandPass(1300, 0.7).decay(0.035).gain(0.7),
    ).reverb({
      seconds: 0.12,
      wetLevel: 0.08,
    }),
};

/** This sound is a loop: a tone that still rings at its end continues at its start. */
const REELS = 0.96;
/**
 * The clicks are 40 ms apart. The count must be a multiple of three, so that the pattern of three
 * pitches and positions carries on across the seam.
 */
const CATCHES = 24;
export const loops: Loops = {
  slot_spin: {
    seconds: REELS,
    // The noise runs 0.2 s past the loop, and this tail overlaps the fade-in at the start. The
    // square root keeps the loudness even: 0.05 s into the overlap the gains are 0.5 and 0.87,
    // before the factor 0.35, and their squares add up to 1. The filter makes three whole swings
    // per loop, so it also meets its start.
    make: () =>
      mix(
        mixMany(CATCHES, (i) =>
          strike(bodies.wood, [760, 860, 980][i % 3] ?? 760, { seconds: 0.045 })
            .gain(random(0.5, 0.65))
            .pan(((i % 3) - 1) * 0.5)
            .delay((i * REELS) / CATCHES),
        ),
        noise(REELS + 0.2)
          .bandPass((now) => 620 + 160 * Math.cos((2 * Math.PI * now * 3) / REELS), 1.2)
          .gain((now) => Math.sqrt(Math.min(1, now / 0.2, Math.max(0, (REELS + 0.2 - now) / 0.2))) * 0.35),
        // The hum has a whole number of waves, so that the end of the loop fits its start.
        tone(REELS, 100 / REELS, 'triangle').gain(0.025),
        tone(REELS, 150 / REELS).gain(0.02),
      ),
  },
};
