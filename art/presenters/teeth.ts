import { bell, mix, smoothstep } from './curves.ts';
import type { PointValues } from './human.ts';
import { type Surface, createSurface, type Triangle } from './mesh.ts';

/** The width of each upper tooth, from the middle to one side, in decimetres. */
const TOOTH_WIDTHS = [0.088, 0.068, 0.074, 0.07, 0.07, 0.09] as const;
const [COLUMNS, ROWS, HEIGHT] = [8, 4, 0.13];

/**
 * Creates the upper teeth. `edge` is the height and `front` the z of their lower edge in the middle, in
 * decimetres.
 */
export function createUpperTeeth(edge: number, front: number): Surface & { light: PointValues } {
  const points: number[] = [];
  const light: number[] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    let [x, z, along] = [0, 0, 0];
    for (const wide of TOOTH_WIDTHS) {
      for (let column = 0; column <= COLUMNS; column++) {
        const across = (2 * column) / COLUMNS - 1;
        // The row of teeth bends back more and more.
        const turn = 1.4 * smoothstep(-0.04, 0.44, along);
        if (column > 0) {
          x += (wide / COLUMNS) * Math.cos(turn);
          z -= (wide / COLUMNS) * Math.sin(turn);
          along += wide / COLUMNS;
        }
        const gap = Math.abs(across) ** 6;
        // The teeth get shorter towards the sides, along the curve of the lower lip.
        const short = 0.5 * along ** 2;
        for (let row = 0; row <= ROWS; row++) {
          const up = row / ROWS;
          const bulge = 0.012 * (1 - gap) * (1 - 0.5 * up) - 0.006 * bell(up, 0.12);
          points.push(
            side * (x + bulge * Math.sin(turn)),
            edge + short + mix(0.008 * gap, HEIGHT - short, up),
            front + z + bulge * Math.cos(turn),
          );
          // The lips throw shadows: on the teeth at the sides, and on the upper part of all teeth.
          light.push(
            mix(1, 0.12, smoothstep(0.05, 0.4, along)) *
              (1 - 0.15 * gap) *
              mix(1, 0.4, smoothstep(0.1, 0.8, up)),
          );
          if (column === COLUMNS || row === ROWS) continue;
          const at = points.length / 3 - 1;
          const [next, above] = [at + ROWS + 1, at + 1];
          triangles.push(
            ...(side > 0
              ? ([
                  [at, next, above],
                  [above, next, next + 1],
                ] as const)
              : ([
                  [at, above, next],
                  [above, next + 1, next],
                ] as const)),
          );
        }
      }
    }
  }
  return { ...createSurface(Float64Array.from(points), triangles), light: Float64Array.from(light) };
}
