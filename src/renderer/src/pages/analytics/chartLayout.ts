export interface ChartPoint {
  label: string;
  value: number;
}

/** The space around the plot, in px. The axis labels are on the left, the labels of the points below. */
export const CHART_MARGIN = { left: 44, right: 12, top: 14, bottom: 22 };

const ROUND_AXIS_VALUES = [1, 1.2, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10];

/** Rounds up to a number that suits the end of an axis: 23 gives 25. */
export function niceAxisMax(value: number): number {
  if (value <= 0) return 1;
  const power = 10 ** Math.floor(Math.log10(value));
  // Allow a tolerance of 1e-9: a division may give 2.0000000000000004 instead of 2, which would lead to the
  // next larger number.
  return power * (ROUND_AXIS_VALUES.find((step) => step >= value / power - 1e-9) ?? 10);
}

export interface ChartLayout {
  /** The value at the upper end of the axis. */
  axisMax: number;
  /** The size of the plot without the space around it, in px. */
  plotWidth: number;
  plotHeight: number;
  /** The y coordinate of the value 0. */
  zeroY: number;
  points: readonly { x: number; y: number }[];
}

/** Calculates the positions of the axis and the points, in px from the upper left corner of the box. */
export function getChartLayout(values: readonly number[], boxWidth: number, boxHeight: number): ChartLayout {
  const plotWidth = Math.max(0, boxWidth - CHART_MARGIN.left - CHART_MARGIN.right);
  const plotHeight = Math.max(0, boxHeight - CHART_MARGIN.top - CHART_MARGIN.bottom);
  const axisMax = niceAxisMax(values.reduce((highest, value) => Math.max(highest, value), 1));
  const zeroY = CHART_MARGIN.top + plotHeight;
  const pointDistance = values.length > 1 ? plotWidth / (values.length - 1) : 0;
  const firstX = CHART_MARGIN.left + (values.length > 1 ? 0 : plotWidth / 2);
  return {
    axisMax,
    plotWidth,
    plotHeight,
    zeroY,
    points:
      plotWidth === 0
        ? []
        : values.map((value, index) => ({
            x: firstX + index * pointDistance,
            y: zeroY - (value / axisMax) * plotHeight,
          })),
  };
}

export const createLinePath = (points: ChartLayout['points']) =>
  points.map(({ x, y }, index) => `${index ? 'L' : 'M'}${x.toFixed(2)} ${y.toFixed(2)}`).join('');

/** Returns the index of the point that is nearest to `x`, or of the first if two are equally near. */
export function findNearestPointIndex({ points, plotWidth }: ChartLayout, x: number): number {
  const lastIndex = points.length - 1;
  const position = ((x - CHART_MARGIN.left) / plotWidth) * lastIndex;
  return Math.min(lastIndex, Math.max(0, Math.ceil(position - 0.5)));
}

/**
 * Returns the indexes of the points that have a label below the chart: the first, the middle and the last.
 */
export const getLabelledPointIndexes = (count: number): number[] => [
  ...new Set([0, Math.floor((count - 1) / 2), count - 1]),
];
