export interface WheelSizes {
  /** Side of the wheel's square, px */
  wheel: number;
  /** Height of the title's letters and their room, px; 0 without a title */
  title: number;
  /** Size of the prize on its plate, px */
  prize: number;
}

/** The share of the wheel by which the pointer stands out above it */
const OVERHANG = 0.14 * 0.42;

/** Everything on the wheel derives from these three in the stylesheet. */
export const getWheelSizes = (width: number, height: number, hasTitle: boolean): WheelSizes => {
  const shorterSide = Math.min(width, height);
  const prize = Math.max(12, 0.085 * shorterSide);
  const plateHeight = prize * (1.2 + 1.3 * 0.42 + 0.18);
  const title = hasTitle ? Math.max(14, 0.075 * shorterSide) : 0;
  const wheel = Math.max(40, Math.min(0.96 * width, (height - plateHeight - 1.58 * title) / (1 + OVERHANG)));
  return { wheel, title, prize };
};
