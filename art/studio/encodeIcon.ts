/** One size of a Windows icon: RGBA bytes, top row first. */
export interface IconLayer {
  size: number;
  pixels: Uint8ClampedArray;
  /** The same picture as a PNG, much smaller, for the large sizes. */
  png?: Uint8Array;
}

const HEAD = 6;
const ENTRY = 16;
const BITMAP_HEAD = 40;

/** An .ico file: small layers as bitmaps, which every reader knows, large ones as PNG. */
export function encodeIcon(layers: readonly IconLayer[]): Uint8Array {
  const bodies = layers.map((layer) => layer.png ?? bitmap(layer));
  const start = HEAD + ENTRY * layers.length;
  const file = new Uint8Array(bodies.reduce((sum, body) => sum + body.length, start));
  const view = new DataView(file.buffer);
  view.setUint16(2, 1, true);
  view.setUint16(4, layers.length, true);
  let at = start;
  layers.forEach(({ size }, i) => {
    const body = bodies[i] ?? new Uint8Array();
    const entry = HEAD + i * ENTRY;
    // One byte each: 0 stands for 256.
    view.setUint8(entry, size % 256);
    view.setUint8(entry + 1, size % 256);
    view.setUint16(entry + 4, 1, true);
    view.setUint16(entry + 6, 32, true);
    view.setUint32(entry + 8, body.length, true);
    view.setUint32(entry + 12, at, true);
    file.set(body, at);
    at += body.length;
  });
  return file;
}

function bitmap({ size, pixels }: IconLayer): Uint8Array {
  const maskRow = Math.ceil(size / 32) * 4;
  const body = new Uint8Array(BITMAP_HEAD + size * size * 4 + maskRow * size);
  const view = new DataView(body.buffer);
  view.setUint32(0, BITMAP_HEAD, true);
  view.setInt32(4, size, true);
  // Colours and the old black-and-white mask, one above the other.
  view.setInt32(8, size * 2, true);
  view.setUint16(12, 1, true);
  view.setUint16(14, 32, true);
  for (let y = 0; y < size; y++) {
    for (let x = 0; x < size; x++) {
      const from = ((size - 1 - y) * size + x) * 4;
      const to = BITMAP_HEAD + (y * size + x) * 4;
      const [r = 0, g = 0, b = 0, a = 0] = pixels.subarray(from, from + 4);
      body.set([b, g, r, a], to);
      const mask = BITMAP_HEAD + size * size * 4 + y * maskRow + (x >> 3);
      if (a < 128) body[mask] = (body[mask] ?? 0) | (128 >> (x & 7));
    }
  }
  return body;
}
