/*
 * Builds win, flip and reveal cues by layering instruments, drums and noise, with each recipe
 * ending in reverb. Delays count in seconds from the start of the mix that holds the layer, so a
 * delayed inner mix moves as one block. Where a recipe truncates, it does so before the reverb, so
 * the cut shortens the dry mix and not the room sound. Recipes that call shower draw new random
 * chimes on every call.
 */
import { whoosh } from '../studio/air.ts';
import { glide, ramp } from '../studio/curve.ts';
import { cymbal, kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { brass, chimeBar, choir, leadSynth, marimba, pluck } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { noise, detunedTones } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/**
 * The room shared by six of the cues. The spin, the card flip, the throne and the legendary reveal
 * pass their own settings, so a change here leaves those four alone.
 */
const stage = { seconds: 0.8, wetLevel: 0.22, dampingHz: 6500 };

/**
 * Scatters chimes whose starts are evenly spaced, while pitch, level and side are random. The
 * power spreads pitches evenly by musical interval instead of by hertz. The lower bound of the
 * draw climbs from 0 towards 0.5, so late chimes avoid the bottom: with 14 chimes from 1568 to
 * 4186, the last one is at least about 2470 Hz.
 */
const shower = (count: number, low: number, high: number, seconds: number): Wave =>
  mixMany(count, (i) =>
    chimeBar(low * (high / low) ** random(i / count / 2, 1), 0.6, 0.7)
      .gain(random(0.15, 0.4))
      .pan(random(-0.9, 0.9))
      .delay((i / count) * seconds),
  );

export const sounds: Recipes = {
  spin_whoosh: () =>
    mix(
      // A hand grips the rim, then the wheel starts with a rush of air.
      kick(90, 0.14, 2).gain(0.6),
      whoosh(0.85, 240, 1900, 0.3),
      mixMany(16, (i) => {
        // The exponent above 1 widens the gaps, so the clicks slow down like a wheel: about 28 ms
        // between the first two, 48 ms between the last two.
        const now = 0.06 + 0.68 * (i / 16) ** 1.15;
        // Dividing by 18 instead of 16 keeps the last click audible, at a gain of about 0.08.
        return strike(bodies.wood, 1150, { seconds: 0.03 })
          .gain(0.5 * (1 - i / 18))
          .delay(now);
      }),
    ).reverb({ seconds: 0.4, wetLevel: 0.12 }),

  // Three pickup notes step by 0.085 s and the full chord lands at 0.255, exactly the fourth step.
  // Change the step and the chord's delay together.
  prize_win: () =>
    mix(
      ...['G4', 'C5', 'E5'].map((pitch, i) =>
        mix(brass([pitch], 0.12, 0.8).gain(0.7), marimba(pitch, 0.4)).delay(i * 0.085),
      ),
      mix(
        brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.85, 0.9),
        marimba('C4', 0.6),
        ...['C6', 'E6', 'G6'].map((pitch) => chimeBar(pitch, 1.1).gain(0.25)),
        cymbal(0.9).gain(0.15),
        tom(98, 0.5).gain(0.7),
      ).delay(0.255),
      shower(14, 1568, 4186, 0.55).gain(0.8).delay(0.32),
    )
      .truncate(1.3)
      .reverb(stage),

  card_flip: () =>
    mix(
      noise(0.07)
        .bandPass(glide([0, 1500], [0.07, 4800]), 1.1)
        .envelope([0, 0.15], [0.05, 0.7], [0.07, 0]),
      mix(
        noise(0.02).bandPass(2600, 0.8).decay(0.025),
        strike(bodies.wood, 620, { seconds: 0.05 }).gain(0.5),
        marimba('E5', 0.18).gain(0.25),
      ).delay(0.06),
    ).reverb({ seconds: 0.25, wetLevel: 0.12 }),

  // Six melody notes run at 0.1 s steps, then a lower F chord prepares the final C chord at 0.9.
  // The last chime starts near 1.81, before the cut at 2.1.
  bingo_win: () =>
    mix(
      ...['C5', 'E5', 'G5', 'C6', 'G5', 'C6'].map((pitch, i) =>
        mix(marimba(pitch, 0.4), leadSynth(pitch, 0.1).gain(0.4), snare(0.08).gain(0.2)).delay(i * 0.1),
      ),
      mix(brass(['F4', 'A4', 'C5', 'F5'], 0.26, 1), tom(87, 0.4)).delay(0.62),
      mix(
        brass(['G4', 'C5', 'E5', 'G5', 'C6'], 1, 1.1).gain(1.1),
        cymbal(1.2).gain(0.25),
        tom(65, 0.7),
        kick(55, 0.4).gain(0.6),
      ).delay(0.9),
      shower(22, 1046, 4186, 0.9).delay(0.95),
    )
      .truncate(2.1)
      .reverb(stage),

  tug_win: () =>
    mix(
      tom(110, 0.3),
      tom(110, 0.3).delay(0.14),
      brass(['C4', 'G4', 'C5'], 0.13, 1).delay(0.14),
      mix(brass(['F4', 'C5', 'F5', 'A5'], 0.75, 1.1), cymbal(1).gain(0.25), kick(58, 0.4)).delay(0.29),
    )
      .truncate(1.2)
      .reverb(stage),

  // Three chords climb at 0, 0.3 and 0.56 s, and only the last gets the cymbal.
  throne_take: () =>
    mix(
      mix(kick(48, 0.6), tom(73, 0.8), strike(bodies.bell, 294, { seconds: 1.6, hardness: 0.8 }).gain(0.35)),
      brass(['D3', 'A3', 'D4', 'F#4'], 0.28, 0.8).gain(0.8),
      brass(['G3', 'D4', 'G4', 'B4'], 0.24, 0.9).delay(0.3),
      mix(brass(['A3', 'D4', 'A4', 'D5', 'F#5'], 0.95, 1.1), cymbal(1.1).gain(0.22), tom(73, 0.7)).delay(
        0.56,
      ),
      shower(10, 1174, 3520, 0.5).gain(0.7).delay(0.62),
    )
      .truncate(1.65)
      .reverb({ seconds: 1.5, wetLevel: 0.3, dampingHz: 4500 }),

  // The plucks fan out from left to right: pan runs from -0.6 through 0 to 0.6 for five notes, so
  // another note needs a smaller step to stay balanced.
  chest_open: () =>
    mix(
      // The lock opens, the lid flies up, and the treasure shines.
      mix(
        strike(bodies.metal, 640, { seconds: 0.14 }).gain(0.5),
        kick(85, 0.2),
        strike(bodies.wood, 210, { seconds: 0.16 }),
      ),
      whoosh(0.45, 350, 3800, 0.4).gain(0.7).delay(0.03),
      ...['D5', 'G5', 'B5', 'D6', 'G6'].map((pitch, i) =>
        pluck(pitch, 0.9, 0.6)
          .gain(0.5)
          .pan(i * 0.3 - 0.6)
          .delay(0.08 + i * 0.04),
      ),
      shower(16, 1568, 5200, 0.5).delay(0.14),
    )
      .truncate(0.95)
      .reverb(stage),

  reveal_common: () =>
    mix(
      marimba('C5', 0.45),
      marimba('G5', 0.5).delay(0.09),
      chimeBar('C6', 0.6).gain(0.35).delay(0.18),
    ).reverb(stage),

  // The run spells E minor, and the chord at 0.3 raises G to G#, which turns it into E major. That
  // delay equals four steps of 0.075.
  reveal_rare: () =>
    mix(
      ...['E5', 'G5', 'B5', 'E6'].map((pitch, i) =>
        mix(marimba(pitch, 0.4), leadSynth(pitch, 0.14).gain(0.5)).delay(i * 0.075),
      ),
      mix(...['E5', 'B5', 'E6', 'G#6'].map((pitch) => leadSynth(pitch, 0.6, 0.7).gain(0.35))).delay(0.3),
      shower(10, 1318, 4200, 0.4).delay(0.32),
    )
      .truncate(1)
      .reverb(stage),

  // The saw chord supplies the swell: its filter opens from 500 to 4200 Hz in 0.15 s, then closes
  // as the envelope fades. It holds A major under all three brass chords, and the choir enters
  // with the last one at 0.64.
  reveal_legendary: () =>
    mix(
      mix(kick(46, 0.7, 5), cymbal(1.6).gain(0.3)),
      mix(...[110, 164.8, 220, 277.2, 329.6].map((hz) => detunedTones(1.7, hz, 'saw', 5, 16)))
        .lowPass(ramp([0, 500], [0.15, 4200], [0.7, 2000], [1.7, 500]))
        .envelope([0, 0], [0.03, 0.8], [0.9, 0.7], [1.7, 0])
        .gain(0.7),
      brass(['A3', 'E4', 'A4', 'C#5'], 0.3, 0.9).delay(0.02),
      brass(['D4', 'A4', 'D5', 'F#5'], 0.28, 1).delay(0.34),
      brass(['E4', 'A4', 'C#5', 'E5', 'A5'], 1.1, 1.2).gain(1.1).delay(0.64),
      choir(['A3', 'E4', 'A4', 'C#5', 'E5'], 1.3).delay(0.64),
      shower(34, 1108, 5200, 1.2).delay(0.2),
    )
      .truncate(2)
      .reverb({ seconds: 1.6, wetLevel: 0.3, dampingHz: 6000 }),
};
