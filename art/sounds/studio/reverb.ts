import { convolve } from './convolve.ts';
import { random } from './random.ts';
import { SAMPLE_RATE, toSampleCount } from './rate.ts';

export interface ReverbOptions {
  /** The time until the reverb is 60 dB quieter: 0.3 is a studio, 1 a hall, 3 a cathedral. */
  seconds: number;
  /** The level of the reverb, compared with the original sound. */
  wetLevel: number;
  /** The reverb is dampened above this frequency, in Hz. Lower values sound darker. */
  dampingHz?: number;
  /** The time before the first echo, in seconds. A larger room has a longer one. */
  preDelay?: number;
}

/**
 * Creates a room's impulse response: noise that fades away, high frequencies first. Call it once for each
 * ear, so that both get different noise.
 */
const createImpulseResponse = ({
  seconds,
  dampingHz = 6000,
  preDelay = 0.012,
}: ReverbOptions): Float32Array => {
  const start = toSampleCount(preDelay);
  const response = new Float32Array(start + toSampleCount(seconds));
  let smoothed = 0;
  let energy = 0;
  for (let i = start; i < response.length; i++) {
    const elapsed = (i - start) / SAMPLE_RATE;
    const share = elapsed / seconds;
    const damping = Math.exp((-2 * Math.PI * dampingHz * (1 - 0.8 * share)) / SAMPLE_RATE);
    smoothed = smoothed * damping + random(-1, 1) * (1 - damping);
    const value = smoothed * 10 ** (-3 * share) * Math.min(1, elapsed / 0.004);
    response[i] = value;
    energy += value * value;
  }
  // A few early echoes from the walls. They make the room's size audible.
  for (let wall = 0; wall < 6; wall++) {
    const i = start + toSampleCount(random(0.002, 0.045));
    if (i < response.length)
      response[i] = (response[i] ?? 0) + random.pick([-1, 1]) * Math.sqrt(energy) * random(0.1, 0.25);
  }
  return response.map((value) => value / Math.sqrt(energy));
};

export const addReverb = (channels: readonly Float32Array[], options: ReverbOptions): Float32Array[] =>
  channels.map((channel) => {
    const echoes = convolve(channel, createImpulseResponse(options));
    return echoes.map((value, i) => value * options.wetLevel + (channel[i] ?? 0));
  });
