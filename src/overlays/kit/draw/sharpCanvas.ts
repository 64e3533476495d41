import { getPreviewZoom, onPreviewZoomChange } from '../page/previewPause.ts';

export interface SharpCanvas {
  /** Draw with it in px of the page. Null if the browser has no 2D context. */
  readonly pen: CanvasRenderingContext2D | null;
  /** The size of the canvas in px of the page. */
  readonly w: number;
  readonly h: number;
  /** Pixels of the canvas per px of the page. */
  readonly pixelRatio: number;
}

export interface SharpCanvasOptions {
  /**
   * The function `scale` of the `ScaledBox` that contains the canvas. Leave it out if the canvas isn't in
   * one.
   */
  scale?: () => number;
  /** Called when the canvas has a new size. This has cleared it, so draw again. */
  onResize?: () => void;
}

/** Canvas pixels per screen pixel in a preview that Studio scales down. With 1, edges would look jagged. */
const PREVIEW_PIXEL_RATIO = 2;

/**
 * Gives a canvas the resolution of the screen, so that it looks sharp, but at most 2 pixels per px. Adapts it
 * whenever the canvas, the frame or the screen changes.
 */
export const createSharpCanvas = (
  canvas: HTMLCanvasElement,
  { scale = () => 1, onResize }: SharpCanvasOptions = {},
): SharpCanvas => {
  const pen = canvas.getContext('2d');
  const sharpCanvas = { pen, w: 0, h: 0, pixelRatio: 0 };

  /** Sets the resolution. Returns whether it has changed. */
  const updateResolution = (): boolean => {
    const w = Math.max(1, canvas.clientWidth);
    const h = Math.max(1, canvas.clientHeight);
    const pixelRatio =
      Math.min(2, globalThis.devicePixelRatio || 1) *
      scale() *
      Math.min(1, PREVIEW_PIXEL_RATIO * getPreviewZoom());
    if (w === sharpCanvas.w && h === sharpCanvas.h && pixelRatio === sharpCanvas.pixelRatio) return false;
    Object.assign(sharpCanvas, { w, h, pixelRatio });
    canvas.width = Math.max(1, Math.round(w * pixelRatio));
    canvas.height = Math.max(1, Math.round(h * pixelRatio));
    pen?.setTransform(pixelRatio, 0, 0, pixelRatio, 0, 0);
    return true;
  };
  const handleResize = (): void => {
    if (updateResolution()) onResize?.();
  };
  updateResolution();
  new ResizeObserver(handleResize).observe(canvas);
  window.addEventListener('resize', handleResize);
  onPreviewZoomChange(handleResize);
  return sharpCanvas;
};
