import { encodePalettePng } from './encodePalettePng.ts';
import type { Picture } from './shot.ts';

export interface RenderedImage {
  /** Four bytes for each pixel (red, green, blue, alpha), row by row from the top. */
  pixels: Uint8ClampedArray<ArrayBuffer>;
  width: number;
  height: number;
}

/** Encodes an image as PNG, JPG or WebP, depending on the ending of the picture's file name. */
export async function encodePicture(
  { pixels, width, height }: RenderedImage,
  picture: Picture,
): Promise<Uint8Array> {
  if (picture.file.endsWith('.png')) return encodePalettePng(pixels, width, height, picture.colours ?? 256);
  const type = picture.file.endsWith('.jpg') ? 'image/jpeg' : 'image/webp';
  for (let quality = picture.quality ?? 0.82; ; quality -= 0.06) {
    const file = await encodeCanvas(pixels, width, height, { type, quality });
    if (file.length <= (picture.atMost ?? Infinity) || quality < 0.4) return file;
  }
}

/** Encodes a PNG with all colours. It is larger than one with a palette, but has no visible colour steps. */
export const encodeTrueColourPng = (pixels: Uint8ClampedArray<ArrayBuffer>, width: number, height: number) =>
  encodeCanvas(pixels, width, height, { type: 'image/png' });

async function encodeCanvas(
  pixels: Uint8ClampedArray<ArrayBuffer>,
  width: number,
  height: number,
  options: ImageEncodeOptions,
): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.putImageData(new ImageData(pixels, width, height), 0, 0);
  return new Uint8Array(await (await canvas.convertToBlob(options)).arrayBuffer());
}
