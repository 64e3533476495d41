import { CHART_COLOURS, type Series } from './chartColours.ts';
import type { ChartPoint } from './chartLayout.ts';
import { formatWhole } from '../../data/formatWhole.ts';

/**
 * A bar whose length is a share from 0 to 1. Small shares are drawn as `minShare`, so that they stay visible.
 */
export const Bar = ({
  share,
  minShare = 0.02,
  series,
}: {
  share: number;
  minShare?: number;
  series: Series;
}) => (
  <span className="block h-1.5 overflow-hidden rounded-full bg-white/6">
    <span
      className="block h-full origin-left animate-grow-from rounded-full"
      style={{ width: `${100 * Math.min(1, Math.max(minShare, share))}%`, background: CHART_COLOURS[series] }}
    />
  </span>
);

interface BarListProps {
  data: readonly (ChartPoint & { key: string; note?: string | null })[];
  series: Series;
}

export function BarList({ data, series }: BarListProps) {
  const maxValue = data.reduce((max, { value }) => Math.max(max, value), 1);
  return (
    <ul className="flex flex-col gap-3.5">
      {data.map(({ key, label, value, note }) => (
        <li key={key} title={`${label} · ${formatWhole(value)}`} className="flex flex-col gap-1.5 text-xs">
          <span className="flex items-baseline gap-2">
            <span translate="no" className="min-w-0 flex-1 truncate font-semibold text-gray-100">
              {label}
            </span>
            <span className="font-bold text-white tabular-nums">{formatWhole(value)}</span>
            {note && <span className="w-9 text-right text-[11px] text-gray-400 tabular-nums">{note}</span>}
          </span>
          <Bar share={value / maxValue} minShare={0.015} series={series} />
        </li>
      ))}
    </ul>
  );
}
