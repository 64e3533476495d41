import { formatWhole } from './formatWhole.ts';

/** Shortens large numbers for places with little room: 1,500, 12.3K, 4.1M. */
export function formatCompact(value: number): string {
  const size = Math.abs(value);
  if (size >= 1_000_000) return `${(value / 1_000_000).toFixed(size < 10_000_000 ? 1 : 0)}M`;
  if (size >= 10_000) return `${(value / 1000).toFixed(size < 100_000 ? 1 : 0)}K`;
  return formatWhole(value);
}
