import { readSwitch } from '../../../shared/widgets/readSwitch.ts';

/**
 * Reads a widget's settings from the query of its page's URL. If a value is missing or malformed, the
 * functions return the fallback, and never throw.
 */
export const createQueryReaders = (query: string) => {
  const params = new URLSearchParams(query);

  const str = (key: string, fallback = ''): string => params.get(key) || fallback;

  /** Ignores a unit after the number: "12px" is 12. The result is limited to `min` … `max`. */
  const num = (key: string, fallback: number, min = -Infinity, max = Infinity): number => {
    const value = Number.parseFloat(params.get(key) ?? '');
    return Math.min(max, Math.max(min, Number.isFinite(value) ? value : fallback));
  };

  /** Like `num`, but rounds to a whole number. */
  const int = (key: string, fallback: number, min?: number, max?: number): number =>
    Math.round(num(key, fallback, min, max));

  const bool = (key: string, fallback: boolean): boolean => readSwitch({ def: fallback }, params.get(key));

  return { params, str, num, int, bool };
};

export const { params, str, num, int, bool } = createQueryReaders(globalThis.location?.search ?? '');
