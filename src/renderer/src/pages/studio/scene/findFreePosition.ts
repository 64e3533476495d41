import type { CanvasSize, SceneElement } from '../../../../../shared/records/studio.ts';
import type { Box } from './dragBox.ts';

type Boxes = readonly Pick<SceneElement, 'x' | 'y' | 'width' | 'height'>[];

/** The gap between a new element and the elements around it, relative to the shorter side of the canvas. */
const GAP_SHARE = 0.02;
/**
 * If a new element would cover another one exactly, it is shifted by this distance, relative to the shorter
 * side of the canvas. Otherwise the streamer couldn't click the lower element.
 */
const SHIFT_SHARE = 0.04;

/**
 * Finds a position for a new element. It tries the middle of the canvas, the edges, and the positions next to
 * the other elements. The position where the new element covers the least is chosen. If there are several,
 * the one closest to the middle is chosen.
 */
export function findFreePosition(
  { width, height }: Pick<Box, 'width' | 'height'>,
  canvas: CanvasSize,
  otherElements: Boxes,
): { x: number; y: number } {
  const shorterSide = Math.min(canvas.width, canvas.height);
  const gap = Math.round(shorterSide * GAP_SHARE);
  const centeredPosition = {
    x: Math.round((canvas.width - width) / 2),
    y: Math.round((canvas.height - height) / 2),
  };
  /** The length that two sections of a line have in common. */
  const getOverlapLength = (
    firstStart: number,
    firstLength: number,
    secondStart: number,
    secondLength: number,
  ) =>
    Math.max(
      0,
      Math.min(firstStart + firstLength, secondStart + secondLength) - Math.max(firstStart, secondStart),
    );
  const getCoveredArea = (x: number, y: number) =>
    otherElements.reduce(
      (sum, other) =>
        sum +
        getOverlapLength(x, width, other.x, other.width) * getOverlapLength(y, height, other.y, other.height),
      0,
    );
  const columns = [
    centeredPosition.x,
    gap,
    canvas.width - gap - width,
    ...otherElements.flatMap((other) => [other.x - gap - width, other.x + other.width + gap]),
  ];
  const rows = [
    centeredPosition.y,
    gap,
    canvas.height - gap - height,
    ...otherElements.flatMap((other) => [other.y - gap - height, other.y + other.height + gap]),
  ];
  let bestPosition = {
    ...centeredPosition,
    coveredArea: getCoveredArea(centeredPosition.x, centeredPosition.y),
    distance: 0,
  };
  for (const x of columns.map(Math.round)) {
    if (x < 0 || x + width > canvas.width) continue;
    for (const y of rows.map(Math.round)) {
      if (y < 0 || y + height > canvas.height) continue;
      const coveredArea = getCoveredArea(x, y);
      const distance = Math.hypot(x - centeredPosition.x, y - centeredPosition.y);
      if (
        coveredArea < bestPosition.coveredArea ||
        (coveredArea === bestPosition.coveredArea && distance < bestPosition.distance)
      )
        bestPosition = { x, y, coveredArea, distance };
    }
  }
  const shift = Math.round(shorterSide * SHIFT_SHARE);
  let { x, y } = bestPosition;
  const coversExactly = (other: Boxes[number]) =>
    Math.abs(other.x - x) < shift &&
    Math.abs(other.y - y) < shift &&
    Math.abs(other.x + other.width - x - width) < shift &&
    Math.abs(other.y + other.height - y - height) < shift;
  while (otherElements.some(coversExactly)) {
    x += shift;
    y += shift;
  }
  return { x, y };
}
