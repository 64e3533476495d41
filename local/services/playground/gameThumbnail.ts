import { crc32, deflateSync } from 'node:zlib';
import { createSeededRandom } from '../../room/random.ts';
import { encodeWebp } from './webp.ts';

const WIDTH = 256;
const HEIGHT = 144;
const GROUND_TOP = 112;

type Colour = readonly [red: number, green: number, blue: number];

const SKY_COLOURS: readonly (readonly [Colour, Colour])[] = [
  [
    [62, 120, 240],
    [176, 226, 255],
  ],
  [
    [116, 60, 190],
    [255, 170, 150],
  ],
  [
    [18, 150, 160],
    [210, 250, 215],
  ],
  [
    [240, 120, 70],
    [255, 226, 150],
  ],
  [
    [26, 34, 92],
    [120, 110, 220],
  ],
];
const TOY_COLOURS: readonly Colour[] = [
  [255, 90, 95],
  [255, 194, 31],
  [63, 125, 255],
  [138, 92, 240],
  [63, 208, 122],
  [255, 255, 255],
];

const mix = (from: Colour, to: Colour, share: number) =>
  from.map((value, index) => value + ((to[index] ?? 0) - value) * share) as unknown as Colour;

const createPngChunk = (name: string, data: Buffer) => {
  const body = Buffer.concat([Buffer.from(name, 'latin1'), data]);
  const png = Buffer.alloc(body.length + 8);
  png.writeUInt32BE(data.length);
  body.copy(png, 4);
  png.writeUInt32BE(crc32(body), body.length + 4);
  return png;
};

/** Paints the pixels as PNG expects them: each row starts with a byte for its filter, here 0 for none. */
function paintThumbnail(seed: number): Buffer {
  const random = createSeededRandom(seed);
  const pixels = Buffer.alloc((WIDTH * 3 + 1) * HEIGHT);
  const paint = (x: number, y: number, colour: Colour) => {
    if (x < 0 || y < 0 || x >= WIDTH || y >= HEIGHT) return;
    pixels.set(colour.map(Math.round), y * (WIDTH * 3 + 1) + 1 + x * 3);
  };
  const fill = (
    left: number,
    top: number,
    width: number,
    height: number,
    colourAt: (x: number, y: number) => Colour | null,
  ) => {
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const colour = colourAt(x, y);
        if (colour) paint(left + x, top + y, colour);
      }
    }
  };

  const [skyTop, skyBottom] = random.pick(SKY_COLOURS);
  const groundColour = random.pick(TOY_COLOURS);
  fill(0, 0, WIDTH, GROUND_TOP, (_x, y) => mix(skyTop, skyBottom, y / GROUND_TOP));
  fill(0, GROUND_TOP, WIDTH, HEIGHT - GROUND_TOP, (_x, y) =>
    mix(groundColour, [20, 20, 40], y < 5 ? 0.05 : 0.3),
  );

  const size = 22;
  for (let column = 0; column < 9; column++) {
    const colour = random.pick(TOY_COLOURS);
    const height = random.integer(0, 4);
    for (let block = 0; block < height; block++) {
      fill(18 + column * (size + 3), GROUND_TOP - (block + 1) * size, size, size - 1, (x, y) =>
        mix(colour, y < 5 ? [255, 255, 255] : [20, 20, 60], y < 5 ? 0.35 : x > size - 5 ? 0.3 : 0.06),
      );
    }
  }
  const hero = random.pick(TOY_COLOURS);
  const radius = 15;
  fill(random.integer(40, 190), random.integer(14, 60), radius * 2, radius * 2, (x, y) => {
    const distance = Math.hypot(x - radius, y - radius);
    const highlight = Math.hypot(x - radius * 0.65, y - radius * 0.6) / radius;
    return distance > radius
      ? null
      : mix(mix(hero, [255, 255, 255], 0.5), mix(hero, [20, 20, 60], 0.3), Math.min(1, highlight));
  });

  return pixels;
}

/** Draws the thumbnail of a game as a data URL. The same seed draws the same picture. */
export function drawThumbnail(seed: number): string {
  const pixels = paintThumbnail(seed);
  const header = Buffer.alloc(13);
  header.writeUInt32BE(WIDTH);
  header.writeUInt32BE(HEIGHT, 4);
  header.set([8, 2], 8);
  const picture = Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    createPngChunk('IHDR', header),
    createPngChunk('IDAT', deflateSync(pixels)),
    createPngChunk('IEND', Buffer.alloc(0)),
  ]);
  return `data:image/png;base64,${picture.toString('base64')}`;
}

/** Draws the same picture at half the size: game cards in the chat accept only small pictures. */
export function drawSmallThumbnail(seed: number): string {
  const pixels = paintThumbnail(seed);
  const getPixelColour = (x: number, y: number) => {
    const offset = y * 2 * (WIDTH * 3 + 1) + 1 + x * 6;
    return [pixels[offset] ?? 0, pixels[offset + 1] ?? 0, pixels[offset + 2] ?? 0] as const;
  };
  return `data:image/webp;base64,${encodeWebp(WIDTH / 2, HEIGHT / 2, getPixelColour).toString('base64')}`;
}
