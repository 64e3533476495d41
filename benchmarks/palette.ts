// Measures how fast the command palette reacts to typing. The baseline is showing the same list as finished
// HTML.
import { measureTyping } from './measure/measureTyping.ts';

const MAX_KEY_PRESS_MS = 4;

const { median, slowest, baseline } = await measureTyping('benchmarks/palette');
console.log(
  `palette: with 90 commands, a key press takes ${median.toFixed(1)} ms, the slowest ${slowest.toFixed(1)} ms (limit: ${MAX_KEY_PRESS_MS}). Baseline, only showing the results: ${baseline.toFixed(1)} ms`,
);
if (slowest > MAX_KEY_PRESS_MS) process.exitCode = 1;
