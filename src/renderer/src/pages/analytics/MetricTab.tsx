/*
 * Draws a tab button with a label, a compact number, its change if there is one, and an optional
 * note. It keeps no state: the parent decides through `isSelected` which tab is marked, and learns
 * of a click through `onSelect`. The dot's colour is looked up by the metric's series, the same
 * key that the parent hands to the chart below the tabs.
 */
import { formatCompact } from '../../data/formatCompact.ts';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { CHART_COLOURS } from './chartColours.ts';
import { formatShare } from './formats.ts';
import type { Metric } from './overviewMetrics.ts';

interface MetricTabProps {
  metric: Metric;
  isSelected: boolean;
  onSelect: () => void;
}

/** One of the overview's numbers. A click shows its chart. */
export function MetricTab({ metric, isSelected, onSelect }: MetricTabProps) {
  const t = useTranslator();
  // `delta` is a fraction, and null leaves out the arrow and the percentage. -0.004 rounds to -0,
  // which isn't below 0, so it gets the upward arrow; -0.006 rounds to -1 and gets the downward
  // one. The arrow carries the direction, so the text is formatted without a sign.
  const { series, labelKey, value, delta, note } = metric;
  // A small decrease is shown as "0%", so it isn't marked as a fall.
  const isFall = delta !== null && Math.round(delta * 100) < 0;
  return (
    <button
      type="button"
      role="tab"
      aria-selected={isSelected}
      onClick={onSelect}
      className={classes(
        'focus-ring relative flex min-w-0 flex-col gap-1 px-5 pt-4 pb-4.5 text-left transition-colors ring-inset',
        'after:absolute after:inset-x-5 after:bottom-0 after:h-0.5 after:rounded-full after:transition-colors',
        isSelected ? 'bg-white/4 after:bg-white' : 'hover:bg-white/3',
      )}
    >
      <span className="flex items-center gap-2 text-xs font-semibold text-gray-300">
        <span className="size-2 shrink-0 rounded-full" style={{ background: CHART_COLOURS[series] }} />
        {t(labelKey)}
      </span>
      <span className="flex flex-wrap items-baseline gap-x-2">
        <span className="font-display text-2xl leading-8 font-bold text-white tabular-nums">
          {formatCompact(value)}
        </span>
        {delta !== null && (
          <span
            className={classes(
              'text-xs font-bold tabular-nums',
              isFall ? 'text-[#f87171]' : 'text-[#34d399]',
            )}
          >
            {isFall ? '↓' : '↑'} {formatShare(t, Math.abs(delta))}
          </span>
        )}
      </span>
      {note && <span className="text-[11px] leading-snug text-gray-400">{note}</span>}
    </button>
  );
}
