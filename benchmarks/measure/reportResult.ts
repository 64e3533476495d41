interface Result {
  value: number;
  /** The highest value that is allowed. */
  limit: number;
  /** The unit of all values. */
  unit?: string;
  /** What the value can be compared with, and its value, such as `{ 'a blank page': 60 }`. */
  baseline?: Record<string, number>;
}

/** Three digits are enough: the others change with every run. */
const { format } = new Intl.NumberFormat('en', { maximumSignificantDigits: 3 });

/**
 * Prints a benchmark's result with its limit, and "ok" or "FAILED". After a missed limit, `npm run bench`
 * exits with code 1. `sentenceStart` is the sentence up to the value:
 * "pipe: 10,000 messages take" is continued with "310 ms (limit: 1,000 ms)".
 */
export function reportResult(
  sentenceStart: string,
  { value, limit, unit = 'ms', baseline = {} }: Result,
): void {
  const formatValue = (number: number) => `${format(number)} ${unit}`;
  const comparisons = Object.entries(baseline).map(
    ([name, number]) => `. Baseline, ${name}: ${formatValue(number)}`,
  );
  // `NaN` means that nothing was measured. It isn't within the limit either.
  const isWithinLimit = value <= limit;
  console.log(
    `${isWithinLimit ? 'ok    ' : 'FAILED'} ${sentenceStart} ${formatValue(value)} (limit: ${formatValue(limit)})${comparisons.join('')}`,
  );
  if (!isWithinLimit) process.exitCode = 1;
}
