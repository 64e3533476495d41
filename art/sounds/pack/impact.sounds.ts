/*
 * Synthesizes blows, falls and air movements as functions that return a wave when called. Most
 * blows stack a low drum for weight, a brief noise for the contact and sometimes a struck body for
 * the material, all starting together. Several distort the sum to fuse the layers, so gains set
 * before that point affect tone as well as loudness. Repeated blows come from delayed, quieter
 * copies or from a loop over an index.
 */
import { whoosh } from '../studio/air.ts';
import { glide, ramp } from '../studio/curve.ts';
import { clap, kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { bodies, strike } from '../studio/strike.ts';
import { crackle, noise, detunedTones, rumble, tone } from '../studio/tone.ts';
import { mixMany, mix } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

export const sounds: Recipes = {
  // The inner call reaches the imported `whoosh`, because the key of the same name isn't a
  // variable in this scope.
  whoosh: () => whoosh(0.72, 260, 2300).reverb({ seconds: 0.4, wetLevel: 0.14 }),

  // The second pass starts at 0.22 s, 20 ms before the first has faded, so the two read as one
  // double swing.
  swoosh_fast: () =>
    mix(
      whoosh(0.24, 900, 7200, 0.5),
      // The blade rings a little.
      tone(0.22, glide([0, 1300], [0.1, 3100], [0.22, 1500])).envelope([0, 0], [0.1, 0.1], [0.22, 0]),
      whoosh(0.2, 1300, 8500, 0.5).gain(0.55).delay(0.22),
    ).reverb({ seconds: 0.5, wetLevel: 0.25, preDelay: 0.03, dampingHz: 9000 }),

  // The saw layer starts an octave above the sub tone, 420 against 210 Hz, and both fall together.
  // The sub is distorted before its envelope, so its tone colour stays the same while it fades.
  // The other order would make it cleaner as it got quieter.
  bass_drop: () =>
    mix(
      tone(1.7, glide([0, 210], [0.35, 95], [1.6, 31]))
        .distort(2.6)
        .envelope([0, 0], [0.01, 1], [1.1, 0.9], [1.7, 0]),
      detunedTones(1.5, glide([0, 420], [0.35, 190], [1.5, 62]), 'saw', 4, 18)
        .lowPass(glide([0, 4200], [0.8, 1900], [1.5, 700]), 1.5)
        .envelope([0, 1.2], [0.8, 1], [1.5, 0]),
      noise(0.3)
        .lowPass(glide([0, 7000], [0.3, 300]))
        .decay(0.3)
        .gain(0.5),
    ).reverb({ seconds: 0.8, wetLevel: 0.15, dampingHz: 2500 }),

  deep_boom: () => {
    const stroke = mix(
      strike(bodies.skin, 58, { seconds: 1.6, hardness: 0.6, pitchBend: 0.8 }).gain(1.4),
      strike(bodies.skin, 87, { seconds: 0.9, hardness: 0.7, pitchBend: 0.5 }).gain(0.6),
      strike(bodies.skin, 174, { seconds: 0.5, pitchBend: 0.4 }).gain(0.5),
      // The drumstick on the skin. A phone's speaker plays only this part of a drum.
      noise(0.2).bandPass(900, 0.6).decay(0.22).gain(3),
    ).distort(2.2);
    // One rendered stroke serves as both beats, the second at 80% loudness. The first still rings
    // at 0.58 s, so the beats run into each other.
    return mix(stroke, stroke.gain(0.8).delay(0.58)).reverb({
      seconds: 2.2,
      wetLevel: 0.45,
      dampingHz: 3000,
      preDelay: 0.03,
    });
  },

  // Three landings at 0, 0.13 and 0.31 s, each quieter, shorter and higher than the one before, as
  // a body settles. The wood and the band-passed noises belong to the first landing alone.
  thud: () =>
    mix(
      mix(kick(68, 0.22, 2.2), noise(0.09).lowPass(700).decay(0.1).gain(1.1)),
      mix(kick(82, 0.16, 1.8), noise(0.06).lowPass(900).decay(0.07))
        .gain(0.45)
        .delay(0.13),
      mix(kick(90, 0.12, 1.6), noise(0.05).lowPass(1100).decay(0.06))
        .gain(0.22)
        .delay(0.31),
      noise(0.11).bandPass(850, 0.7).decay(0.13).gain(2),
      strike(bodies.wood, 310, { seconds: 0.08, hardness: 0.7 }).gain(0.5),
      noise(0.2).bandPass(1300, 0.6).envelope([0, 0.2], [0.2, 0]),
    )
      .distort(1.6)
      .reverb({ seconds: 0.6, wetLevel: 0.28, dampingHz: 2500 }),

  // The swing lasts 70 ms and the blow starts at 55 ms, so they overlap slightly. Only the blow is
  // distorted, which keeps the air sound soft by contrast.
  punch: () =>
    mix(
      whoosh(0.07, 700, 2600, 0.9).gain(0.6),
      mix(
        noise(0.06).bandPass(1500, 0.7).decay(0.07).gain(2),
        noise(0.03).highPass(3500).decay(0.03).gain(0.8),
        kick(88, 0.2, 3).gain(1.3),
      )
        .distort(2.4)
        .delay(0.055),
    ).reverb({ seconds: 0.8, wetLevel: 0.34, dampingHz: 4500 }),

  metal_clang: () =>
    mix(
      strike(bodies.metal, 287, { seconds: 1.8 }),
      strike(bodies.metal, 431, { seconds: 1.2 }).gain(0.6).pan(0.5),
      noise(0.015).highPass(1500).decay(0.02).gain(0.8),
    ).reverb({ seconds: 1.1, wetLevel: 0.3, dampingHz: 6000 }),

  // The knocks fall at 0, 0.155 and 0.31 s with gains of 1, 0.92 and 0.84, so they don't sound
  // like an even machine.
  wood_knock: () =>
    mixMany(3, (i) =>
      mix(
        strike(bodies.wood, 340, { seconds: 0.13, hardness: 1 }),
        strike(bodies.skin, 170, { seconds: 0.1 }).gain(0.5),
        noise(0.014).bandPass(1500, 0.8).decay(0.016).gain(1.2),
      )
        .gain(1 - i * 0.08)
        .delay(i * 0.155),
    ).reverb({ seconds: 0.35, wetLevel: 0.2, dampingHz: 3500 }),

  // Raising the random number to 1.5 pulls the rattles toward the start: 0.25 becomes 0.125, which
  // gives a delay of 0.13 s instead of 0.18 s. The debris is thus densest right after the step.
  stomp: () =>
    mix(
      kick(46, 0.4, 3).gain(1.4),
      noise(0.16)
        .lowPass(glide([0, 1800], [0.15, 250]))
        .decay(0.18)
        .gain(1.5),
      // Things on the floor rattle: cups, dust, small stones.
      mixMany(20, () =>
        strike(bodies.wood, random(700, 2400), { seconds: random(0.02, 0.06) })
          .gain(random(0.06, 0.25))
          .pan(random(-0.9, 0.9))
          .delay(0.08 + random() ** 1.5 * 0.4),
      ),
      rumble(0.6).lowPass(160).envelope([0, 1], [0.6, 0]),
    )
      .distort(1.7)
      .reverb({ seconds: 0.6, wetLevel: 0.2, dampingHz: 2500 }),

  // The saw layer follows the tone exactly one octave higher at each point, such as 148 over 74
  // Hz. Keep the two curves in step, or the overtones no longer belong to the bass.
  sub_hit: () =>
    mix(
      tone(1.1, glide([0, 190], [0.035, 74], [0.2, 52], [1.1, 47]))
        .decay(1.25)
        .distort(4),
      // Overtones: they make the bass audible on speakers that can't play it.
      detunedTones(1, glide([0, 380], [0.035, 148], [0.2, 104], [1, 94]), 'saw', 3, 12)
        .distort(3)
        .bandPass(glide([0, 2400], [0.25, 900], [1, 500]), 0.8)
        .decay(1.1)
        .gain(1.7),
      snare(0.09).gain(0.7),
    ),

  // The high-pass comes before the reverb, so the bass of the drums doesn't fill the 3.6 s tail
  // and muddy it.
  impact_reverb: () =>
    mix(
      kick(70, 0.25, 4).gain(0.7),
      tom(147, 0.3),
      clap(1100).gain(1.2),
      snare(0.22).gain(1.1),
      strike(bodies.metal, 294, { seconds: 0.9, hardness: 0.8 }).gain(0.35),
    )
      .highPass(90)
      .reverb({ seconds: 3.6, wetLevel: 1, dampingHz: 7000, preDelay: 0.05 }),

  glitch: () => {
    // These are functions and not finished waves, so each pick draws new random pitches. Stored
    // waves would give only four different sounds.
    const slices = [
      () => tone(0.028, random(300, 2400), 'square').lowPass(6000),
      () => noise(0.022).bandPass(random(900, 6000), 3),
      () => detunedTones(0.034, random(90, 260), 'saw', 2, 30).distort(3),
      () => tone(0.03, glide([0, 4200], [0.03, 300]), 'saw').lowPass(5000),
    ];
    // Start time of the next part. Each callback reads it and then moves it on, so the parts must
    // be built in order.
    let now = 0;
    const parts = Array.from({ length: 11 }, () => {
      const slice = random.pick(slices)().envelope([0, 1], [0.018, 1], [0.034, 0.4]);
      const times = random.pick([1, 2, 3, 4]);
      const gap = random.pick([0.022, 0.034]);
      const part = mixMany(times, (i) => slice.delay(i * gap))
        .pan(random(-0.8, 0.8))
        .delay(now);
      // Three repeats at a gap of 0.022 s advance the time by 0.066 s. The doubled zero in the
      // list makes a pause of 20 ms less likely than none.
      now += times * gap + random.pick([0, 0, 0.02]);
      return part;
    });
    // The random lengths can add up to about 1.7 s, so the mix is cut at 0.92 s. Cutting before
    // the reverb lets its tail ring on past the cut.
    return mix(...parts, crackle(0.9, ramp([0, 200], [0.9, 60])).highPass(2000), kick(60, 0.2).gain(0.8))
      .truncate(0.92)
      .distort(1.8)
      .reverb({ seconds: 0.3, wetLevel: 0.1 });
  },
};
