/*
 * Builds a square canvas of soft light lines, pixel by pixel, from 11 seeded points. A pixel
 * lights up where its two nearest points are almost equally far away.
 */
import { seedFrom } from '../../kit/kit.ts';

const SIDE = 128;

/** A tile of the net of light that water throws: the edges between points, joined without a seam. */
export const causticTile = (): HTMLCanvasElement => {
  const tile = document.createElement('canvas');
  tile.width = tile.height = SIDE;
  const pen = tile.getContext('2d');
  if (!pen) return tile;
  const draw = seedFrom('caustics');
  const points = Array.from({ length: 11 }, () => [draw(), draw()] as const);
  // Nine shifted copies of each point let a pixel at one border see points beyond it, so opposite
  // borders match.
  const copies = points.flatMap(([x, y]) =>
    [-1, 0, 1].flatMap((across) => [-1, 0, 1].map((down) => [x + across, y + down] as const)),
  );
  const picture = pen.createImageData(SIDE, SIDE);
  for (let i = 0; i < SIDE * SIDE; i++) {
    const [u, v] = [(i % SIDE) / SIDE, Math.floor(i / SIDE) / SIDE];
    let [near, next] = [9, 9];
    for (const [x, y] of copies) {
      const distance = Math.hypot(x - u, y - v);
      if (distance < near) [near, next] = [distance, near];
      else if (distance < next) next = distance;
    }
    // A tie gives 1. A difference of 0.03 gives 0.5, so alpha 64, and from 0.06 on the pixel is
    // transparent.
    const edge = Math.max(0, 1 - (next - near) / 0.06);
    picture.data.set([235, 252, 255, Math.round(edge * edge * 255)], 4 * i);
  }
  pen.putImageData(picture, 0, 0);
  return tile;
};
