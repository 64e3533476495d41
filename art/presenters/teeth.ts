import { bellCurve, mix, smoothstep } from './curves.ts';
import type { PointValues } from './human.ts';
import { type Surface, createSurface, type Triangle } from './mesh.ts';

/** The width of each upper tooth, from the middle to one side, in decimetres. */
const TOOTH_WIDTHS = [0.088, 0.068, 0.074, 0.07, 0.07, 0.09] as const;
const [COLUMNS, ROWS, HEIGHT] = [8, 4, 0.13];

/**
 * Creates the upper teeth. `lowerEdge` is the height of their lower edge in the middle, `frontZ` its z, in
 * decimetres.
 */
export function createUpperTeeth(
  lowerEdge: number,
  frontZ: number,
): Surface & { receivedLight: PointValues } {
  const points: number[] = [];
  const receivedLight: number[] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    let [x, z, distanceFromMiddle] = [0, 0, 0];
    for (const toothWidth of TOOTH_WIDTHS) {
      for (let column = 0; column <= COLUMNS; column++) {
        const across = (2 * column) / COLUMNS - 1;
        // The row of teeth bends back more and more.
        const bendAngle = 1.4 * smoothstep(-0.04, 0.44, distanceFromMiddle);
        if (column > 0) {
          x += (toothWidth / COLUMNS) * Math.cos(bendAngle);
          z -= (toothWidth / COLUMNS) * Math.sin(bendAngle);
          distanceFromMiddle += toothWidth / COLUMNS;
        }
        const gapShare = Math.abs(across) ** 6;
        // The teeth get shorter towards the sides, along the curve of the lower lip.
        const shortening = 0.5 * distanceFromMiddle ** 2;
        for (let row = 0; row <= ROWS; row++) {
          const heightShare = row / ROWS;
          const bulge =
            0.012 * (1 - gapShare) * (1 - 0.5 * heightShare) - 0.006 * bellCurve(heightShare, 0.12);
          points.push(
            side * (x + bulge * Math.sin(bendAngle)),
            lowerEdge + shortening + mix(0.008 * gapShare, HEIGHT - shortening, heightShare),
            frontZ + z + bulge * Math.cos(bendAngle),
          );
          // The lips throw shadows: on the teeth at the sides, and on the upper part of all teeth.
          receivedLight.push(
            mix(1, 0.12, smoothstep(0.05, 0.4, distanceFromMiddle)) *
              (1 - 0.15 * gapShare) *
              mix(1, 0.4, smoothstep(0.1, 0.8, heightShare)),
          );
          if (column === COLUMNS || row === ROWS) continue;
          const point = points.length / 3 - 1;
          const [next, above] = [point + ROWS + 1, point + 1];
          triangles.push(
            ...(side > 0
              ? ([
                  [point, next, above],
                  [above, next, next + 1],
                ] as const)
              : ([
                  [point, above, next],
                  [above, next + 1, next],
                ] as const)),
          );
        }
      }
    }
  }
  return {
    ...createSurface(Float64Array.from(points), triangles),
    receivedLight: Float64Array.from(receivedLight),
  };
}
