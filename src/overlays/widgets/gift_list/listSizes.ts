export interface ListSizes {
  gap: number;
  row: number;
  picture: number;
  letters: number;
}

/** px: as many rows as asked for always fit the list's height, and never grow beyond the look of three. */
export const listSizes = (
  height: number,
  { rows, size, plate }: { rows: number; size: number; plate: boolean },
): ListSizes => {
  const gap = Math.min(16, Math.max(6, Math.round((0.05 * height) / rows)));
  const row = Math.max(1, Math.min(96, Math.floor((height - gap * (rows - 1)) / rows)));
  return {
    gap,
    row,
    picture: Math.round(row * (plate ? 0.78 : 0.92)),
    letters: Math.min(size, Math.round(row * 0.52)),
  };
};
