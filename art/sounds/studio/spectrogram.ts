import { fourierTransform } from './convolve.ts';

export interface GreyPicture {
  width: number;
  height: number;
  /** One byte for each pixel, row by row from the top. */
  pixels: Uint8Array;
}

const WINDOW_SIZE = 2048;
const HEIGHT = 150;
const PIXELS_PER_SECOND = 160;

/**
 * Draws a sound's spectrum over time: from left to right, from 40 Hz at the bottom to 16 kHz at the top.
 * Black is 70 dB quieter than white.
 */
export const createSpectrogram = (channels: readonly Float32Array[], rate: number): GreyPicture => {
  const [left = new Float32Array(0), right = left] = channels;
  const width = Math.max(1, Math.round((left.length / rate) * PIXELS_PER_SECOND));
  const powers = new Float64Array(width * HEIGHT);
  for (let x = 0; x < width; x++) {
    const middle = Math.round((x / PIXELS_PER_SECOND) * rate);
    const real = new Float64Array(WINDOW_SIZE);
    const imaginary = new Float64Array(WINDOW_SIZE);
    for (let i = 0; i < WINDOW_SIZE; i++) {
      const j = middle + i - WINDOW_SIZE / 2;
      const value = ((left[j] ?? 0) + (right[j] ?? 0)) / 2;
      real[i] = value * (0.5 - 0.5 * Math.cos((2 * Math.PI * i) / WINDOW_SIZE));
    }
    fourierTransform(real, imaginary);
    for (let y = 0; y < HEIGHT; y++) {
      const hz = 40 * 400 ** (1 - y / HEIGHT);
      const from = Math.floor((hz * WINDOW_SIZE) / rate);
      const to = Math.max(from + 1, Math.ceil((hz * 400 ** (1 / HEIGHT) * WINDOW_SIZE) / rate));
      let most = 0;
      for (let k = from; k < to; k++) most = Math.max(most, (real[k] ?? 0) ** 2 + (imaginary[k] ?? 0) ** 2);
      powers[y * width + x] = most;
    }
  }
  const highestPower = powers.reduce((most, power) => Math.max(most, power), 1e-12);
  const pixels = Uint8Array.from(powers, (power) =>
    Math.max(0, Math.round(255 * (1 + Math.log10(Math.max(1e-12, power / highestPower)) / 7))),
  );
  return { width, height: HEIGHT, pixels };
};
