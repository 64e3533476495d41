/*
 * Synthesizes sounds of failure, warning and breakage as functions that return a wave when called.
 * Helpers build the more complex sources: muted brass notes, a rain of glass pieces and a dragged
 * record. Recipes then arrange these in time and finish them with distortion, filters and usually
 * reverb. Many values are functions of time, so pitch, filter and loudness can move together
 * within one sound. The shard helper is also exported for use elsewhere.
 */
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { kick } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { leadSynth, marimba } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { crackle, noise, detunedTones, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/**
 * A slightly shorter, drier and darker room than the constant of the same name in game.sounds.ts.
 * The two are independent, so a change to one doesn't reach the other.
 */
const studio = { seconds: 0.45, wetLevel: 0.16, dampingHz: 6000 };

/** A trombone with a hand in front of its bell, which makes a "wah" sound. */
const wah = (hz: (now: number) => number, seconds: number, flutter = 0): Wave =>
  mix(detunedTones(seconds, hz, 'saw', 2, 5), noise(seconds).gain(0.03))
    .lowPass(ramp([0, 350], [0.07, 2100], [seconds * 0.6, 1500], [seconds, 450]), 2.2)
    .boost(620, 6, 1.2)
    .gain((now) => 1 - flutter * (0.5 + 0.5 * Math.sin(2 * Math.PI * 5.2 * now)))
    .envelope([0, 0], [0.03, 1], [seconds * 0.75, 0.85], [seconds, 0])
    .distort(1.8);

/** Broken pieces fall: many at first, then a few late ones. */
export const glassShards = (count: number, seconds: number, lowHz = 2100, highHz = 8500): Wave =>
  mixMany(count, () => {
    // The power crowds the pieces toward the start: a random 0.5 becomes about 0.19, which in a
    // fall of 1.75 s means a start at 0.33 s.
    const startShare = random() ** 2.4;
    // Late pieces are quieter, down to 30% of their random level at the very end. `seconds` limits
    // when pieces start, not when they stop, so the last ones can ring for up to 0.5 s more.
    return strike(bodies.glass, random(lowHz, highHz), { seconds: random(0.08, 0.5), hardness: 0.9 })
      .gain(random(0.1, 0.6) * (1 - 0.7 * startShare))
      .pan(random(-0.9, 0.9))
      .delay(startShare * seconds);
  });

/** A record needle dragged back and forth through the groove. Pitch and tone follow the speed of the hand. */
const scratch = (seconds: number, hand: (now: number) => number): Wave => {
  // Direction is dropped because only the speed shapes the sound. The floor of 0.03 keeps pitch
  // and loudness above zero when the hand turns around.
  const speed = (now: number) => Math.max(0.03, Math.abs(hand(now)));
  // One speed drives everything. At speed 2 the pitch is 380 Hz, the band sits at 1920 Hz and the
  // boost at 4400 Hz. Loudness stops growing at speed 1, so faster strokes get brighter but not
  // louder.
  return mix(
    detunedTones(seconds, (now) => 190 * speed(now), 'saw', 4, 30),
    noise(seconds).gain(0.8),
  )
    .bandPass((now) => 900 * speed(now) + 120, 1.2)
    .boost((now) => 2100 * speed(now) + 200, 9, 2)
    .gain((now) => Math.min(1, speed(now)))
    .distort(2.5);
};

export const sounds: Recipes = {
  // 98 and 103.5 Hz lie close enough to beat against each other, which makes the rough edge. The
  // 49 Hz gain swing between 0.6 and 1 adds a rattle at half the lowest pitch.
  buzzer: () =>
    mix(...[98, 103.5, 147].map((hz) => detunedTones(0.82, hz, 'square', 3, 10)))
      .distort(2.2)
      .boost(900, 8, 1)
      .lowPass(4200)
      .gain((now) => 0.8 + 0.2 * Math.sin(2 * Math.PI * 49 * now))
      .envelope([0, 0], [0.006, 1], [0.78, 1], [0.82, 0])
      .reverb(studio),

  // Each note sounds with a copy 6% higher, about a semitone, such as 233 with 247 Hz. Distorting
  // the clash makes it harsher than the two notes alone.
  wrong: () =>
    mix(
      ...(
        [
          [233, 0, 0.17],
          [165, 0.2, 0.42],
        ] as const
      ).map(([hz, start, seconds]) =>
        mix(
          leadSynth(hz, seconds, 1.8),
          leadSynth(hz * 1.06, seconds, 1.8).gain(0.8),
          marimba(hz * 2, 0.3).gain(0.5),
        ).delay(start),
      ),
    )
      .distort(2)
      .boost(900, 6, 0.8)
      .reverb(studio),

  // Five falling semitones step by 0.105 s, so the slide at 0.525 s takes the sixth place. It
  // reaches its lowest pitch at 1.025 s, and the kick lands there at 1.03 s.
  fail_descend: () =>
    mix(
      ...['E5', 'D#5', 'D5', 'C#5', 'C5'].map((pitch, i) =>
        mix(leadSynth(pitch, 0.11), marimba(pitch, 0.2)).delay(i * 0.105),
      ),
      detunedTones(0.55, vibrato(glide([0, 494], [0.5, 116]), 11, 0.05), 'square', 3, 9)
        .lowPass(glide([0, 3200], [0.55, 500]), 1.5)
        .envelope([0, 0.9], [0.4, 0.8], [0.55, 0])
        .delay(0.525),
      kick(55, 0.2).delay(1.03),
    ).reverb(studio),

  // Each note slides up into its pitch and lands about a semitone below the one before. Only the
  // last passes a flutter: with 0.45 its loudness swings between 0.55 and 1. Its vibrato uses 5.2
  // as well, the rate of the flutter in `wah`, so pitch and loudness waver at one speed.
  sad_trombone: () =>
    mix(
      wah(glide([0, 280], [0.04, 293.7], [0.24, 290]), 0.25),
      wah(glide([0, 264], [0.04, 277.2], [0.24, 273]), 0.25).delay(0.26),
      wah(glide([0, 250], [0.04, 261.6], [0.24, 257]), 0.25).delay(0.52),
      wah(vibrato(glide([0, 235], [0.05, 246.9], [0.35, 244], [0.7, 214]), 5.2, 0.025), 0.7, 0.45).delay(
        0.78,
      ),
    ).reverb({ seconds: 0.8, wetLevel: 0.25, dampingHz: 4000 }),

  // Both bars sound together at 392 and 554 Hz, a tense interval of about half an octave. The
  // second beep at 0.19 s starts while the first still fades.
  error_beep: () =>
    mix(
      ...[0, 0.19].map((start) =>
        mix(
          strike(bodies.bar, 392, { seconds: 0.5, hardness: 0.9 }),
          strike(bodies.bar, 554, { seconds: 0.5, hardness: 0.9 }),
        )
          .distort(2)
          .envelope([0, 1], [0.15, 0.5], [0.5, 0])
          .delay(start),
      ),
      tone(0.34, 98, 'square').lowPass(1500).envelope([0, 0.4], [0.3, 0.3], [0.34, 0]),
    ).reverb(studio),

  deflate: () => {
    const flap = vibrato(glide([0, 620], [0.2, 760], [0.6, 520], [1.02, 130]), 19, 0.16);
    // The flapping slows as the air runs out: its rate is 46 - 28 * now, from 46 Hz to about 17 Hz
    // at 1.05 s. Past about 1.64 s the rate would turn negative and the flapping speed up again,
    // so a longer sound needs other numbers.
    const slap = (now: number) => 0.55 + 0.45 * Math.sin(2 * Math.PI * (46 * now - 14 * now * now));
    return mix(
      detunedTones(1.05, flap, 'saw', 2, 25)
        .bandPass(glide([0, 1900], [1.05, 500]), 1.5)
        .gain(1.2),
      noise(1.05)
        .bandPass(glide([0, 3800], [1.05, 900]), 0.8)
        .gain(0.45),
    )
      .gain(slap)
      .envelope([0, 0.3], [0.03, 1], [0.8, 0.8], [1.05, 0])
      .pan((now) => 0.8 * Math.sin(now * 11))
      .distort(1.8)
      .reverb(studio);
  },

  glass_break: () =>
    mix(
      noise(0.07).highPass(1800).decay(0.08).gain(1.6),
      strike(bodies.wood, 260, { seconds: 0.1 }).gain(0.7),
      glassShards(150, 1.75),
      crackle(1.8, ramp([0, 2600], [0.8, 90], [1.8, 20]))
        .highPass(3500)
        .envelope([0, 1.6], [0.8, 1], [1.8, 0]),
    ).reverb({ seconds: 0.8, wetLevel: 0.22, dampingHz: 9000 }),

  // The hand makes three strokes of 0.1, 0.14 and 0.38 s, which add up to the 0.62 s passed in.
  // Each is half a sine wave, so the speed is zero where the direction changes. If one length
  // changes, change the total too: beyond the last stroke the sine is negative, and a negative
  // number to the power 0.7 is NaN.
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
      kick(90, 0.1).gain(0.5).delay(0.66),
      crackle(0.34, 160).bandPass(3000, 0.6).gain(2).delay(0.64),
    ).reverb(studio),

  // A high and a low tone of 0.17 s fill one block of 0.34 s, which is also the spacing of the
  // five blocks. Each block fades at its ends, so the joins don't click.
  alarm: () =>
    mixMany(5, (i) =>
      mix(detunedTones(0.17, 988, 'square', 3, 6), detunedTones(0.17, 740, 'square', 3, 6).delay(0.17))
        .lowPass(5200)
        .distort(1.8)
        .envelope([0, 0], [0.004, 1], [0.32, 1], [0.34, 0])
        .delay(i * 0.34),
    ).reverb({ seconds: 0.8, wetLevel: 0.28, preDelay: 0.03 }),

  siren: () => {
    // Both layers read this one curve, so they rise and fall together.
    const wail = glide([0, 560], [0.55, 1380], [1.15, 560], [1.7, 1380], [2.35, 520]);
    return mix(detunedTones(2.4, wail, 'saw', 3, 9), tone(2.4, wail).gain(0.8))
      .boost(1200, 7, 0.9)
      .lowPass(4600)
      .distort(2)
      .envelope([0, 0], [0.03, 1], [1.5, 1], [2.25, 0.5], [2.4, 0])
      .pan(ramp([0, -0.6], [2.4, 0.6]))
      .reverb({ seconds: 1.6, wetLevel: 0.35, preDelay: 0.05, dampingHz: 3500 });
  },

  // The hubcap's hits bunch up: each gap is 0.86 of the one before, with hits at 0.72, 0.85 and
  // 0.96 s, and the series can't pass 1.64 s. Dividing by 16 with 15 hits keeps the last one
  // audible, at an eighth of the first one's gain.
  crash: () =>
    mix(
      kick(52, 0.5, 5).gain(1.5),
      noise(0.5)
        .lowPass(glide([0, 8000], [0.4, 500]))
        .decay(0.5)
        .gain(1.4),
      ...[233, 317, 489].map((hz) =>
        strike(bodies.metal, hz, { seconds: 0.9 }).gain(0.35).pan(random(-0.6, 0.6)),
      ),
      glassShards(45, 0.9).gain(0.6).delay(0.05),
      strike(bodies.metal, 390, { seconds: 0.5 }).gain(0.35).delay(0.33),
      // A hubcap rolls until it falls over.
      mixMany(15, (i) =>
        strike(bodies.metal, 820, { seconds: 0.2, hardness: 0.8 })
          .gain(0.3 * (1 - i / 16))
          .pan(i / 16)
          .delay(0.72 + 0.92 * (1 - 0.86 ** i)),
      ),
    )
      .distort(1.8)
      .reverb({ seconds: 1, wetLevel: 0.25, dampingHz: 4500 }),

  // The two sines multiply to at most 1 in size, so the band's centre stays between 300 and 3300
  // Hz. The gain drops to a quarter whenever the other two sines peak together, which gives
  // irregular dropouts without random numbers.
  static_burst: () =>
    mix(
      noise(0.92)
        .bandPass((now) => 1800 + 1500 * Math.sin(now * 23) * Math.sin(now * 7), 0.8)
        .gain((now) => (Math.sin(now * 61) + Math.sin(now * 37) > 1.2 ? 0.25 : 1)),
      crackle(0.92, 900).highPass(2500).gain(1.2),
      // The radio's dial is turned past a station, which is heard as a whistle.
      tone(0.92, vibrato(glide([0, 2600], [0.3, 700], [0.6, 1800], [0.92, 3200]), 27, 0.05)).gain(0.16),
    )
      .envelope([0, 1], [0.85, 1], [0.92, 0])
      .distort(1.5),
};
