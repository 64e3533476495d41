import { onShownScale, shownScale } from '../page/canvasView.ts';

export interface SharpCanvas {
  /** Draws in px of the canvas's own box; none where nothing can be drawn */
  readonly pen: CanvasRenderingContext2D | null;
  readonly w: number;
  readonly h: number;
  /** The picture's pixels to one of them */
  readonly ratio: number;
}

export interface SharpCanvasOptions {
  /** The scale of the `designBox` that the canvas lies in */
  k?: () => number;
  /** The picture is empty, at another size: draw it again */
  resized?: () => void;
}

/** Pixels to each one of the screen where the page is shown small: enough for smooth edges */
const SPARE = 2;

/** A canvas as sharp as the screen, but never more than twice its size. It follows its box, the frame and the screen. */
export const sharpCanvas = (
  canvas: HTMLCanvasElement,
  { k = () => 1, resized }: SharpCanvasOptions = {},
): SharpCanvas => {
  const pen = canvas.getContext('2d');
  const box = { pen, w: 0, h: 0, ratio: 0 };

  /** Answers whether anything has changed: every change wipes the picture. */
  const measure = (): boolean => {
    const w = Math.max(1, canvas.clientWidth);
    const h = Math.max(1, canvas.clientHeight);
    const ratio = Math.min(2, globalThis.devicePixelRatio || 1) * k() * Math.min(1, SPARE * shownScale());
    if (w === box.w && h === box.h && ratio === box.ratio) return false;
    Object.assign(box, { w, h, ratio });
    canvas.width = Math.max(1, Math.round(w * ratio));
    canvas.height = Math.max(1, Math.round(h * ratio));
    pen?.setTransform(ratio, 0, 0, ratio, 0, 0);
    return true;
  };
  const follow = (): void => {
    if (measure()) resized?.();
  };
  measure();
  new ResizeObserver(follow).observe(canvas);
  window.addEventListener('resize', follow);
  onShownScale(follow);
  return box;
};
