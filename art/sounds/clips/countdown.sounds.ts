import { line } from '../studio/curve.ts';
import { cymbal, kick, tom } from '../studio/drums.ts';
import { luck } from '../studio/luck.ts';
import { type Speaker, speech } from '../studio/speech.ts';
import { many, mix, type Wave } from '../studio/wave.ts';
import type { Recipes } from '../workshop.ts';

const NUMBERS = ['ten', 'nine', 'eight', 'seven', 'six', 'five', 'four', 'three', 'two', 'one'];
const CROWD: readonly Speaker[] = ['rms', 'awb', 'slt', 'kal16'];

/**
 * One number of the countdown: an announcer, and a crowd that joins in. More people join with every number.
 */
const called = (word: string, i: number): Wave =>
  mix(
    speech('rms', `${word}!`, 0.95).to(1).drive(1.8),
    many(4 + i, (fan) =>
      speech(CROWD[fan % CROWD.length] ?? 'rms', `${word}!`, luck(0.9, 1.22))
        .to(luck(0.2, 0.4))
        .drive(1.6)
        .pan(luck(-0.9, 0.9))
        .after(luck(0.01, 0.06)),
    ),
  )
    .high(140)
    .peak(2400, 5, 0.8);

export const sounds: Recipes = {
  /**
   * The page may start the recording at any number. So the sound of one number ends before the next one
   * begins.
   */
  countdown_sound: () =>
    mix(
      ...NUMBERS.map((word, i) =>
        mix(
          kick(62, 0.3).level(0.5 + i * 0.03),
          tom(i > 6 ? 131 : 98, 0.35).level(0.35),
          called(word, i).after(0.015),
        )
          .room({ seconds: 0.7, wet: 0.2 })
          .level(line([0, 1], [0.9, 1], [0.99, 0]))
          .after(i),
      ),
      cymbal(0.8).level(0.12).after(9),
    ).cut(9.95),
};
