import type { CanvasSize, SceneItem } from '../../shared/records/studio.ts';

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/**
 * Converts an element's position from the canvas to a window of another shape, along one axis. An element at
 * an edge stays at that edge, and a centered one stays centered.
 *
 * `start` and `size` are the element's position and size on the canvas. `canvasLength` and `windowLength` are
 * the lengths of the canvas and the window along this axis. `scale` is how much the element is enlarged.
 */
export const mapAxis = (
  start: number,
  size: number,
  canvasLength: number,
  windowLength: number,
  scale: number,
): number => {
  const canvasSpace = canvasLength - size;
  const windowSpace = windowLength - size * scale;
  if (canvasSpace <= 0) return windowSpace / 2;
  if (start < 0) return start * scale;
  if (start > canvasSpace) return windowSpace + (start - canvasSpace) * scale;
  return (start / canvasSpace) * windowSpace;
};

/** Returns the largest scale at which the canvas fits into the window. */
export const getFitScale = (canvas: CanvasSize, windowSize: CanvasSize): number =>
  Math.min(windowSize.width / canvas.width, windowSize.height / canvas.height);

/** Returns the position and size of an element in a game's window, which may have any shape. */
export const getBoxInWindow = (item: SceneItem, canvas: CanvasSize, windowSize: CanvasSize): Box => {
  const scale = getFitScale(canvas, windowSize);
  return {
    left: mapAxis(item.x, item.width, canvas.width, windowSize.width, scale),
    top: mapAxis(item.y, item.height, canvas.height, windowSize.height, scale),
    width: item.width * scale,
    height: item.height * scale,
  };
};
