import { palettePng } from './palettePng.ts';
import type { Picture } from './shot.ts';

export interface Photo {
  /** RGBA, top row first. */
  pixels: Uint8ClampedArray<ArrayBuffer>;
  width: number;
  height: number;
}

/** The file's bytes, in the format that its name asks for. */
export async function encode({ pixels, width, height }: Photo, picture: Picture): Promise<Uint8Array> {
  if (picture.file.endsWith('.png')) return palettePng(pixels, width, height, picture.colours ?? 256);
  const type = picture.file.endsWith('.jpg') ? 'image/jpeg' : 'image/webp';
  for (let quality = picture.quality ?? 0.82; ; quality -= 0.06) {
    const file = await paint(pixels, width, height, { type, quality });
    if (file.length <= (picture.atMost ?? Infinity) || quality < 0.4) return file;
  }
}

/** A PNG of every colour, for the few places where a palette would show. */
export const fullPng = (pixels: Uint8ClampedArray<ArrayBuffer>, width: number, height: number) =>
  paint(pixels, width, height, { type: 'image/png' });

async function paint(
  pixels: Uint8ClampedArray<ArrayBuffer>,
  width: number,
  height: number,
  options: ImageEncodeOptions,
): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.putImageData(new ImageData(pixels, width, height), 0, 0);
  return new Uint8Array(await (await canvas.convertToBlob(options)).arrayBuffer());
}
