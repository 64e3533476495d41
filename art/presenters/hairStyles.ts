import {
  type Body,
  clamp,
  createHeadBoneWeights,
  isPointOnEar,
  mix,
  SKIN_POINT_COUNT,
  smoothstep,
} from './body.ts';
import { createRandom } from './curves.ts';
import type { Quad, PointValues, BaseModel, Vector, Points } from './human.ts';
import { toTriangles } from './mesh.ts';
import { cross, dot, add, normalize } from './vectors.ts';

/**
 * The hair of a style that is grown on a head. Its texture shows strands, with the roots at the bottom and
 * the tips at the top.
 */
export interface HairMesh {
  points: Points;
  quads: Quad[];
  boneWeights: PointValues;
  /**
   * The number of quads in the lowest layer; they are the first ones. This layer is opaque and hides what is
   * behind it.
   */
  lowestLayerQuadCount?: number;
}

const RADIANS_PER_DEGREE = Math.PI / 180;

/**
 * The hairline's height above the eyes, in decimetres, at an angle around the head in degrees (0 is the
 * forehead). Cropped hair has sideburns, so its hairline is lower.
 */
const HAIRLINE: readonly (readonly [angle: number, height: number, croppedHeight: number])[] = [
  [0, 0.62, 0.39],
  [20, 0.63, 0.41],
  [38, 0.58, 0.4],
  [50, 0.46, 0.28],
  [60, 0.36, 0.04],
  [69, 0.26, -0.14],
  [75, -0.08, -0.26],
  [83, -0.12, -0.26],
  [86, 0.08, 0.02],
  [112, 0.08, 0.02],
  [118, -0.3, -0.3],
  [150, -0.8, -0.8],
  [181, -0.9, -0.9],
];
const SKULL_CENTRE_HEIGHT = 0.32;

/** Returns how far above the hairline a point lies, in decimetres. Negative values are bare skin. */
export function getHeightAboveHairline({ joints, hasCroppedHair }: Body, [x, y, z]: Vector): number {
  const angle = Math.min(180, Math.abs(Math.atan2(x, z - joints.head[2] - 0.12)) / RADIANS_PER_DEGREE);
  const nextRow = HAIRLINE.findIndex(([rowAngle]) => rowAngle > angle);
  const [lowerRow, upperRow] = [HAIRLINE[nextRow - 1], HAIRLINE[nextRow]];
  const share = (angle - lowerRow[0]) / (upperRow[0] - lowerRow[0]);
  const column = hasCroppedHair ? 2 : 1;
  return y - joints['eye.L'][1] - mix(lowerRow[column], upperRow[column], share);
}

/** Measures the skull without ears and nose, so that hair can follow its surface. */
function measureSkull(baseModel: BaseModel, { points, joints }: Body) {
  const eyeHeight = joints['eye.L'][1];
  const centre: Vector = [0, eyeHeight + SKULL_CENTRE_HEIGHT, joints.head[2] + 0.12];
  const baseModelPoints = baseModel.points;
  const skullPoints: [Vector, number][] = [];
  for (let i = 0; i < SKIN_POINT_COUNT; i++) {
    const [x, y, z] = [baseModelPoints[3 * i], baseModelPoints[3 * i + 1], baseModelPoints[3 * i + 2]];
    if (y < 7.25 || isPointOnEar(x, y, z) || z > 1.5) continue;
    const offset = [0, 1, 2].map((k) => points[3 * i + k] - centre[k]) as unknown as Vector;
    skullPoints.push([normalize(offset), Math.hypot(...offset)]);
  }
  /**
   * Returns a point above the skull: `direction` starts in its centre, `lift` is the distance from the
   * surface.
   */
  const getPointOverSkull = (direction: Vector, lift: number): Vector => {
    const unitDirection = normalize(direction);
    let [sum, weight] = [0, 1e-9];
    for (const [pointDirection, pointDistance] of skullPoints) {
      const closeness = dot(pointDirection, unitDirection);
      if (closeness < 0.93) continue;
      const pointWeight = Math.exp((closeness - 1) * 90);
      sum += pointWeight * pointDistance;
      weight += pointWeight;
    }
    return add(centre, unitDirection, sum / weight + lift);
  };
  const face = toTriangles(
    baseModel
      .getQuads('body')
      .filter(({ corners }) =>
        corners.every(
          (i) =>
            baseModelPoints[3 * i + 2] > 0.3 &&
            baseModelPoints[3 * i + 1] > 6 &&
            baseModelPoints[3 * i + 1] < 8,
        ),
      ),
  ).map((corners) => corners.map((i): Vector => [points[3 * i], points[3 * i + 1], points[3 * i + 2]]));
  /** Moves a point in front of the face if it would lie inside it. */
  const moveInFrontOfFace = ([x, y, z]: Vector, lift: number): Vector => {
    let front = z;
    for (const [a, b, c] of face) {
      const area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]);
      const second = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area;
      const third = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area;
      if (area > 0 && Math.min(second, third, 1 - second - third) >= 0)
        front = Math.max(front, lift + a[2] + second * (b[2] - a[2]) + third * (c[2] - a[2]));
    }
    return [x, y, front];
  };
  return { centre, eyeHeight, getPointOverSkull, moveInFrontOfFace };
}
type Skull = ReturnType<typeof measureSkull>;

/**
 * Returns `count` points along a path. With a `slope` of 1 the distances are equal, with a higher one they
 * are shorter at the start.
 */
function splitPath(path: readonly Vector[], count: number, slope = 1): Vector[] {
  const lengths = [0];
  for (let i = 1; i < path.length; i++)
    lengths.push(lengths[i - 1] + Math.hypot(...add(path[i], path[i - 1], -1)));
  const wholeLength = lengths[lengths.length - 1];
  return Array.from({ length: count }, (_, i) => {
    const wantedLength = (i / (count - 1)) ** slope * wholeLength;
    const next = Math.max(
      1,
      lengths.findIndex((length) => length >= wantedLength - 1e-9),
    );
    const share = clamp((wantedLength - lengths[next - 1]) / (lengths[next] - lengths[next - 1] || 1));
    return add(path[next - 1], add(path[next], path[next - 1], -1), share);
  });
}

function createHairMesh() {
  const points: number[] = [];
  const quads: Quad[] = [];
  return {
    /**
     * Adds a lock: several strands side by side, each with the same number of points. `left` and `right` are
     * the lock's edges on the texture.
     */
    addLock(strands: readonly (readonly Vector[])[], left: number, right: number) {
      const firstPoint = points.length / 3;
      const rows = strands[0].length;
      for (const strand of strands) for (const point of strand) points.push(...point);
      for (let column = 0; column < strands.length - 1; column++)
        for (let row = 0; row < rows - 1; row++) {
          const corners = [
            [0, 0],
            [0, 1],
            [1, 1],
            [1, 0],
          ].map(([c, r]) => [column + c, row + r]);
          quads.push({
            corners: corners.map(([c, r]) => firstPoint + c * rows + r),
            uv: corners.map(
              ([c, r]) =>
                [mix(left, right, c / (strands.length - 1)), 0.02 + (0.95 * r) / (rows - 1)] as const,
            ),
          });
        }
    },
    get count() {
      return quads.length;
    },
    finish: (): HairMesh => ({
      points: Float64Array.from(points),
      quads,
      boneWeights: createHeadBoneWeights(points.length / 3),
    }),
  };
}

/** How many locks each style's texture shows side by side. */
export const LOCK_COUNT = 8;

/** Smooths a path's corners. */
const smoothPath = (path: readonly Vector[], passCount: number): Vector[] => {
  let smoothed = [...path];
  for (let time = 0; time < passCount; time++)
    smoothed = smoothed.map((point, i) =>
      i === 0 || i === smoothed.length - 1
        ? point
        : add(add(add([0, 0, 0], point, 0.5), smoothed[i - 1], 0.25), smoothed[i + 1], 0.25),
    );
  return smoothed;
};

/**
 * Returns a direction from the centre of the skull. `degrees` is the angle around the head, starting at the
 * forehead; `elevation` is the angle upwards, also in degrees.
 */
const getDirection = (degrees: number, elevation: number): Vector => {
  const horizontalLength = Math.cos(elevation * RADIANS_PER_DEGREE);
  return [
    Math.sin(degrees * RADIANS_PER_DEGREE) * horizontalLength,
    Math.sin(elevation * RADIANS_PER_DEGREE),
    Math.cos(degrees * RADIANS_PER_DEGREE) * horizontalLength,
  ];
};

/**
 * Returns the direction from the centre of the skull to the hairline at this angle. A larger `minHeight`
 * leads further into the hair.
 */
function findRoot(body: Body, { getPointOverSkull }: Skull, degrees: number, minHeight: number): Vector {
  let root = getDirection(degrees, 0);
  while (getHeightAboveHairline(body, getPointOverSkull(root, 0)) < minHeight) root = add(root, [0, 0.01, 0]);
  return normalize(root);
}

/**
 * Returns a point of a curved path from `start` to `end`, which bends towards `bend`. `share` is the share of
 * the path, from 0 to 1.
 */
const getArchPoint = (start: Vector, bend: Vector, end: Vector, share: number): Vector =>
  add(add(add([0, 0, 0], start, (1 - share) ** 2), bend, 2 * share * (1 - share)), end, share ** 2);

/** Returns both edges of a smooth lock. `sway` moves its tip sideways. */
function getLockEdges(
  centre: Vector,
  spine: readonly Vector[],
  halfWidth: number,
  sway: number,
  twist: number,
): Vector[][] {
  const last = spine.length - 1;
  return [-1, 1].map((sideSign) =>
    spine.map((point, row) => {
      const share = row / last;
      const out = normalize(add(point, [centre[0], Math.min(centre[1], point[1]), centre[2]], -1));
      const along = add(spine[Math.min(last, row + 1)], spine[Math.max(0, row - 1)], -1);
      const across = normalize(add(normalize(cross(out, along)), out, twist * share));
      const half = halfWidth * Math.min(1, 0.4 + 3 * share) * (1 - 0.4 * share ** 3);
      return add(point, across, sway * share ** 2 + sideSign * half);
    }),
  );
}

/** A bob that ends at the jaw, with a parting at one side. */
function growBob(skull: Skull, body: Body): HairMesh {
  const hair = createHairMesh();
  const { centre, eyeHeight, getPointOverSkull, moveInFrontOfFace } = skull;
  const random = createRandom(5);
  /** The parting's angle around the head, in degrees. */
  const PARTING = 24;
  const forehead = Math.asin(findRoot(body, skull, PARTING, -0.07)[1]) / RADIANS_PER_DEGREE;
  /**
   * Returns the direction from the centre of the head to a point of the parting. `back` is 0 at the forehead
   * and 1 behind the crown. `aside` moves the point sideways.
   */
  const getPartingDirection = (back: number, aside: number) =>
    normalize(
      add(getDirection(0, mix(forehead, 128, back)), [
        Math.sin(PARTING * RADIANS_PER_DEGREE) * (1 - back) + aside,
        0,
        0,
      ]),
    );
  /**
   * Returns the path of a lock. Its upper part leads over the skull from `from` past `top` to `to`, at the
   * distance `high` from the skull. Its lower part hangs down to the height `low` and turns inwards. `out` is
   * its distance from the middle of the neck, as a multiple of the distance at `to`.
   */
  const getFallingPath = (
    [from, top, to]: readonly [Vector, Vector, Vector],
    high: (part: number) => number,
    low: number,
    out: (part: number) => number,
    soft = 6,
  ) => {
    const path = Array.from({ length: 23 }, (_, at) =>
      getPointOverSkull(getArchPoint(from, top, to, at / 22), high(at / 22)),
    );
    const end = path[path.length - 1];
    for (let at = 1; at <= 12; at++) {
      const part = at / 12;
      path.push([end[0] * out(part), mix(end[1], low, part), centre[2] + (end[2] - centre[2]) * out(part)]);
    }
    return smoothPath(path, soft);
  };
  const addLock = (edges: readonly (readonly Vector[])[], textureLock: number) =>
    hair.addLock(edges, textureLock / LOCK_COUNT, (textureLock + 1) / LOCK_COUNT);
  const moveLockInFront = (edges: readonly (readonly Vector[])[]) =>
    edges.map((strand) => strand.map((place) => moveInFrontOfFace(place, 0.035)));
  /**
   * Gathers neighbouring locks into a tuft: `near` is how far a lock moves sideways, `long` is the tuft's
   * length.
   */
  const getTuft = (place: number, count: number) => {
    const tuft = Math.round(place * count);
    return { near: tuft / count - place, long: (tuft * 0.618034) % 1 };
  };
  const getDirectionBetween = (from: Vector, to: Vector, by: Vector) => normalize(add(add(from, to), by));

  const locks = Array.from({ length: 270 }, (_, i) => ({
    side: i % 2 ? 1 : -1,
    back: ((i * 0.754878) % 1) ** 1.2,
    full: (i * 0.56984) % 1,
  }));
  const isLow = ({ full }: (typeof locks)[number]) => full < 0.3;
  // Sort from back to front: the locks are blended in this order.
  const order = locks.toSorted((a, b) => Number(b.back > 0.6) - Number(a.back > 0.6) || a.full - b.full);
  const growLock = (lock: (typeof locks)[number]) => {
    const { side, back, full } = lock;
    const isInner = isLow(lock);
    // The upper locks of the longer side start on the other side of the parting, so that they cover it.
    const aside = isInner ? -0.1 : 0.01 - (side < 0 ? 0.12 * full * smoothstep(0.15, 0.35, back) : 0);
    const from = getPartingDirection(isInner ? mix(0.12, 1, back) : back, side * aside);
    const to = getDirection(side * mix(isInner ? 61 : 58, 160, back ** 0.9), -2);
    const lift = isInner ? 0.01 : 0.035 + 0.04 * full;
    const volume = isInner ? 0.02 : 0.045;
    const { near, long } = getTuft(back, 14);
    const turn = 0.16 + 0.2 * long;
    const path = getFallingPath(
      [from, getDirectionBetween(from, to, [0.3 * side, 0.8, 0]), to],
      // Raise the locks a little at the crown. Otherwise there would be a groove along the parting.
      (part) =>
        0.02 +
        lift +
        volume * Math.sin(Math.PI * part ** 0.6) +
        0.05 * (1 - part) ** 4 * smoothstep(0.1, 0.35, back),
      eyeHeight - 0.87 - (isInner ? 0.06 : 0.1) * random() - 0.13 * long,
      (part) => 1 + (isInner ? 0.06 : 0.12) * Math.sin(Math.PI * 0.8 * part) - turn * part ** 4,
    );
    const spine = [
      ...splitPath(path.slice(0, 24), isInner ? 9 : 18, 1 + 0.4 * random()),
      ...splitPath(path.slice(23), isInner ? 7 : 9, 0.7 + 0.3 * random()).slice(1),
    ];
    const wide = mix(0.055, 0.1, random()) * (isInner ? 1.7 : 1);
    const edges = getLockEdges(
      centre,
      spine,
      wide,
      side * near + 0.04 * (random() - 0.5),
      0.3 * (random() - 0.5),
    );
    const textureLock = isInner ? 6 + Math.floor(2 * random()) : 4 + Math.floor(2 * random());
    // Of the outer locks at the back, only the upper part is visible.
    addLock(back > 0.7 && !isInner ? edges.map((strand) => strand.slice(0, 18)) : edges, textureLock);
    // Locks beside the face and the neck are also visible from inside. Add their other side.
    if (isInner || back < 0.25)
      addLock(
        edges.toReversed().map((strand) => strand.slice(isInner ? 5 : 9)),
        textureLock,
      );
  };
  for (const lock of order) if (isLow(lock)) growLock(lock);
  const lowestLayerQuadCount = hair.count;
  // Locks from the hairline are brushed sideways under the others. The last ones are fine hairs.
  for (let i = 0; i < 160; i++) {
    const isFine = i >= 90;
    const degrees = mix(isFine ? -15 : -50, 74, ((i * 0.618034) % 1) ** (isFine ? 1.5 : 1));
    const side = Math.sign(degrees - PARTING + 8 * (random() - 0.5));
    const from = findRoot(body, skull, degrees, (isFine ? -0.07 : -0.03) + 0.1 * random());
    const to = getDirection(side * mix(62, 90, random()), 0);
    const top = getDirectionBetween(from, to, [0.2 * side, 0.8, 0.1]);
    const path = Array.from({ length: isFine ? 7 : 14 }, (_, at) =>
      getPointOverSkull(getArchPoint(from, top, to, at / 13), 0.01 + 0.05 * Math.sin((at / 13) * 2.5)),
    );
    addLock(
      getLockEdges(centre, splitPath(path, isFine ? 5 : 10, 0.9), mix(0.04, 0.08, random()), 0, 0),
      isFine ? 0 : 1 + Math.floor(3 * random()),
    );
  }
  // At the forehead, some locks go straight back from the parting.
  for (let i = 0; i < 24; i++) {
    const from = findRoot(body, skull, PARTING + 14 * (random() - 0.5), -0.1 + 0.07 * random());
    const path = [0, 0.25, 0.5, 0.75, 1].map((part) =>
      getPointOverSkull(
        add(add([0, 0, 0], from, 1 - part), getPartingDirection(0.3, 0), part),
        0.01 + 0.03 * part,
      ),
    );
    addLock(getLockEdges(centre, path, 0.05, 0, 0), 1 + (i % 3));
  }
  for (const lock of order) if (!isLow(lock)) growLock(lock);
  // The locks around the face: they cover a corner of the forehead and fall beside both cheeks.
  const FRAME = 90;
  for (let i = 0; i < FRAME; i++) {
    const inner = i / FRAME;
    const side = i % 2 ? 1 : -1;
    const isLong = side < 0;
    const from =
      i % 4 < 2
        ? getPartingDirection(0.2 * random(), 0)
        : findRoot(body, skull, PARTING + side * (isLong ? 30 : 20) * random(), 0.1 * random() - 0.06);
    const degrees = side * (mix(68, isLong ? 42 : 45, inner) + 8 * random());
    const { near, long } = getTuft(inner, 5);
    const turn = mix(0.25, 0.4, random()) + 0.2 * inner;
    const top = isLong
      ? getDirection(degrees * mix(1, 0.6, inner), mix(55, 4, inner) + 12 * random())
      : getDirection(degrees * mix(1, 0.85, inner), mix(55, 8, inner) + 12 * random());
    const path = getFallingPath(
      [from, top, getDirection(degrees, -10)],
      (part) => 0.035 + 0.07 * Math.sin(Math.PI * mix(0.1, 0.8, part)),
      eyeHeight - mix(0.95, 0.78, inner) - 0.1 * random() - 0.12 * long,
      (part) => 1 + 0.1 * smoothstep(0, 0.5, part) - turn * part ** 2.5,
      20,
    );
    const sway = -side * (0.35 * near + 0.03 * (random() - 0.5));
    const edges = getLockEdges(centre, splitPath(path, 22, 0.9), mix(0.035, 0.075, random()), sway, 0);
    addLock(moveLockInFront(edges), 1 + Math.floor(3 * random()));
  }
  /** Adds a thin strand across the forehead. */
  const addWisp = (from: Vector, top: Vector, to: Vector, wide: number, sway: number) => {
    const path = Array.from({ length: 13 }, (_, at) =>
      getPointOverSkull(getArchPoint(from, top, to, at / 12), 0.055 + 0.05 * Math.sin((Math.PI * at) / 12)),
    );
    addLock(moveLockInFront(getLockEdges(centre, path, wide, sway, 0)), 0);
  };
  // Thin strands soften the edge of the hair on the forehead.
  for (let i = 0; i < 34; i++) {
    const inner = ((i * 0.618034) % 1) ** 1.3;
    const { near, long } = getTuft(inner, 4);
    const to = getDirection(-mix(54, 40, inner) - 3 * random(), mix(-2, -5, inner) - 8 * long);
    const top = getDirection(mix(-20, -8, inner), mix(20, 10, inner) + 4 * random());
    addWisp(getPartingDirection(0.1 * random(), 0), top, to, mix(0.02, 0.04, random()), 0.15 * near);
  }
  // A few loose strands fall further into the face.
  for (let i = 0; i < 14; i++) {
    const inner = ((i * 0.618034) % 1) * 0.85;
    const to = getDirection(-48 + 6 * random(), mix(-5, -8, inner) - random());
    const top = getDirection(mix(-22, -8, inner), mix(6, -6, inner));
    addWisp(getPartingDirection(0.05 * random(), 0), top, to, mix(0.008, 0.016, random()), 0);
  }
  return { ...hair.finish(), lowestLayerQuadCount };
}

/**
 * A quiff: swept up and sideways from the forehead. The sides are cropped and fade into the hair that
 * `skinTexture.ts` paints on the skin.
 */
function growQuiff(skull: Skull, body: Body): HairMesh {
  const hair = createHairMesh();
  const { centre, getPointOverSkull } = skull;
  const COUNT = 2800;
  const STEPS = 12;
  const ROWS = 7;
  const random = createRandom(9);
  const locks: { root: Vector; full: number; top: number; isFirst: boolean }[] = [];
  const cropped: { root: Vector; heightAboveHairline: number }[] = [];
  for (let i = 0; i < COUNT; i++) {
    // Spread the roots evenly over the skull.
    const y = 1 - (1.46 * (i + 0.5)) / COUNT;
    const angle = i * 2.399963;
    const flat = Math.sqrt(1 - y * y);
    const root = normalize([flat * Math.sin(angle) + 0.05 * (random() - 0.5), y, flat * Math.cos(angle)]);
    const full = random();
    // Leave out the back of the head, which is never visible.
    if (root[2] < -0.45) continue;
    const front = Math.max(0, root[2]) * smoothstep(0.8, 0.5, Math.abs(root[0]));
    const top = smoothstep(0.36, 0.62, root[1] + 0.55 * front);
    const heightAboveHairline = getHeightAboveHairline(body, getPointOverSkull(root, 0));
    if (top < 0.12 || heightAboveHairline < mix(0.4, 0.06, top) + 0.05 * random()) {
      if (heightAboveHairline > -0.06 && root[2] < 0.62 && Math.abs(root[0]) > 0.4)
        cropped.push({ root, heightAboveHairline });
      continue;
    }
    locks.push({ root, full, top, isFirst: heightAboveHairline < 0.14 });
  }
  // Add a row of locks along the forehead. Otherwise the hairline would have gaps.
  for (let degrees = -50; degrees <= 50; degrees += 1.25) {
    const root = findRoot(body, skull, degrees, 0.02 + 0.05 * random());
    locks.push({ root, full: random(), top: smoothstep(56, 40, Math.abs(degrees)), isFirst: true });
  }
  // Draw the lowest layer first, then the others from back to front, because they are blended in this order.
  // Locks at the hairline have soft edges, so they can't be part of the lowest layer.
  const isLow = ({ full, isFirst }: (typeof locks)[number]) => full < 0.55 && !isFirst;
  const order = locks.toSorted(
    (a, b) => Number(isLow(b)) - Number(isLow(a)) || a.root[2] + a.full - b.root[2] - b.full,
  );
  const addCroppedHair = () => {
    for (const { root, heightAboveHairline } of cropped) {
      const long = mix(0.09, 0.27, smoothstep(-0.1, 0.4, heightAboveHairline));
      const along = normalize([0, -1, -0.5 - 0.5 * random()]);
      const high = 0.014 + 0.04 * smoothstep(0, 0.4, heightAboveHairline);
      const spine = [0, 0.35, 0.7, 1].map((part) =>
        getPointOverSkull(
          add(root, along, long * (part - 0.2)),
          high * Math.sin(Math.PI * mix(0.15, 0.92, part)),
        ),
      );
      const across = normalize(cross(root, along));
      // Lock 7 of the texture has fewer hairs. Use it near the hairline, where the cropped hair ends.
      const textureLock = heightAboveHairline < 0.22 * random() ? 7 : 3 + Math.floor(3 * random());
      hair.addLock(
        [-1, 1].map((edge) => spine.map((place) => add(place, across, edge * 0.045))),
        textureLock / LOCK_COUNT,
        (textureLock + 1) / LOCK_COUNT,
      );
    }
  };
  const above = order.findIndex((lock) => !isLow(lock));
  let lowestLayerQuadCount = 0;
  for (const [i, lock] of order.entries()) {
    const { root, full, top, isFirst } = lock;
    if (i === above) addCroppedHair();
    const front = smoothstep(-0.1, 0.75, root[2]);
    const side = smoothstep(0.2, 0.75, Math.abs(root[0]));
    const turn = mix(0.1, 0.35, front) * (random() + random() - 1);
    const length =
      mix(0.34, mix(0.55, 0.62, front) * (1 - 0.4 * side), top) *
      mix(0.8 - 0.3 * side, 1.15 + 0.1 * side, random());
    const high = mix(0.025, mix(mix(0.19, 0.32, front), 0.06, side), top) * mix(0.72, 1, full);
    const places: Vector[] = [];
    const across: Vector[] = [];
    let at = root;
    for (let k = 0; k <= STEPS; k++) {
      const part = k / STEPS;
      // At the sides, the hair lies close to the head.
      const beside = smoothstep(0.45, 0.8, Math.abs(at[0]));
      const way: Vector = [
        mix(0, (0.42 + turn * (0.4 + part)) * (1 - beside), top),
        mix(-1, -0.5 * beside, top),
        mix(-0.35, -1, top),
      ];
      const along = normalize(add(way, at, -dot(way, at)));
      const rise = mix(Math.sin(2.5 * part), Math.sin(Math.PI * 0.68 * part ** 0.9), top);
      // At the back of the head, keep a lock equally high along its whole length, so that it lies smoothly
      // over the locks behind it.
      const lift = mix(rise, 0.75 + 0.25 * rise, top * smoothstep(0.35, 0, root[2]));
      places.push(getPointOverSkull(at, 0.004 + Math.min(high, mix(high, 0.09, beside)) * lift));
      across.push(normalize(cross(at, along)));
      at = normalize(add(at, along, length / STEPS));
    }
    const spine = splitPath(places, ROWS);
    const textureLock = Math.floor((isFirst ? 0 : 3) + random() * 3);
    const wide = mix(0.045, isFirst ? 0.05 : 0.072, top) * mix(0.8, 1.2, random());
    const tilt = 0.4 * (random() - 0.5) * top;
    hair.addLock(
      [-1, 1].map((edge) =>
        spine.map((place, row) => {
          const part = row / (ROWS - 1);
          const aside = edge * wide * (1 - 0.45 * part ** 2);
          const out = normalize(add(place, centre, -1));
          return add(add(place, across[Math.round(part * STEPS)], aside), out, tilt * aside * part);
        }),
      ),
      textureLock / LOCK_COUNT,
      (textureLock + 1) / LOCK_COUNT,
    );
    if (isLow(lock)) lowestLayerQuadCount = hair.count;
  }
  // A few loose strands.
  for (const [degrees, end, aside, wide] of [
    [0, -0.06, 17, 0.045],
    [1.5, -0.1, 16, 0.035],
    [3, -0.02, 19, 0.045],
  ]) {
    const places = Array.from({ length: 8 }, (_, at) => {
      const part = at / 7;
      const angle = (degrees + aside * part ** 1.5) * RADIANS_PER_DEGREE;
      const rise = mix(0.2, end, part ** 1.3);
      return getPointOverSkull(
        [Math.sin(angle), rise, Math.cos(angle)],
        0.03 + 0.11 * Math.sin(Math.PI * part ** 0.8),
      );
    });
    hair.addLock(getLockEdges(centre, places, wide, 0, 0), 1 / LOCK_COUNT, 2 / LOCK_COUNT);
  }
  return { ...hair.finish(), lowestLayerQuadCount };
}

/** Full curls to the shoulders, with a parting. The outer locks are shorter. */
function growCurls(skull: Skull, body: Body): HairMesh {
  const hair = createHairMesh();
  const { centre, eyeHeight, getPointOverSkull } = skull;
  const PARTING = 16;
  const random = createRandom(12);
  /**
   * Returns the path of a lock: from the parting over the head and down to the height `low`. `side` is 1 or
   * -1, for the two sides of the head. `back` says where on the parting the lock begins, from the forehead
   * (0) to behind the crown (1). `full` says how far the lock stands out, from 0 to 1.
   */
  const getLockPath = (side: number, back: number, full: number, low: number) => {
    // The upper locks start on the other side of the parting, so that they cover it.
    const from = getDirection(
      PARTING * (1 - back) - side * (4 + 60 * full * smoothstep(-0.15, 0.25, back)),
      mix(25, 128, back),
    );
    const to = getDirection(side * mix(57, 158, back), -4);
    const top = normalize(add(add(from, to), [side * 0.15, 0.75 - 0.2 * back, 0]));
    const path: Vector[] = [];
    for (let at = 0; at <= 20; at++) {
      const part = at / 20;
      const way = getArchPoint(from, top, to, part);
      path.push(
        getPointOverSkull(
          way,
          0.03 +
            mix(0.05, 0.1, part) +
            (0.08 + 0.17 * full) * mix(smoothstep(-0.1, 0.45, part), 0.8, smoothstep(0.1, 0.4, back)),
        ),
      );
    }
    const end = path[path.length - 1];
    for (let at = 1; at <= 12; at++) {
      const part = at / 12;
      const out = 1 + (0.05 + 0.17 * full) * Math.sin(Math.PI * part ** 0.8) - 0.16 * part ** 2;
      path.push([end[0] * out, mix(end[1], low, part), centre[2] + (end[2] - centre[2]) * out]);
    }
    return path;
  };
  const addCurl = (spine: readonly Vector[], wide: number, sway: number, lift: number, isFirst = false) => {
    const last = spine.length - 1;
    const out = normalize(add(spine[last - 1], centre, -1));
    const across = normalize(cross(out, add(spine[last], spine[0], -1)));
    const lock = spine.map((place, at) =>
      add(add(place, across, (sway * at) / last), out, lift * (at / last) ** 2),
    );
    // Turn the locks at the sides towards the camera.
    const aside = normalize(add(across, out, 0.6 * (random() - 0.5) - 0.8 * across[2]));
    const textureLock = Math.floor(isFirst ? 2 * random() : 2 + (LOCK_COUNT - 2) * random());
    hair.addLock(
      [-1, 1].map((edge) => lock.map((place) => add(place, aside, edge * wide))),
      textureLock / LOCK_COUNT,
      (textureLock + 1) / LOCK_COUNT,
    );
  };
  // Short locks rise from the hairline and turn sideways under the others.
  for (let degrees = -66; degrees <= 66; degrees += 1.5) {
    const from = findRoot(body, skull, degrees, -0.03 + 0.1 * random());
    const side = Math.sign(degrees - PARTING + 24 * (random() - 0.5));
    const to = normalize(add(from, [side * (0.45 + 0.4 * random()), 0.3 + 0.4 * random(), -0.2]));
    const places = Array.from({ length: 4 }, (_, at) =>
      getPointOverSkull(
        add(add([0, 0, 0], from, 1 - at / 3), to, at / 3),
        0.01 + 0.2 * Math.sin((at / 3) * 1.6),
      ),
    );
    addCurl(places, mix(0.08, 0.14, random()), 0, 0, true);
  }
  for (let i = 0; i < 1100; i++) {
    const side = random() < 0.5 ? -1 : 1;
    const back = random() ** 1.25;
    const full = random() ** 0.7;
    const low = eyeHeight - 1.55 + 0.5 * full + 0.3 * (random() - 0.5);
    const path = getLockPath(side, back, full, Math.max(eyeHeight - 1.22, low));
    const share = mix(0.25, 0.42, random());
    const places = splitPath(path, 40);
    // Of the locks at the back, only the part beside the neck is visible.
    const start = Math.floor(40 * (1 - share) * random() ** (back > 0.6 ? 0.3 : 0.75));
    const spine = splitPath(places.slice(start, start + Math.round(40 * share)), 4);
    addCurl(
      spine,
      mix(0.1, 0.18, random()),
      0.3 * (random() - 0.5),
      0.16 * random() ** 2 * smoothstep(-0.2, 0.3, back + 0.05 - (spine[3][1] - eyeHeight - 1) * 0.5),
    );
  }
  // A few locks fall beside the face, in front of the others.
  for (let i = 0; i < 26; i++) {
    const side = i % 2 ? 1 : -1;
    const degrees = side * mix(50, 66, random());
    const from = getDirection(degrees - side * 14, 34);
    const end = eyeHeight - mix(-0.1, 0.75, random());
    const path = smoothPath(
      [0, 0.25, 0.5, 0.75, 1].map((part) => {
        const [x, y, z] = getPointOverSkull(
          add(add([0, 0, 0], from, 1 - part), getDirection(degrees, 2), part),
          0.05 + 0.1 * part,
        );
        return [x * (1 + 0.08 * part), mix(y, end, part ** 2), z] as const;
      }),
      1,
    );
    addCurl(splitPath(path, 6), mix(0.07, 0.12, random()), 0.2 * (random() - 0.5), 0.05 * random());
  }
  // Short locks at the corners of the forehead.
  for (let i = 0; i < 24; i++) {
    const side = i % 2 ? 1 : -1;
    const from = getDirection(side * mix(8, 36, random()), mix(42, 32, random()));
    const to = getDirection(side * mix(42, 56, random()), mix(-4, 10, random()));
    const path = Array.from({ length: 6 }, (_, at) =>
      getPointOverSkull(
        add(add([0, 0, 0], from, 1 - at / 5), to, at / 5),
        0.05 + 0.05 * Math.sin((Math.PI * at) / 5),
      ),
    );
    addCurl(path, mix(0.06, 0.1, random()), 0.1 * (random() - 0.5), 0.03);
  }
  return hair.finish();
}

const STYLES = { bob: growBob, curls: growCurls, quiff: growQuiff };
export type Style = keyof typeof STYLES;
export const growHair = (baseModel: BaseModel, body: Body, style: Style): HairMesh =>
  STYLES[style](measureSkull(baseModel, body), body);
