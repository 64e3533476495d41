/*
 * Synthesizes short game effects in code, as a table of functions that each build and return a
 * finished wave when called. A recipe creates its layers, places them in time with `delay`, sums
 * them with `mix`, and adds reverb last so that the layers sound as if they share one room. Times
 * are in seconds and pitches are note names or Hz. The order of the chain matters: a filter or
 * gain before `distort` changes how hard the sound is driven, while one after it only shapes the
 * result.
 */
import { bubble, whoosh } from '../studio/air.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { chimeBar, leadSynth, marimba, pluck } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { crackle, noise, detunedTones, rumble, tone } from '../studio/tone.ts';
import { voice } from '../studio/voice.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/**
 * Five recipes share this room: coin, powerup, extra_life, jump and checkpoint. A change here is
 * heard in all of them, so give a recipe its own settings if only one should differ.
 */
const studio = { seconds: 0.5, wetLevel: 0.18, dampingHz: 7000 };

/**
 * The sweep ends before the sound does, which leaves a short low tail. With 3600, 260 and 0.22 the
 * saw voices reach 260 Hz at 0.154 s, and the plain tone falls from 5400 Hz to 260 Hz by 0.132 s.
 * The 20 ms of high noise supplies the click at the start.
 */
const shot = (high: number, low: number, seconds: number): Wave =>
  mix(
    detunedTones(seconds, glide([0, high], [seconds * 0.7, low]), 'saw', 3, 18).lowPass(
      glide([0, 9000], [seconds, 900]),
      2.5,
    ),
    tone(seconds, glide([0, high * 1.5], [seconds * 0.6, low])).gain(0.6),
    noise(0.02).highPass(3000).decay(0.02).gain(0.4),
  ).decay(seconds * 1.4);

export const sounds: Recipes = {
  // The second note enters at 0.075 s, just after the 0.07 s of the first synth note, so the two
  // are heard as a step up. The metal strikes are longer and ring across the join.
  coin: () =>
    mix(
      mix(leadSynth('E6', 0.07), strike(bodies.coin, 3100, { seconds: 0.2 }).gain(0.3)),
      mix(
        leadSynth('B6', 0.5, 0.8),
        chimeBar('B6', 0.7).gain(0.6),
        strike(bodies.coin, 3900, { seconds: 0.35 }).gain(0.2),
      ).delay(0.075),
    ).reverb(studio),

  // The rising sweep and the noise peak just before 0.6 s, where the chord of four notes enters.
  // The sweep fades until 0.62 s, so the two overlap by 20 ms and leave no hole. Move the chord's
  // delay together with the curve times.
  powerup: () =>
    mix(
      detunedTones(0.62, vibrato(glide([0, 180], [0.6, 1080]), 13, 0.05), 'square', 4, 14)
        .lowPass(glide([0, 700], [0.6, 7000]), 2)
        .envelope([0, 0], [0.02, 0.7], [0.55, 1], [0.62, 0]),
      noise(0.6)
        .bandPass(glide([0, 500], [0.6, 6000]), 2)
        .envelope([0, 0], [0.55, 0.4], [0.6, 0]),
      ...['A5', 'C#6', 'E6', 'A6'].map((pitch) => leadSynth(pitch, 0.36).gain(0.4).delay(0.6)),
    ).reverb(studio),

  // Five notes start 0.095 s apart, the last at 0.38 s. The closing chord waits until 0.5 s,
  // slightly longer than one step, which sets it off from the run.
  extra_life: () =>
    mix(
      ...(['G5', 'A5', 'C6', 'G5', 'E6'] as const).map((pitch, i) =>
        mix(marimba(pitch, 0.4), leadSynth(pitch, 0.12).gain(0.35)).delay(i * 0.095),
      ),
      mix(
        ...['C6', 'E6', 'G6'].map((pitch) => chimeBar(pitch, 0.9).gain(0.7)),
        leadSynth('C7', 0.4, 0.6).gain(0.25),
        marimba('C5', 0.5),
      ).delay(0.5),
    ).reverb(studio),

  // Both pitched layers end at 830 Hz at 0.25 s. The square voices pass through 260 Hz at 0.05 s
  // on the way, while the plain tone glides straight up, so they differ at first and meet at the
  // top.
  jump: () =>
    mix(
      detunedTones(0.26, glide([0, 210], [0.05, 260], [0.25, 830]), 'square', 3, 8)
        .lowPass(2600, 1.2)
        .envelope([0, 0], [0.008, 1], [0.18, 0.7], [0.26, 0]),
      tone(0.26, glide([0, 210], [0.25, 830]))
        .envelope([0, 1], [0.26, 0])
        .gain(0.7),
      whoosh(0.35, 500, 2600, 0.4).gain(0.3),
    ).reverb(studio),

  // Shots start 0.16 s apart but the first two last 0.22 s, so neighbours overlap. Left, right and
  // centre positions keep them distinct.
  laser: () =>
    mix(
      shot(3600, 260, 0.22).pan(-0.3),
      shot(3900, 280, 0.22).pan(0.3).delay(0.16),
      shot(3300, 180, 0.34).delay(0.32),
    ).reverb({ seconds: 0.5, wetLevel: 0.25, preDelay: 0.04 }),

  // Index 0 gives pan -0.25 at 0 s, and index 1 gives pan 0.25 at 0.27 s. Both shots have the same
  // ingredients, and only place and time tell them apart.
  blaster: () =>
    mixMany(2, (i) =>
      mix(
        shot(1100, 60, 0.28).distort(3),
        noise(0.22)
          .lowPass(glide([0, 5000], [0.2, 300]), 1.5)
          .decay(0.25)
          .gain(0.9),
        kick(60, 0.25).gain(0.9),
      )
        .pan(i * 0.5 - 0.25)
        .delay(i * 0.27),
    ).reverb({ seconds: 0.6, wetLevel: 0.25, dampingHz: 4000 }),

  // The layers are distorted together, so their gains also decide how much each one drives the
  // distortion. The crackle starts silent and peaks at 0.12 s, which lets the blast come first and
  // the debris after it.
  explosion: () =>
    mix(
      noise(0.06).decay(0.07).gain(1.2),
      noise(1.4)
        .lowPass(glide([0, 6500], [0.12, 1800], [1.4, 120]), 0.8)
        .decay(1.5, 0.004)
        .gain(1.6),
      tone(0.9, glide([0, 130], [0.5, 30]))
        .decay(1)
        .gain(1.5),
      rumble(1.5).lowPass(300).envelope([0, 0], [0.1, 1], [1.5, 0]),
      crackle(1.3, ramp([0, 900], [1.3, 40]))
        .bandPass(2600, 0.8)
        .envelope([0, 0], [0.12, 2.2], [1.3, 0]),
    )
      .distort(2.2)
      .reverb({ seconds: 1.3, wetLevel: 0.3, dampingHz: 2800 }),

  // Kick, noise, metal and falling square tone all start at once, so the ear hears one blow.
  // Distortion over the sum binds them together. Raising one gain therefore also changes how the
  // others sound.
  hit_impact: () =>
    mix(
      kick(75, 0.3, 5).gain(1.2),
      noise(0.09).bandPass(2300, 0.7).decay(0.09).gain(1.4),
      strike(bodies.metal, 560, { seconds: 0.3, hardness: 0.9 }).gain(0.45),
      tone(0.2, glide([0, 1300], [0.19, 150]), 'square')
        .lowPass(2600)
        .decay(0.22)
        .gain(1.1),
    )
      .distort(2)
      .reverb({ seconds: 0.8, wetLevel: 0.32 }),

  sword_clash: () =>
    mix(
      noise(0.012).highPass(2500).decay(0.015),
      strike(bodies.metal, 1240, { seconds: 1, hardness: 1.05 }).gain(0.45),
      strike(bodies.metal, 1730, { seconds: 0.8, hardness: 1.1 }).gain(0.35).pan(0.4),
      // One blade slides along the other.
      noise(0.34)
        .bandPass(glide([0, 3500], [0.3, 9000]), 7)
        .envelope([0, 0], [0.03, 0.9], [0.34, 0])
        .delay(0.05)
        .pan(-0.3),
    ).reverb({ seconds: 0.9, wetLevel: 0.25, dampingHz: 9000 }),

  // 24 chimes climb the scale while noise swells and fades beneath them. They start 0.033 s apart
  // with at most 0.012 s of jitter, so the timing is uneven but the chimes stay in order.
  magic_sparkle: () => {
    const scale = ['C6', 'D6', 'E6', 'G6', 'A6', 'C7', 'D7', 'E7', 'G7', 'A7', 'C8'];
    return mix(
      mixMany(24, (i) => {
        // Position in the run picks the note, and the random part blurs it by up to two steps. For
        // i = 12 the base is 5.5, so the result is 5 to 7. For i = 23 the base is about 10.54, and
        // the clamp holds the index at 10, the last note.
        const step = Math.min(scale.length - 1, Math.floor((i / 24) * scale.length + random(0, 2)));
        return chimeBar(scale[step] ?? 'C7', 0.6, 0.7)
          .gain(random(0.3, 0.7))
          .pan(random(-0.9, 0.9))
          .delay(i * 0.033 + random(0, 0.012));
      }),
      noise(1).highPass(6500).envelope([0, 0], [0.5, 0.1], [1, 0]),
    ).reverb({ seconds: 1.5, wetLevel: 0.4, dampingHz: 9000 });
  },

  teleport: () => {
    // A gain between 0 and 1 that pulses faster and faster. The pulse rate is the slope of the
    // phase, 8 + 44 * now, so it goes from 8 Hz to about 39 Hz at 0.7 s. Using 22 for the square
    // term gives 44 in the rate.
    const spin = (now: number) => 0.5 + 0.5 * Math.sin(2 * Math.PI * (8 * now + 22 * now * now));
    // The tone and noise swell until 0.66 s and are gone at 0.7 s. The kick at 0.69 s covers that
    // cut, and the chimes follow between 0.7 and 0.95 s.
    return mix(
      detunedTones(0.7, vibrato(glide([0, 140], [0.7, 1500]), 31, 0.12), 'triangle', 5, 30)
        .gain(spin)
        .envelope([0, 0.35], [0.08, 0.6], [0.66, 1], [0.7, 0]),
      noise(0.7)
        .bandPass(glide([0, 400], [0.68, 8000]), 3)
        .envelope([0, 0], [0.66, 0.9], [0.7, 0]),
      // The thing disappears with a thump and leaves glitter behind.
      kick(60, 0.3).gain(0.9).delay(0.69),
      mixMany(9, () =>
        chimeBar(random(2200, 5200), 0.4)
          .gain(0.2)
          .pan(random(-0.9, 0.9))
          .delay(0.7 + random() * 0.25),
      ),
    ).reverb({ seconds: 1.1, wetLevel: 0.35 });
  },

  // Each saw voice starts 20% low and reaches its pitch at 0.18 s, while the filter opens to 3600
  // Hz at 0.16 s and closes again. The glass strikes come in during that opening.
  shield: () =>
    mix(
      mix(
        ...[98, 147, 196, 294].map((hz) => detunedTones(1.1, glide([0, hz * 0.8], [0.18, hz]), 'saw', 4, 14)),
      )
        .lowPass(ramp([0, 200], [0.16, 3600], [0.5, 1200], [1.1, 400]), 3)
        .envelope([0, 0], [0.1, 1], [0.5, 0.6], [1.1, 0]),
      strike(bodies.glass, 880, { seconds: 1.3, hardness: 0.7 }).gain(0.35).delay(0.1),
      strike(bodies.glass, 1318, { seconds: 1.1, hardness: 0.7 }).gain(0.25).pan(0.5).delay(0.13),
    ).reverb({ seconds: 1, wetLevel: 0.3 }),

  // The plucked notes move from pan -0.6 to 0.6 as they rise. The soft tones get their Hz from
  // factors of 440: 1.587 gives about 698 for F5, and 2 gives 880 for A5. Any other name falls
  // through to the C6 factor, so a new pitch needs its own case.
  health_pickup: () =>
    mix(
      bubble(380, 0.12).gain(0.7),
      ...['F4', 'A4', 'C5', 'F5', 'A5', 'C6'].map((pitch, i) =>
        pluck(pitch, 1.1, 0.45)
          .pan(i * 0.24 - 0.6)
          .delay(0.05 + i * 0.055),
      ),
      ...['F5', 'A5', 'C6'].map((pitch) =>
        tone(0.6, 440 * (pitch === 'F5' ? 1.587 : pitch === 'A5' ? 2 : 2.378))
          .envelope([0, 0], [0.15, 0.14], [0.6, 0])
          .delay(0.3),
      ),
    ).reverb({ seconds: 0.9, wetLevel: 0.3 }),

  // `as const` keeps each row a tuple, so the pitch stays a string and the times stay numbers. The
  // notes end at 0.62 s and the minor chord follows at 0.64 s with the tom. The chord holds until
  // 0.3 s, then sags to 89% of its pitch, for example from 261.6 to about 233 Hz.
  game_over: () =>
    mix(
      ...(
        [
          ['C5', 0, 0.2],
          ['A4', 0.21, 0.2],
          ['F4', 0.42, 0.2],
        ] as const
      ).map(([pitch, start, seconds]) =>
        mix(leadSynth(pitch, seconds), marimba(pitch, 0.3).gain(0.6)).delay(start),
      ),
      mix(
        ...[174.6, 207.7, 261.6].map((hz) =>
          detunedTones(
            0.8,
            vibrato(glide([0, hz], [0.3, hz], [0.8, hz * 0.89]), 5.5, 0.012, 0.2),
            'square',
            3,
            9,
          ),
        ),
      )
        .lowPass(ramp([0, 2400], [0.8, 500]))
        .envelope([0, 0], [0.01, 0.8], [0.8, 0])
        .delay(0.64),
      tom(87, 0.6).delay(0.64),
    ).reverb({ seconds: 0.9, wetLevel: 0.25 }),

  // The two-note pickup runs from 0.2 to 0.34 s, and the chord lands at 0.36 s with a quiet snare
  // on the same delay. Move both delays together or the accent splits.
  checkpoint: () =>
    mix(
      whoosh(0.28, 700, 4200, 0.8).gain(ramp([0, 1.4], [0.15, 0.45])),
      strike(bodies.wood, 520, { seconds: 0.04 }).gain(0.3),
      mix(leadSynth('D5', 0.14), leadSynth('A5', 0.14), marimba('D5')).gain(0.6).delay(0.2),
      mix(
        leadSynth('G5', 0.55, 0.8),
        leadSynth('D6', 0.55, 0.8),
        leadSynth('B5', 0.55, 0.8),
        chimeBar('G6', 1),
        chimeBar('D7', 0.9),
      )
        .gain(0.5)
        .delay(0.36),
      snare(0.14).gain(0.25).delay(0.36),
    ).reverb(studio),

  // Two voices roar together, the second at 0.74 of the pitch with a larger mouth, one on each
  // side. Both are normalized before mixing so neither drowns the other. The shared envelope comes
  // before the distortion, so loud moments also get rougher, and the low-pass afterwards trims the
  // harsh overtones that the distortion adds.
  boss_roar: () =>
    mix(
      ...[1, 0.74].map((pitch, i) =>
        voice(1.6, {
          pitch: vibrato(
            glide([0, 75 * pitch], [0.25, 140 * pitch], [0.9, 115 * pitch], [1.6, 55 * pitch]),
            9,
            0.05,
          ),
          vowels: [
            [0, 'o'],
            [0.3, 'a'],
            [1, 'ae'],
            [1.6, 'o'],
          ],
          mouthSize: 1.55 + i * 0.3,
          breathiness: 0.05,
          roughness: 0.38,
        })
          .normalize(1)
          .pan(i - 0.5),
      ),
      rumble(1.6).lowPass(150).gain(0.5),
    )
      .envelope([0, 0.25], [0.12, 0.8], [0.4, 1], [1, 0.85], [1.6, 0])
      .distort(1.9)
      .lowPass(5200)
      .reverb({ seconds: 1.6, wetLevel: 0.3, dampingHz: 3000 }),
};
