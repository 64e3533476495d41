import { mix, type Wave } from './wave.ts';

/** Notes one after another, `step` seconds each; a dot is a rest, and a bar line only helps the eye. */
export const tune = (step: number, notes: string, play: (pitch: string, i: number) => Wave): Wave => {
  const steps = notes.split(/[\s|]+/).filter(Boolean);
  return mix(...steps.flatMap((pitch, i) => (pitch === '.' ? [] : [play(pitch, i).after(i * step)])));
};

/** Music under what happens. The largest crash would leave the rest too quiet to be heard: it is pressed down first. */
export const scored = (music: Wave, effects: Wave): Wave =>
  mix(music.to(1).drive(1.6).level(0.5), effects.to(1).drive(3).level(0.6)).drive(1.2);
