import type { CanvasSize, SceneItem } from '../../shared/records/studio.ts';

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/**
 * Where an element starts along one side of a window of another shape than the canvas. What lies flush with an edge
 * stays flush, what is centered stays centered. `room` is the window's side, `k` the scale of the element.
 */
export const mapAxis = (start: number, size: number, canvas: number, room: number, k: number): number => {
  const free = canvas - size;
  const freeThere = room - size * k;
  if (free <= 0) return freeThere / 2;
  if (start < 0) return start * k;
  if (start > free) return freeThere + (start - free) * k;
  return (start / free) * freeThere;
};

export const scaleInto = (canvas: CanvasSize, room: CanvasSize): number =>
  Math.min(room.width / canvas.width, room.height / canvas.height);

/** An element in a game's window, which the streamer drags to any shape. */
export const placeInWindow = (item: SceneItem, canvas: CanvasSize, room: CanvasSize): Box => {
  const k = scaleInto(canvas, room);
  return {
    left: mapAxis(item.x, item.width, canvas.width, room.width, k),
    top: mapAxis(item.y, item.height, canvas.height, room.height, k),
    width: item.width * k,
    height: item.height * k,
  };
};
