type RowHeight = number;
type PictureSize = number;
type FontSize = number;

/** Lengths in px. The page passes them to its stylesheet as custom properties of these names. */
export interface ListSizes {
  /** The space between two rows. */
  gap: number;
  row: RowHeight;
  picture: PictureSize;
  letters: FontSize;
}

/**
 * Divides the list's height among its rows. A row is at most 96 px high, so one or two rows don't fill the
 * list.
 */
export const getListSizes = (
  height: number,
  { rows, size: maxFontSize, plate: hasPlates }: { rows: number; size: number; plate: boolean },
): ListSizes => {
  const gap = Math.min(16, Math.max(6, Math.round((0.05 * height) / rows)));
  const rowHeight = Math.max(1, Math.min(96, Math.floor((height - gap * (rows - 1)) / rows)));
  return {
    gap,
    row: rowHeight,
    picture: Math.round(rowHeight * (hasPlates ? 0.78 : 0.92)),
    letters: Math.min(maxFontSize, Math.round(rowHeight * 0.52)),
  };
};
