import { encodePalettePng } from '../../art/studio/encodePalettePng.ts';
import { widgetThumbSizes } from '../../src/shared/widgets/thumbSizes.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { takeScreenshots } from './takeScreenshots.ts';
import type { WidgetBrowser, WidgetPage } from './openWidgetBrowser.ts';

/** What the asset library shows of a widget; without one, its preview as it stands on Studio's canvas. */
export interface Thumbnail {
  query?: Record<string, string | number>;
  playEvents?: (widget: WidgetPage) => Promise<void>;
  /** ms from then, at which it is photographed */
  timeMs?: number;
}

/** How much of each side stays free */
const MARGIN = 0.01;

/** Cuts a photo to what it shows, and fits that into the size that its place has. */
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
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    pen.imageSmoothingQuality = 'high';
    return pen;
  };
  const photoPen = createContext(photo.width, photo.height);
  photoPen.drawImage(photo, 0, 0);
  const { data } = photoPen.getImageData(0, 0, photo.width, photo.height);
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
  const resultPen = createContext(width, height);
  resultPen.drawImage(photo, left, top, right - left, bottom - top, (width - w) / 2, (height - h) / 2, w, h);
  return Array.from(resultPen.getImageData(0, 0, width, height).data);
};

export const createThumbnail = async (
  widgetBrowser: WidgetBrowser,
  kind: string,
  { query = {}, playEvents, timeMs = 3000 }: Thumbnail = {},
  /** The picture's own, where it isn't the widget's */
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
  await takeScreenshots(widget, [timeMs], 'transparent');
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
