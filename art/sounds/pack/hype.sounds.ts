/*
 * Synthesizes celebration sounds, from horns and brass to crowds and build-ups, as functions that
 * make a wave when called. Musical recipes line up their layers by giving the accents the same
 * `delay`, so one moved number can pull a chord apart from its drums. The crowd recipes mostly
 * balance ready-made sources against each other. Where random values occur, they vary loudness,
 * place or timing within fixed limits.
 */
import { bubble, reedInstrument } from '../studio/air.ts';
import { applause, cheer, fingerWhistle, shouts } from '../studio/crowd.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { cymbal, kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { brass, chimeBar, choir, leadSynth } from '../studio/instruments.ts';
import { noise, detunedTones, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/**
 * Shared by fanfare, tada and victory, so the three brass pieces sound as if played in one room.
 */
const hall = { seconds: 1.3, wetLevel: 0.28, dampingHz: 5500 };

/** An air horn with two notes. The pitch jumps up at the start and sinks when the air runs out. */
const horn = (seconds: number): Wave => {
  // Starts at 82% of the pitch, arrives after 25 ms, holds, and sinks to 86% in the last 50 ms.
  // The points must stay in time order, so `seconds` has to exceed 0.075. The short blast of 0.13
  // s gives points at 0, 0.025, 0.08 and 0.13.
  const course = (hz: number) =>
    glide([0, hz * 0.82], [0.025, hz], [seconds - 0.05, hz], [seconds, hz * 0.86]);
  // Distortion comes first because it creates the overtones that the two boosts then lift. Placed
  // after the boosts, it would flatten them again.
  return mix(...[415, 494, 622].map((hz) => detunedTones(seconds, course(hz), 'saw', 3, 14)))
    .distort(2.5)
    .boost(1500, 8, 1)
    .boost(2900, 6, 1.5)
    .highPass(300)
    .lowPass(7500)
    .envelope([0, 0], [0.008, 1], [seconds - 0.04, 0.95], [seconds, 0]);
};

const timpani = (hz: number): Wave => tom(hz, 0.9).gain(1.2);

export const sounds: Recipes = {
  // Three blasts of 0.13 s start 0.17 s apart, which leaves 40 ms of silence between them. The
  // long one at 0.51 s keeps the same beat.
  airhorn: () =>
    mix(...[0, 0.17, 0.34].map((start) => horn(0.13).delay(start)), horn(0.72).delay(0.51)).reverb({
      seconds: 0.9,
      wetLevel: 0.2,
      preDelay: 0.03,
    }),

  crowd_cheer: () => cheer(2.5, 46),

  // An object key doesn't create a variable, so `applause` in the body is the imported function
  // and the recipe doesn't call itself.
  applause: () =>
    mix(applause(2.5, 42), shouts(1.6, 3).gain(0.05).delay(0.5)).reverb({ seconds: 0.9, wetLevel: 0.35 }),

  // Three short calls at 0.12 s steps lead to 0.36 s, the next step, where the chord, drum and
  // cymbal land together.
  fanfare: () =>
    mix(
      ...[0, 0.12, 0.24].map((start) => brass(['G4', 'C5'], 0.11, 0.8).delay(start)),
      brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.95, 1).gain(1.3).delay(0.36),
      timpani(98).delay(0.36),
      cymbal(1).gain(0.14).delay(0.36),
    ).reverb(hall),

  drumroll: () => {
    const hits: number[] = [];
    // The gap shrinks before the loop adds it, so the second hit comes at about 0.072 s, not 0.075
    // s.
    for (let now = 0, gap = 0.075; now < 1.92; now += gap) {
      hits.push(now);
      // Each gap is 3.5% shorter than the last, down to a floor of 34 ms that is reached after a
      // little more than a second. Without the floor the strokes would go on crowding together.
      gap = Math.max(0.034, gap * 0.965);
    }
    // Rendered once and reused for the whole roll. This relies on `gain`, `pan` and `delay`
    // returning new waves and leaving this one as it is.
    const stroke = snare(0.16);
    // Loudness grows with time: the middle factor is 0.3 at the start and 0.65 at 0.96 s. Odd
    // strokes are softer and to the right, like a second hand. The final hit at 1.95 s comes after
    // the last possible stroke, since the roll stops before 1.92 s.
    return mix(
      ...hits.map((now, i) =>
        stroke
          .gain(random(0.75, 1) * (0.3 + (0.7 * now) / 1.92) * (i % 2 ? 0.85 : 1))
          .pan(i % 2 ? 0.15 : -0.15)
          .delay(now),
      ),
      mix(kick(55, 0.5), snare(0.3).gain(0.8), cymbal(1.1).gain(0.55)).gain(1.2).delay(1.95),
    ).reverb({ seconds: 0.7, wetLevel: 0.22 });
  },

  tada: () =>
    mix(
      brass(['C4', 'G4', 'C5', 'E5'], 0.12, 0.8),
      mix(
        brass(['C4', 'E4', 'G4', 'C5', 'E5', 'G5'], 0.85, 1.1),
        cymbal(1).gain(0.22),
        kick(58, 0.4).gain(0.6),
        ...['C6', 'E6', 'G6', 'C7'].map((pitch, i) =>
          chimeBar(pitch)
            .gain(0.16)
            .delay(i * 0.04),
        ),
      ).delay(0.19),
    ).reverb(hall),

  // Four notes step by 0.115 s, so the F chord at 0.46 s falls on the next step. It lasts 0.24 s
  // and makes way for the C chord at 0.71 s. The drums at 87 and 65 Hz play roughly the root of
  // each chord.
  victory: () =>
    mix(
      ...['G4', 'C5', 'D5', 'E5'].map((pitch, i) => brass([pitch], 0.12, 0.9).delay(i * 0.115)),
      brass(['F4', 'A4', 'C5', 'F5'], 0.24, 0.9).delay(0.46),
      mix(
        brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.72, 1.2).gain(1.2),
        cymbal(0.9).gain(0.2),
        timpani(65),
      ).delay(0.71),
      timpani(87).gain(0.7).delay(0.46),
      ...['C6', 'G6', 'C7', 'E7'].map((pitch, i) =>
        chimeBar(pitch)
          .gain(0.14)
          .delay(0.74 + i * 0.05),
      ),
    ).reverb(hall),

  // The run's last note starts at 0.248 s. The noise peaks at 0.3 s and is gone at 0.34 s, so it
  // leads the ear into the chord at 0.32 s.
  level_up: () =>
    mix(
      ...['C5', 'E5', 'G5', 'C6', 'E6'].map((pitch, i) =>
        leadSynth(pitch, 0.16)
          .gain(0.6)
          .delay(i * 0.062),
      ),
      ...['C5', 'G5', 'E6', 'G6'].map((pitch) => leadSynth(pitch, 0.75, 0.7).gain(0.35).delay(0.32)),
      ...['G6', 'C7', 'E7', 'G7'].map((pitch, i) =>
        chimeBar(pitch, 0.9)
          .gain(0.28)
          .pan(i * 0.4 - 0.6)
          .delay(0.32 + i * 0.045),
      ),
      noise(0.34)
        .bandPass(glide([0, 600], [0.34, 7000]), 1.5)
        .envelope([0, 0], [0.3, 0.3], [0.34, 0]),
    ).reverb({ seconds: 0.9, wetLevel: 0.25 }),

  // The gain of 0.8 sits after the distortion, so it changes the loudness of the saw layer but not
  // its grit.
  epic_hit: () =>
    mix(
      kick(42, 0.9, 5).gain(1.2),
      mix(
        ...[41.2, 55, 82.4, 123.5].map((hz) =>
          detunedTones(1.5, glide([0, hz * 1.03], [0.3, hz]), 'saw', 5, 16),
        ),
      )
        .lowPass(ramp([0, 400], [0.06, 3800], [0.5, 1100], [1.5, 220]), 1.1)
        .envelope([0, 0], [0.01, 1], [0.5, 0.7], [1.5, 0])
        .distort(2.4)
        .gain(0.8),
      choir(['A2', 'E3', 'A3', 'C4', 'E4', 'A4'], 1.5).gain(1.6),
      cymbal(1.3, 0.8).gain(0.18),
      snare(0.3).gain(0.5),
    ).reverb({ seconds: 2, wetLevel: 0.35, dampingHz: 4000 }),

  riser: () => {
    // The gain swings between 0.24 and 1. Its rate is 4 + 4.4 * now, from 4 Hz to almost 14 Hz at
    // 2.2 s, which adds to the tension.
    const tremble = (now: number) => 0.62 + 0.38 * Math.sin(2 * Math.PI * (4 * now + 2.2 * now * now));
    // Shared by both layers. It peaks at 2.2 s and drops to zero within 40 ms, so the sound breaks
    // off at the top, just before the 2.25 s waves run out.
    const up = ramp([0, 0.1], [1.2, 0.35], [2.2, 1], [2.24, 0]);
    return mix(
      mix(...[110, 165, 220].map((hz) => detunedTones(2.25, glide([0, hz], [2.2, hz * 4]), 'saw', 5, 22)))
        .lowPass(glide([0, 500], [2.2, 9000]), 1.3)
        .gain(tremble),
      noise(2.25)
        .bandPass(glide([0, 350], [2.2, 9000]), 1.4)
        .gain(1.3),
    )
      .gain(up)
      .reverb({ seconds: 0.8, wetLevel: 0.3 });
  },

  party_horn: () => {
    const blow = vibrato(glide([0, 430], [0.07, 560], [0.6, 590], [0.9, 575], [1.05, 380]), 23, 0.018);
    // `reedInstrument` uses the first resonance twice, as its low-pass limit and as a band, so
    // changing 1150 alters both. The clicks begin at 1.05 s, when the tone has ended, and follow
    // at 22 ms steps.
    return mix(
      reedInstrument(1.05, blow, [1150, 2300, 3600], 0.25).envelope(
        [0, 0],
        [0.03, 1],
        [0.85, 0.9],
        [1.05, 0],
      ),
      // The paper of the party horn unrolls and rolls up again.
      noise(0.12).highPass(3000).envelope([0, 0.5], [0.12, 0]).gain(0.5),
      mixMany(9, (i) =>
        noise(0.01)
          .highPass(2500)
          .decay(0.012)
          .gain(0.5)
          .delay(1.05 + i * 0.022),
      ),
    ).reverb({ seconds: 0.4, wetLevel: 0.16 });
  },

  // `normalize` sets the two crowd layers to fixed levels, so the balance with the whistles
  // doesn't depend on how loud each crowd happens to come out.
  whistle_cheer: () =>
    mix(
      fingerWhistle(0.36, 1500, 2500).pan(-0.4),
      fingerWhistle(0.7, 1350, 2900).pan(-0.35).delay(0.42),
      fingerWhistle(0.55, 1700, 3200).gain(0.6).pan(0.5).delay(0.75),
      shouts(1.6, 16).normalize(0.75),
      applause(1.7, 8).normalize(0.3),
    ).reverb({ seconds: 1.1, wetLevel: 0.35 }),

  stadium_horn: () =>
    mix(
      ...[138.6, 174.6, 207.7, 277.2].map((hz) =>
        detunedTones(1.25, glide([0, hz * 0.9], [0.09, hz], [1.15, hz], [1.25, hz * 0.95]), 'saw', 4, 10),
      ),
    )
      .lowPass(ramp([0, 600], [0.12, 3200], [1.25, 2200]), 0.9)
      .boost(620, 6, 1)
      .envelope([0, 0], [0.05, 1], [1.12, 1], [1.25, 0])
      .distort(2)
      .reverb({ seconds: 2.4, wetLevel: 0.5, preDelay: 0.06, dampingHz: 3000 }),

  // The bubbles are spread from 0.08 to 0.88 s. `bubble` has an envelope point at 4 ms and one at
  // half its length, so lengths must stay above 8 ms. The shortest here, 12 ms, puts the second
  // point at 6 ms.
  celebration_pop: () =>
    mix(
      tone(0.11, glide([0, 240], [0.035, 1050], [0.11, 620]))
        .decay(0.11)
        .gain(1.3),
      noise(0.14).bandPass(1300, 0.8).decay(0.14).gain(1.1),
      // Foam, then bubbles in the glass.
      noise(0.9).highPass(3000).lowPass(9000).envelope([0, 0], [0.05, 0.9], [0.25, 0.5], [0.9, 0]),
      mixMany(60, () =>
        bubble(random(1800, 5200), random(0.012, 0.03))
          .gain(random(0.05, 0.22))
          .pan(random(-0.8, 0.8))
          .delay(0.08 + random() * 0.8),
      ),
    ).reverb({ seconds: 0.5, wetLevel: 0.25 }),
};
