import { convolve } from './convolve.ts';
import { luck } from './luck.ts';
import { RATE, samples } from './rate.ts';

export interface Room {
  /** Seconds until the echo is 60 dB quieter: 0.3 is a studio, 1 a hall, 3 a cathedral */
  seconds: number;
  /** The echo's share beside the dry sound */
  wet: number;
  /** Hz above which walls and air swallow the echo */
  dark?: number;
  /** Seconds before the first echo: the distance of the walls */
  gap?: number;
}

/** A smooth echo: noise that dies away, its treble first, different for each ear. */
const echo = ({ seconds, dark = 6000, gap = 0.012 }: Room): Float32Array => {
  const start = samples(gap);
  const answer = new Float32Array(start + samples(seconds));
  let soft = 0;
  let energy = 0;
  for (let i = start; i < answer.length; i++) {
    const since = (i - start) / RATE;
    const share = since / seconds;
    const hold = Math.exp((-2 * Math.PI * dark * (1 - 0.8 * share)) / RATE);
    soft = soft * hold + luck(-1, 1) * (1 - hold);
    const value = soft * 10 ** (-3 * share) * Math.min(1, since / 0.004);
    answer[i] = value;
    energy += value * value;
  }
  // A few early walls, which give the place its size.
  for (let wall = 0; wall < 6; wall++) {
    const i = start + samples(luck(0.002, 0.045));
    if (i < answer.length)
      answer[i] = (answer[i] ?? 0) + luck.pick([-1, 1]) * Math.sqrt(energy) * luck(0.1, 0.25);
  }
  return answer.map((value) => value / Math.sqrt(energy));
};

export const roomed = (channels: readonly Float32Array[], room: Room): Float32Array[] =>
  channels.map((channel) => {
    const wet = convolve(channel, echo(room));
    return wet.map((value, i) => value * room.wet + (channel[i] ?? 0));
  });
