/*
 * Works on colours and pixels for painting textures. Random values come from a hash of
 * whole-numbered grid corners, so a position gives the same value on each run. A height function,
 * such as one built from this noise, becomes a normal map through the slopes between neighbouring
 * pixels. Photos are sampled with a smoothing filter or recoloured by their brightness, and the
 * picture passed in stays unchanged.
 */
import { clamp, mix, smoothstep } from './body.ts';

export type Rgb = [number, number, number];

const hash = (x: number, y: number) => {
  const first = (x * 374761393 + y * 668265263) | 0;
  const second = Math.imul(first ^ (first >>> 13), 1274126177);
  return ((second ^ (second >>> 16)) >>> 0) / 4294967296;
};
/** Returns smooth random values from -0.5 to 0.5. With a `period`, they repeat after this distance. */
export function noise(x: number, y: number, period = 0): number {
  const [i, j] = [Math.floor(x), Math.floor(y)];
  const [u, v] = [smoothstep(0, 1, x - i), smoothstep(0, 1, y - j)];
  // With a period of 64, the cell from 63 to 64 takes its right corner from 64 % 64 = 0, so it
  // runs into the start without a jump.
  const getCornerValue = (a: number, b: number) => (period ? hash(a % period, b % period) : hash(a, b));
  return (
    mix(
      mix(getCornerValue(i, j), getCornerValue(i + 1, j), u),
      mix(getCornerValue(i, j + 1), getCornerValue(i + 1, j + 1), u),
      v,
    ) - 0.5
  );
}

export const convertSrgbToLinear = (colour: readonly number[]): number[] =>
  colour.map((value) => {
    const share = value / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
/**
 * Needs `#` and six digits: '#d08f2e' gives [208, 143, 46].
 */
export const parseHex = (colour: string): Rgb =>
  [1, 3, 5].map((start) => Number.parseInt(colour.slice(start, start + 2), 16)) as Rgb;

/**
 * Returns a picture's colour at a position, smoothly interpolated between pixels. `u` and `v` range from 0 to
 * 1, counted from the lower left.
 */
export function samplePicture({ width, height, data }: ImageData, u: number, v: number): Rgb {
  const [x, y] = [u * width - 0.5, (1 - v) * height - 0.5];
  const [left, top] = [Math.floor(x), Math.floor(y)];
  // The weights add up to 1. At f = 0 they are 1/6, 4/6, 1/6 and 0, so even a pixel's own centre
  // takes in its neighbours.
  const getSplineWeights = (f: number) => [
    (1 - f) ** 3 / 6,
    (3 * f ** 3 - 6 * f ** 2 + 4) / 6,
    (-3 * f ** 3 + 3 * f ** 2 + 3 * f + 1) / 6,
    f ** 3 / 6,
  ];
  const [across, down] = [getSplineWeights(x - left), getSplineWeights(y - top)];
  const colour: Rgb = [0, 0, 0];
  for (let j = 0; j < 4; j++)
    for (let i = 0; i < 4; i++) {
      const offset = 4 * (clamp(top + j - 1, 0, height - 1) * width + clamp(left + i - 1, 0, width - 1));
      for (let k = 0; k < 3; k++) colour[k] += across[i] * down[j] * data[offset + k];
    }
  return colour;
}

/** Paints a picture in a single colour, but keeps its light and shade. `contrast` is their strength. */
export function recolour(picture: ImageData, colour: readonly number[], contrast: number): ImageData {
  const data = picture.data.slice();
  const getGrey = (offset: number) => 0.3 * data[offset] + 0.59 * data[offset + 1] + 0.11 * data[offset + 2];
  let [sum, count] = [0, 0];
  for (let offset = 0; offset < data.length; offset += 4) {
    if (data[offset + 3] <= 128) continue;
    sum += getGrey(offset);
    count++;
  }
  // Without opaque pixels this is 0 / 0, and the 1 keeps NaN out of the division below.
  const average = sum / count || 1;
  for (let offset = 0; offset < data.length; offset += 4) {
    // With an average of 100 and a contrast of 0.6, a grey of 150 gives 1.3, which turns a colour
    // value of 136 into about 177.
    const brightness = (getGrey(offset) / average - 1) * contrast + 1;
    for (let k = 0; k < 3; k++) data[offset + k] = clamp(colour[k] * brightness, 0, 255);
  }
  return new ImageData(data, picture.width, picture.height);
}

/** Creates a normal map from a function of heights. The map can be repeated without seams. */
export function createNormalMap(size: number, getHeight: (x: number, y: number) => number): ImageData {
  const heights = Float32Array.from({ length: size * size }, (_, at) =>
    getHeight(at % size, Math.floor(at / size)),
  );
  // Adding `size` wraps -1 round to the last pixel, which makes opposite edges match.
  const getHeightAt = (x: number, y: number) => heights[((y + size) % size) * size + ((x + size) % size)];
  const image = new ImageData(size, size);
  for (let y = 0; y < size; y++)
    for (let x = 0; x < size; x++) {
      // Rows count downwards, so the y difference is the other way round than the x difference.
      const normal = [
        getHeightAt(x - 1, y) - getHeightAt(x + 1, y),
        getHeightAt(x, y + 1) - getHeightAt(x, y - 1),
        1,
      ];
      const length = Math.hypot(...normal);
      image.data.set([...normal.map((value) => 127.5 + (127.5 * value) / length), 255], 4 * (y * size + x));
    }
  return image;
}
