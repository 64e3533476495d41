import { mix, type Wave } from './wave.ts';

/**
 * Plays notes one after another. Example for `notes`: `'C4 E4 . G4 | C5'`. A dot is a rest; bar lines are
 * ignored.
 */
export const playMelody = (
  secondsPerNote: number,
  notes: string,
  playNote: (pitch: string, i: number) => Wave,
): Wave => {
  const noteNames = notes.split(/[\s|]+/).filter(Boolean);
  return mix(
    ...noteNames.flatMap((pitch, i) => (pitch === '.' ? [] : [playNote(pitch, i).delay(i * secondsPerNote)])),
  );
};

/**
 * Mixes a trailer's music with its effects. The loudest effects are compressed first: otherwise the rest
 * would be too quiet.
 */
export const mixWithMusic = (music: Wave, effects: Wave): Wave =>
  mix(music.normalize(1).distort(1.6).gain(0.5), effects.normalize(1).distort(3).gain(0.6)).distort(1.2);
