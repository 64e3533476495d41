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
import { pillow } from './pillow.ts';
import { paint, type Colour, type Paint } from './paint.ts';

export type Point = readonly [number, number, number];
export type Flat = readonly [number, number];

/** Where a thing stands: `turn` in degrees about x, y and z; `size` scales it, all round or by axis. */
export interface Where {
  at?: Point;
  turn?: Point;
  size?: number | Point;
}

const RADIANS = Math.PI / 180;
const paints = new WeakMap<Mesh, Paint>();

let detail = 1;
/** Whatever is made meanwhile has fewer corners round: for films, whose pictures are small and many. */
export function coarsely<T>(share: number, make: () => T): T {
  detail = share;
  try {
    return make();
  } finally {
    detail = 1;
  }
}
const many = (corners: number) => Math.max(5, Math.round(corners * detail));

export function paintOf(mesh: Mesh): Paint {
  return paints.get(mesh) ?? paint('#ff00ff');
}

/** Whether it comes from one of the solids below, and not with a material of its own. */
export const isToyPart = (mesh: Mesh) => paints.has(mesh);

export function place<T extends Object3D>(thing: T, where: Where): T {
  if (where.at) thing.position.set(...where.at);
  if (where.turn) {
    thing.rotation.set(where.turn[0] * RADIANS, where.turn[1] * RADIANS, where.turn[2] * RADIANS);
  }
  if (typeof where.size === 'number') thing.scale.setScalar(where.size);
  else if (where.size) thing.scale.set(...where.size);
  return thing;
}

export function group(things: readonly (Object3D | undefined)[], where: Where = {}): Group {
  const whole = new Group();
  for (const thing of things) if (thing) whole.add(thing);
  return place(whole, where);
}

/** Any three.js geometry as a toy part, for shapes that the solids below don't give. */
export function solid(colour: Colour, geometry: BufferGeometry, where: Where = {}): Mesh {
  const mesh = new Mesh(geometry);
  paints.set(mesh, paint(colour));
  return place(mesh, where);
}

/** A ball, or an egg when three radii are given. */
export function ball(colour: Colour, radius: number | Point, where: Where = {}): Mesh {
  const [x, y, z] = typeof radius === 'number' ? [radius, radius, radius] : radius;
  const largest = Math.max(x, y, z);
  const sides = many(largest > 0.7 ? 48 : largest > 0.25 ? 32 : 20);
  const geometry = new SphereGeometry(1, sides, (sides * 2) / 3);
  return solid(colour, geometry.scale(x, y, z), where);
}

/** An upright rod with round ends; `length` counts the ends. */
export function pill(colour: Colour, radius: number, length: number, where: Where = {}): Mesh {
  return solid(
    colour,
    new CapsuleGeometry(
      radius,
      Math.max(0.001, length - 2 * radius),
      many(radius > 0.2 ? 10 : 5),
      many(radius > 0.2 ? 28 : 16),
    ),
    where,
  );
}

export function box(
  colour: Colour,
  width: number,
  height: number,
  depth: number,
  where: Where & { round?: number } = {},
): Mesh {
  const least = Math.min(width, height, depth);
  const round = Math.min(where.round ?? least * 0.22, least / 2 - 0.0001);
  const steps = Math.ceil((round > 0.25 ? 5 : round > 0.1 ? 3 : round > 0.05 ? 2 : 1) * detail);
  return solid(colour, new RoundedBoxGeometry(width, height, depth, steps, round), where);
}

/** Turned on a lathe: the outline from bottom to top as [radius, height], smooth unless `sharp`. */
export function lathe(
  colour: Colour,
  outline: readonly Flat[],
  where: Where & { sharp?: boolean; sides?: number } = {},
): Mesh {
  const corners = outline.map(([radius, height]) => new Vector3(radius, height, 0));
  const points = where.sharp ? corners : roundOver(corners);
  const profile = points.map((point) => new Vector2(Math.max(0, point.x), point.y));
  return solid(colour, new LatheGeometry(profile, where.sides ?? many(44)), where);
}

/** A smooth line through the corners that crosses the axis level, so that a turned top has no tip. */
function roundOver(corners: readonly Vector3[]): Vector3[] {
  const mirrored = (corner?: Vector3) => (corner ? [new Vector3(-corner.x, corner.y, 0)] : []);
  const before = corners[0]?.x === 0 ? mirrored(corners[1]) : [];
  const after = corners.at(-1)?.x === 0 ? mirrored(corners.at(-2)) : [];
  const line = new CatmullRomCurve3([...before, ...corners, ...after], false, 'centripetal');
  const parts = line.points.length - 1;
  const steps = (corners.length - 1) * 7;
  return Array.from({ length: steps + 1 }, (_, i) =>
    line.getPoint((before.length + (i / steps) * (corners.length - 1)) / parts),
  );
}

/** A rounded post, cup or cone standing on its base at height 0; `top` 0 gives a cone with a soft tip. */
export function post(
  colour: Colour,
  bottom: number,
  top: number,
  height: number,
  where: Where & { round?: number; sides?: number } = {},
): Mesh {
  const round = Math.min(where.round ?? 0.06, height / 2, bottom);
  const outline: Flat[] = [[0, 0]];
  const corner = (radius: number, y: number, from: number) => {
    const bend = Math.min(round, radius);
    for (let i = 0; i <= 6; i++) {
      const angle = from + (i / 6) * (Math.PI / 2);
      outline.push([radius - bend + Math.cos(angle) * bend, y + Math.sin(angle) * bend]);
    }
  };
  corner(bottom, round, -Math.PI / 2);
  const tip = Math.max(top, round * 0.8);
  corner(tip, height - Math.min(round, tip), 0);
  outline.push([0, outline.at(-1)?.[1] ?? height]);
  return solid(
    colour,
    new LatheGeometry(
      outline.map(([x, y]) => new Vector2(x, y)),
      where.sides ?? many(44),
    ),
    where,
  );
}

export function ring(
  colour: Colour,
  radius: number,
  thick: number,
  where: Where & { arc?: number } = {},
): Mesh {
  return solid(
    colour,
    new TorusGeometry(radius, thick, many(18), many(56), (where.arc ?? 360) * RADIANS),
    where,
  );
}

/**
 * A soft tube through the points. `thick` is one radius, or several from start to end; as many as there are points,
 * and each belongs to its point. Ends are round.
 */
export function tube(
  colour: Colour,
  points: readonly Point[],
  thick: number | readonly number[],
  where: Where & { closed?: boolean; flat?: number } = {},
): Mesh {
  const radii = typeof thick === 'number' ? [thick] : thick;
  const curve = new CatmullRomCurve3(
    points.map((point) => new Vector3(...point)),
    where.closed ?? false,
    'centripetal',
  );
  const rings = many(Math.min(120, 10 + points.length * 9));
  const sides = many(Math.max(...radii) > 0.15 ? 20 : 12);
  const frames = curve.computeFrenetFrames(rings, where.closed ?? false);
  const own = radii.length > 2 && radii.length === points.length && !where.closed;
  const swell = new CatmullRomCurve3(
    radii.map((radius, i) => new Vector3(i, radius, 0)),
    false,
    'catmullrom',
    0.5,
  );
  const radiusAt = (share: number) =>
    radii.length > 1 ? Math.max(0.001, swell.getPoint(share).y) : (radii[0] ?? 0);
  const spotAt = (share: number) => (own ? curve.getPoint(share) : curve.getPointAt(share));
  const places: number[] = [];
  const faces: number[] = [];
  const spot = new Vector3();
  let count = 0;
  // Frames lie evenly along the length, points that bring their own radius don't.
  const lengths = curve.getLengths(rings);
  const frameOf = (i: number) => (own ? ((lengths[i] ?? 0) / (lengths.at(-1) || 1)) * rings : i);
  const between = (list: readonly Vector3[], at: number) => {
    const low = list[Math.floor(at)] ?? new Vector3(1, 0, 0);
    return low.clone().lerp(list[Math.ceil(at)] ?? low, at % 1);
  };
  const addRing = (centre: Vector3, frame: number, radius: number) => {
    const normal = between(frames.normals, frameOf(frame));
    const across = between(frames.binormals, frameOf(frame));
    for (let side = 0; side < sides; side++) {
      const angle = (side / sides) * Math.PI * 2;
      spot.copy(centre);
      spot.addScaledVector(normal, Math.cos(angle) * radius);
      spot.addScaledVector(across, Math.sin(angle) * radius * (where.flat ?? 1));
      places.push(spot.x, spot.y, spot.z);
    }
    if (count > 0) {
      for (let side = 0; side < sides; side++) {
        const next = (side + 1) % sides;
        const a = (count - 1) * sides;
        const b = count * sides;
        faces.push(a + side, a + next, b + side, a + next, b + next, b + side);
      }
    }
    count++;
  };
  const cap = (end: 0 | 1) => {
    const centre = curve.getPointAt(end);
    const along = curve.getTangentAt(end).multiplyScalar(end === 0 ? -1 : 1);
    const radius = radiusAt(end);
    for (let i = 0; i <= 5; i++) {
      const angle = ((end === 0 ? 5 - i : i) / 5) * (Math.PI / 2);
      const lift = centre.clone().addScaledVector(along, Math.sin(angle) * radius);
      addRing(lift, end * rings, Math.max(0.0004, Math.cos(angle) * radius));
    }
  };
  if (!where.closed) cap(0);
  for (let i = where.closed ? 0 : 1; i < rings + (where.closed ? 1 : 0); i++) {
    addRing(spotAt(i / rings), i, radiusAt(i / rings));
  }
  if (!where.closed) cap(1);
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setIndex(faces);
  geometry.computeVertexNormals();
  return solid(colour, geometry, where);
}

/**
 * A flat outline made thick and pillowed: hearts, stars, arrows, signs. Centred on its own depth. `round` up to half
 * of `thick` makes it plump; outlines whose middle doesn't see every corner get a small bevel instead.
 */
export function slab(
  colour: Colour,
  outline: Shape | readonly Flat[],
  thick: number,
  where: Where & { round?: number; smooth?: boolean } = {},
): Mesh {
  const shape = outline instanceof Shape ? outline : outlineShape(outline, where.smooth ?? false);
  const round = Math.min(where.round ?? thick * 0.45, thick / 2);
  const points = shape.getPoints(20).map((point): Flat => [point.x, point.y]);
  const soft = shape.holes.length ? undefined : pillow(points, thick, round);
  if (soft) return solid(colour, soft, where);
  // Wider bevels than this cross each other in the corners.
  const bevel = Math.min(round, 0.1);
  const geometry = new ExtrudeGeometry(shape, {
    depth: thick - 2 * bevel,
    bevelThickness: bevel,
    bevelSize: bevel,
    bevelOffset: -bevel,
    bevelSegments: 7,
    curveSegments: 20,
  });
  // An extrusion comes with one normal a face; the pillow look needs them joined wherever it bends softly.
  return solid(colour, toCreasedNormals(geometry.translate(0, 0, bevel - thick / 2), 0.7), where);
}

/** A closed outline through the points: straight lines, or one smooth line. */
export function outlineShape(points: readonly Flat[], smooth = false): Shape {
  const corners = points.map(([x, y]) => new Vector3(x, y, 0));
  const line = smooth
    ? new CatmullRomCurve3(corners, true, 'centripetal').getPoints(points.length * 8)
    : corners;
  return new Shape(line.map((point) => new Vector2(point.x, point.y)));
}
