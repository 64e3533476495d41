import { bell, mix, step } from './curves.ts';
import type { Field } from './human.ts';
import { type Surface, surface, type Triangle } from './mesh.ts';

/** How wide each tooth of the upper row's half is, from the middle */
const TEETH = [0.088, 0.068, 0.074, 0.07, 0.07, 0.09] as const;
const [COLUMNS, ROWS, HEIGHT] = [8, 4, 0.13];

/** The upper row, on its arch: `edge` and `front` are where its middle ends. In decimetres */
export function upperTeeth(edge: number, front: number): Surface & { light: Field } {
  const points: number[] = [];
  const light: number[] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    let [x, z, along] = [0, 0, 0];
    for (const wide of TEETH) {
      for (let column = 0; column <= COLUMNS; column++) {
        const across = (2 * column) / COLUMNS - 1;
        // The arch turns back ever faster.
        const turn = 1.4 * step(-0.04, 0.44, along);
        if (column > 0) {
          x += (wide / COLUMNS) * Math.cos(turn);
          z -= (wide / COLUMNS) * Math.sin(turn);
          along += wide / COLUMNS;
        }
        const gap = Math.abs(across) ** 6;
        // Their edges follow the lower lip.
        const short = 0.5 * along ** 2;
        for (let row = 0; row <= ROWS; row++) {
          const up = row / ROWS;
          const bulge = 0.012 * (1 - gap) * (1 - 0.5 * up) - 0.006 * bell(up, 0.12);
          points.push(
            side * (x + bulge * Math.sin(turn)),
            edge + short + mix(0.008 * gap, HEIGHT - short, up),
            front + z + bulge * Math.cos(turn),
          );
          // The lips' shade lies on the back ones, and from above on all.
          light.push(
            mix(1, 0.12, step(0.05, 0.4, along)) * (1 - 0.15 * gap) * mix(1, 0.4, step(0.1, 0.8, up)),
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
  return { ...surface(Float64Array.from(points), triangles), light: Float64Array.from(light) };
}
