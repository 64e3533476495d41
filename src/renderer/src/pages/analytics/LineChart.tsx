import { type KeyboardEvent, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import { formatCompact } from '../../data/formatCompact.ts';
import { type PluralKey, pluralText, useTranslator } from '../../i18n/index.ts';
import { CHART_COLOURS, type Series } from './chartColours.ts';
import {
  type ChartPoint,
  getChartLayout,
  type ChartLayout,
  getLabelledPointIndexes,
  createLinePath,
  CHART_MARGIN,
  findNearestPointIndex,
} from './chartLayout.ts';
import { formatWhole } from '../../data/formatWhole.ts';

interface LineChartProps {
  data: readonly ChartPoint[];
  series: Series;
  /** In px. */
  height?: number;
  /** The name for screen readers, such as "Diamonds". */
  label: string;
  /** The unit of the values, such as "diamonds". */
  suffix: PluralKey;
  /** Shown if there is no data. */
  emptyHint: string;
}

/** A line chart of a number over time. The pointer and the arrow keys select a point and show its value. */
export function LineChart({ data, series, height = 180, label, suffix, emptyHint }: LineChartProps) {
  const container = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(0);
  useLayoutEffect(() => {
    const element = container.current;
    if (!element) return;
    const measure = () => {
      const newWidth = element.getBoundingClientRect().width;
      setWidth((previousWidth) => (Math.abs(newWidth - previousWidth) > 0.5 ? newWidth : previousWidth));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, []);

  const layout = getChartLayout(
    data.map(({ value }) => value),
    width,
    height,
  );
  return (
    // `contain` fixes the size: the chart's content can't change the layout of the page.
    <div ref={container} translate="no" className="relative [contain:layout_size]" style={{ height }}>
      {data.length === 0 ? (
        <p translate="yes" className="flex h-full items-center justify-center text-xs text-gray-400">
          {emptyHint}
        </p>
      ) : (
        width > 0 && (
          <>
            <Plot {...{ data, layout, width, height }} colour={CHART_COLOURS[series]} />
            {layout.plotWidth > 0 && (
              <SelectedPoint {...{ data, layout, label, suffix }} colour={CHART_COLOURS[series]} />
            )}
          </>
        )
      )}
    </div>
  );
}

interface PlotProps {
  data: readonly ChartPoint[];
  layout: ChartLayout;
  width: number;
  height: number;
  colour: string;
}

function Plot({ data, layout, width, height, colour }: PlotProps) {
  const { axisMax, zeroY, points } = layout;
  const path = createLinePath(points);
  const [firstPoint, lastPoint] = [points[0], points.at(-1)];
  return (
    <svg
      aria-hidden
      width={width}
      height={height}
      className="absolute inset-0 overflow-visible text-[10px] text-gray-400 tabular-nums"
    >
      {[0, axisMax / 2, axisMax].map((value) => {
        const y = Math.round(zeroY - (value / axisMax) * layout.plotHeight) + 0.5;
        return (
          <g key={value}>
            <line
              x1={CHART_MARGIN.left}
              x2={width - CHART_MARGIN.right}
              y1={y}
              y2={y}
              stroke={value === 0 ? 'rgb(255 255 255 / 0.14)' : 'rgb(255 255 255 / 0.06)'}
            />
            {/* Only whole numbers get a label. In a chart of up to 3 streams, "1.5" would make no sense. */}
            {Number.isInteger(value) && (
              <text x={36} y={y + 3.5} textAnchor="end" fill="currentColor">
                {formatCompact(value)}
              </text>
            )}
          </g>
        );
      })}
      {firstPoint && lastPoint && (
        <path
          d={`${path}L${lastPoint.x.toFixed(2)} ${zeroY}L${firstPoint.x.toFixed(2)} ${zeroY}Z`}
          fill={colour}
          fillOpacity={0.1}
        />
      )}
      <path
        d={path}
        fill="none"
        stroke={colour}
        strokeWidth={2}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
      {points.length > 0 &&
        getLabelledPointIndexes(data.length).map((index) => (
          <text
            key={index}
            x={Math.min(width - 24, Math.max(56, points[index]?.x ?? 0))}
            y={height - 6}
            textAnchor="middle"
            fill="currentColor"
          >
            {data[index]?.label}
          </text>
        ))}
    </svg>
  );
}

interface SelectedPointProps {
  data: readonly ChartPoint[];
  layout: ChartLayout;
  label: string;
  suffix: PluralKey;
  colour: string;
}

/**
 * Shows the value of the selected point, or else of the last one. This is a layer of its own above the plot,
 * so that moving the pointer doesn't render the lines again.
 */
function SelectedPoint({ data, layout, label, suffix, colour }: SelectedPointProps) {
  const t = useTranslator();
  const [selectedIndex, setSelectedIndex] = useState<number | null>(null);
  const lastIndex = data.length - 1;
  const index = Math.min(selectedIndex ?? lastIndex, lastIndex);
  const { x = 0, y = 0 } = layout.points[index] ?? {};
  const { label: pointLabel = '', value = 0 } = data[index] ?? {};
  const valueText = `${formatWhole(value)} ${pluralText(t, suffix, value)}`;

  const selectNearestPoint = ({ clientX, currentTarget }: PointerEvent<HTMLElement>) =>
    setSelectedIndex(
      findNearestPointIndex(layout, clientX - currentTarget.getBoundingClientRect().left + CHART_MARGIN.left),
    );
  const handleKeyDown = (event: KeyboardEvent) => {
    const indexByKey: Record<string, number> = {
      ArrowLeft: index - 1,
      ArrowRight: index + 1,
      Home: 0,
      End: lastIndex,
    };
    const newIndex = indexByKey[event.key];
    if (newIndex === undefined) return;
    event.preventDefault();
    setSelectedIndex(Math.min(lastIndex, Math.max(0, newIndex)));
  };

  return (
    <>
      {selectedIndex !== null && (
        <span
          className="absolute left-0 w-px bg-white/25"
          style={{ top: CHART_MARGIN.top, height: layout.plotHeight, translate: `${x}px` }}
        />
      )}
      {(selectedIndex !== null || layout.plotWidth > 80) && (
        <span
          className="absolute top-0 left-0 -mt-1.5 -ml-1.5 size-3 rounded-full border-2 border-popup"
          style={{ background: colour, translate: `${x}px ${y}px` }}
        />
      )}
      {selectedIndex === null && layout.plotWidth > 80 && (
        <span
          className="absolute text-[11px] leading-none font-bold whitespace-nowrap text-white tabular-nums"
          style={{ top: y - 19, right: CHART_MARGIN.left + CHART_MARGIN.right + layout.plotWidth - x + 6 }}
        >
          {formatCompact(value)}
        </span>
      )}
      <div
        role="slider"
        tabIndex={0}
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={lastIndex}
        aria-valuenow={index}
        aria-valuetext={`${pointLabel}: ${valueText}`}
        onPointerDown={selectNearestPoint}
        onPointerMove={selectNearestPoint}
        onPointerLeave={() => setSelectedIndex(null)}
        onKeyDown={handleKeyDown}
        onBlur={() => setSelectedIndex(null)}
        className="focus-ring absolute inset-y-0 cursor-crosshair rounded-md"
        style={{ left: CHART_MARGIN.left, width: layout.plotWidth }}
      />
      {selectedIndex !== null && (
        // The text is to the right of the point. If there isn't enough room, the first column becomes
        // narrower.
        <div
          className="pointer-events-none absolute right-0 grid"
          // Place the text above the plot, so that it doesn't cover the line.
          style={{
            top: CHART_MARGIN.top - 26,
            left: CHART_MARGIN.left,
            gridTemplateColumns: `minmax(0, ${Math.max(0, x - 2 * CHART_MARGIN.left)}px) max-content`,
          }}
        >
          <p className="col-start-2 flex h-6 items-center gap-2 rounded-md border border-white/12 bg-popup px-2.5 text-[11px] whitespace-nowrap text-gray-300">
            {pointLabel}
            <b className="text-white tabular-nums">{valueText}</b>
          </p>
        </div>
      )}
    </>
  );
}
