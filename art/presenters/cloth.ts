/*
 * Turns a triangle mesh into a grid of distances, measured along rays from a point inside the
 * neck, and lays strips of cloth over it. `measureUpperBodySurface` fills the grid once, and the
 * object it returns answers every later question about the surface by interpolation. The collar
 * code first searches each direction around the neck for the height where the neckline function
 * changes sign, then walks from there along the surface and lifts the points along the surface
 * normal. The mesh itself isn't needed after the measurement.
 */
import { mix } from './curves.ts';
import type { Vector, Points } from './human.ts';
import { type Surface, createSurface, type Triangle } from './mesh.ts';

/** The resolution of `UpperBodySurface`: steps around the neck, and steps from below to above. */
const [AROUND_STEPS, UPWARD_STEPS] = [120, 120];

/**
 * The surface of neck, shoulders and chest, as seen from a point inside the neck. Two angles in radians
 * choose a point: `angleAroundNeck` is 0 at the front and π at the back, `angleFromBelow` is 0 at the
 * bottom and π at the top. Both sides of the body are the same.
 */
export interface UpperBodySurface {
  getPointInDirection(angleAroundNeck: number, angleFromBelow: number): Vector;
}

/**
 * Draws each triangle onto a grid of directions, much as a rasteriser draws onto pixels. A grid
 * node stores how far its ray travels from `neckCentre` to the outermost triangle. Rows of one
 * column lie next to each other, so node (i, j) is at i * 121 + j.
 */
export function measureUpperBodySurface(
  { points, triangles }: Surface,
  neckCentre: Vector,
): UpperBodySurface {
  const distanceFromNeckByDirection = new Float64Array((AROUND_STEPS + 1) * (UPWARD_STEPS + 1));
  for (const triangle of triangles) {
    const corners = triangle.map((i): Vector => [
      points[3 * i] - neckCentre[0],
      points[3 * i + 1] - neckCentre[1],
      points[3 * i + 2] - neckCentre[2],
    ]);
    // Only the half with positive x is stored, because lookups mirror the other half. Triangles
    // that touch or cross the middle plane must stay, or the first and last columns could have
    // holes.
    if (corners.every(([x]) => x < -0.01)) continue;
    const gridPositions = corners.map(([x, y, z]): [number, number] => {
      // The angle is unwrapped so that a triangle across the middle plane at the back stays in one
      // piece. For x = -0.005 and z = -1 the column is about 120.19, just past the last one,
      // instead of about -119.81. At the front, small negative columns stay negative.
      const angle = Math.atan2(x, z);
      return [
        ((angle < -Math.PI / 2 ? angle + 2 * Math.PI : angle) / Math.PI) * AROUND_STEPS,
        (Math.atan2(y, Math.hypot(x, z)) / Math.PI + 0.5) * UPWARD_STEPS,
      ];
    });
    const [a, b, c] = corners;
    const u = b.map((value, k) => value - a[k]);
    const v = c.map((value, k) => value - a[k]);
    // The cross product of two edges gives the triangle's plane: for all its points, the dot
    // product with `normal` equals `height`. The length of `normal` cancels out in the division
    // below, so it needn't be 1.
    const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
    const height = normal[0] * a[0] + normal[1] * a[1] + normal[2] * a[2];
    const [[ax, ay], [bx, by], [cx, cy]] = gridPositions;
    // Twice the signed area in the grid. It is 0 for a triangle seen edge-on from the neck, which
    // covers no directions and would cause a division by zero.
    const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
    if (!area) continue;
    // `k` selects the axis: 0 for columns, 1 for rows. Rounding inwards keeps just the nodes
    // within the triangle's extent: corners from 10.2 to 12.7 give nodes 11 and 12.
    const getGridRange = (k: 0 | 1, most: number) => [
      Math.max(0, Math.ceil(Math.min(ax, bx, cx) * (1 - k) + Math.min(ay, by, cy) * k)),
      Math.min(most, Math.floor(Math.max(ax, bx, cx) * (1 - k) + Math.max(ay, by, cy) * k)),
    ];
    const [[left, right], [low, high]] = [getGridRange(0, AROUND_STEPS), getGridRange(1, UPWARD_STEPS)];
    for (let i = left; i <= right; i++)
      for (let j = low; j <= high; j++) {
        // `second` and `third` are the weights of corners b and c at this node; the weight of a is
        // the rest. The tolerance of 0.02 lets neighbouring triangles overlap a little, so that a
        // node on their shared edge isn't missed by both.
        const second = ((i - ax) * (cy - ay) - (j - ay) * (cx - ax)) / area;
        const third = ((bx - ax) * (j - ay) - (by - ay) * (i - ax)) / area;
        if (second < -0.02 || third < -0.02 || second + third > 1.02) continue;
        const [x, y, z] = getDirection((i / AROUND_STEPS) * Math.PI, (j / UPWARD_STEPS) * Math.PI);
        const distance = height / (normal[0] * x + normal[1] * y + normal[2] * z);
        // The limit drops far hits from rays nearly parallel to the plane, and also NaN. Taking
        // the maximum keeps the outermost layer and discards negative distances, since the grid
        // starts at 0.
        if (distance < 6)
          distanceFromNeckByDirection[i * (UPWARD_STEPS + 1) + j] = Math.max(
            distanceFromNeckByDirection[i * (UPWARD_STEPS + 1) + j],
            distance,
          );
      }
  }
  // Fill the gap under the chin: the neck continues there.
  for (let i = 0; i < distanceFromNeckByDirection.length; i++)
    if (!distanceFromNeckByDirection[i] && i % (UPWARD_STEPS + 1))
      distanceFromNeckByDirection[i] = distanceFromNeckByDirection[i - 1];
  return {
    getPointInDirection(angleAroundNeck, angleFromBelow) {
      // Folds any angle into 0 to π: 3π/2 wraps to -π/2 and becomes π/2, which is column 60.
      // `angleFromBelow` isn't folded, so it has to lie between 0 and π.
      const mirroredAngle = Math.abs(Math.atan2(Math.sin(angleAroundNeck), Math.cos(angleAroundNeck)));
      const [i, j] = [(mirroredAngle / Math.PI) * AROUND_STEPS, (angleFromBelow / Math.PI) * UPWARD_STEPS];
      // The cap keeps the next column and row inside the grid. At exactly π, `i` is 120, so `left`
      // is 119 and the share is 1.
      const [left, low] = [
        Math.min(AROUND_STEPS - 1, Math.floor(i)),
        Math.min(UPWARD_STEPS - 1, Math.floor(j)),
      ];
      const getDistance = (p: number, q: number) => distanceFromNeckByDirection[p * (UPWARD_STEPS + 1) + q];
      const distance = mix(
        mix(getDistance(left, low), getDistance(left + 1, low), i - left),
        mix(getDistance(left, low + 1), getDistance(left + 1, low + 1), i - left),
        j - low,
      );
      // Uses the angle before mirroring, so that the point lands on the side that was asked for.
      const [x, y, z] = getDirection(angleAroundNeck, angleFromBelow);
      return [neckCentre[0] + x * distance, neckCentre[1] + y * distance, neckCentre[2] + z * distance];
    },
  };
}

/**
 * The inverse of the conversion to grid positions in `measureUpperBodySurface`; both must change
 * together. The result has length 1, so multiplying it by a distance gives an offset from the
 * neck's centre.
 */
const getDirection = (angleAroundNeck: number, angleFromBelow: number): Vector => [
  Math.sin(angleFromBelow) * Math.sin(angleAroundNeck),
  -Math.cos(angleFromBelow),
  Math.sin(angleFromBelow) * Math.cos(angleAroundNeck),
];

/**
 * The cross section of a strip of cloth, such as a collar: a list of points, in decimetres. A positive
 * distance to the neckline leads towards the neck.
 */
export type CrossSection = readonly (readonly [distanceToNeckline: number, heightAboveBody: number])[];

/**
 * Creates a strip of cloth around the neck, such as a collar. It follows the neckline: the points for which
 * `getHeightAboveNeckline` returns 0.
 */
export function createCollarMesh(
  upperBodySurface: UpperBodySurface,
  getHeightAboveNeckline: (x: number, y: number, z: number) => number,
  columnCount: number,
  getCrossSection: (angleAroundNeck: number) => CrossSection,
): Surface & { clothCoordinates: [number, number][] } {
  const points: number[] = [];
  const clothCoordinates: [number, number][] = [];
  const triangles: Triangle[] = [];
  let rows = 0;
  let neckLength = 0;
  let previousStart: Vector | undefined;
  for (let column = 0; column <= columnCount; column++) {
    // Runs from -π to π, so the strip starts and ends at the back. The last column repeats the
    // place of the first but has its own points, because its cloth coordinate is the full neck
    // length instead of 0.
    const angleAroundNeck = ((2 * column) / columnCount - 1) * Math.PI;
    const edge = findNeckline(upperBodySurface, getHeightAboveNeckline, angleAroundNeck);
    const start = upperBodySurface.getPointInDirection(angleAroundNeck, edge);
    if (previousStart) neckLength += Math.hypot(...start.map((value, k) => value - previousStart![k]));
    previousStart = start;
    const crossSection = getCrossSection(angleAroundNeck);
    // Point indices are computed from `rows`, so `getCrossSection` must return the same number of
    // points for every angle.
    rows = crossSection.length;
    for (const [distanceToNeckline, heightAboveBody] of crossSection) {
      const angleFromBelow = moveUpSurface(upperBodySurface, angleAroundNeck, edge, distanceToNeckline);
      const position = upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow);
      const normal = getNormal(upperBodySurface, angleAroundNeck, angleFromBelow);
      points.push(...position.map((value, k) => value + heightAboveBody * normal[k]));
      clothCoordinates.push([neckLength, distanceToNeckline]);
    }
    if (column === columnCount) continue;
    for (let row = 0; row < rows - 1; row++) {
      // Points are stored column by column, so adding `rows` leads to the same row of the next
      // column. With 3 rows, column 1 and row 0 give the triangles 3, 6, 7 and 3, 7, 4.
      const i = column * rows + row;
      triangles.push([i, i + rows, i + rows + 1], [i, i + rows + 1, i + 1]);
    }
  }
  const strip = createSurface(Float64Array.from(points), triangles);
  // Both ends of the strip meet: give them the same normals, so that no seam is visible.
  for (let i = 0; i < 3 * rows; i++) {
    const last = 3 * rows * columnCount + i;
    strip.normals[i] = strip.normals[last] = (strip.normals[i] + strip.normals[last]) / 2;
  }
  return { ...strip, clothCoordinates };
}

/** Returns the point of the surface at a distance above the neckline. Negative distances lead down. */
export function getPointNearNeckline(
  upperBodySurface: UpperBodySurface,
  getHeightAboveNeckline: (x: number, y: number, z: number) => number,
  angleAroundNeck: number,
  distanceAboveNeckline: number,
) {
  return upperBodySurface.getPointInDirection(
    angleAroundNeck,
    moveUpSurface(
      upperBodySurface,
      angleAroundNeck,
      findNeckline(upperBodySurface, getHeightAboveNeckline, angleAroundNeck),
      distanceAboveNeckline,
    ),
  );
}

/** Returns the z of the chest at this x and y. */
export function findChestDepth(upperBodySurface: UpperBodySurface, x: number, y: number): number {
  // Tries a grid of directions on the front and keeps the sample closest in x and y. The z is that
  // sample's own, without interpolation, so it changes in small jumps as x and y move.
  let [nearestDistance, z] = [Infinity, 0];
  for (let angleAroundNeck = -1.2; angleAroundNeck <= 1.2; angleAroundNeck += 0.05)
    for (let angleFromBelow = 0.1; angleFromBelow < 2; angleFromBelow += 0.05) {
      const point = upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow);
      const distance = Math.hypot(point[0] - x, point[1] - y);
      if (distance >= nearestDistance) continue;
      [nearestDistance, z] = [distance, point[2]];
    }
  return z;
}

/** Finds the neckline: starts at the neck and moves down until cloth begins. */
function findNeckline(
  upperBodySurface: UpperBodySurface,
  getHeightAboveNeckline: (x: number, y: number, z: number) => number,
  angleAroundNeck: number,
) {
  // `bare` is the lowest angle known to be above the neckline, `covered` the one known or assumed
  // to be below it. Walking down in small steps first finds the uppermost crossing; halving the
  // whole range at once could settle on a lower one.
  let [bare, covered] = [0.9 * Math.PI, 0.05 * Math.PI];
  for (let angleFromBelow = bare; angleFromBelow > covered; angleFromBelow -= 0.02) {
    if (getHeightAboveNeckline(...upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow)) > 0)
      bare = angleFromBelow;
    else {
      covered = angleFromBelow;
      break;
    }
  }
  // Twelve halvings shrink a bracket of 0.02 radians to about 0.000005.
  for (let round = 0; round < 12; round++) {
    const middle = (bare + covered) / 2;
    if (getHeightAboveNeckline(...upperBodySurface.getPointInDirection(angleAroundNeck, middle)) > 0)
      bare = middle;
    else covered = middle;
  }
  return bare;
}

/**
 * Converts a distance along the surface into an angle by adding up short chords at a fixed angle
 * around the neck. A distance of 0 returns `startAngle`. The walk ends near the bottom or top even
 * if some distance remains.
 */
function moveUpSurface(
  upperBodySurface: UpperBodySurface,
  angleAroundNeck: number,
  startAngle: number,
  distance: number,
) {
  const step = 0.01 * Math.sign(distance);
  let [angleFromBelow, remainingDistance] = [startAngle, Math.abs(distance)];
  let point = upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow);
  while (remainingDistance > 0 && angleFromBelow > 0.02 && angleFromBelow < Math.PI - 0.02) {
    const nextPoint = upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow + step);
    const stepDistance = Math.max(1e-4, Math.hypot(...nextPoint.map((value, k) => value - point[k])));
    // The last step is shortened in proportion: with 0.03 left and a chord of 0.05, the angle
    // changes by 0.006 instead of 0.01.
    angleFromBelow += step * Math.min(1, remainingDistance / stepDistance);
    remainingDistance -= stepDistance;
    point = nextPoint;
  }
  return angleFromBelow;
}

function getNormal(
  upperBodySurface: UpperBodySurface,
  angleAroundNeck: number,
  angleFromBelow: number,
): Vector {
  // Wider than a grid cell, which is about 0.026 radians, so that the normal follows the broad
  // shape rather than single cells.
  const angleStep = 0.08;
  const [a, b, c, d] = [
    upperBodySurface.getPointInDirection(angleAroundNeck - angleStep, angleFromBelow),
    upperBodySurface.getPointInDirection(angleAroundNeck + angleStep, angleFromBelow),
    upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow - angleStep),
    upperBodySurface.getPointInDirection(angleAroundNeck, angleFromBelow + angleStep),
  ];
  const u = b.map((value, k) => value - a[k]);
  const v = d.map((value, k) => value - c[k]);
  // The order around × up makes the normal point outwards: at the front, x × y gives z. Swapping
  // them would push the cloth into the body.
  const normal = [u[1] * v[2] - u[2] * v[1], u[2] * v[0] - u[0] * v[2], u[0] * v[1] - u[1] * v[0]];
  // Where the differences give no direction, dividing by 1 returns a zero vector instead of NaN.
  const length = Math.hypot(...normal) || 1;
  return [normal[0] / length, normal[1] / length, normal[2] / length];
}

/**
 * `i` counts points, not array entries: point 4 is read from entries 12 to 14.
 */
export const readPoint = (points: Points, i: number): Vector => [
  points[3 * i],
  points[3 * i + 1],
  points[3 * i + 2],
];
