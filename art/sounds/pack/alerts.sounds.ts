/*
 * Makes short attention sounds: bells, beeps, pops and coins. Most recipes strike a modelled body
 * or play a tuned instrument, add a brief noise or tone for the attack, and finish in one of two
 * shared rooms or their own reverb. The coin fall is exported as a function of pitch and hit
 * count, and the coin drop recipe here builds on it.
 */
import { glide, ramp, noteToHz } from '../studio/curve.ts';
import { random } from '../studio/random.ts';
import { chimeBar, marimba, pluck } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { noise, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.5, wetLevel: 0.18, dampingHz: 7000 };
const hall = { seconds: 1.1, wetLevel: 0.25, dampingHz: 6500 };

/** A coin falls on a table and spins until it lies still. It hits the table faster and faster. */
export const coinLanding = (hz: number, hitCount: number, firstPause = 0.13): Wave =>
  mixMany(hitCount, (i) => {
    // Runs from 0 up to just below 1, so the last hit still has some length and level.
    const share = i / hitCount;
    // Each pause is 0.8 times the one before, so all hits start within four times firstPause. With
    // 0.13 the first gap is 0.104 s, and the eleventh hit comes at about 0.46 s. The added 0.04
    // keeps the last hits audible, and the cycle of three small pitch offsets stops neighbours
    // from sounding identical.
    return strike(bodies.coin, hz * (1 + 0.012 * (i % 3)), { seconds: 0.4 - 0.25 * share, hardness: 0.9 })
      .gain(0.7 * (1 - share) ** 1.2 + 0.04)
      .delay(firstPause * (1 - 0.8 ** i) * 4)
      .pan(share - 0.5);
  });

export const sounds: Recipes = {
  ding: () => chimeBar('E6', 1.2, 0.75).reverb(studio),

  // Four rising notes move from left to right, pan -0.6 to 0.6, each a little softer than the
  // last.
  chime: () =>
    mix(
      ...['C6', 'E6', 'G6', 'C7'].map((pitch, i) =>
        chimeBar(pitch, 1.3, 0.7)
          .gain(1 - i * 0.1)
          .delay(i * 0.085)
          .pan(i * 0.4 - 0.6),
      ),
    ).reverb(hall),

  notify: () =>
    mix(
      mix(marimba('G5', 0.5), chimeBar('G6', 0.5).gain(0.3)),
      mix(marimba('D6', 0.7), chimeBar('D7', 0.8).gain(0.35)).delay(0.13),
    ).reverb(studio),

  bell: () => strike(bodies.bell, 620, { seconds: 2.2, hardness: 0.95 }).reverb(hall),

  doorbell: () =>
    mix(
      strike(bodies.bar, noteToHz('E5'), { seconds: 1.6, hardness: 0.55 }),
      strike(bodies.bar, noteToHz('C5'), { seconds: 1.8, hardness: 0.55 }).delay(0.42),
      noise(0.01).bandPass(900, 1).decay(0.02).gain(0.3),
    ).reverb({ seconds: 0.8, wetLevel: 0.3, dampingHz: 4000 }),

  // The short tone falls from 4500 Hz to 1850 Hz, the pitch of the glass, so its attack melts into
  // the ring.
  ping: () =>
    mix(
      strike(bodies.glass, 1850, { seconds: 0.9, hardness: 0.5 }),
      tone(0.02, glide([0, 4500], [0.02, 1850]))
        .decay(0.02)
        .gain(0.4),
    ).reverb({ seconds: 0.7, wetLevel: 0.3, preDelay: 0.05 }),

  // The triangle bends at the same times and stays exactly an octave above the sine, so the two
  // fuse into one sound. Change both glides together.
  blip: () =>
    mix(
      tone(0.11, glide([0, 620], [0.09, 1240])).envelope([0, 0], [0.004, 1], [0.07, 0.8], [0.11, 0]),
      tone(0.11, glide([0, 1240], [0.09, 2480]), 'triangle')
        .decay(0.1)
        .gain(0.25),
    ).reverb({ seconds: 0.35, wetLevel: 0.3 }),

  alert_beep: () =>
    mixMany(4, (i) => {
      // Even beeps are low and odd ones high, and the delays group them into two low-high pairs.
      const hz = i % 2 ? 2093 : 1568;
      // The delay list must have one entry per beep. With a count above 4, the extra beeps would
      // fall back to 0 and pile onto the first.
      return mix(tone(0.08, hz, 'square').gain(0.3), tone(0.08, hz), tone(0.08, hz / 2).gain(0.4))
        .lowPass(6500)
        .envelope([0, 0], [0.004, 1], [0.065, 0.85], [0.08, 0])
        .delay([0, 0.095, 0.31, 0.405][i] ?? 0);
    }).reverb({ seconds: 0.45, wetLevel: 0.2 }),

  message_pop: () =>
    mix(
      tone(0.09, glide([0, 300], [0.06, 900])).envelope([0, 0], [0.003, 1], [0.05, 0.7], [0.09, 0]),
      marimba('A5', 0.35).gain(0.6).delay(0.075),
    ).reverb(studio),

  // The drawer noise starts at 0.16 and lasts 0.22 s, so it ends at 0.38, just as the thud and the
  // coins begin. The power of 1.6 crowds coins towards that moment: a draw of 0.5 gives a start
  // near 0.51 instead of 0.58.
  cash_register: () =>
    mix(
      // The cash register's catch, its bell, then the drawer full of coins.
      mix(noise(0.03).bandPass(1900, 1.5).decay(0.03), strike(bodies.wood, 420, { seconds: 0.07 })).gain(0.8),
      strike(bodies.bell, 2050, { seconds: 1.3, hardness: 0.7 }).gain(0.8).delay(0.07),
      noise(0.22)
        .bandPass(ramp([0, 700], [0.2, 1600]), 1.2)
        .envelope([0, 0], [0.15, 0.5], [0.22, 0])
        .delay(0.16),
      strike(bodies.skin, 130, { seconds: 0.14 }).gain(0.7).delay(0.38),
      mixMany(14, () =>
        strike(bodies.coin, random(3200, 6400), { seconds: random(0.06, 0.18) })
          .gain(random(0.08, 0.3))
          .delay(0.38 + random() ** 1.6 * 0.4)
          .pan(random(-0.7, 0.7)),
      ),
    ).reverb(studio),

  coin_drop: () =>
    mix(coinLanding(2900, 11), noise(0.01).highPass(4000).decay(0.01).gain(0.2)).reverb(studio),

  // The uneven start times sound like coins thrown by hand. Two plucks answer after the last coin
  // at 0.47.
  tip_jar: () =>
    mix(
      ...[0, 0.11, 0.2, 0.34, 0.47].map((start, i) =>
        mix(
          strike(bodies.glass, 1350 + 90 * (i % 3), { seconds: 0.5, hardness: 0.8 }).gain(0.6),
          strike(bodies.coin, random(3600, 5600), { seconds: 0.22 }).gain(0.5),
        )
          .gain(random(0.6, 1))
          .delay(start)
          .pan(random(-0.5, 0.5)),
      ),
      pluck('C6', 0.6, 0.8).gain(0.35).delay(0.6),
      pluck('G6', 0.6, 0.8).gain(0.35).delay(0.66),
    ).reverb(studio),
};
