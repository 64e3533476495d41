import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import type { Box } from './dragBox.ts';

type Boxes = readonly Pick<SceneElement, 'x' | 'y' | 'width' | 'height'>[];

/** Between an element and one that is put beside it, as a share of the canvas's shorter side. */
const GAP = 0.02;
/** Where nothing is free: enough to take hold of what lies below. */
const STEP = 0.04;

/** Where a new element can be seen and taken hold of: in the middle, or as near to it as nothing else lies. */
export function freePlace(
  { width, height }: Pick<Box, 'width' | 'height'>,
  canvas: CanvasSize,
  others: Boxes,
): { x: number; y: number } {
  const shorter = Math.min(canvas.width, canvas.height);
  const gap = Math.round(shorter * GAP);
  const middle = {
    x: Math.round((canvas.width - width) / 2),
    y: Math.round((canvas.height - height) / 2),
  };
  const isFree = (x: number, y: number) =>
    others.every(
      (one) => x + width <= one.x || one.x + one.width <= x || y + height <= one.y || one.y + one.height <= y,
    );
  const columns = [middle.x, ...others.flatMap((one) => [one.x - gap - width, one.x + one.width + gap])];
  const rows = [middle.y, ...others.flatMap((one) => [one.y - gap - height, one.y + one.height + gap])];
  const wayTo = (x: number, y: number) => Math.hypot(x - middle.x, y - middle.y);
  let best: { x: number; y: number } | undefined;
  for (const x of columns.map(Math.round)) {
    if (x < 0 || x + width > canvas.width) continue;
    for (const y of rows.map(Math.round)) {
      if (y < 0 || y + height > canvas.height) continue;
      if ((!best || wayTo(x, y) < wayTo(best.x, best.y)) && isFree(x, y)) best = { x, y };
    }
  }
  if (best) return best;
  const step = Math.round(shorter * STEP);
  const place = { ...middle };
  while (others.some(({ x, y }) => Math.abs(x - place.x) < step && Math.abs(y - place.y) < step)) {
    place.x += step;
    place.y += step;
  }
  return place;
}
