import { at, type Course } from './curve.ts';
import { RATE } from './rate.ts';

export type FilterKind = 'low' | 'high' | 'band' | 'peak';

/** How often a moving filter is set anew, in samples: nobody hears the steps. */
const STEP = 16;

/** A state variable filter, which stays calm while its frequency races. */
export const filtered = (
  channel: Float32Array,
  kind: FilterKind,
  hz: Course,
  q: number,
  db = 0,
): Float32Array => {
  const result = new Float32Array(channel.length);
  const k = 1 / q;
  const lift = (10 ** (db / 20) - 1) * k;
  let a1 = 0;
  let a2 = 0;
  let a3 = 0;
  let memory1 = 0;
  let memory2 = 0;
  for (let i = 0; i < channel.length; i++) {
    if (i === 0 || (typeof hz === 'function' && i % STEP === 0)) {
      const g = Math.tan((Math.PI * Math.min(20_000, Math.max(10, at(hz, i / RATE)))) / RATE);
      a1 = 1 / (1 + g * (g + k));
      a2 = g * a1;
      a3 = g * a2;
    }
    const input = channel[i] ?? 0;
    const v3 = input - memory2;
    const band = a1 * memory1 + a2 * v3;
    const low = memory2 + a2 * memory1 + a3 * v3;
    memory1 = 2 * band - memory1;
    memory2 = 2 * low - memory2;
    if (kind === 'low') result[i] = low;
    else if (kind === 'high') result[i] = input - k * band - low;
    else if (kind === 'band') result[i] = k * band;
    else result[i] = input + lift * band;
  }
  return result;
};
