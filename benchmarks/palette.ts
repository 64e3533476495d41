import { measureKeys } from './measure/measureKeys.ts';

const MOST_MS = 4;

const { middle, slowest, bare } = await measureKeys('benchmarks/palette');
console.log(
  `palette: a keystroke with 90 commands takes ${middle.toFixed(1)} ms, the slowest ${slowest.toFixed(1)} ms; ready-made rows alone ${bare.toFixed(1)} ms: ${(middle / bare).toFixed(1)} times`,
);
if (slowest > MOST_MS) process.exitCode = 1;
