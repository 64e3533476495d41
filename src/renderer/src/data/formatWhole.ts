/** One formatter for all numbers: `toLocaleString` would create a new one in each call, which is slow. */
const WHOLE = new Intl.NumberFormat(undefined, { maximumFractionDigits: 0 });

/** Rounds a number and adds the separators that are usual in the system's language, e.g. "1,500". */
export const formatWhole = (value: number) => WHOLE.format(Math.round(value));
