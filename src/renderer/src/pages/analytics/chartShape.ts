export interface ChartPoint {
  label: string;
  value: number;
}

/** Room around the plot, in px: for the scale at the left and the labels below. */
export const MARGIN = { left: 44, right: 12, top: 14, bottom: 22 };

const STEPS = [1, 1.2, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10];

/** The round figure at or above the value, for the end of a scale: 23 gives 25. */
export function niceAxisMax(value: number): number {
  if (value <= 0) return 1;
  const power = 10 ** Math.floor(Math.log10(value));
  // What a division leaves behind must not lead to the next step.
  return power * (STEPS.find((step) => step >= value / power - 1e-9) ?? 10);
}

export interface ChartShape {
  /** The end of the scale. */
  max: number;
  /** Of the plot, in px. */
  width: number;
  height: number;
  baseline: number;
  points: readonly { x: number; y: number }[];
}

/** Where everything stands in a box of this size, in px from its corner. */
export function chartShape(values: readonly number[], boxWidth: number, boxHeight: number): ChartShape {
  const width = Math.max(0, boxWidth - MARGIN.left - MARGIN.right);
  const height = Math.max(0, boxHeight - MARGIN.top - MARGIN.bottom);
  const max = niceAxisMax(values.reduce((most, value) => Math.max(most, value), 1));
  const baseline = MARGIN.top + height;
  const step = values.length > 1 ? width / (values.length - 1) : 0;
  const first = MARGIN.left + (values.length > 1 ? 0 : width / 2);
  return {
    max,
    width,
    height,
    baseline,
    points:
      width === 0
        ? []
        : values.map((value, index) => ({ x: first + index * step, y: baseline - (value / max) * height })),
  };
}

export const linePath = (points: ChartShape['points']) =>
  points.map(({ x, y }, index) => `${index ? 'L' : 'M'}${x.toFixed(2)} ${y.toFixed(2)}`).join('');

/** The point that stands nearest to the pointer; of two, the first. */
export function nearestPoint({ points, width }: ChartShape, x: number): number {
  const last = points.length - 1;
  const place = ((x - MARGIN.left) / width) * last;
  return Math.min(last, Math.max(0, Math.ceil(place - 0.5)));
}

/** Which points are named below: the first, the one in the middle, the last. */
export const labelledPoints = (count: number): number[] => [
  ...new Set([0, Math.floor((count - 1) / 2), count - 1]),
];
