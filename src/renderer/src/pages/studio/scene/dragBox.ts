import type { CanvasSize } from '../../../../../shared/records/studio.ts';

export interface Box extends CanvasSize {
  x: number;
  y: number;
}

/** Which center lines of the canvas are shown, because the dragged element has snapped to them. */
export interface CenterLines {
  isVerticalShown: boolean;
  isHorizontalShown: boolean;
}

export const NO_CENTER_LINES: CenterLines = { isVerticalShown: false, isHorizontalShown: false };

/** An element snaps to the middle of the canvas if it is closer than this, in canvas pixels. */
const SNAP_DISTANCE = 14;
const MIN_LENGTH = 40;

/** Moves a box by `dx` and `dy`, and snaps it to the middle of the canvas. The box may leave the canvas. */
export function moveBox(
  startBox: Box,
  dx: number,
  dy: number,
  canvas: CanvasSize,
): { box: Box; centerLines: CenterLines } {
  const [x, y] = [startBox.x + dx, startBox.y + dy];
  const centeredPosition = {
    x: (canvas.width - startBox.width) / 2,
    y: (canvas.height - startBox.height) / 2,
  };
  const snapsHorizontally = Math.abs(x - centeredPosition.x) < SNAP_DISTANCE;
  const snapsVertically = Math.abs(y - centeredPosition.y) < SNAP_DISTANCE;
  return {
    box: {
      ...startBox,
      x: snapsHorizontally ? centeredPosition.x : x,
      y: snapsVertically ? centeredPosition.y : y,
    },
    centerLines: { isVerticalShown: snapsHorizontally, isHorizontalShown: snapsVertically },
  };
}

/**
 * Resizes a box whose bottom right corner is dragged by `dx` and `dy`. The box keeps its aspect ratio, so
 * only the larger of the two distances counts.
 */
export function resizeBox(startBox: Box, dx: number, dy: number): Box {
  const aspectRatio = startBox.width / startBox.height;
  const isMoreHorizontal = Math.abs(dx) >= Math.abs(dy);
  const width = isMoreHorizontal
    ? Math.max(MIN_LENGTH, startBox.width + dx)
    : Math.max(MIN_LENGTH, startBox.height + dy) * aspectRatio;
  return { ...startBox, width: Math.round(width), height: Math.round(width / aspectRatio) };
}
