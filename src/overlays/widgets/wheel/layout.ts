type WheelDiameter = number;
type TitleFontSize = number;
type PrizeFontSize = number;

/** Lengths in px. */
export interface WheelCssSizes {
  wheel: WheelDiameter;
  /**
   * 0 without a title. The stylesheet derives the title's height and its margins from this size.
   */
  title: TitleFontSize;
  /** For a short prize on its plate. */
  prize: PrizeFontSize;
}

/** How far the pointer stands out above the wheel, as a share of the wheel's height. */
const OVERHANG = 0.14 * 0.42;

/** Calculates the three lengths from which the stylesheet derives all others. */
export const getWheelSizes = (width: number, height: number, hasTitle: boolean): WheelCssSizes => {
  const shorterSide = Math.min(width, height);
  const prizeFontSize = Math.max(12, 0.085 * shorterSide);
  const plateHeight = prizeFontSize * (1.2 + 1.3 * 0.42 + 0.18);
  const titleFontSize = hasTitle ? Math.max(14, 0.075 * shorterSide) : 0;
  const wheelDiameter = Math.max(
    40,
    Math.min(0.96 * width, (height - plateHeight - 1.58 * titleFontSize) / (1 + OVERHANG)),
  );
  return { wheel: wheelDiameter, title: titleFontSize, prize: prizeFontSize };
};
