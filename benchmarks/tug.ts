// Measures how long the widget "tug of war" needs to calculate the CSS filter for a team's color.
import { tintFor } from '../src/overlays/widgets/tug_war/tint.ts';

/** The longest time that one calculation may take. A page calculates two filters before it shows anything. */
const MAX_MS = 100;

const colors = Array.from({ length: 64 }, (_, i) => `#${(4000 + i * 262_139).toString(16).padStart(6, '0')}`);
const times = colors.map((color) => {
  const start = performance.now();
  tintFor(color, 'left');
  return performance.now() - start;
});
const slowestMs = Math.max(...times);
const medianMs = times.toSorted((a, b) => a - b)[times.length >> 1] ?? NaN;
console.log(
  `tug: the filter for a team’s color takes ${medianMs.toFixed(1)} ms, the slowest ${slowestMs.toFixed(1)} ms (limit: ${MAX_MS})`,
);
if (!(slowestMs < MAX_MS)) process.exitCode = 1;
