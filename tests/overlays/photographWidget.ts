import { palettePng } from '../../art/studio/palettePng.ts';
import { widgetThumbSizes } from '../../src/shared/widgets/thumbSizes.ts';
import { widgets } from '../../src/shared/widgets/widgets.ts';
import { film } from './film.ts';
import type { Overlays, WidgetPage } from './openOverlays.ts';

/** What the asset library shows of a widget; without one, its preview as it stands on Studio's canvas. */
export interface Thumb {
  query?: Record<string, string | number>;
  play?: (widget: WidgetPage) => Promise<void>;
  /** ms from then, at which it is photographed */
  moment?: number;
}

/** How much of each side stays free */
const MARGIN = 0.01;

/** Cuts a photo to what it shows, and fits that into the size that its place has. */
const fitPhoto = async ([source, width, height, margin]: readonly [string, number, number, number]): Promise<
  number[]
> => {
  const photo = new Image();
  photo.src = source;
  await photo.decode();
  const drawn = (w: number, h: number): CanvasRenderingContext2D => {
    const canvas = document.createElement('canvas');
    canvas.width = w;
    canvas.height = h;
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    pen.imageSmoothingQuality = 'high';
    return pen;
  };
  const whole = drawn(photo.width, photo.height);
  whole.drawImage(photo, 0, 0);
  const { data } = whole.getImageData(0, 0, photo.width, photo.height);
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
  const k = Math.min(width / (right - left), height / (bottom - top)) * (1 - 2 * margin);
  const [w, h] = [(right - left) * k, (bottom - top) * k];
  const fitted = drawn(width, height);
  fitted.drawImage(photo, left, top, right - left, bottom - top, (width - w) / 2, (height - h) / 2, w, h);
  return Array.from(fitted.getImageData(0, 0, width, height).data);
};

export const photographWidget = async (
  overlays: Overlays,
  kind: string,
  { query = {}, play, moment = 3000 }: Thumb = {},
  /** The picture's own, where it isn't the widget's */
  name = kind,
): Promise<Uint8Array> => {
  const frame = widgets.get(kind) ?? { width: 640, height: 480 };
  const [width, height] = widgetThumbSizes[name] ?? [frame.width, frame.height];
  const widget = await overlays.open(kind, {
    isSeen: true,
    width: frame.width,
    height: frame.height,
    query: { frame: 1, ...query },
    ratio: 2,
  });
  await play?.(widget);
  await film(widget, [moment], 'transparent');
  const photo = await widget.page.screenshot({ omitBackground: true });
  const pixels = await widget.page.evaluate(fitPhoto, [
    `data:image/png;base64,${photo.toString('base64')}`,
    width,
    height,
    MARGIN,
  ] as const);
  await widget.close();
  return palettePng(Uint8ClampedArray.from(pixels), width, height, 256);
};
