/*
 * Imitates weather, water, fire, electricity and ice. Most recipes shape long noise beds with
 * moving filters and scatter many short random events on top. Random gusts and fixed curves steer
 * pitch, filter and gain, and where several layers read the same curve they react as one source.
 * Random values are drawn again whenever a recipe runs, so two calls differ in detail.
 */
import { bubble, gurgle, whoosh } from '../studio/air.ts';
import { glide, ramp } from '../studio/curve.ts';
import { kick } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { bodies, strike } from '../studio/strike.ts';
import { crackle, noise, detunedTones, rumble, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/** A level that rises and falls at random, about `rate` times a second, like wind and flames. */
const gusts = (seconds: number, rate: number, depth: number) => {
  // Points lie 1 / rate seconds apart, and the two extra ones carry the curve past the end of the
  // sound. For 1.45 s at a rate of 9 there are 16 points, the last at about 1.67 s. Levels stay
  // between 1 - depth and 1, so only a depth of 1 can reach silence.
  const points = Array.from(
    { length: Math.ceil(seconds * rate) + 2 },
    (_, i) => [i / rate, 1 - random(0, depth)] as const,
  );
  return ramp(...points);
};

/**
 * Every call draws a new bubble pitch and length, so call it once for each drop instead of reusing
 * one wave.
 */
const drop = (): Wave =>
  mix(noise(0.006).highPass(3000).decay(0.007), bubble(random(1100, 3600), random(0.015, 0.035)).gain(0.7));

export const sounds: Recipes = {
  // The first crack comes at once, and the others spread out because the index multiplies a random
  // pause: the seventh falls between 0.07 and 0.3 s. Two separate rumbles, left and right, have
  // their own gusts, which makes the thunder wide.
  thunder: () =>
    mix(
      mixMany(7, (i) =>
        noise(0.3)
          .lowPass(glide([0, random(3500, 9000)], [0.25, 350]))
          .decay(random(0.08, 0.3))
          .gain(random(0.6, 1.3))
          .pan(random(-0.7, 0.7))
          .delay(i * random(0.012, 0.05)),
      ),
      rumble(2.4)
        .lowPass(glide([0, 900], [2.4, 140]))
        .gain(gusts(2.4, 7, 0.75))
        .envelope([0, 0.7], [0.25, 2], [2.4, 0])
        .pan(-0.4),
      rumble(2.4)
        .lowPass(glide([0, 700], [2.4, 120]))
        .gain(gusts(2.4, 5, 0.75))
        .envelope([0, 0.7], [0.5, 2], [2.4, 0])
        .pan(0.4),
    )
      .distort(1.8)
      .reverb({ seconds: 2.2, wetLevel: 0.4, dampingHz: 1500, preDelay: 0.05 }),

  // Drops start within 2.3 s, so the last ones still fall inside the 2.4 s bed and its fade.
  rain_burst: () =>
    mix(
      noise(2.4).bandPass(5200, 0.5).pan(-0.5).gain(0.3),
      noise(2.4).bandPass(3600, 0.5).pan(0.5).gain(0.3),
      noise(2.4).lowPass(500).gain(0.14),
      mixMany(230, () =>
        drop()
          .gain(random(0.15, 0.8))
          .pan(random(-0.9, 0.9))
          .delay(random() * 2.3),
      ),
    )
      .envelope([0, 0.4], [0.25, 1], [1.6, 0.9], [2.4, 0])
      .reverb({ seconds: 0.4, wetLevel: 0.12 }),

  wind_gust: () => {
    // One curve moves all three filters, so the layers howl together. At 0.5 s it gives bands at
    // 780 and about 1186 Hz and a low-pass at 936.
    const howl = glide([0, 330], [0.5, 780], [0.8, 640], [1.05, 860], [1.45, 300]);
    return mix(
      noise(1.45)
        .bandPass(howl, 9)
        .gain(2.6)
        .pan(ramp([0, -0.6], [1.45, 0.4])),
      noise(1.45)
        .bandPass((now) => howl(now) * 1.52, 12)
        .gain(1.5)
        .pan(ramp([0, 0.5], [1.45, -0.5])),
      noise(1.45)
        .lowPass((now) => howl(now) * 1.2)
        .gain(0.5),
    )
      .gain(gusts(1.45, 9, 0.35))
      .envelope([0, 0.1], [0.5, 1], [1, 0.9], [1.45, 0])
      .reverb({ seconds: 0.8, wetLevel: 0.2, dampingHz: 3000 });
  },

  // Noise, rumble filter and rumble level all peak around 0.2 s, which makes the ignition. The
  // noise ends at 0.8 s, and rumble and crackle carry the burning on.
  fire_whoosh: () =>
    mix(
      noise(0.8)
        .lowPass(glide([0, 400], [0.22, 3800], [0.8, 500]), 0.9)
        .envelope([0, 0.25], [0.2, 1.1], [0.8, 0]),
      rumble(1.9)
        .lowPass(glide([0, 300], [0.22, 1500], [1.9, 350]))
        .gain(gusts(1.9, 17, 0.65))
        .envelope([0, 0.4], [0.22, 2.4], [0.8, 1.3], [1.9, 0]),
      crackle(1.7, ramp([0, 20], [0.4, 130], [1.7, 50]))
        .bandPass(2800, 0.7)
        .envelope([0, 2], [1.2, 2.2], [1.7, 0])
        .delay(0.15),
    )
      .distort(1.7)
      .reverb({ seconds: 0.6, wetLevel: 0.16, dampingHz: 3500 }),

  // Drops fall back between 0.4 and 1.7 s. The power of 1.3 crowds them towards the start: a draw
  // of 0.5 lands near 0.93 s.
  water_splash: () =>
    mix(
      mix(kick(95, 0.18, 2).gain(0.9), noise(0.1).lowPass(2200).decay(0.12)),
      noise(0.9)
        .bandPass(glide([0, 900], [0.12, 3600], [0.9, 5200]), 0.6)
        .envelope([0, 0.3], [0.06, 1], [0.25, 0.55], [0.9, 0]),
      gurgle(1.2, 95, 260, 3200).gain(1.1),
      mixMany(34, () =>
        drop()
          .gain(random(0.1, 0.5))
          .pan(random(-0.9, 0.9))
          .delay(0.4 + random() ** 1.3 * 1.3),
      ),
    ).reverb({ seconds: 0.8, wetLevel: 0.22 }),

  electric_zap: () => {
    // A depth of 1 lets the arc fall close to 0, so the current can break off completely between
    // flashes.
    const arc = gusts(1.05, 38, 1);
    // The arc drives pitch, brightness and level at once. At 0.5 the saw is at 130 Hz with gain
    // 0.25, and the noise is centred on 4750 Hz with gain 0.16. The powers make weak moments much
    // quieter. The strong distortion comes before this gain, so it can't flatten the flicker.
    return mix(
      detunedTones(1.05, (now) => 100 * (1 + 0.6 * arc(now)), 'saw', 3, 40)
        .distort(4)
        .highPass(500)
        .gain((now) => arc(now) ** 2),
      noise(1.05)
        .bandPass((now) => 2500 + 4500 * arc(now), 1.5)
        .gain((now) => 1.3 * arc(now) ** 3),
      crackle(1.05, 420).highPass(2500).gain(1.5),
      tone(0.12, glide([0, 5200], [0.12, 400]), 'saw')
        .decay(0.15)
        .gain(0.9),
    )
      .envelope([0, 1], [0.15, 0.75], [0.7, 0.85], [1.05, 0])
      .distort(1.6)
      .reverb({ seconds: 0.5, wetLevel: 0.18 });
  },

  // Inside the function, bubble means the imported builder and not this recipe, so it does not
  // call itself.
  bubble: () =>
    mix(
      bubble(430, 0.1),
      bubble(620, 0.08).gain(0.75).pan(-0.3).delay(0.12),
      bubble(820, 0.07).gain(0.65).pan(0.3).delay(0.2),
      bubble(540, 0.09).gain(0.8).delay(0.31),
    ).reverb({ seconds: 0.4, wetLevel: 0.2 }),

  freeze_ice: () =>
    mix(
      whoosh(0.4, 1200, 6500, 0.3).gain(0.4),
      mixMany(60, (i) => {
        // The power below 1 in the delay shortens the gaps, so the crystals form faster and
        // faster: about 23 ms at first, 8 ms at the end. The last starts near 0.59 s, just before
        // the chord.
        const share = i / 60;
        // Pitch climbs with share plus a random offset of up to half an octave: the first crystal
        // lies between 1500 and about 2120 Hz, the last between about 4460 and 6310.
        return strike(bodies.glass, 1500 * 4 ** (share * 0.8 + random(0, 0.25)), {
          seconds: random(0.05, 0.25),
        })
          .gain(random(0.15, 0.5))
          .pan(random(-0.9, 0.9))
          .delay(share ** 0.8 * 0.6);
      }),
      crackle(0.7, ramp([0, 900], [0.7, 150]))
        .bandPass(4200, 0.8)
        .envelope([0, 1.8], [0.7, 0.5]),
      // The ice is solid now: a cold chord.
      ...[1568, 2349, 3136].map((hz) => strike(bodies.glass, hz, { seconds: 0.8 }).gain(0.3).delay(0.62)),
    ).reverb({ seconds: 1, wetLevel: 0.3, dampingHz: 10_000 }),
};
