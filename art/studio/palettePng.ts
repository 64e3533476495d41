/** Writes a PNG with a palette of up to 256 colours, alpha included: a quarter of the size of a full one. */
export async function palettePng(
  pixels: Uint8ClampedArray,
  width: number,
  height: number,
  colours: number,
): Promise<Uint8Array> {
  const palette = choosePalette(pixels, colours);
  // Each row starts with an extra byte for PNG's filter type. It stays 0: the indices are stored
  // unfiltered.
  const rows = new Uint8Array((width + 1) * height);
  const nearest = finder(palette);
  // Errors are handed on to the right and below, so that soft shading shows no steps.
  let below = new Float32Array((width + 2) * 4);
  for (let y = 0; y < height; y++) {
    // Slot x + 1 holds the errors for pixel x, so what spills past the first or last pixel lands
    // in spare slots and needs no bounds check.
    const next = new Float32Array((width + 2) * 4);
    const carry = [0, 0, 0, 0];
    for (let x = 0; x < width; x++) {
      const from = (y * width + x) * 4;
      const alpha = pixels[from + 3] ?? 0;
      // Errors never change a transparent pixel or the alpha of an opaque one. Elsewhere, only
      // three quarters of the error is added, which dampens the grain.
      const wanted = [0, 1, 2, 3].map((part) => {
        const value = pixels[from + part] ?? 0;
        if (alpha === 0) return 0;
        if (alpha === 255 && part === 3) return 255;
        return value + ((carry[part] ?? 0) + (below[(x + 1) * 4 + part] ?? 0)) * 0.75;
      });
      const choice = nearest(wanted);
      rows[y * (width + 1) + 1 + x] = choice;
      const got = palette[choice] ?? [0, 0, 0, 0];
      for (let part = 0; part < 4; part++) {
        // The cap stops a poor match from smearing across its neighbours. The four shares add up
        // to 16/16, so a pixel receives at most 24 * 0.75 = 18 per channel, and `wanted` stays
        // between -18 and 273.
        const miss = alpha === 0 ? 0 : Math.max(-24, Math.min(24, (wanted[part] ?? 0) - (got[part] ?? 0)));
        carry[part] = (miss * 7) / 16;
        next[x * 4 + part] = (next[x * 4 + part] ?? 0) + (miss * 3) / 16;
        next[(x + 1) * 4 + part] = (next[(x + 1) * 4 + part] ?? 0) + (miss * 5) / 16;
        next[(x + 2) * 4 + part] = (next[(x + 2) * 4 + part] ?? 0) + miss / 16;
      }
    }
    below = next;
  }
  const head = new Uint8Array(13);
  const view = new DataView(head.buffer);
  view.setUint32(0, width);
  view.setUint32(4, height);
  // 8 bits per index, colour type 3 for a palette, then the standard compression and filter
  // methods, not interlaced.
  head.set([8, 3, 0, 0, 0], 8);
  return join([
    new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10]),
    chunk('IHDR', head),
    chunk('PLTE', new Uint8Array(palette.flatMap(([r, g, b]) => [r, g, b]))),
    chunk('tRNS', new Uint8Array(palette.map((colour) => colour[3]))),
    chunk('IDAT', await deflate(rows)),
    chunk('IEND', new Uint8Array(0)),
  ]);
}

type Rgba = [number, number, number, number];
interface Bin {
  count: number;
  total: Rgba;
}

/** Cuts the cloud of colours where it spreads most, then settles the palette by a few rounds of averaging. */
function choosePalette(pixels: Uint8ClampedArray, colours: number): Rgba[] {
  const bins = new Map<number, Bin>();
  for (let i = 0; i < pixels.length; i += 4) {
    const colour = [pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]] as Rgba;
    if (colour[3] === 0) continue;
    // Each channel drops its lowest two bits, so 100 and 103 both become 25 and share a bin. The
    // totals keep the full values.
    const key = colour.reduce((sum, part) => sum * 64 + (part >> 2), 0);
    const bin = bins.get(key) ?? { count: 0, total: [0, 0, 0, 0] as Rgba };
    bin.count++;
    for (let part = 0; part < 4; part++) bin.total[part] = (bin.total[part] ?? 0) + (colour[part] ?? 0);
    bins.set(key, bin);
  }
  // The square root tempers large areas: 10,000 pixels weigh 100 and 100 pixels weigh 10, so small
  // details can still win a palette entry.
  const points = [...bins.values()].map(({ count, total }) => ({
    weight: Math.sqrt(count),
    colour: total.map((part) => part / count) as Rgba,
  }));
  type Points = typeof points;
  // Finds the channel with the largest weighted sum of squared deviations. The list mustn't be
  // empty, because the mean divides by its weight.
  const spread = (list: Points) => {
    let best = { part: 0, value: -1 };
    const weight = list.reduce((sum, point) => sum + point.weight, 0);
    for (let part = 0; part < 4; part++) {
      const mean = list.reduce((sum, point) => sum + (point.colour[part] ?? 0) * point.weight, 0) / weight;
      const value = list.reduce(
        (sum, { colour, weight: w }) => sum + w * ((colour[part] ?? 0) - mean) ** 2,
        0,
      );
      if (value > best.value) best = { part, value };
    }
    return best;
  };
  const boxes = points.length ? [{ list: points, ...spread(points) }] : [];
  // One entry is reserved for transparency: 256 colours allow 255 boxes, so an index still fits
  // into a byte.
  while (boxes.length < colours - 1) {
    const widest = boxes.reduce((a, b) => (b.value > a.value ? b : a), {
      list: [] as Points,
      part: 0,
      value: 0,
    });
    // If no box has any spread, `reduce` returns its empty starting value, and the loop ends with
    // fewer colours.
    if (widest.list.length < 2 || widest.value <= 0) break;
    const sorted = widest.list.toSorted(
      (a, b) => (a.colour[widest.part] ?? 0) - (b.colour[widest.part] ?? 0),
    );
    // Cuts at the weighted median. With weights 5, 1, 1 and 1, half is 4, so the first point forms
    // one box and the other three the second. Neither box is ever empty.
    const half = sorted.reduce((sum, point) => sum + point.weight, 0) / 2;
    let at = 0;
    for (let sum = 0; at < sorted.length - 1 && sum < half; at++) sum += sorted[at]?.weight ?? 0;
    at = Math.max(1, at);
    const halves = [sorted.slice(0, at), sorted.slice(at)].map((list) => ({ list, ...spread(list) }));
    boxes.splice(boxes.indexOf(widest), 1, ...halves);
  }
  const mean = (list: Points): Rgba => {
    const weight = list.reduce((sum, point) => sum + point.weight, 0);
    return [0, 1, 2, 3].map((part) =>
      Math.round(list.reduce((sum, point) => sum + (point.colour[part] ?? 0) * point.weight, 0) / weight),
    ) as Rgba;
  };
  // Transparency must be entry 0, because `finder` returns 0 for an alpha of 0 or less.
  return [[0, 0, 0, 0], ...boxes.map(({ list }) => mean(list))];
}

function finder(palette: readonly Rgba[]): (colour: readonly number[]) => number {
  const known = new Map<number, number>();
  return ([r = 0, g = 0, b = 0, a = 0]) => {
    if (a <= 0) return 0;
    // Adding 64 keeps slightly negative values above 0, and halving fits each into 8 bits: 273
    // becomes 168. Neighbouring colours with the same key share the first one's answer.
    const key = (((r + 64) >> 1) * 256 + ((g + 64) >> 1)) * 65536 + ((b + 64) >> 1) * 256 + ((a + 64) >> 1);
    const before = known.get(key);
    if (before !== undefined) return before;
    let best = 0;
    let least = Infinity;
    palette.forEach((colour, i) => {
      const away =
        (colour[0] - r) ** 2 * 0.9 +
        (colour[1] - g) ** 2 * 1.3 +
        (colour[2] - b) ** 2 * 0.7 +
        (colour[3] - a) ** 2;
      if (away < least) [best, least] = [i, away];
    });
    known.set(key, best);
    return best;
  };
}

async function deflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  // `deflate` includes the zlib wrapper that IDAT needs; `deflate-raw` would leave it out.
  const packed = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate'));
  return new Uint8Array(await new Response(packed).arrayBuffer());
}

/**
 * The length counts only the data, but the checksum covers the name too. The 13 bytes of IHDR make
 * a chunk of 25, with the checksum at 21.
 */
function chunk(name: string, data: Uint8Array): Uint8Array {
  const whole = new Uint8Array(12 + data.length);
  const view = new DataView(whole.buffer);
  view.setUint32(0, data.length);
  for (let i = 0; i < 4; i++) whole[4 + i] = name.charCodeAt(i);
  whole.set(data, 8);
  view.setUint32(8 + data.length, checksum(whole.subarray(4, 8 + data.length)));
  return whole;
}

/**
 * CRC-32, bit by bit. The final `>>> 0` makes the signed result unsigned.
 */
function checksum(bytes: Uint8Array): number {
  let sum = 0xffffffff;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0);
  }
  return (sum ^ 0xffffffff) >>> 0;
}

function join(parts: readonly Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
