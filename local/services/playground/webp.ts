/** Collects bits into bytes, the lowest bit first, as WebP requires. */
function createBitWriter() {
  const bytes: number[] = [];
  let [pending, count] = [0, 0];
  return {
    bytes,
    writeBits(value: number, bitCount: number): void {
      for (let bit = 0; bit < bitCount; bit++) {
        pending |= ((value >> bit) & 1) << count;
        count += 1;
        if (count < 8) continue;
        bytes.push(pending);
        [pending, count] = [0, 0];
      }
    },
    flush(): void {
      if (count > 0) bytes.push(pending);
    },
  };
}

/** Each byte with its bits in reverse order: Huffman codes are written with the highest bit first. */
const REVERSED_BYTES = Array.from({ length: 256 }, (_, value) => {
  let code = 0;
  for (let bit = 0; bit < 8; bit++) code |= ((value >> bit) & 1) << (7 - bit);
  return code;
});

/** Encodes a picture as lossless WebP, without any compression: eight bits for each colour. */
export function encodeWebp(
  width: number,
  height: number,
  getPixelColour: (x: number, y: number) => readonly [red: number, green: number, blue: number],
): Buffer {
  const { bytes, writeBits, flush } = createBitWriter();
  writeBits(0x2f, 8);
  writeBits(width - 1, 14);
  writeBits(height - 1, 14);
  // No transparency, version 0, no transforms, no colour cache, and one set of Huffman codes.
  writeBits(0, 1 + 3 + 1 + 1 + 1);
  for (let colour = 0; colour < 3; colour++) {
    writeBits(0, 1);
    // Describe a Huffman code that gives each of the 256 values eight bits. The twelve entries are the
    // possible code lengths: only the last one is used.
    writeBits(12 - 4, 4);
    writeBits(0, 11 * 3);
    writeBits(1, 3);
    writeBits(1, 1);
    writeBits(3, 3);
    writeBits(254, 8);
  }
  // The codes for transparency and distance have a single value: all pixels are opaque, and none are
  // repeated.
  writeBits(0b101, 3);
  writeBits(255, 8);
  writeBits(0b0001, 4);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [red, green, blue] = getPixelColour(x, y);
      for (const value of [green, red, blue]) writeBits(REVERSED_BYTES[value] ?? 0, 8);
    }
  }
  flush();
  if (bytes.length % 2 === 1) bytes.push(0);
  const header = Buffer.alloc(20);
  header.write('RIFF', 0, 'latin1');
  header.writeUInt32LE(bytes.length + 12, 4);
  header.write('WEBPVP8L', 8, 'latin1');
  header.writeUInt32LE(bytes.length, 16);
  return Buffer.concat([header, Buffer.from(bytes)]);
}
