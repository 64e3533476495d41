/** Reads a widget's settings from the query of its page address. A missing or malformed value is the default, never an error. */
export const readAddress = (query: string) => {
  const params = new URLSearchParams(query);

  const str = (key: string, fallback = ''): string => params.get(key) || fallback;

  /** Reads a leading decimal number: 12px is 12. */
  const num = (key: string, fallback: number, lo = -Infinity, hi = Infinity): number => {
    const value = Number.parseFloat(params.get(key) ?? '');
    return Math.min(hi, Math.max(lo, Number.isFinite(value) ? value : fallback));
  };

  const int = (key: string, fallback: number, lo?: number, hi?: number): number =>
    Math.round(num(key, fallback, lo, hi));

  /** Present but none of the four words, the empty value included, is off. */
  const bool = (key: string, fallback: boolean): boolean => {
    const value = params.get(key);
    return value === null ? fallback : ['1', 'on', 'true', 'yes'].includes(value);
  };

  return { params, str, num, int, bool };
};

export const { params, str, num, int, bool } = readAddress(globalThis.location?.search ?? '');
