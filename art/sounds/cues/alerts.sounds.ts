import { bubble, gurgle, whoosh } from '../studio/air.ts';
import { glide, line, vibrato } from '../studio/curve.ts';
import { cymbal, kick, snare, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { brass, chimeBar, lead, marimba, whistle } from '../studio/players.ts';
import { bodies, struck } from '../studio/struck.ts';
import { crackle, noise, players, rumble, tone } from '../studio/tone.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const studio = { seconds: 0.45, wet: 0.16, dark: 5500 };
const stage = { seconds: 0.9, wet: 0.25, dark: 5500 };

/** An exploding firework: a bang that gets duller, then crackling sparks. */
const burst = (): Wave =>
  mix(
    kick(58, 0.45, 4).level(1.3),
    noise(0.5)
      .low(glide([0, 7500], [0.45, 350]))
      .hit(0.5)
      .level(1.3),
    crackle(0.9, line([0, 60], [0.2, 260], [0.9, 60]))
      .band(3600, 0.7)
      .shape([0, 0], [0.15, 2.2], [0.9, 0]),
  );

export const sounds: Recipes = {
  /** Viewers hear this sound hundreds of times in a stream: it is deep, soft and very short. */
  alert_pop: () =>
    mix(
      tone(0.15, glide([0, 210], [0.035, 500], [0.15, 440])).shape(
        [0, 0],
        [0.006, 1],
        [0.05, 0.55],
        [0.15, 0],
      ),
      tone(0.12, glide([0, 110], [0.035, 250], [0.12, 220])).shape([0, 0], [0.006, 0.6], [0.12, 0]),
      marimba('A4', 0.3, 0.7).level(0.6).after(0.012),
      noise(0.02).band(1100, 0.7).hit(0.022).level(0.5),
    ).room({ seconds: 0.3, wet: 0.14, dark: 3000 }),

  alert_big: () =>
    mix(
      kick(48, 0.7, 5).level(1.3),
      noise(0.22)
        .low(glide([0, 6000], [0.2, 400]))
        .hit(0.24)
        .level(1.2),
      struck(bodies.skin, 73, { seconds: 0.9, bend: 0.6 }).level(0.9),
      brass([73.4, 146.8, 220, 293.7], 0.7, 1.2).level(1.1),
      noise(0.12).band(1100, 0.7).hit(0.14).level(1.3),
      cymbal(0.8, 0.8).level(0.14),
    )
      .drive(1.6)
      .room({ seconds: 1.3, wet: 0.25, dark: 3200 })
      .cut(1.4),

  combo_up: () =>
    mix(
      lead('C5', 0.08),
      lead('G5', 0.08).after(0.06),
      mix(lead('C6', 0.28, 0.8), marimba('C5', 0.3), chimeBar('G6', 0.5).level(0.35)).after(0.12),
      whoosh(0.16, 700, 4200, 0.8).level(0.35),
    ).room(studio),

  combo_end: () =>
    mix(
      // A rubber stamp hits the paper, then a short melody.
      mix(kick(70, 0.25), struck(bodies.wood, 230, { seconds: 0.12 }), noise(0.04).low(3000).hit(0.05)),
      ...['G5', 'E5', 'C5'].map((pitch, i) =>
        marimba(pitch, 0.4)
          .level(0.6)
          .after(0.1 + i * 0.07),
      ),
      brass(['C4', 'E4', 'G4', 'C5'], 0.5, 0.8).level(0.8).after(0.3),
      cymbal(0.5).level(0.12).after(0.3),
    )
      .cut(0.9)
      .room(studio),

  goal_hit: () =>
    mix(
      mix(kick(55, 0.4), snare(0.2).level(0.6), brass(['G4', 'B4', 'D5'], 0.13, 1)),
      brass(['A4', 'C5', 'E5'], 0.13, 1).after(0.15),
      mix(
        brass(['G4', 'C5', 'E5', 'G5', 'C6'], 0.95, 1.1),
        cymbal(1.1).level(0.22),
        tom(65, 0.6),
        ...['C6', 'G6', 'C7'].map((pitch, i) =>
          chimeBar(pitch)
            .level(0.25)
            .after(i * 0.05),
        ),
      ).after(0.3),
    )
      .cut(1.4)
      .room(stage),

  hype_up: () =>
    mix(
      players(0.34, glide([0, 196], [0.32, 784]), 'saw', 4, 16)
        .low(glide([0, 800], [0.32, 7000]), 1.5)
        .shape([0, 0.3], [0.3, 1], [0.34, 0]),
      mix(
        ...['G4', 'D5', 'G5', 'B5'].map((pitch) => lead(pitch, 0.55, 0.9).level(0.5)),
        kick(58, 0.35),
        cymbal(0.8).level(0.18),
      ).after(0.33),
    )
      .cut(0.95)
      .room(stage),

  hype_max: () =>
    mix(
      players(0.5, glide([0, 110], [0.48, 880]), 'saw', 5, 24)
        .low(glide([0, 600], [0.48, 9000]), 1.5)
        .shape([0, 0.2], [0.47, 1], [0.5, 0]),
      many(9, (i) =>
        snare(0.07)
          .level(0.2 + i * 0.06)
          .after(i * 0.052),
      ),
      mix(
        kick(46, 0.7, 5).level(1.3),
        brass(['A3', 'E4', 'A4', 'C#5', 'E5', 'A5'], 1.1, 1.2),
        mix(...['A4', 'E5', 'A5', 'C#6'].map((pitch) => lead(pitch, 1, 0.9).level(0.35))),
        cymbal(1.4).level(0.28),
      ).after(0.49),
    )
      .cut(1.8)
      .room(stage),

  timer_add: () =>
    mix(
      marimba('A4', 0.35, 0.6),
      marimba('D5', 0.4, 0.6).after(0.085),
      tone(0.2, glide([0, 220], [0.2, 294])).shape([0, 0], [0.03, 0.35], [0.2, 0]),
    ).room({ seconds: 0.4, wet: 0.15, dark: 3000 }),

  timer_end: () =>
    mix(
      many(3, (i) =>
        mix(struck(bodies.bell, 523, { seconds: 0.9, hard: 0.95 }), lead('C5', 0.2).level(0.5)).after(
          i * 0.23,
        ),
      ),
      mix(brass(['C3', 'G3', 'C4'], 0.7, 0.9), tom(65, 0.7)).after(0.69),
    )
      .cut(1.5)
      .room(stage),

  vote_tick: () =>
    mix(
      struck(bodies.wood, 780, { seconds: 0.09, hard: 0.8 }),
      struck(bodies.skin, 390, { seconds: 0.08 }).level(0.5),
    ).room({ seconds: 0.25, wet: 0.12 }),

  auction_bid: () =>
    mix(
      struck(bodies.wood, 470, { seconds: 0.11 }),
      struck(bodies.skin, 210, { seconds: 0.1 }).level(0.7),
      noise(0.006).high(1500).hit(0.008).level(0.5),
    ).room({ seconds: 0.5, wet: 0.2, dark: 4000 }),

  gavel_slam: () =>
    mix(
      struck(bodies.wood, 290, { seconds: 0.2 }),
      struck(bodies.wood, 196, { seconds: 0.3, hard: 0.8 }).level(0.8),
      kick(72, 0.35).level(1.2),
      noise(0.03).hit(0.035).level(0.9),
      struck(bodies.wood, 290, { seconds: 0.12 }).level(0.25).after(0.13),
    )
      .drive(1.8)
      .room({ seconds: 1.2, wet: 0.3, dark: 3800, gap: 0.03 })
      .cut(1),

  boss_hit: () =>
    mix(
      kick(105, 0.13, 3),
      noise(0.05).band(1500, 0.8).hit(0.06).level(1.3),
      tone(0.08, glide([0, 620], [0.08, 190]), 'square')
        .low(1800)
        .hit(0.09)
        .level(0.35),
    )
      .drive(1.8)
      .room({ seconds: 0.25, wet: 0.1 }),

  boss_hit_big: () =>
    mix(
      kick(62, 0.4, 5).level(1.3),
      noise(0.16)
        .low(glide([0, 7000], [0.15, 600]))
        .hit(0.17)
        .level(1.5),
      struck(bodies.metal, 330, { seconds: 0.3 }).level(0.3),
      tone(0.2, glide([0, 900], [0.2, 130]), 'saw')
        .low(2600)
        .hit(0.2)
        .level(0.5),
    )
      .drive(2)
      .room({ seconds: 0.7, wet: 0.22, dark: 4000 })
      .cut(0.8),

  boss_ko: () =>
    mix(
      // A puff, a long fall, and at 1.3 s the impact with a fanfare.
      mix(
        kick(60, 0.4, 4).level(1.2),
        noise(0.3)
          .low(glide([0, 5500], [0.28, 400]))
          .hit(0.32)
          .level(1.4),
      ),
      whistle(1, vibrato(glide([0, 1250], [0.2, 2300], [1, 520]), 9, 0.02), 0.08)
        .shape([0, 0], [0.1, 0.4], [0.8, 0.5], [1, 0])
        .after(0.17),
      mix(kick(80, 0.2), noise(0.05).low(1500).hit(0.06)).level(0.8).after(1.17),
      mix(brass(['C4', 'E4', 'G4', 'C5'], 0.12, 1)).after(1.3),
      mix(brass(['C4', 'G4', 'C5', 'E5', 'G5'], 0.9, 1.1), cymbal(1).level(0.22), tom(65, 0.6)).after(1.44),
    )
      .cut(2.5)
      .room(stage),

  boss_appear: () =>
    mix(
      kick(44, 0.6, 4).level(1.5),
      noise(0.2)
        .low(glide([0, 2200], [0.2, 250]))
        .hit(0.2)
        .level(1.4),
      brass([65.4, 98, 103.8, 130.8], 0.9, 1).level(0.8).after(0.12),
      rumble(1).low(200).shape([0, 1], [1, 0]),
    )
      .drive(1.7)
      .room({ seconds: 1.4, wet: 0.28, dark: 2800 })
      .cut(1.5),

  bubble_pop: () =>
    mix(bubble(520, 0.07), noise(0.006).high(2500).hit(0.007).level(0.5)).room({ seconds: 0.2, wet: 0.15 }),

  splash: () =>
    mix(
      mix(kick(90, 0.2, 2).level(0.8), noise(0.12).low(2400).hit(0.13)),
      noise(0.6)
        .band(glide([0, 900], [0.1, 3200], [0.6, 4600]), 0.6)
        .shape([0, 0.3], [0.06, 1], [0.2, 0.4], [0.6, 0]),
      gurgle(0.8, 60, 280, 2800),
    )
      .room({ seconds: 0.5, wet: 0.18 })
      .cut(1.1),

  jar_drop: () =>
    mix(
      struck(bodies.glass, 1480, { seconds: 0.35, hard: 0.75 }).level(0.7),
      struck(bodies.coin, 3300, { seconds: 0.14 }).level(0.35),
      struck(bodies.glass, 1480, { seconds: 0.2, hard: 0.7 }).level(0.25).after(0.07),
    ).room({ seconds: 0.25, wet: 0.14 }),

  jar_full: () =>
    mix(
      many(26, () =>
        mix(
          struck(bodies.coin, luck(2800, 5600), { seconds: luck(0.08, 0.2) }),
          struck(bodies.glass, 1480, { seconds: 0.2 }).level(0.4),
        )
          .level(luck(0.2, 0.5))
          .pan(luck(-0.8, 0.8))
          .after(luck() ** 1.3 * 0.7),
      ),
      ...['C5', 'E5', 'G5', 'C6'].map((pitch, i) => marimba(pitch, 0.5).after(0.1 + i * 0.08)),
      mix(
        brass(['C4', 'G4', 'C5', 'E5'], 0.7, 0.9),
        chimeBar('C7', 0.9).level(0.3),
        cymbal(0.8).level(0.15),
      ).after(0.44),
    )
      .cut(1.3)
      .room(stage),

  firework_launch: () =>
    mix(
      kick(80, 0.15).level(0.8),
      whistle(0.75, vibrato(glide([0, 900], [0.75, 3000]), 21, 0.02), 0.2).shape(
        [0, 0.1],
        [0.15, 0.45],
        [0.75, 0],
      ),
      noise(0.75)
        .band(glide([0, 1100], [0.75, 4200]), 1)
        .shape([0, 1], [0.2, 0.6], [0.75, 0]),
    ).room({ seconds: 0.5, wet: 0.15 }),

  firework_burst: () => burst().drive(1.6).room({ seconds: 1.6, wet: 0.35, dark: 2600, gap: 0.04 }).cut(1.6),
};
