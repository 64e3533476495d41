/*
 * Synthesises the short sounds for alerts, goals, votes, bosses, jars and fireworks. Each recipe
 * is a function that layers sources, shifts them with delays in seconds and sends the sum through
 * an echo. The order of the last steps matters. Distortion comes before the echo, so that it
 * roughens the hit and not the room. A cut after the echo fixes where the sound ends, while a cut
 * before it shortens only the dry sound, which the echo then softens.
 */
import { bubble, gurgle, whoosh } from '../studio/air.ts';
import { glide, ramp, vibrato } from '../studio/curve.ts';
import { cymbal, kick, snare, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { brass, chimeBar, leadSynth, marimba, whistle } from '../studio/instruments.ts';
import { bodies, strike } from '../studio/strike.ts';
import { crackle, noise, detunedTones, rumble, tone } from '../studio/tone.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

/**
 * Both combo sounds share this short echo.
 */
const studio = { seconds: 0.45, wetLevel: 0.16, dampingHz: 5500 };
/**
 * The longer and wetter echo is for the sounds that end in a big chord, such as `goal_hit` and
 * `boss_ko`. A change here is heard in all of them.
 */
const stage = { seconds: 0.9, wetLevel: 0.25, dampingHz: 5500 };

/** An exploding firework: a bang that gets duller, then crackling sparks. */
const burst = (): Wave =>
  mix(
    kick(58, 0.45, 4).gain(1.3),
    noise(0.5)
      .lowPass(glide([0, 7500], [0.45, 350]))
      .decay(0.5)
      .gain(1.3),
    crackle(0.9, ramp([0, 60], [0.2, 260], [0.9, 60]))
      .bandPass(3600, 0.7)
      .envelope([0, 0], [0.15, 2.2], [0.9, 0]),
  );

export const sounds: Recipes = {
  /** Viewers hear this sound hundreds of times in a stream: it is deep, soft and very short. */
  alert_pop: () =>
    mix(
      tone(0.15, glide([0, 210], [0.035, 500], [0.15, 440])).envelope(
        [0, 0],
        [0.006, 1],
        [0.05, 0.55],
        [0.15, 0],
      ),
      tone(0.12, glide([0, 110], [0.035, 250], [0.12, 220])).envelope([0, 0], [0.006, 0.6], [0.12, 0]),
      marimba('A4', 0.3, 0.7).gain(0.6).delay(0.012),
      noise(0.02).bandPass(1100, 0.7).decay(0.022).gain(0.5),
    ).reverb({ seconds: 0.3, wetLevel: 0.14, dampingHz: 3000 }),

  // All layers start together as one blow. The drum skin at 73 Hz lies on the lowest brass note,
  // 73.4 Hz, so the two melt into one deep note.
  alert_big: () =>
    mix(
      kick(48, 0.7, 5).gain(1.3),
      noise(0.22)
        .lowPass(glide([0, 6000], [0.2, 400]))
        .decay(0.24)
        .gain(1.2),
      strike(bodies.skin, 73, { seconds: 0.9, pitchBend: 0.6 }).gain(0.9),
      brass([73.4, 146.8, 220, 293.7], 0.7, 1.2).gain(1.1),
      noise(0.12).bandPass(1100, 0.7).decay(0.14).gain(1.3),
      cymbal(0.8, 0.8).gain(0.14),
    )
      .distort(1.6)
      .reverb({ seconds: 1.3, wetLevel: 0.25, dampingHz: 3200 })
      .truncate(1.4),

  // The notes start every 60 ms but last 80 ms, so each overlaps the next and the climb has no
  // gaps.
  combo_up: () =>
    mix(
      leadSynth('C5', 0.08),
      leadSynth('G5', 0.08).delay(0.06),
      mix(leadSynth('C6', 0.28, 0.8), marimba('C5', 0.3), chimeBar('G6', 0.5).gain(0.35)).delay(0.12),
      whoosh(0.16, 700, 4200, 0.8).gain(0.35),
    ).reverb(studio),

  // The melody falls with notes at 0.10, 0.17 and 0.24 s, and the closing chord at 0.3 s comes
  // almost in the same step.
  combo_end: () =>
    mix(
      // A rubber stamp hits the paper, then a short melody.
      mix(kick(70, 0.25), strike(bodies.wood, 230, { seconds: 0.12 }), noise(0.04).lowPass(3000).decay(0.05)),
      ...['G5', 'E5', 'C5'].map((pitch, i) =>
        marimba(pitch, 0.4)
          .gain(0.6)
          .delay(0.1 + i * 0.07),
      ),
      brass(['C4', 'E4', 'G4', 'C5'], 0.5, 0.8).gain(0.8).delay(0.3),
      cymbal(0.5).gain(0.12).delay(0.3),
    )
      .truncate(0.9)
      .reverb(studio),

  // Two chords of 0.13 s start 0.15 s apart, which leaves a tiny gap before each following chord.
  // Delays add up: the chimes inside the last group start at 0.30, 0.35 and 0.40 s.
  goal_hit: () =>
    mix(
      mix(kick(55, 0.4), snare(0.2).gain(0.6), brass(['G4', 'B4', 'D5'], 0.13, 1)),
      brass(['A4', 'C5', 'E5'], 0.13, 1).delay(0.15),
      mix(
        brass(['G4', 'C5', 'E5', 'G5', 'C6'], 0.95, 1.1),
        cymbal(1.1).gain(0.22),
        tom(65, 0.6),
        ...['C6', 'G6', 'C7'].map((pitch, i) =>
          chimeBar(pitch)
            .gain(0.25)
            .delay(i * 0.05),
        ),
      ).delay(0.3),
    )
      .truncate(1.4)
      .reverb(stage),

  // The rising tone climbs two octaves, from 196 to 784 Hz, while its filter opens. It fades out
  // at 0.34 s, just after the chord enters at 0.33 s. Move both together, or a hole opens before
  // the chord.
  hype_up: () =>
    mix(
      detunedTones(0.34, glide([0, 196], [0.32, 784]), 'saw', 4, 16)
        .lowPass(glide([0, 800], [0.32, 7000]), 1.5)
        .envelope([0, 0.3], [0.3, 1], [0.34, 0]),
      mix(
        ...['G4', 'D5', 'G5', 'B5'].map((pitch) => leadSynth(pitch, 0.55, 0.9).gain(0.5)),
        kick(58, 0.35),
        cymbal(0.8).gain(0.18),
      ).delay(0.33),
    )
      .truncate(0.95)
      .reverb(stage),

  // This is built like `hype_up` but climbs three octaves, from 110 to 880 Hz. The nine snare hits
  // grow from a gain of 0.2 to 0.68, and the last is at 0.416 s, so the roll leads into the chord
  // at 0.49 s.
  hype_max: () =>
    mix(
      detunedTones(0.5, glide([0, 110], [0.48, 880]), 'saw', 5, 24)
        .lowPass(glide([0, 600], [0.48, 9000]), 1.5)
        .envelope([0, 0.2], [0.47, 1], [0.5, 0]),
      mixMany(9, (i) =>
        snare(0.07)
          .gain(0.2 + i * 0.06)
          .delay(i * 0.052),
      ),
      mix(
        kick(46, 0.7, 5).gain(1.3),
        brass(['A3', 'E4', 'A4', 'C#5', 'E5', 'A5'], 1.1, 1.2),
        mix(...['A4', 'E5', 'A5', 'C#6'].map((pitch) => leadSynth(pitch, 1, 0.9).gain(0.35))),
        cymbal(1.4).gain(0.28),
      ).delay(0.49),
    )
      .truncate(1.8)
      .reverb(stage),

  // The soft tone glides from 220 to 294 Hz, the same step as from A4 to D5 but an octave lower,
  // and so supports the two marimba notes.
  timer_add: () =>
    mix(
      marimba('A4', 0.35, 0.6),
      marimba('D5', 0.4, 0.6).delay(0.085),
      tone(0.2, glide([0, 220], [0.2, 294])).envelope([0, 0], [0.03, 0.35], [0.2, 0]),
    ).reverb({ seconds: 0.4, wetLevel: 0.15, dampingHz: 3000 }),

  // The bells ring at 0, 0.23 and 0.46 s. The final chord at 0.69 s is the fourth beat, so its
  // delay must stay three times the bells' spacing.
  timer_end: () =>
    mix(
      mixMany(3, (i) =>
        mix(strike(bodies.bell, 523, { seconds: 0.9, hardness: 0.95 }), leadSynth('C5', 0.2).gain(0.5)).delay(
          i * 0.23,
        ),
      ),
      mix(brass(['C3', 'G3', 'C4'], 0.7, 0.9), tom(65, 0.7)).delay(0.69),
    )
      .truncate(1.5)
      .reverb(stage),

  // The skin sounds at half the pitch of the wood, an octave lower, and gives the tick some body.
  vote_tick: () =>
    mix(
      strike(bodies.wood, 780, { seconds: 0.09, hardness: 0.8 }),
      strike(bodies.skin, 390, { seconds: 0.08 }).gain(0.5),
    ).reverb({ seconds: 0.25, wetLevel: 0.12 }),

  auction_bid: () =>
    mix(
      strike(bodies.wood, 470, { seconds: 0.11 }),
      strike(bodies.skin, 210, { seconds: 0.1 }).gain(0.7),
      noise(0.006).highPass(1500).decay(0.008).gain(0.5),
    ).reverb({ seconds: 0.5, wetLevel: 0.2, dampingHz: 4000 }),

  // The quiet knock at 0.13 s is the gavel bouncing. The echo waits 30 ms, which keeps the first
  // blow clear of it.
  gavel_slam: () =>
    mix(
      strike(bodies.wood, 290, { seconds: 0.2 }),
      strike(bodies.wood, 196, { seconds: 0.3, hardness: 0.8 }).gain(0.8),
      kick(72, 0.35).gain(1.2),
      noise(0.03).decay(0.035).gain(0.9),
      strike(bodies.wood, 290, { seconds: 0.12 }).gain(0.25).delay(0.13),
    )
      .distort(1.8)
      .reverb({ seconds: 1.2, wetLevel: 0.3, dampingHz: 3800, preDelay: 0.03 })
      .truncate(1),

  boss_hit: () =>
    mix(
      kick(105, 0.13, 3),
      noise(0.05).bandPass(1500, 0.8).decay(0.06).gain(1.3),
      tone(0.08, glide([0, 620], [0.08, 190]), 'square')
        .lowPass(1800)
        .decay(0.09)
        .gain(0.35),
    )
      .distort(1.8)
      .reverb({ seconds: 0.25, wetLevel: 0.1 }),

  // Compared with `boss_hit`, the kick is lower and longer, the tone falls further, from 900 to
  // 130 Hz, and some metal rings along.
  boss_hit_big: () =>
    mix(
      kick(62, 0.4, 5).gain(1.3),
      noise(0.16)
        .lowPass(glide([0, 7000], [0.15, 600]))
        .decay(0.17)
        .gain(1.5),
      strike(bodies.metal, 330, { seconds: 0.3 }).gain(0.3),
      tone(0.2, glide([0, 900], [0.2, 130]), 'saw')
        .lowPass(2600)
        .decay(0.2)
        .gain(0.5),
    )
      .distort(2)
      .reverb({ seconds: 0.7, wetLevel: 0.22, dampingHz: 4000 })
      .truncate(0.8),

  // The parts follow each other closely. The whistle starts at 0.17 s and lasts 1 s, so it ends as
  // the thud comes at 1.17 s. The short chord ends at 1.42 s and the long one starts at 1.44 s. A
  // longer fall means moving every later delay by the same amount.
  boss_ko: () =>
    mix(
      // A puff, a long fall, and at 1.3 s the impact with a fanfare.
      mix(
        kick(60, 0.4, 4).gain(1.2),
        noise(0.3)
          .lowPass(glide([0, 5500], [0.28, 400]))
          .decay(0.32)
          .gain(1.4),
      ),
      whistle(1, vibrato(glide([0, 1250], [0.2, 2300], [1, 520]), 9, 0.02), 0.08)
        .envelope([0, 0], [0.1, 0.4], [0.8, 0.5], [1, 0])
        .delay(0.17),
      mix(kick(80, 0.2), noise(0.05).lowPass(1500).decay(0.06)).gain(0.8).delay(1.17),
      mix(brass(['C4', 'E4', 'G4', 'C5'], 0.12, 1)).delay(1.3),
      mix(brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.9, 1.1), cymbal(1).gain(0.22), tom(65, 0.6)).delay(1.44),
    )
      .truncate(2.5)
      .reverb(stage),

  // The brass notes at 98 and 103.8 Hz are only a semitone apart. They beat against each other
  // about six times a second, which makes the chord growl.
  boss_appear: () =>
    mix(
      kick(44, 0.6, 4).gain(1.5),
      noise(0.2)
        .lowPass(glide([0, 2200], [0.2, 250]))
        .decay(0.2)
        .gain(1.4),
      brass([65.4, 98, 103.8, 130.8], 0.9, 1).gain(0.8).delay(0.12),
      rumble(1).lowPass(200).envelope([0, 1], [1, 0]),
    )
      .distort(1.7)
      .reverb({ seconds: 1.4, wetLevel: 0.28, dampingHz: 2800 })
      .truncate(1.5),

  bubble_pop: () =>
    mix(bubble(520, 0.07), noise(0.006).highPass(2500).decay(0.007).gain(0.5)).reverb({
      seconds: 0.2,
      wetLevel: 0.15,
    }),

  // The slap comes first, then spray whose band of noise rises from 900 to 4600 Hz, with a gurgle
  // underneath.
  splash: () =>
    mix(
      mix(kick(90, 0.2, 2).gain(0.8), noise(0.12).lowPass(2400).decay(0.13)),
      noise(0.6)
        .bandPass(glide([0, 900], [0.1, 3200], [0.6, 4600]), 0.6)
        .envelope([0, 0.3], [0.06, 1], [0.2, 0.4], [0.6, 0]),
      gurgle(0.8, 60, 280, 2800),
    )
      .reverb({ seconds: 0.5, wetLevel: 0.18 })
      .truncate(1.1),

  // The second strike on the glass is the bounce. `jar_full` uses the same 1480 Hz, so both sounds
  // belong to the same jar.
  jar_drop: () =>
    mix(
      strike(bodies.glass, 1480, { seconds: 0.35, hardness: 0.75 }).gain(0.7),
      strike(bodies.coin, 3300, { seconds: 0.14 }).gain(0.35),
      strike(bodies.glass, 1480, { seconds: 0.2, hardness: 0.7 }).gain(0.25).delay(0.07),
    ).reverb({ seconds: 0.25, wetLevel: 0.14 }),

  // The power of 1.3 moves the coins towards the start: a random value of 0.5 gives 0.28 s, not
  // 0.35 s. The melody climbs from 0.10 to 0.34 s, and the chord follows at 0.44 s.
  jar_full: () =>
    mix(
      mixMany(26, () =>
        mix(
          strike(bodies.coin, random(2800, 5600), { seconds: random(0.08, 0.2) }),
          strike(bodies.glass, 1480, { seconds: 0.2 }).gain(0.4),
        )
          .gain(random(0.2, 0.5))
          .pan(random(-0.8, 0.8))
          .delay(random() ** 1.3 * 0.7),
      ),
      ...['C5', 'E5', 'G5', 'C6'].map((pitch, i) => marimba(pitch, 0.5).delay(0.1 + i * 0.08)),
      mix(
        brass(['C4', 'G4', 'C5', 'E5'], 0.7, 0.9),
        chimeBar('C7', 0.9).gain(0.3),
        cymbal(0.8).gain(0.15),
      ).delay(0.44),
    )
      .truncate(1.3)
      .reverb(stage),

  // The whistle and the hiss rise together and both fade to nothing at 0.75 s. The bang is a
  // separate sound, `firework_burst`.
  firework_launch: () =>
    mix(
      kick(80, 0.15).gain(0.8),
      whistle(0.75, vibrato(glide([0, 900], [0.75, 3000]), 21, 0.02), 0.2).envelope(
        [0, 0.1],
        [0.15, 0.45],
        [0.75, 0],
      ),
      noise(0.75)
        .bandPass(glide([0, 1100], [0.75, 4200]), 1)
        .envelope([0, 1], [0.2, 0.6], [0.75, 0]),
    ).reverb({ seconds: 0.5, wetLevel: 0.15 }),

  firework_burst: () =>
    burst()
      .distort(1.6)
      .reverb({ seconds: 1.6, wetLevel: 0.35, dampingHz: 2600, preDelay: 0.04 })
      .truncate(1.6),
};
