/** One size of a Windows icon. `pixels` are RGBA bytes, row by row from the top. */
export interface IcoImage {
  size: number;
  pixels: Uint8ClampedArray;
  /** The same picture as a PNG. For large sizes it is much smaller than a bitmap. */
  png?: Uint8Array;
}

const HEADER_SIZE = 6;
const ENTRY_SIZE = 16;
const BITMAP_HEADER_SIZE = 40;

/** Encodes an .ico file. Images with a `png` are stored as PNG, all others as bitmaps. */
export function encodeIcoFile(images: readonly IcoImage[]): Uint8Array {
  const encodedImages = images.map((image) => image.png ?? encodeBitmap(image));
  const firstImageOffset = HEADER_SIZE + ENTRY_SIZE * images.length;
  const file = new Uint8Array(
    encodedImages.reduce((sum, encodedImage) => sum + encodedImage.length, firstImageOffset),
  );
  const view = new DataView(file.buffer);
  view.setUint16(2, 1, true);
  view.setUint16(4, images.length, true);
  let offset = firstImageOffset;
  images.forEach(({ size }, i) => {
    const encodedImage = encodedImages[i] ?? new Uint8Array();
    const entry = HEADER_SIZE + i * ENTRY_SIZE;
    // Width and height have one byte each: 0 stands for 256.
    view.setUint8(entry, size % 256);
    view.setUint8(entry + 1, size % 256);
    view.setUint16(entry + 4, 1, true);
    view.setUint16(entry + 6, 32, true);
    view.setUint32(entry + 8, encodedImage.length, true);
    view.setUint32(entry + 12, offset, true);
    file.set(encodedImage, offset);
    offset += encodedImage.length;
  });
  return file;
}

function encodeBitmap({ size, pixels }: IcoImage): Uint8Array {
  const maskRow = Math.ceil(size / 32) * 4;
  const encodedImage = new Uint8Array(BITMAP_HEADER_SIZE + size * size * 4 + maskRow * size);
  const view = new DataView(encodedImage.buffer);
  view.setUint32(0, BITMAP_HEADER_SIZE, true);
  view.setInt32(4, size, true);
  // The height counts twice: the colours are followed by a black-and-white mask, which old programs use
  // instead of alpha.
  view.setInt32(8, size * 2, true);
  view.setUint16(12, 1, true);
  view.setUint16(14, 32, true);
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const source = ((size - 1 - y) * size + x) * 4;
      const target = BITMAP_HEADER_SIZE + (y * size + x) * 4;
      const [r = 0, g = 0, b = 0, a = 0] = pixels.subarray(source, source + 4);
      encodedImage.set([b, g, r, a], target);
      const mask = BITMAP_HEADER_SIZE + size * size * 4 + y * maskRow + (x >> 3);
      if (a < 128) encodedImage[mask] = (encodedImage[mask] ?? 0) | (128 >> (x & 7));
    }
  }
  return encodedImage;
}
