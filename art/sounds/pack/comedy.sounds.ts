/*
 * Makes slapstick sounds from whistles, reeds, drums and struck bodies. Local builders give one
 * gesture, such as a slide, a squeak or a series of flaps, and the recipes arrange them in time.
 * Many effects rest on a curve that drives pitch, filter or gain as a function of seconds, and
 * sharing one curve between layers keeps them moving together. Reverb is the last step in each
 * sound, and for the slide whistles it is already inside the builder.
 */
import { bubble, gurgle, reedInstrument, whoosh } from '../studio/air.ts';
import { glide, ramp, noteToHz, vibrato } from '../studio/curve.ts';
import { clap, cymbal, kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { whistle } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { noise, detunedTones, tone } from '../studio/tone.ts';
import { mixMany, mix, SAMPLE_RATE, Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.4, wetLevel: 0.16, dampingHz: 6500 };

/**
 * The whistle first creeps a little towards its target and then makes the long slide: from 520 it
 * reaches 546 Hz before rising to 2100, from 2050 it eases to 1968 before falling to 430.
 */
const slide = (from: number, to: number): Wave =>
  whistle(
    1.02,
    vibrato(glide([0, from], [0.12, from * (to > from ? 1.05 : 0.96)], [0.92, to], [1.02, to]), 6.5, 0.018),
    0.14,
  )
    .envelope([0, 0], [0.025, 1], [0.92, 0.9], [1.02, 0])
    .reverb(studio);

/**
 * Peaks at 35% of the length and ends below its start: 820 and 1620 give a final pitch of 656 Hz.
 */
const squeak = (seconds: number, low: number, high: number): Wave =>
  reedInstrument(
    seconds,
    glide([0, low], [seconds * 0.35, high], [seconds, low * 0.8]),
    [1700, 3100, 4600],
    0.35,
  ).envelope([0, 0], [0.012, 1], [seconds * 0.7, 0.7], [seconds, 0]);

/**
 * The pitch jumps up within the first 0.03 s, whatever the length. Keep seconds well above 0.04,
 * or the point at 80% would come before that one.
 */
const bulbHorn = (seconds: number): Wave =>
  reedInstrument(
    seconds,
    glide([0, 250], [0.03, 318], [seconds * 0.8, 305], [seconds, 235]),
    [820, 1650, 2700],
    0.2,
  ).envelope([0, 0], [0.015, 1], [seconds * 0.8, 0.85], [seconds, 0]);

/** Flapping lips or rubber. Each flap is a soft thump, and their rhythm is irregular. */
const flaps = (seconds: number, rate: (now: number) => number): Wave => {
  // The state lives across samples, so the generator has to run once per sample and in order. Both
  // turn and limit start at 1, so the first sample already begins a flap and draws its strength.
  // The starting strength of 0 is therefore not heard.
  let turn = 1;
  let strength = 0;
  let limit = 1;
  return Wave.generate(seconds, (now) => {
    turn += rate(now) / SAMPLE_RATE;
    if (turn >= limit) {
      turn = 0;
      limit = random(0.9, 1.12);
      strength = random(0.65, 1);
    }
    // Falls from 1 to 0 over the first 29% of a flap, then stays 0, so there is silence until the
    // next one. At 150 flaps a second that is about 1.9 ms of sound in every 6.7. The sine is 0 at
    // both ends, which softens the thump, and the noise fades with the opening.
    const open = Math.max(0, 1 - turn * 3.5);
    return strength * (Math.sin(open * Math.PI) * 0.8 + open * random(-0.5, 0.5));
  });
};

export const sounds: Recipes = {
  boing: () => {
    // A jaw harp: its pitch stays the same, while the mouth around it changes the vowel.
    const bounce = (now: number) =>
      1250 + 950 * Math.cos(2 * Math.PI * (9 * now + 6 * now * now)) * Math.exp(-now * 2.2);
    // The same saw is filtered twice: the moving band carries the twang, the low-pass holds a
    // steady body. The band starts swinging between 300 and 2200 Hz and narrows as it decays,
    // while the swing speeds up from 9 to about 18 times a second.
    return mix(
      detunedTones(0.78, glide([0, 165], [0.06, 125], [0.78, 118]), 'saw', 2, 6)
        .bandPass(bounce, 5)
        .gain(2.2),
      detunedTones(0.78, glide([0, 165], [0.06, 125], [0.78, 118]), 'saw', 2, 6)
        .lowPass(500)
        .gain(0.6),
      strike(bodies.wood, 500, { seconds: 0.05 }).gain(0.3),
    )
      .decay(1.3, 0.003)
      .distort(1.6)
      .reverb(studio);
  },

  slide_whistle_up: () => slide(520, 2100),
  slide_whistle_down: () => slide(2050, 430),

  rimshot: () =>
    mix(
      mix(snare(0.2), tom(210, 0.25)),
      mix(tom(125, 0.4), snare(0.12).gain(0.3)).delay(0.17),
      mix(
        kick(62, 0.35),
        cymbal(0.9).gain(0.75),
        strike(bodies.wood, 850, { seconds: 0.05 }).gain(0.5),
      ).delay(0.42),
    ).reverb({ seconds: 0.5, wetLevel: 0.2 }),

  // The noise click falls at 0.05 s, near the top of the upward sweep, where the pop bursts.
  cartoon_pop: () =>
    mix(
      tone(0.075, glide([0, 310], [0.045, 1500], [0.075, 1900])).envelope(
        [0, 0],
        [0.002, 1],
        [0.05, 0.8],
        [0.075, 0],
      ),
      noise(0.012).bandPass(2600, 1).decay(0.012).gain(0.8).delay(0.05),
      strike(bodies.skin, 330, { seconds: 0.09, pitchBend: 0.8 }).gain(0.4),
      // A finger pops out of a cheek, then the lips close.
      tone(0.05, glide([0, 520], [0.05, 1150]))
        .decay(0.06)
        .gain(0.4)
        .delay(0.17),
    ).reverb({ seconds: 0.5, wetLevel: 0.3 }),

  squeak_toy: () => mix(squeak(0.2, 820, 1620), squeak(0.3, 760, 1750).delay(0.26)).reverb(studio),

  honk: () => mix(bulbHorn(0.2), bulbHorn(0.36).delay(0.27)).reverb({ seconds: 0.4, wetLevel: 0.16 }),

  kazoo: () => {
    const tune = [
      ['G4', 0, 0.15],
      ['E4', 0.16, 0.15],
      ['G4', 0.32, 0.15],
      ['C5', 0.48, 0.6],
    ] as const;
    // Each note slides up from about two semitones below in 0.05 s, like a hummed attack.
    // Distorting before the envelope keeps the buzz equally strong while the note fades.
    return mix(
      ...tune.map(([pitch, start, seconds]) =>
        reedInstrument(
          seconds,
          vibrato(glide([0, noteToHz(pitch) * 0.88], [0.05, noteToHz(pitch)]), 5.6, 0.018, 0.12),
          [950, 2100, 3300],
          0.15,
        )
          .distort(1.8)
          .envelope([0, 0], [0.02, 1], [seconds - 0.03, 0.85], [seconds, 0])
          .delay(start),
      ),
    ).reverb(studio);
  },

  fart: () => {
    // Air that is pressed through the lips: tight lips give a clear note, loose lips make the note flutter.
    const toot = (seconds: number, rate: (now: number) => number, flutter: number) => {
      // One wave feeds all three bands, so they flap in step. Separate calls would draw different
      // random rhythms. The later gain dips to 0.25 on each positive half of its sine, and the
      // factor with now slows these dips: 17 a second at the start, about 11 after 0.56 s.
      const skin = flaps(seconds, rate);
      return mix(
        skin.bandPass(310, 1.4),
        skin.bandPass(ramp([0, 640], [seconds * 0.5, 900], [seconds, 1300]), 3).gain(2.6),
        skin.bandPass(2300, 1.2).gain(1.5),
      )
        .gain((now) => 1 - 0.75 * Math.max(0, Math.sin(2 * Math.PI * flutter * now * (1 - now * 0.3))))
        .envelope([0, 0], [0.012, 1], [seconds * 0.8, 0.85], [seconds, 0]);
    };
    // A falling note with fast flutter, a short silence, then a small rising one at 0.64 s.
    return mix(
      toot(0.56, glide([0, 150], [0.1, 205], [0.35, 150], [0.56, 105]), 17),
      toot(0.2, glide([0, 190], [0.2, 390]), 3)
        .gain(0.8)
        .delay(0.64),
    )
      .distort(2.6)
      .reverb({ seconds: 0.3, wetLevel: 0.12 });
  },

  slap: () =>
    mix(
      clap(1250).gain(1.5),
      noise(0.05).bandPass(2600, 0.7).decay(0.05).gain(1.1),
      strike(bodies.skin, 240, { seconds: 0.1, pitchBend: 0.6 }).gain(0.8),
    )
      .distort(2)
      .reverb({ seconds: 0.6, wetLevel: 0.3, preDelay: 0.02 }),

  // The stars alternate between 2300 and 2650 Hz and step from left to right, starting 0.16 s
  // after the blow.
  bonk: () =>
    mix(
      strike(bodies.wood, 410, { seconds: 0.16, hardness: 0.7, pitchBend: 0.35 }).gain(1.2),
      strike(bodies.skin, 205, { seconds: 0.2, pitchBend: 0.5 }),
      // The twinkling of the stars that circle around a dizzy head.
      mixMany(4, (i) =>
        strike(bodies.bar, 2300 + 350 * (i % 2), { seconds: 0.25 })
          .gain(0.13)
          .pan(i * 0.5 - 0.75)
          .delay(0.16 + i * 0.1),
      ),
    ).reverb(studio),

  // A dark, falling noise burst is the impact. The later noise rises in pitch from 0.3 to 0.6 s,
  // and two bubbles follow, the second higher and softer.
  splat: () =>
    mix(
      noise(0.14)
        .lowPass(glide([0, 5200], [0.13, 500]), 1.6)
        .decay(0.15)
        .gain(1.5),
      kick(85, 0.16, 3).gain(0.9),
      gurgle(0.35, 26, 240, 1500).gain(1.4),
      // The rest of the splash slides down and drips.
      noise(0.3)
        .bandPass(glide([0, 700], [0.3, 1500]), 5)
        .envelope([0, 0], [0.2, 0.5], [0.3, 0])
        .delay(0.3),
      bubble(520, 0.07).delay(0.72).gain(0.7),
      bubble(760, 0.05).delay(0.84).gain(0.4),
    )
      .distort(1.6)
      .reverb(studio),

  cricket_chirp: () => {
    // Pulses last 21 ms and start every 31, so 10 ms of silence separates them. Each is 0.4%
    // higher than the one before. The early level grows with i and would pass 1 from the fifth
    // pulse on.
    const chirp = (hz: number, pulses: number) =>
      mixMany(pulses, (i) =>
        mix(tone(0.021, hz * (1 + i * 0.004)), tone(0.021, hz * 2).gain(0.12))
          .envelope([0, 0], [0.006, 0.7 + i * 0.08], [0.014, 1], [0.021, 0])
          .delay(i * 0.031),
      );
    // The near cricket keeps a steady beat of 0.62 s. The other is higher, softer and slightly
    // irregular, so the two drift against each other over a faint noise bed.
    return mix(
      ...[0, 0.62, 1.24, 1.86].map((start) => chirp(4350, 4).pan(-0.35).delay(start)),
      ...[0.3, 0.98, 1.63].map((start) => chirp(4780, 3).gain(0.3).pan(0.7).delay(start)),
      noise(2.3).bandPass(5200, 2).envelope([0, 0], [0.4, 0.03], [2, 0.03], [2.3, 0]),
    ).reverb({ seconds: 0.9, wetLevel: 0.2, preDelay: 0.05, dampingHz: 9000 });
  },

  // Odd and even steps differ in pitch and side, like two feet. The delay formula shrinks the gaps
  // from about 55 to 48 ms, and the twelfth step at 0.57 s leaves room for the dash at 0.64.
  cartoon_run: () =>
    mix(
      mixMany(12, (i) =>
        mix(
          strike(bodies.skin, i % 2 ? 320 : 245, { seconds: 0.12, pitchBend: 0.3 }),
          strike(bodies.wood, 780, { seconds: 0.03 }).gain(0.35),
        )
          .gain(0.6 + i * 0.035)
          .pan(i % 2 ? 0.3 : -0.3)
          .delay(0.055 * i * (1 - i * 0.006)),
      ),
      // The runner dashes off.
      whoosh(0.42, 700, 5200, 0.2).gain(1.2).delay(0.64),
      detunedTones(0.4, glide([0, 380], [0.08, 1500], [0.4, 260]), 'triangle', 2, 8)
        .envelope([0, 0], [0.04, 0.6], [0.4, 0])
        .pan(ramp([0, 0], [0.4, 0.9]))
        .delay(0.65),
    ).reverb(studio),

  // The falling whistle stops at 0.36 s, and 20 ms of silence sharpen the hit at 0.38. The softer
  // strike at 0.66 uses the same pitch, so it sounds like the same anvil bouncing.
  anvil_drop: () =>
    mix(
      whistle(0.36, glide([0, 2300], [0.36, 780]), 0.06).envelope([0, 0.25], [0.33, 0.45], [0.36, 0]),
      mix(
        strike(bodies.metal, 545, { seconds: 1.3 }).gain(0.75),
        strike(bodies.bell, 1180, { seconds: 0.9, hardness: 1 }).gain(0.35),
        kick(60, 0.3).gain(1.2),
        noise(0.03).decay(0.04),
      ).delay(0.38),
      strike(bodies.metal, 545, { seconds: 0.5 }).gain(0.25).delay(0.66),
    ).reverb({ seconds: 0.7, wetLevel: 0.2 }),

  spring_sproing: () => {
    // A ruler vibrates on the edge of a table. Its free end gets shorter, so the vibration gets faster.
    const swing = (now: number) => 2 * Math.PI * (15 * now + 17 * now * now);
    // Pitch and both gains read the same swing, so wobble and loudness stay locked while the rate
    // climbs from 15 to about 52 a second. The pitch wobble starts near 20% and dies away, but the
    // loudness keeps pulsing between 0.1 and 1.
    return mix(
      detunedTones(
        1.1,
        (now) => (235 + 190 * now) * (1 + 0.2 * Math.sin(swing(now)) * Math.exp(-now * 2)),
        'triangle',
        2,
        9,
      )
        .distort(2)
        .gain((now) => 0.55 + 0.45 * Math.cos(swing(now))),
      strike(bodies.metal, 690, { seconds: 0.9, hardness: 0.9 })
        .gain((now) => 0.5 + 0.5 * Math.sin(swing(now)))
        .gain(0.35),
      strike(bodies.wood, 300, { seconds: 0.06 }),
    )
      .decay(1.7)
      .reverb(studio);
  },
};
