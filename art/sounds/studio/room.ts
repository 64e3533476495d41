import { convolve } from './convolve.ts';
import { luck } from './luck.ts';
import { SAMPLE_RATE, toSampleCount } from './rate.ts';

export interface RoomOptions {
  /** The time until the reverb is 60 dB quieter: 0.3 is a studio, 1 a hall, 3 a cathedral. */
  seconds: number;
  /** The level of the reverb, compared with the original sound. */
  wet: number;
  /** The reverb is dampened above this frequency, in Hz. Lower values sound darker. */
  dark?: number;
  /** The time before the first echo, in seconds. A larger room has a longer one. */
  gap?: number;
}

/**
 * Creates a room's impulse response: noise that fades away, high frequencies first. Call it once for each
 * ear, so that both get different noise.
 */
const createImpulseResponse = ({ seconds, dark = 6000, gap = 0.012 }: RoomOptions): Float32Array => {
  const start = toSampleCount(gap);
  const response = new Float32Array(start + toSampleCount(seconds));
  let smoothed = 0;
  let energy = 0;
  for (let i = start; i < response.length; i++) {
    const elapsed = (i - start) / SAMPLE_RATE;
    const share = elapsed / seconds;
    const damping = Math.exp((-2 * Math.PI * dark * (1 - 0.8 * share)) / SAMPLE_RATE);
    smoothed = smoothed * damping + luck(-1, 1) * (1 - damping);
    const value = smoothed * 10 ** (-3 * share) * Math.min(1, elapsed / 0.004);
    response[i] = value;
    energy += value * value;
  }
  // A few early echoes from the walls. They make the room's size audible.
  for (let wall = 0; wall < 6; wall++) {
    const i = start + toSampleCount(luck(0.002, 0.045));
    if (i < response.length)
      response[i] = (response[i] ?? 0) + luck.pick([-1, 1]) * Math.sqrt(energy) * luck(0.1, 0.25);
  }
  return response.map((value) => value / Math.sqrt(energy));
};

export const addReverb = (channels: readonly Float32Array[], room: RoomOptions): Float32Array[] =>
  channels.map((channel) => {
    const wet = convolve(channel, createImpulseResponse(room));
    return wet.map((value, i) => value * room.wet + (channel[i] ?? 0));
  });
