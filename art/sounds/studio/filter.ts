import { getValueAt, type Curve } from './curve.ts';
import { SAMPLE_RATE } from './rate.ts';

export type FilterKind = 'low' | 'high' | 'band' | 'peak';

/** How often a moving filter is recalculated, in samples. The steps are too short to be heard. */
const UPDATE_INTERVAL = 16;

/**
 * Filters a channel with a state variable filter, which stays stable even if its frequency changes quickly.
 */
export const applyFilter = (
  channel: Float32Array,
  kind: FilterKind,
  hz: Curve,
  q: number,
  gainDb = 0,
): Float32Array => {
  const result = new Float32Array(channel.length);
  const damping = 1 / q;
  const boost = (10 ** (gainDb / 20) - 1) * damping;
  let a1 = 0;
  let a2 = 0;
  let a3 = 0;
  let memory1 = 0;
  let memory2 = 0;
  for (let i = 0; i < channel.length; i++) {
    if (i === 0 || (typeof hz === 'function' && i % UPDATE_INTERVAL === 0)) {
      const g = Math.tan(
        (Math.PI * Math.min(20_000, Math.max(10, getValueAt(hz, i / SAMPLE_RATE)))) / SAMPLE_RATE,
      );
      a1 = 1 / (1 + g * (g + damping));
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
    else if (kind === 'high') result[i] = input - damping * band - low;
    else if (kind === 'band') result[i] = damping * band;
    else result[i] = input + boost * band;
  }
  return result;
};
