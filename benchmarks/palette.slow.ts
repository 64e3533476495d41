// Measures how fast the command palette reacts to typing. The baseline is showing the same list as finished
// HTML.
import { measureTyping } from './measure/measureTyping.ts';
import { reportResult } from './measure/reportResult.ts';

const { slowest, baseline } = await measureTyping('benchmarks/palette');
reportResult('palette: with 90 commands, the slowest key press takes', {
  value: slowest,
  limit: 4,
  baseline: { 'only showing the results': baseline },
});
