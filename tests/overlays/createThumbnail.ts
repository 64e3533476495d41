import { encodePalettePng } from '../../art/studio/encodePalettePng.ts';
import { widgetThumbSizes } from '../../src/shared/widgets/thumbSizes.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { takeScreenshots } from './takeScreenshots.ts';
import type { WidgetBrowser, WidgetPage } from './openWidgetBrowser.ts';

/**
 * How to take a widget's thumbnail for Studio's library. By default, it shows the preview on Studio's canvas.
 */
export interface ThumbnailOptions {
  query?: Record<string, string | number>;
  playEvents?: (widget: WidgetPage) => Promise<void>;
  /** When to take the screenshot, in ms after `playEvents`. */
  screenshotTimeMs?: number;
  /** The size in px of a thumbnail that isn't in `widgetThumbSizes`. By default, it is the widget's size. */
  size?: readonly [width: number, height: number];
}

/** The empty space on each side of the thumbnail, as a share of its size. */
const MARGIN_SHARE = 0.01;

/**
 * Runs in the page. Removes the transparent edges of a screenshot, and scales the rest to the thumbnail's
 * size. Returns the pixels as RGBA values.
 */
const cropScreenshot = async ([screenshotUrl, thumbnailWidth, thumbnailHeight, marginShare]: readonly [
  string,
  number,
  number,
  number,
]): Promise<number[]> => {
  const screenshot = new Image();
  screenshot.src = screenshotUrl;
  await screenshot.decode();
  const createContext = (canvasWidth: number, canvasHeight: number): CanvasRenderingContext2D => {
    const canvas = document.createElement('canvas');
    canvas.width = canvasWidth;
    canvas.height = canvasHeight;
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    context.imageSmoothingQuality = 'high';
    return context;
  };
  const screenshotContext = createContext(screenshot.width, screenshot.height);
  screenshotContext.drawImage(screenshot, 0, 0);
  const { data } = screenshotContext.getImageData(0, 0, screenshot.width, screenshot.height);
  let [left, top, right, bottom] = [screenshot.width, screenshot.height, 0, 0];
  for (let i = 3; i < data.length; i += 4) {
    if ((data[i] ?? 0) < 24) continue;
    const x = ((i - 3) / 4) % screenshot.width;
    const y = Math.floor((i - 3) / 4 / screenshot.width);
    left = Math.min(left, x);
    right = Math.max(right, x + 1);
    top = Math.min(top, y);
    bottom = Math.max(bottom, y + 1);
  }
  if (right <= left) throw new Error('The photo shows nothing');
  const scale =
    Math.min(thumbnailWidth / (right - left), thumbnailHeight / (bottom - top)) * (1 - 2 * marginShare);
  const [contentWidth, contentHeight] = [(right - left) * scale, (bottom - top) * scale];
  const thumbnailContext = createContext(thumbnailWidth, thumbnailHeight);
  thumbnailContext.drawImage(
    screenshot,
    left,
    top,
    right - left,
    bottom - top,
    (thumbnailWidth - contentWidth) / 2,
    (thumbnailHeight - contentHeight) / 2,
    contentWidth,
    contentHeight,
  );
  return Array.from(thumbnailContext.getImageData(0, 0, thumbnailWidth, thumbnailHeight).data);
};

/** Returns a widget's thumbnail as a PNG file. */
export const createThumbnail = async (
  widgetBrowser: WidgetBrowser,
  widgetKind: string,
  { query = {}, playEvents, screenshotTimeMs = 3000, size }: ThumbnailOptions = {},
  /** The thumbnail's name, if it isn't the widget's kind. */
  thumbnailName = widgetKind,
): Promise<Uint8Array> => {
  const defaultSize = widgets.get(widgetKind) ?? { width: 640, height: 480 };
  const [width, height] = widgetThumbSizes[thumbnailName] ?? size ?? [defaultSize.width, defaultSize.height];
  const widget = await widgetBrowser.open(widgetKind, {
    needsPictureAndSound: true,
    width: defaultSize.width,
    height: defaultSize.height,
    query: { frame: 1, ...query },
    pixelRatio: 2,
  });
  await playEvents?.(widget);
  await takeScreenshots(widget, [screenshotTimeMs], 'transparent');
  const screenshot = await widget.page.screenshot({ omitBackground: true });
  const pixels = await widget.page.evaluate(cropScreenshot, [
    `data:image/png;base64,${screenshot.toString('base64')}`,
    width,
    height,
    MARGIN_SHARE,
  ] as const);
  await widget.close();
  return encodePalettePng(Uint8ClampedArray.from(pixels), width, height, 256);
};
