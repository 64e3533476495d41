import type { CanvasSize, SceneItem } from '../../shared/records/studio.ts';

export interface ElementBox {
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
  elementStart: number,
  elementLength: number,
  canvasLength: number,
  windowLength: number,
  scale: number,
): number => {
  const canvasSpace = canvasLength - elementLength;
  const windowSpace = windowLength - elementLength * scale;
  if (canvasSpace <= 0) return windowSpace / 2;
  if (elementStart < 0) return elementStart * scale;
  if (elementStart > canvasSpace) return windowSpace + (elementStart - canvasSpace) * scale;
  return (elementStart / canvasSpace) * windowSpace;
};

/** Returns the largest scale at which the canvas fits into the window. */
export const getFitScale = (canvas: CanvasSize, windowSize: CanvasSize): number =>
  Math.min(windowSize.width / canvas.width, windowSize.height / canvas.height);

/** Returns the position and size of an element in a game's window, which may have any shape. */
export const getBoxInWindow = (
  element: SceneItem,
  canvas: CanvasSize,
  windowSize: CanvasSize,
): ElementBox => {
  const scale = getFitScale(canvas, windowSize);
  return {
    left: mapAxis(element.x, element.width, canvas.width, windowSize.width, scale),
    top: mapAxis(element.y, element.height, canvas.height, windowSize.height, scale),
    width: element.width * scale,
    height: element.height * scale,
  };
};
