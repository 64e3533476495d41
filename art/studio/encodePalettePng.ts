/**
 * Encodes a PNG with a palette of up to 256 colours, including transparent ones. The file is a quarter of the
 * size of a PNG with all colours.
 */
export async function encodePalettePng(
  pixels: Uint8ClampedArray,
  width: number,
  height: number,
  maxColours: number,
): Promise<Uint8Array> {
  const palette = choosePalette(pixels, maxColours);
  // Each row begins with one extra byte for PNG's filter type. It stays 0, which means that the
  // row is stored unfiltered.
  const rows = new Uint8Array((width + 1) * height);
  const findNearest = createColourLookup(palette);
  // Dithering: pass each pixel's colour error on to its right and lower neighbours. Without it, soft shading
  // would show steps.
  let errorsBelow = new Float32Array((width + 2) * 4);
  for (let y = 0; y < height; y++) {
    // There is a spare pixel at both ends, so the left and right neighbours need no range check.
    // Pixel x is stored at position x + 1.
    const nextErrors = new Float32Array((width + 2) * 4);
    const errorRight = [0, 0, 0, 0];
    for (let x = 0; x < width; x++) {
      const offset = (y * width + x) * 4;
      const alpha = pixels[offset + 3] ?? 0;
      const wantedColour = [0, 1, 2, 3].map((channel) => {
        const value = pixels[offset + channel] ?? 0;
        if (alpha === 0) return 0;
        // A fully opaque pixel takes no error in its alpha, so dithering does not ask for a
        // see-through colour inside a solid area.
        if (alpha === 255 && channel === 3) return 255;
        return value + ((errorRight[channel] ?? 0) + (errorsBelow[(x + 1) * 4 + channel] ?? 0)) * 0.75;
      });
      const colourIndex = findNearest(wantedColour);
      rows[y * (width + 1) + 1 + x] = colourIndex;
      const chosenColour = palette[colourIndex] ?? [0, 0, 0, 0];
      for (let channel = 0; channel < 4; channel++) {
        // The limit of 24 keeps one badly matched pixel from leaving a long smear. Transparent
        // pixels pass nothing on, so errors do not cross a gap.
        const error =
          alpha === 0
            ? 0
            : Math.max(-24, Math.min(24, (wantedColour[channel] ?? 0) - (chosenColour[channel] ?? 0)));
        // These are the Floyd-Steinberg weights. An error of 16 gives 7 to the right, then 3, 5
        // and 1 to the pixels below left, below and below right. The right one is replaced for
        // each pixel, while the lower ones add up.
        errorRight[channel] = (error * 7) / 16;
        nextErrors[x * 4 + channel] = (nextErrors[x * 4 + channel] ?? 0) + (error * 3) / 16;
        nextErrors[(x + 1) * 4 + channel] = (nextErrors[(x + 1) * 4 + channel] ?? 0) + (error * 5) / 16;
        nextErrors[(x + 2) * 4 + channel] = (nextErrors[(x + 2) * 4 + channel] ?? 0) + error / 16;
      }
    }
    errorsBelow = nextErrors;
  }
  const header = new Uint8Array(13);
  const view = new DataView(header.buffer);
  view.setUint32(0, width);
  view.setUint32(4, height);
  // Eight bits for each index, colour type 3 for a palette, and no interlacing.
  header.set([8, 3, 0, 0, 0], 8);
  // PNG needs the palette before its alpha values, and both before the image data.
  return concatBytes([
    new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10]),
    createChunk('IHDR', header),
    createChunk('PLTE', new Uint8Array(palette.flatMap(([r, g, b]) => [r, g, b]))),
    createChunk('tRNS', new Uint8Array(palette.map((colour) => colour[3]))),
    createChunk('IDAT', await deflate(rows)),
    createChunk('IEND', new Uint8Array(0)),
  ]);
}

type Rgba = [number, number, number, number];
interface ColourBin {
  count: number;
  total: Rgba;
}

/**
 * Chooses the palette by median cut: starts with one box that holds all colours, and splits the box with the
 * widest spread until there are enough. Each box becomes its average colour.
 */
function choosePalette(pixels: Uint8ClampedArray, maxColours: number): Rgba[] {
  const bins = new Map<number, ColourBin>();
  for (let i = 0; i < pixels.length; i += 4) {
    const colour = [pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]] as Rgba;
    if (colour[3] === 0) continue;
    // Six bits of each channel form the key, so similar colours share a bin: 200 and 203 both
    // become 50. The bin's sums keep the exact values for the average.
    const key = colour.reduce((sum, part) => sum * 64 + (part >> 2), 0);
    const bin = bins.get(key) ?? { count: 0, total: [0, 0, 0, 0] as Rgba };
    bin.count++;
    for (let part = 0; part < 4; part++) bin.total[part] = (bin.total[part] ?? 0) + (colour[part] ?? 0);
    bins.set(key, bin);
  }
  // The square root holds back large plain areas: 10,000 equal pixels weigh 100, not 10,000, so
  // small details also get colours.
  const points = [...bins.values()].map(({ count, total }) => ({
    weight: Math.sqrt(count),
    colour: total.map((part) => part / count) as Rgba,
  }));
  type Points = typeof points;
  // The spread is a weighted sum, not divided by the weight, so of two boxes with equal variance
  // the heavier one is split first.
  const findWidestChannel = (list: Points) => {
    let widest = { part: 0, value: -1 };
    const weight = list.reduce((sum, point) => sum + point.weight, 0);
    for (let part = 0; part < 4; part++) {
      const mean = list.reduce((sum, point) => sum + (point.colour[part] ?? 0) * point.weight, 0) / weight;
      const value = list.reduce(
        (sum, { colour, weight: w }) => sum + w * ((colour[part] ?? 0) - mean) ** 2,
        0,
      );
      if (value > widest.value) widest = { part, value };
    }
    return widest;
  };
  const boxes = points.length ? [{ list: points, ...findWidestChannel(points) }] : [];
  // One place is kept for the transparent colour that is put in front at the end.
  while (boxes.length < maxColours - 1) {
    const widest = boxes.reduce((a, b) => (b.value > a.value ? b : a), {
      list: [] as Points,
      part: 0,
      value: 0,
    });
    // No box has two different colours left, so the palette stays smaller than allowed.
    if (widest.list.length < 2 || widest.value <= 0) break;
    const sorted = widest.list.toSorted(
      (a, b) => (a.colour[widest.part] ?? 0) - (b.colour[widest.part] ?? 0),
    );
    // Splits at the weighted middle. Weights of 1, 1 and 4 have their half at 3, and the split
    // comes after the second point. The limits leave at least one point on each side.
    const half = sorted.reduce((sum, point) => sum + point.weight, 0) / 2;
    let splitIndex = 0;
    for (let sum = 0; splitIndex < sorted.length - 1 && sum < half; splitIndex++)
      sum += sorted[splitIndex]?.weight ?? 0;
    splitIndex = Math.max(1, splitIndex);
    const halves = [sorted.slice(0, splitIndex), sorted.slice(splitIndex)].map((list) => ({
      list,
      ...findWidestChannel(list),
    }));
    boxes.splice(boxes.indexOf(widest), 1, ...halves);
  }
  const mean = (list: Points): Rgba => {
    const weight = list.reduce((sum, point) => sum + point.weight, 0);
    return [0, 1, 2, 3].map((part) =>
      Math.round(list.reduce((sum, point) => sum + (point.colour[part] ?? 0) * point.weight, 0) / weight),
    ) as Rgba;
  };
  // Index 0 must be the transparent colour, because `createColourLookup` returns 0 for it without
  // searching.
  return [[0, 0, 0, 0], ...boxes.map(({ list }) => mean(list))];
}

function createColourLookup(palette: readonly Rgba[]): (colour: readonly number[]) => number {
  const knownColours = new Map<number, number>();
  return ([r = 0, g = 0, b = 0, a = 0]) => {
    if (a <= 0) return 0;
    // Dithering can push channels up to 18 below 0 or above 255. Adding 64 keeps them positive,
    // and halving lets two neighbouring values share an answer. The key can exceed 32 bits' signed
    // range, so it is multiplied, not shifted.
    const key = (((r + 64) >> 1) * 256 + ((g + 64) >> 1)) * 65536 + ((b + 64) >> 1) * 256 + ((a + 64) >> 1);
    const knownIndex = knownColours.get(key);
    if (knownIndex !== undefined) return knownIndex;
    let bestIndex = 0;
    let leastDifference = Infinity;
    palette.forEach((colour, i) => {
      // Squared distance with green weighted most and blue least, as the eye notices differences
      // in green more. In a tie, the earlier entry wins.
      const difference =
        (colour[0] - r) ** 2 * 0.9 +
        (colour[1] - g) ** 2 * 1.3 +
        (colour[2] - b) ** 2 * 0.7 +
        (colour[3] - a) ** 2;
      if (difference < leastDifference) [bestIndex, leastDifference] = [i, difference];
    });
    knownColours.set(key, bestIndex);
    return bestIndex;
  };
}

async function deflate(bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  // In this API, 'deflate' means the zlib format with header and checksum, which PNG requires.
  // 'deflate-raw' would make the file unreadable.
  const packed = new Blob([bytes]).stream().pipeThrough(new CompressionStream('deflate'));
  return new Uint8Array(await new Response(packed).arrayBuffer());
}

/**
 * A chunk is its data's length, a name of four letters, the data and a checksum, so 12 bytes are
 * added. The length counts only the data, while the checksum covers the name and the data.
 */
function createChunk(name: string, data: Uint8Array): Uint8Array {
  const bytes = new Uint8Array(12 + data.length);
  const view = new DataView(bytes.buffer);
  view.setUint32(0, data.length);
  for (let i = 0; i < 4; i++) bytes[4 + i] = name.charCodeAt(i);
  bytes.set(data, 8);
  view.setUint32(8 + data.length, computeChecksum(bytes.subarray(4, 8 + data.length)));
  return bytes;
}

/**
 * CRC-32 as PNG defines it, worked out bit by bit. The last shift turns JavaScript's signed result
 * into an unsigned number.
 */
function computeChecksum(bytes: Uint8Array): number {
  let sum = 0xffffffff;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit++) sum = (sum >>> 1) ^ (sum & 1 ? 0xedb88320 : 0);
  }
  return (sum ^ 0xffffffff) >>> 0;
}

function concatBytes(parts: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let at = 0;
  for (const part of parts) {
    bytes.set(part, at);
    at += part.length;
  }
  return bytes;
}
