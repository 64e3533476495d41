/** Collects bits into bytes, the lowest bit first, as WebP requires. */
function createBitWriter() {
  const bytes: number[] = [];
  let [pending, count] = [0, 0];
  return {
    bytes,
    write(value: number, length: number): void {
      for (let bit = 0; bit < length; bit++) {
        pending |= ((value >> bit) & 1) << count;
        count += 1;
        if (count < 8) continue;
        bytes.push(pending);
        [pending, count] = [0, 0];
      }
    },
    end(): void {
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
  colourAt: (x: number, y: number) => readonly [red: number, green: number, blue: number],
): Buffer {
  const { bytes, write, end } = createBitWriter();
  write(0x2f, 8);
  write(width - 1, 14);
  write(height - 1, 14);
  // No transparency, version 0, no transforms, no colour cache, and one set of Huffman codes.
  write(0, 1 + 3 + 1 + 1 + 1);
  for (let colour = 0; colour < 3; colour++) {
    write(0, 1);
    // Describes a Huffman code in which 256 values have eight bits each: of the twelve possible code lengths,
    // only the last one is used.
    write(12 - 4, 4);
    write(0, 11 * 3);
    write(1, 3);
    write(1, 1);
    write(3, 3);
    write(254, 8);
  }
  // The codes for transparency and distance have a single value: all pixels are opaque, and none are
  // repeated.
  write(0b101, 3);
  write(255, 8);
  write(0b0001, 4);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [red, green, blue] = colourAt(x, y);
      for (const value of [green, red, blue]) write(REVERSED_BYTES[value] ?? 0, 8);
    }
  }
  end();
  if (bytes.length % 2 === 1) bytes.push(0);
  const header = Buffer.alloc(20);
  header.write('RIFF', 0, 'latin1');
  header.writeUInt32LE(bytes.length + 12, 4);
  header.write('WEBPVP8L', 8, 'latin1');
  header.writeUInt32LE(bytes.length, 16);
  return Buffer.concat([header, Buffer.from(bytes)]);
}
