import { mix, type Wave } from './wave.ts';

/**
 * Plays notes one after another, each `step` seconds after the previous one. Example: `'C4 E4 . G4 | C5'`. A
 * dot is a rest; bar lines are ignored.
 */
export const tune = (step: number, notes: string, play: (pitch: string, i: number) => Wave): Wave => {
  const steps = notes.split(/[\s|]+/).filter(Boolean);
  return mix(...steps.flatMap((pitch, i) => (pitch === '.' ? [] : [play(pitch, i).after(i * step)])));
};

/**
 * Mixes a trailer's music with its effects. The loudest effects are compressed first: otherwise the rest
 * would be too quiet.
 */
export const mixWithMusic = (music: Wave, effects: Wave): Wave =>
  mix(music.to(1).drive(1.6).level(0.5), effects.to(1).drive(3).level(0.6)).drive(1.2);
