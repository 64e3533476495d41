import { type BrowserWindow, screen } from 'electron';
import { CAPTURE_WINDOW_CANVAS } from '../../shared/scenes/elements.ts';

const { width: STREAM_WIDTH, height: STREAM_HEIGHT } = CAPTURE_WINDOW_CANVAS;

const getSizeForHeight = (height: number) => ({
  width: Math.round((STREAM_WIDTH / STREAM_HEIGHT) * height),
  height,
});

/**
 * The size of the capture window: the upright format of a stream, 1080 × 1920, reduced if the screen is
 * lower.
 */
export const captureWindowSize = (): { width: number; height: number } =>
  getSizeForHeight(Math.min(STREAM_HEIGHT, screen.getPrimaryDisplay().workAreaSize.height));

/**
 * Resizes the window to 1080 × 1920 after its page has loaded. If the system limits the height, the width is
 * reduced accordingly, to keep the proportions.
 */
export function fitCaptureContent(captureWindow: BrowserWindow): void {
  try {
    const [, currentHeight = 0] = captureWindow.getContentSize();
    if (currentHeight >= STREAM_HEIGHT) return;
    captureWindow.setContentSize(STREAM_WIDTH, STREAM_HEIGHT);
    const [, allowedHeight = 0] = captureWindow.getContentSize();
    if (allowedHeight >= STREAM_HEIGHT) return;
    const largestAllowedSize = getSizeForHeight(allowedHeight);
    captureWindow.setContentSize(largestAllowedSize.width, largestAllowedSize.height);
  } catch {
    // These calls only fail if the window was closed. Nothing is left to do then.
  }
}
