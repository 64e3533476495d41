import { ramp } from '../studio/curve.ts';
import { cymbal, kick, tom } from '../studio/drums.ts';
import { random } from '../studio/random.ts';
import { type Speaker, speech } from '../studio/speech.ts';
import { mixMany, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const NUMBERS = ['ten', 'nine', 'eight', 'seven', 'six', 'five', 'four', 'three', 'two', 'one'];
const CROWD: readonly Speaker[] = ['rms', 'awb', 'slt', 'kal16'];

/**
 * One number of the countdown: an announcer, and a crowd that joins in. More people join with every number.
 */
const called = (word: string, i: number): Wave =>
  mix(
    speech('rms', `${word}!`, 0.95).normalize(1).distort(1.8),
    mixMany(4 + i, (fan) =>
      speech(CROWD[fan % CROWD.length] ?? 'rms', `${word}!`, random(0.9, 1.22))
        .normalize(random(0.2, 0.4))
        .distort(1.6)
        .pan(random(-0.9, 0.9))
        .delay(random(0.01, 0.06)),
    ),
  )
    .highPass(140)
    .boost(2400, 5, 0.8);

export const sounds: Recipes = {
  /**
   * The page may start playing the recording at any number. So the sound of each number ends before the next
   * number begins.
   */
  countdown_sound: () =>
    mix(
      ...NUMBERS.map((word, i) =>
        mix(
          kick(62, 0.3).gain(0.5 + i * 0.03),
          tom(i > 6 ? 131 : 98, 0.35).gain(0.35),
          called(word, i).delay(0.015),
        )
          .reverb({ seconds: 0.7, wetLevel: 0.2 })
          .gain(ramp([0, 1], [0.9, 1], [0.99, 0]))
          .delay(i),
      ),
      cymbal(0.8).gain(0.12).delay(9),
    ).truncate(9.95),
};
