import type { CanvasSize, SceneElementWithUrl } from '../../shared/records/studio.ts';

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
 * Returns where the element starts in the window: its left or top edge. All lengths are along this axis.
 * `scale` is how much the element is enlarged.
 */
export const mapAxis = (
  startOnCanvas: number,
  elementLength: number,
  canvasLength: number,
  windowLength: number,
  scale: number,
): number => {
  const maxStartOnCanvas = canvasLength - elementLength;
  const maxStartInWindow = windowLength - elementLength * scale;
  if (maxStartOnCanvas <= 0) return maxStartInWindow / 2;
  if (startOnCanvas < 0) return startOnCanvas * scale;
  if (startOnCanvas > maxStartOnCanvas) return maxStartInWindow + (startOnCanvas - maxStartOnCanvas) * scale;
  return (startOnCanvas / maxStartOnCanvas) * maxStartInWindow;
};

/** Returns the largest scale at which the canvas fits into the window. */
export const getFitScale = (canvas: CanvasSize, windowSize: CanvasSize): number =>
  Math.min(windowSize.width / canvas.width, windowSize.height / canvas.height);

/** Returns the position and size of an element in a game's window, which may have any shape. */
export const getBoxInWindow = (
  element: SceneElementWithUrl,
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
