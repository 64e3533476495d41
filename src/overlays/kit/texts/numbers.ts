import { formatPercent } from '../../../shared/languages.ts';
import { lang } from './language.ts';

const shorten = (value: number, digits: number, unit: string): string =>
  value.toFixed(digits).replace(/\.0$/, '') + unit;

/**
 * Formats a number so that it fits beside a name: 12.4K, 2.5M. Below 10,000, it is exact: viewers compare
 * small numbers, to decide whether they can overtake somebody.
 */
export const compact = (value: number): string => {
  const n = Math.round(Number(value) || 0);
  if (n < 10_000) return n.toLocaleString();
  if (n < 1_000_000) return shorten(n / 1000, n < 100_000 ? 1 : 0, 'K');
  return shorten(n / 1_000_000, 1, 'M');
};

/**
 * Formats a count. Numbers below `exactBelow` are written in full, larger ones like `compact`. Negative
 * counts give 0.
 */
export const fmtN = (value: number, exactBelow = 100_000): string => {
  const n = Math.max(0, Math.round(Number(value) || 0));
  return n < exactBelow ? n.toLocaleString() : compact(n);
};

/** Formats a share from 0 to 1: 0.5 is "50%", and "%50" in Turkish. */
export const fmtPercent = (share: number): string => formatPercent(share * 100, lang);

const padToTwo = (n: number): string => String(n).padStart(2, '0');

/** Formats seconds as minutes and seconds: 4500 is "75:00", never "1:15:00". */
export const fmtClock = (totalSeconds: number): string =>
  `${Math.floor(totalSeconds / 60)}:${padToTwo(Math.floor(totalSeconds % 60))}`;

/** Formats milliseconds as "5:09", and as "1:05:09" from one hour on. */
export const fmtTime = (durationMs: number): string => {
  const seconds = Math.max(0, Math.floor(durationMs / 1000));
  if (seconds < 3600) return fmtClock(seconds);
  return `${Math.floor(seconds / 3600)}:${padToTwo(Math.floor(seconds / 60) % 60)}:${padToTwo(seconds % 60)}`;
};

/**
 * Formats a viewer's TikTok handle: "mia" is "@mia". Names with spaces are display names, and get no @.
 * `displayName` is used if there is no handle.
 */
export const handle = (username?: string, displayName?: string): string => {
  const name = username || displayName || '';
  return !name || /\s/.test(name) || name.startsWith('@') ? name : `@${name}`;
};
