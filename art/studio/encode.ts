import { palettePng } from './palettePng.ts';
import type { Picture } from './shot.ts';

/** The file's bytes, in the format that its name asks for. */
export async function encode(
  pixels: Uint8ClampedArray<ArrayBuffer>,
  width: number,
  height: number,
  picture: Picture,
): Promise<Uint8Array> {
  if (picture.file.endsWith('.png')) return palettePng(pixels, width, height, picture.colours ?? 256);
  const canvas = new OffscreenCanvas(width, height);
  canvas.getContext('2d')?.putImageData(new ImageData(pixels, width, height), 0, 0);
  const blob = await canvas.convertToBlob({ type: 'image/webp', quality: picture.quality ?? 0.82 });
  return new Uint8Array(await blob.arrayBuffer());
}
