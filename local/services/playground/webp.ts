/** Bits as the format packs them: the lowest of each byte first. */
function createBits() {
  const bytes: number[] = [];
  let [pending, count] = [0, 0];
  return {
    bytes,
    put(value: number, length: number): void {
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

/** Codes begin with their highest bit. */
const turned = Array.from({ length: 256 }, (_, value) => {
  let code = 0;
  for (let bit = 0; bit < 8; bit++) code |= ((value >> bit) & 1) << (7 - bit);
  return code;
});

/** A picture as WebP, in its plainest form: without loss, and eight bits for each colour. */
export function encodeWebp(
  width: number,
  height: number,
  colourAt: (x: number, y: number) => readonly [red: number, green: number, blue: number],
): Buffer {
  const { bytes, put, end } = createBits();
  put(0x2f, 8);
  put(width - 1, 14);
  put(height - 1, 14);
  // Neither transparency, version, transforms, a colour cache nor several sets of codes.
  put(0, 1 + 3 + 1 + 1 + 1);
  for (let colour = 0; colour < 3; colour++) {
    put(0, 1);
    // Of twelve lengths only the last is used, that of eight bits; 256 values have it.
    put(12 - 4, 4);
    put(0, 11 * 3);
    put(1, 3);
    put(1, 1);
    put(3, 3);
    put(254, 8);
  }
  // One value each: everything is opaque, and nothing repeats.
  put(0b101, 3);
  put(255, 8);
  put(0b0001, 4);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [red, green, blue] = colourAt(x, y);
      for (const value of [green, red, blue]) put(turned[value] ?? 0, 8);
    }
  }
  end();
  if (bytes.length % 2 === 1) bytes.push(0);
  const head = Buffer.alloc(20);
  head.write('RIFF', 0, 'latin1');
  head.writeUInt32LE(bytes.length + 12, 4);
  head.write('WEBPVP8L', 8, 'latin1');
  head.writeUInt32LE(bytes.length, 16);
  return Buffer.concat([head, Buffer.from(bytes)]);
}
