import { tintFor } from '../src/overlays/widgets/tug_war/tint.ts';

/** ms: a page works this out twice before it shows anything. */
const MOST_MS = 100;

const colors = Array.from({ length: 64 }, (_, i) => `#${(4000 + i * 262_139).toString(16).padStart(6, '0')}`);
const times = colors.map((color) => {
  const start = performance.now();
  tintFor(color, 'left');
  return performance.now() - start;
});
const slowest = Math.max(...times);
const middle = times.toSorted((a, b) => a - b)[times.length >> 1] ?? NaN;
console.log(`tug: a team’s color fit: ${middle.toFixed(1)} ms, the slowest ${slowest.toFixed(1)} ms`);
if (!(slowest < MOST_MS)) process.exitCode = 1;
