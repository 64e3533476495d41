// Measures how long the widget "tug of war" needs to calculate the CSS filter for a team's color.
import { tintFor } from '../src/overlays/widgets/tug_war/tint.ts';
import { reportResult } from './measure/reportResult.ts';

const colors = Array.from({ length: 64 }, (_, i) => `#${(4000 + i * 262_139).toString(16).padStart(6, '0')}`);
const times = colors.map((color) => {
  const start = performance.now();
  tintFor(color, 'left');
  return performance.now() - start;
});
// A page calculates two filters before it shows anything.
reportResult('tug: the slowest filter for a team’s color takes', { value: Math.max(...times), limit: 100 });
