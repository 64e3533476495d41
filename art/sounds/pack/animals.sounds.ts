/*
 * Imitates animals, mostly with a synthetic voice whose pitch, vowel and roughness follow curves
 * over time. Each curve is a list of points, time first, and the curves of one call share the same
 * length, so a new duration means moving the end points of all of them. Small builders make one
 * bark, quack or crow, and the recipes repeat them with delays. Distortion comes late in many
 * chains and adds grit according to the level it receives, so the order of steps shapes the tone.
 */
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { random } from '../studio/random.ts';
import { whistle } from '../studio/instruments.ts';
import { noise, tone } from '../studio/tone.ts';
import { voice } from '../studio/voice.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const yard = { seconds: 0.5, wetLevel: 0.14, dampingHz: 5000, preDelay: 0.02 };

/**
 * All pitches are shares of the peak, so one number moves the whole bark: 420 gives 231, 420, 357
 * and 176 Hz. Normalizing the voice first fixes its balance with the noise and the level that
 * reaches the distortion.
 */
const bark = (high: number): Wave =>
  mix(
    voice(0.2, {
      pitch: glide([0, high * 0.55], [0.05, high], [0.11, high * 0.85], [0.2, high * 0.42]),
      vowels: [
        [0, 'u'],
        [0.05, 'a'],
        [0.12, 'a'],
        [0.2, 'o'],
      ],
      mouthSize: 0.95,
      breathiness: 0.35,
      roughness: 0.45,
    }).normalize(1),
    noise(0.05).bandPass(1400, 0.8).decay(0.06).gain(0.3),
  )
    .envelope([0, 0], [0.012, 1], [0.11, 0.8], [0.2, 0])
    .distort(2.2);

/**
 * The pitch never rises above 250 Hz, so the high-pass at 500 weakens the fundamental and leaves
 * the nasal overtones that the two boosts lift. Normalizing after these filters keeps their level
 * changes from altering the distortion.
 */
const quack = (): Wave =>
  voice(0.17, {
    pitch: glide([0, 250], [0.04, 235], [0.17, 165]),
    vowels: [
      [0, 'e'],
      [0.04, 'ae'],
      [0.17, 'ae'],
    ],
    mouthSize: 0.72,
    breathiness: 0.12,
    roughness: 0.35,
  })
    .boost(1350, 10, 2.5)
    .boost(2700, 8, 2.5)
    .highPass(500)
    .normalize(1)
    .envelope([0, 0], [0.01, 1], [0.11, 0.75], [0.17, 0])
    .distort(2.5);

/** One syllable of a rooster's crow. */
const crow = (from: number, to: number, seconds: number): Wave =>
  voice(seconds, {
    pitch: vibrato(
      glide([0, from], [seconds * 0.25, to], [seconds * 0.65, to * 0.97], [seconds, to * 0.72]),
      14,
      0.015,
    ),
    vowels: [
      [0, 'u'],
      [seconds * 0.2, 'ae'],
      [seconds, 'u'],
    ],
    mouthSize: 0.62,
    breathiness: 0.14,
    roughness: 0.22,
  })
    .normalize(1)
    .envelope([0, 0], [0.02, 1], [seconds * 0.8, 0.8], [seconds, 0]);

export const sounds: Recipes = {
  // The second bark is slightly higher and starts 0.11 s after the first has ended.
  dog_bark: () => mix(bark(420), bark(455).delay(0.31)).reverb(yard),

  // The mouth opens from a closed m to a and closes again to u, and the loudness peaks at 0.5 s,
  // on the a.
  cat_meow: () =>
    voice(1.05, {
      pitch: vibrato(glide([0, 480], [0.16, 660], [0.45, 740], [0.8, 560], [1.05, 400]), 6, 0.012, 0.4),
      vowels: [
        [0, 'm'],
        [0.09, 'i'],
        [0.28, 'e'],
        [0.5, 'a'],
        [0.8, 'o'],
        [1.05, 'u'],
      ],
      mouthSize: 0.66,
      breathiness: 0.06,
      roughness: 0.05,
    })
      .envelope([0, 0.12], [0.05, 0.35], [0.22, 0.8], [0.5, 1], [0.85, 0.5], [1.05, 0])
      .distort(1.5)
      .reverb(yard),

  // Three short syllables lead to a long one, each starting after the previous one ends. The last
  // climbs from 620 to 1020 Hz in about 0.2 s, sags to 989 and drops to 734. The spread comes
  // first so that the longer reverb time replaces the yard's.
  rooster: () =>
    mix(
      crow(420, 640, 0.13),
      crow(560, 790, 0.12).delay(0.17),
      crow(600, 860, 0.14).delay(0.32),
      crow(620, 1020, 0.78).gain(1.1).delay(0.5),
    )
      .distort(1.9)
      .reverb({ ...yard, seconds: 0.8 }),

  // The low pitch and large mouth size make the animal sound big. The boost follows the
  // distortion, so it also lifts overtones that the distortion adds around 700 Hz.
  cow_moo: () =>
    voice(1.4, {
      pitch: vibrato(glide([0, 118], [0.35, 165], [0.9, 172], [1.4, 112]), 5, 0.008),
      vowels: [
        [0, 'm'],
        [0.22, 'm'],
        [0.45, 'u'],
        [1, 'o'],
        [1.4, 'u'],
      ],
      mouthSize: 1.25,
      breathiness: 0.06,
      roughness: 0.14,
    })
      .envelope([0, 0.1], [0.1, 0.6], [0.5, 1], [1.1, 0.9], [1.4, 0])
      .distort(2.2)
      .boost(700, 5, 1)
      .reverb(yard),

  duck_quack: () => mix(quack(), quack().gain(0.9).delay(0.22), quack().gain(0.75).delay(0.43)).reverb(yard),

  monkey: () => {
    // A soft, breathy call that slides from u to o and has a slower attack than the scream.
    const hoot = (high: number) =>
      voice(0.15, {
        pitch: glide([0, high * 0.7], [0.09, high], [0.15, high * 0.85]),
        vowels: [
          [0, 'u'],
          [0.15, 'o'],
        ],
        mouthSize: 0.8,
        breathiness: 0.25,
      })
        .normalize(0.9)
        .envelope([0, 0], [0.04, 1], [0.1, 0.9], [0.15, 0]);
    // As long as the hoot, but with open vowels, roughness and a 15 ms attack.
    const scream = (high: number) =>
      voice(0.15, {
        pitch: glide([0, high * 0.6], [0.05, high], [0.15, high * 0.7]),
        vowels: [
          [0, 'e'],
          [0.05, 'ae'],
          [0.15, 'a'],
        ],
        mouthSize: 0.7,
        breathiness: 0.2,
        roughness: 0.35,
      })
        .normalize(1)
        .envelope([0, 0], [0.015, 1], [0.1, 0.9], [0.15, 0]);
    // The hoots end at 0.53 s and the screams begin at 0.58. Their peaks climb to 960 Hz and fall
    // back to 780, so the excitement rises and fades.
    return mix(
      ...[390, 430, 480].map((high, i) => hoot(high).delay(i * 0.19)),
      ...[760, 880, 960, 900, 780].map((high, i) => scream(high).delay(0.58 + i * 0.165)),
    )
      .distort(1.8)
      .reverb(yard);
  },

  // The saw follows the voice about an octave lower at the same times, 95 Hz under 190 for
  // example, and its low-pass keeps only the weight. Breath and roughness grow towards the end, so
  // the roar decays into a growl.
  lion_roar: () =>
    mix(
      voice(1.4, {
        pitch: glide([0, 95], [0.3, 190], [0.7, 165], [1.4, 70]),
        vowels: [
          [0, 'm'],
          [0.22, 'o'],
          [0.45, 'a'],
          [0.9, 'o'],
          [1.4, 'u'],
        ],
        mouthSize: 1.3,
        breathiness: ramp([0, 0.1], [0.4, 0.3], [1.4, 0.5]),
        roughness: ramp([0, 0.3], [0.4, 0.6], [1.4, 0.75]),
      }).normalize(1),
      tone(1.4, glide([0, 47], [0.3, 95], [0.7, 82], [1.4, 35]), 'saw')
        .lowPass(260)
        .gain(0.4),
    )
      .envelope([0, 0.08], [0.1, 0.4], [0.38, 1], [0.85, 0.85], [1.4, 0])
      .distort(2.4)
      .reverb({ seconds: 1, wetLevel: 0.22, dampingHz: 3000 }),

  bird_chirp: () => {
    // Reaches the second pitch at 40% of its length and returns to 1.1 times the first. If the
    // first is higher, as in the 4600 to 2900 call, the chirp dips instead of rising.
    const call = (low: number, high: number, seconds: number) =>
      whistle(seconds, glide([0, low], [seconds * 0.4, high], [seconds, low * 1.1]), 0.02).envelope(
        [0, 0],
        [seconds * 0.25, 1],
        [seconds * 0.7, 0.8],
        [seconds, 0],
      );
    // The trill starts a 34 ms call every 39 ms, which leaves 5 ms of silence between them, and
    // ends just before the falling call at 0.64. The faint call on the far right suggests a second
    // bird further away.
    return mix(
      call(2700, 4300, 0.09),
      call(2900, 4700, 0.09).delay(0.13),
      // A trill
      mixMany(8, (i) =>
        call(3300, 5200 - i * 90, 0.034)
          .gain(0.9 - i * 0.04)
          .delay(0.29 + i * 0.039),
      ),
      call(4600, 2900, 0.13).delay(0.64),
      call(3600, 5000, 0.06).gain(0.2).pan(0.8).delay(0.5),
    ).reverb({ seconds: 0.9, wetLevel: 0.25, preDelay: 0.04, dampingHz: 9000 });
  },

  // The lip noise starts at 1.12 s, exactly when the voice ends. Its gain swings between 0 and 1
  // at 27 times a second, which makes the flutter.
  horse_neigh: () =>
    mix(
      voice(1.12, {
        pitch: vibrato(
          glide([0, 620], [0.12, 1050], [0.45, 960], [0.8, 690], [1.12, 380]),
          11.5,
          0.085,
          0.12,
        ),
        vowels: [
          [0, 'i'],
          [0.2, 'e'],
          [0.7, 'ae'],
          [1.12, 'a'],
        ],
        mouthSize: 0.98,
        breathiness: 0.12,
        roughness: 0.28,
      })
        .normalize(1)
        .envelope([0, 0.1], [0.06, 1], [0.8, 0.8], [1.12, 0]),
      // The horse blows through its lips.
      noise(0.3)
        .bandPass(850, 0.8)
        .gain((now) => 0.5 + 0.5 * Math.sin(2 * Math.PI * 27 * now))
        .envelope([0, 0], [0.05, 1.3], [0.3, 0])
        .delay(1.12),
    )
      .distort(1.9)
      .reverb(yard),

  // The loudness shakes at 8.2 times a second, the same rate as the vibrato, so pitch and volume
  // tremble together. The gain moves between 0.3 and 1, and the tiny random phase roughens it.
  sheep_baa: () =>
    voice(1.02, {
      pitch: vibrato(glide([0, 235], [0.15, 285], [0.8, 262], [1.02, 215]), 8.2, 0.08, 0.1),
      vowels: [
        [0, 'm'],
        [0.07, 'm'],
        [0.16, 'ae'],
        [0.9, 'ae'],
        [1.02, 'e'],
      ],
      mouthSize: 0.86,
      breathiness: 0.12,
      roughness: 0.16,
    })
      .gain((now) => 1 - 0.7 * (0.5 + 0.5 * Math.sin(2 * Math.PI * 8.2 * now + random(0, 0.02))))
      .envelope([0, 0.1], [0.12, 1], [0.8, 0.85], [1.02, 0])
      .distort(1.9)
      .reverb(yard),
};
