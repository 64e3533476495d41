import { readdirSync, readFileSync } from 'node:fs';
import { inflateSync } from 'node:zlib';
import { expect, test } from 'vitest';

const folder = new URL('../../src/overlays/stickers/', import.meta.url);
const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.png'))
  .map((file) => `stickers/${file.replaceAll('\\', '/')}`);

/** Decodes a sticker: a PNG with a palette and without filters, as `encodePalettePng` writes it. */
function decode(file: string) {
  const data = readFileSync(new URL(file.slice('stickers/'.length), folder));
  const chunks = new Map<string, Buffer>();
  for (let at = 8; at < data.length; at += 12 + data.readUInt32BE(at)) {
    chunks.set(
      data.toString('latin1', at + 4, at + 8),
      data.subarray(at + 8, at + 8 + data.readUInt32BE(at)),
    );
  }
  const getChunk = (name: string) => chunks.get(name) ?? Buffer.alloc(0);
  const [width, height] = [getChunk('IHDR').readUInt32BE(0), getChunk('IHDR').readUInt32BE(4)];
  const [colours, alphas, rows] = [getChunk('PLTE'), getChunk('tRNS'), inflateSync(getChunk('IDAT'))];
  const at = (x: number, y: number) => {
    const index = rows[y * (width + 1) + 1 + x] ?? 0;
    const alpha = alphas[index] ?? 255;
    return [alpha, ...[0, 1, 2].map((i) => ((colours[index * 3 + i] ?? 0) * alpha) / 255)];
  };
  return { width, height, bytes: data.length, at };
}

const GRID = 14;
/**
 * Returns the sticker's pixels, shrunk to a tiny square. So only differences that are visible at a glance
 * count.
 */
function glance(file: string): Float32Array {
  const { width, height, at } = decode(file);
  const side = Math.max(width, height);
  const [left, top] = [(side - width) / 2, (side - height) / 2];
  const copy = new Float32Array(GRID * GRID * 4);
  const step = side / GRID / 4;
  for (let i = 0; i < (GRID * 4) ** 2; i++) {
    const [column, row] = [i % (GRID * 4), Math.floor(i / (GRID * 4))];
    const [x, y] = [Math.floor((column + 0.5) * step - left), Math.floor((row + 0.5) * step - top)];
    if (x < 0 || y < 0 || x >= width || y >= height) continue;
    const cell = (Math.floor(row / 4) * GRID + Math.floor(column / 4)) * 4;
    at(x, y).forEach((value, part) => (copy[cell + part] = (copy[cell + part] ?? 0) + value / 16 / 255));
  }
  return copy;
}
/**
 * Returns how different two pictures are: 0 for the same picture, about 0.5 for two that have nothing in
 * common.
 */
function difference(one: Float32Array, other: Float32Array): number {
  let sum = 0;
  // A plain loop: there are tens of thousands of pairs, and calling a function for each value would take half
  // a minute.
  for (let i = 0; i < one.length; i++) sum += ((one[i] ?? 0) - (other[i] ?? 0)) ** 2;
  return Math.sqrt(sum / one.length);
}

test('stickers have transparent corners and the right size, and together need less than 10 MB', () => {
  const pictures = files.map((file) => ({ file, ...decode(file) }));
  const faulty = pictures.filter(({ width, height, at }) => {
    const corners = [at(0, 0), at(width - 1, 0), at(0, height - 1), at(width - 1, height - 1)];
    return Math.max(width, height) !== 256 || corners.filter(([alpha]) => alpha === 0).length < 3;
  });
  expect(faulty.map(({ file }) => file)).toEqual([]);
  expect(pictures.reduce((sum, { bytes }) => sum + bytes, 0)).toBeLessThan(10 * 1024 * 1024);
});

test('no two stickers look similar at a glance', () => {
  const glances = files.map((file) => ({ file, copy: glance(file) }));
  const alike = glances.flatMap((one, i) =>
    glances
      .slice(0, i)
      .filter((other) => difference(one.copy, other.copy) < 0.13)
      .map((other) => `${one.file} and ${other.file}`),
  );
  expect(alike).toEqual([]);
});
