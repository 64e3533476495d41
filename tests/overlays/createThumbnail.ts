import { encodePalettePng } from '../../art/studio/encodePalettePng.ts';
import { widgetThumbSizes } from '../../src/shared/widgets/thumbSizes.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { takeScreenshots } from './takeScreenshots.ts';
import type { WidgetBrowser, WidgetPage } from './openWidgetBrowser.ts';

/**
 * How to take a widget's thumbnail for Studio's library. By default, it shows the preview on Studio's canvas.
 */
export interface Thumbnail {
  query?: Record<string, string | number>;
  playEvents?: (widget: WidgetPage) => Promise<void>;
  /** When to take the screenshot, in ms after `playEvents`. */
  screenshotTime?: number;
}

/** The empty space on each side of the thumbnail, as a share of its size. */
const MARGIN = 0.01;

/**
 * Runs in the page. Removes the transparent edges of a screenshot, and scales the rest to the thumbnail's
 * size. Returns the pixels as RGBA values.
 */
const cropPhoto = async ([source, width, height, margin]: readonly [string, number, number, number]): Promise<
  number[]
> => {
  const photo = new Image();
  photo.src = source;
  await photo.decode();
  const createContext = (w: number, h: number): CanvasRenderingContext2D => {
    const canvas = document.createElement('canvas');
    canvas.width = w;
    canvas.height = h;
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    context.imageSmoothingQuality = 'high';
    return context;
  };
  const photoContext = createContext(photo.width, photo.height);
  photoContext.drawImage(photo, 0, 0);
  const { data } = photoContext.getImageData(0, 0, photo.width, photo.height);
  let [left, top, right, bottom] = [photo.width, photo.height, 0, 0];
  for (let i = 3; i < data.length; i += 4) {
    if ((data[i] ?? 0) < 24) continue;
    const x = ((i - 3) / 4) % photo.width;
    const y = Math.floor((i - 3) / 4 / photo.width);
    left = Math.min(left, x);
    right = Math.max(right, x + 1);
    top = Math.min(top, y);
    bottom = Math.max(bottom, y + 1);
  }
  if (right <= left) throw new Error('The photo shows nothing');
  const scale = Math.min(width / (right - left), height / (bottom - top)) * (1 - 2 * margin);
  const [w, h] = [(right - left) * scale, (bottom - top) * scale];
  const resultContext = createContext(width, height);
  resultContext.drawImage(
    photo,
    left,
    top,
    right - left,
    bottom - top,
    (width - w) / 2,
    (height - h) / 2,
    w,
    h,
  );
  return Array.from(resultContext.getImageData(0, 0, width, height).data);
};

/** Returns a widget's thumbnail as a PNG file. */
export const createThumbnail = async (
  widgetBrowser: WidgetBrowser,
  kind: string,
  { query = {}, playEvents, screenshotTime = 3000 }: Thumbnail = {},
  /** The thumbnail's name, if it isn't the widget's kind. */
  name = kind,
): Promise<Uint8Array> => {
  const defaultSize = widgets.get(kind) ?? { width: 640, height: 480 };
  const [width, height] = widgetThumbSizes[name] ?? [defaultSize.width, defaultSize.height];
  const widget = await widgetBrowser.open(kind, {
    isRendered: true,
    width: defaultSize.width,
    height: defaultSize.height,
    query: { frame: 1, ...query },
    pixelRatio: 2,
  });
  await playEvents?.(widget);
  await takeScreenshots(widget, [screenshotTime], 'transparent');
  const photo = await widget.page.screenshot({ omitBackground: true });
  const pixels = await widget.page.evaluate(cropPhoto, [
    `data:image/png;base64,${photo.toString('base64')}`,
    width,
    height,
    MARGIN,
  ] as const);
  await widget.close();
  return encodePalettePng(Uint8ClampedArray.from(pixels), width, height, 256);
};
