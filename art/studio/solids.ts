import {
  BufferGeometry,
  CapsuleGeometry,
  CatmullRomCurve3,
  ExtrudeGeometry,
  Float32BufferAttribute,
  Group,
  LatheGeometry,
  Mesh,
  Object3D,
  Shape,
  SphereGeometry,
  TorusGeometry,
  Vector2,
  Vector3,
} from 'three';
import { toCreasedNormals } from 'three/addons/utils/BufferGeometryUtils.js';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { createPillowGeometry } from './pillowGeometry.ts';
import { paint, type Colour, type Paint } from './paint.ts';

/** x (to the right), y (up) and z (towards the camera). One unit is about the radius of a figure's head. */
export type Point = readonly [number, number, number];
/** x and y of a point in a plane. */
export type Point2D = readonly [number, number];

/**
 * Where a thing stands, how it is turned and how large it is: the last parameter of nearly every function
 * that draws. `at` is the position, `turn` the rotation about x, y and z in degrees, `size` the scale: one
 * number, or one for each axis.
 */
export interface Placement {
  at?: Point;
  turn?: Point;
  size?: number | Point;
}

const RADIANS_PER_DEGREE = Math.PI / 180;
const paintByMesh = new WeakMap<Mesh, Paint>();

let detailShare = 1;
/**
 * Calls `create`. All solids that it creates have fewer triangles than usual: a `share` of 0.5 halves their
 * segments. Trailers use it, because they have many small pictures.
 */
export function withReducedDetail<T>(share: number, create: () => T): T {
  detailShare = share;
  try {
    return create();
  } finally {
    detailShare = 1;
  }
}
const getSegmentCount = (corners: number) => Math.max(5, Math.round(corners * detailShare));

export function getPaint(mesh: Mesh): Paint {
  return paintByMesh.get(mesh) ?? paint('#ff00ff');
}

/**
 * Whether the mesh was created by `solid` and has a paint. Other meshes have a three.js material of their
 * own.
 */
export const hasPaint = (mesh: Mesh) => paintByMesh.has(mesh);

/** Sets position, rotation and size of a thing, and returns it. */
export function applyPlacement<T extends Object3D>(thing: T, where: Placement): T {
  if (where.at) thing.position.set(...where.at);
  if (where.turn) {
    thing.rotation.set(
      where.turn[0] * RADIANS_PER_DEGREE,
      where.turn[1] * RADIANS_PER_DEGREE,
      where.turn[2] * RADIANS_PER_DEGREE,
    );
  }
  if (typeof where.size === 'number') thing.scale.setScalar(where.size);
  else if (where.size) thing.scale.set(...where.size);
  return thing;
}

/** Puts things together into one, which can be placed as a whole. Undefined things are skipped. */
export function group(things: readonly (Object3D | undefined)[], where: Placement = {}): Group {
  const result = new Group();
  for (const thing of things) if (thing) result.add(thing);
  return applyPlacement(result, where);
}

/**
 * Creates a toy part from any three.js geometry. All other solids use it. Call it directly for shapes that
 * they don't offer.
 */
export function solid(colour: Colour, geometry: BufferGeometry, where: Placement = {}): Mesh {
  const mesh = new Mesh(geometry);
  paintByMesh.set(mesh, paint(colour));
  return applyPlacement(mesh, where);
}

/** A ball. With three radii, an ellipsoid. */
export function ball(colour: Colour, radius: number | Point, where: Placement = {}): Mesh {
  const [x, y, z] = typeof radius === 'number' ? [radius, radius, radius] : radius;
  const largest = Math.max(x, y, z);
  const sides = getSegmentCount(largest > 0.7 ? 48 : largest > 0.25 ? 32 : 20);
  const geometry = new SphereGeometry(1, sides, (sides * 2) / 3);
  return solid(colour, geometry.scale(x, y, z), where);
}

/** An upright rod with round ends. `length` includes the ends. */
export function pill(colour: Colour, radius: number, length: number, where: Placement = {}): Mesh {
  return solid(
    colour,
    new CapsuleGeometry(
      radius,
      Math.max(0.001, length - 2 * radius),
      getSegmentCount(radius > 0.2 ? 10 : 5),
      getSegmentCount(radius > 0.2 ? 28 : 16),
    ),
    where,
  );
}

/** A box with rounded edges. */
export function box(
  colour: Colour,
  width: number,
  height: number,
  depth: number,
  where: Placement & { edgeRadius?: number } = {},
): Mesh {
  const least = Math.min(width, height, depth);
  const edgeRadius = Math.min(where.edgeRadius ?? least * 0.22, least / 2 - 0.0001);
  const steps = Math.ceil(
    (edgeRadius > 0.25 ? 5 : edgeRadius > 0.1 ? 3 : edgeRadius > 0.05 ? 2 : 1) * detailShare,
  );
  return solid(colour, new RoundedBoxGeometry(width, height, depth, steps, edgeRadius), where);
}

/**
 * A shape turned on a lathe, such as a vase. `outline` lists radius and height from bottom to top. The
 * outline is smoothed unless `sharp` is set.
 */
export function lathe(
  colour: Colour,
  outline: readonly Point2D[],
  where: Placement & { sharp?: boolean; sides?: number } = {},
): Mesh {
  const corners = outline.map(([radius, height]) => new Vector3(radius, height, 0));
  const points = where.sharp ? corners : smoothProfile(corners);
  const profile = points.map((point) => new Vector2(Math.max(0, point.x), point.y));
  return solid(colour, new LatheGeometry(profile, where.sides ?? getSegmentCount(44)), where);
}

/**
 * Smooths the outline of a turned shape. Where the outline reaches the axis, it becomes horizontal: otherwise
 * the shape would have a pointed tip.
 */
function smoothProfile(corners: readonly Vector3[]): Vector3[] {
  const mirrored = (corner?: Vector3) => (corner ? [new Vector3(-corner.x, corner.y, 0)] : []);
  const before = corners[0]?.x === 0 ? mirrored(corners[1]) : [];
  const after = corners.at(-1)?.x === 0 ? mirrored(corners.at(-2)) : [];
  const line = new CatmullRomCurve3([...before, ...corners, ...after], false, 'centripetal');
  const parts = line.points.length - 1;
  const stepCount = (corners.length - 1) * 7;
  return Array.from({ length: stepCount + 1 }, (_, i) =>
    line.getPoint((before.length + (i / stepCount) * (corners.length - 1)) / parts),
  );
}

/**
 * An upright cylinder or cone with rounded edges. Its base is at height 0. A `topRadius` of 0 gives a cone
 * with a rounded tip.
 */
export function post(
  colour: Colour,
  bottomRadius: number,
  topRadius: number,
  height: number,
  where: Placement & { edgeRadius?: number; sides?: number } = {},
): Mesh {
  const edgeRadius = Math.min(where.edgeRadius ?? 0.06, height / 2, bottomRadius);
  const outline: Point2D[] = [[0, 0]];
  const addRoundedCorner = (radius: number, y: number, startAngle: number) => {
    const cornerRadius = Math.min(edgeRadius, radius);
    for (let i = 0; i <= 6; i++) {
      const angle = startAngle + (i / 6) * (Math.PI / 2);
      outline.push([
        radius - cornerRadius + Math.cos(angle) * cornerRadius,
        y + Math.sin(angle) * cornerRadius,
      ]);
    }
  };
  addRoundedCorner(bottomRadius, edgeRadius, -Math.PI / 2);
  const tipRadius = Math.max(topRadius, edgeRadius * 0.8);
  addRoundedCorner(tipRadius, height - Math.min(edgeRadius, tipRadius), 0);
  outline.push([0, outline.at(-1)?.[1] ?? height]);
  return solid(
    colour,
    new LatheGeometry(
      outline.map(([x, y]) => new Vector2(x, y)),
      where.sides ?? getSegmentCount(44),
    ),
    where,
  );
}

/**
 * A ring around the z axis. `tubeRadius` is half of the ring's thickness, `arc` limits the ring to this many
 * degrees.
 */
export function ring(
  colour: Colour,
  radius: number,
  tubeRadius: number,
  where: Placement & { arc?: number } = {},
): Mesh {
  return solid(
    colour,
    new TorusGeometry(
      radius,
      tubeRadius,
      getSegmentCount(18),
      getSegmentCount(56),
      (where.arc ?? 360) * RADIANS_PER_DEGREE,
    ),
    where,
  );
}

/**
 * A smooth tube with round ends through the points. `tubeRadius` is one radius, or a list. If the list has
 * one radius for each point, each belongs to its point. Otherwise the radii are spread evenly from start to
 * end.
 */
export function tube(
  colour: Colour,
  points: readonly Point[],
  tubeRadius: number | readonly number[],
  where: Placement & { closed?: boolean; flat?: number } = {},
): Mesh {
  const radii = typeof tubeRadius === 'number' ? [tubeRadius] : tubeRadius;
  const curve = new CatmullRomCurve3(
    points.map((point) => new Vector3(...point)),
    where.closed ?? false,
    'centripetal',
  );
  const rings = getSegmentCount(Math.min(120, 10 + points.length * 9));
  const sides = getSegmentCount(Math.max(...radii) > 0.15 ? 20 : 12);
  const frames = curve.computeFrenetFrames(rings, where.closed ?? false);
  const hasRadiusPerPoint = radii.length > 2 && radii.length === points.length && !where.closed;
  const radiusCurve = new CatmullRomCurve3(
    radii.map((radius, i) => new Vector3(i, radius, 0)),
    false,
    'catmullrom',
    0.5,
  );
  const getRadiusAt = (share: number) =>
    radii.length > 1 ? Math.max(0.001, radiusCurve.getPoint(share).y) : (radii[0] ?? 0);
  const getPointAt = (share: number) => (hasRadiusPerPoint ? curve.getPoint(share) : curve.getPointAt(share));
  const positions: number[] = [];
  const triangleIndices: number[] = [];
  const point = new Vector3();
  let ringCount = 0;
  // The curve's frames (its directions) are spaced evenly along its length. If each point has its own radius,
  // the rings aren't spaced evenly, so find the frame at the same length.
  const lengths = curve.getLengths(rings);
  const getFrameIndex = (i: number) =>
    hasRadiusPerPoint ? ((lengths[i] ?? 0) / (lengths.at(-1) || 1)) * rings : i;
  const interpolate = (list: readonly Vector3[], at: number) => {
    const low = list[Math.floor(at)] ?? new Vector3(1, 0, 0);
    return low.clone().lerp(list[Math.ceil(at)] ?? low, at % 1);
  };
  const addRing = (centre: Vector3, frame: number, radius: number) => {
    const normal = interpolate(frames.normals, getFrameIndex(frame));
    const across = interpolate(frames.binormals, getFrameIndex(frame));
    for (let side = 0; side < sides; side++) {
      const angle = (side / sides) * Math.PI * 2;
      point.copy(centre);
      point.addScaledVector(normal, Math.cos(angle) * radius);
      point.addScaledVector(across, Math.sin(angle) * radius * (where.flat ?? 1));
      positions.push(point.x, point.y, point.z);
    }
    if (ringCount > 0) {
      for (let side = 0; side < sides; side++) {
        const next = (side + 1) % sides;
        const a = (ringCount - 1) * sides;
        const b = ringCount * sides;
        triangleIndices.push(a + side, a + next, b + side, a + next, b + next, b + side);
      }
    }
    ringCount++;
  };
  const addCap = (end: 0 | 1) => {
    const centre = curve.getPointAt(end);
    const along = curve.getTangentAt(end).multiplyScalar(end === 0 ? -1 : 1);
    const radius = getRadiusAt(end);
    for (let i = 0; i <= 5; i++) {
      const angle = ((end === 0 ? 5 - i : i) / 5) * (Math.PI / 2);
      const capCentre = centre.clone().addScaledVector(along, Math.sin(angle) * radius);
      addRing(capCentre, end * rings, Math.max(0.0004, Math.cos(angle) * radius));
    }
  };
  if (!where.closed) addCap(0);
  for (let i = where.closed ? 0 : 1; i < rings + (where.closed ? 1 : 0); i++) {
    addRing(getPointAt(i / rings), i, getRadiusAt(i / rings));
  }
  if (!where.closed) addCap(1);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  geometry.setIndex(triangleIndices);
  geometry.computeVertexNormals();
  return solid(colour, geometry, where);
}

/**
 * A flat outline with a thickness, such as a heart, star or arrow. Its front and back bulge like a cushion.
 * With an `edgeRadius` of half the thickness, the edges are completely round. Outlines that
 * `createPillowGeometry` can't inflate get only a small bevel.
 */
export function slab(
  colour: Colour,
  outline: Shape | readonly Point2D[],
  thickness: number,
  where: Placement & { edgeRadius?: number; smooth?: boolean } = {},
): Mesh {
  const shape = outline instanceof Shape ? outline : createShapeFromOutline(outline, where.smooth ?? false);
  const edgeRadius = Math.min(where.edgeRadius ?? thickness * 0.45, thickness / 2);
  const points = shape.getPoints(20).map((point): Point2D => [point.x, point.y]);
  const pillowGeometry = shape.holes.length ? undefined : createPillowGeometry(points, thickness, edgeRadius);
  if (pillowGeometry) return solid(colour, pillowGeometry, where);
  // Wider bevels would overlap in the corners.
  const bevel = Math.min(edgeRadius, 0.1);
  const geometry = new ExtrudeGeometry(shape, {
    depth: thickness - 2 * bevel,
    bevelThickness: bevel,
    bevelSize: bevel,
    bevelOffset: -bevel,
    bevelSegments: 7,
    curveSegments: 20,
  });
  // An extruded shape has sharp edges between all its faces. Smooth those where the angle is small.
  return solid(colour, toCreasedNormals(geometry.translate(0, 0, bevel - thickness / 2), 0.7), where);
}

/** Returns a closed outline through the points: with straight lines, or as one smooth curve. */
export function createShapeFromOutline(outlinePoints: readonly Point2D[], isSmooth = false): Shape {
  const points3D = outlinePoints.map(([x, y]) => new Vector3(x, y, 0));
  const line = isSmooth
    ? new CatmullRomCurve3(points3D, true, 'centripetal').getPoints(outlinePoints.length * 8)
    : points3D;
  return new Shape(line.map((point) => new Vector2(point.x, point.y)));
}
