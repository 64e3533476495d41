import type { CanvasSize } from '../../../../../shared/records/studio.ts';

export interface Box extends CanvasSize {
  x: number;
  y: number;
}

/** Which center lines of the canvas are shown, because the dragged element has snapped to them. */
export interface SnapGuides {
  vertical: boolean;
  horizontal: boolean;
}

export const NO_GUIDES: SnapGuides = { vertical: false, horizontal: false };

/** An element snaps to the middle of the canvas if it is closer than this, in canvas pixels. */
const SNAP_DISTANCE = 14;
const MIN_SIDE = 40;

/** Moves a box by `dx` and `dy`, and snaps it to the middle of the canvas. The box may leave the canvas. */
export function moveBox(
  startBox: Box,
  dx: number,
  dy: number,
  canvas: CanvasSize,
): { box: Box; guides: SnapGuides } {
  const [x, y] = [startBox.x + dx, startBox.y + dy];
  const centered = { x: (canvas.width - startBox.width) / 2, y: (canvas.height - startBox.height) / 2 };
  const vertical = Math.abs(x - centered.x) < SNAP_DISTANCE;
  const horizontal = Math.abs(y - centered.y) < SNAP_DISTANCE;
  return {
    box: { ...startBox, x: vertical ? centered.x : x, y: horizontal ? centered.y : y },
    guides: { vertical, horizontal },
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
    ? Math.max(MIN_SIDE, startBox.width + dx)
    : Math.max(MIN_SIDE, startBox.height + dy) * aspectRatio;
  return { ...startBox, width: Math.round(width), height: Math.round(width / aspectRatio) };
}
