import {
  BufferGeometry,
  CatmullRomCurve3,
  Float32BufferAttribute,
  Matrix4,
  type Object3D,
  Vector3,
} from 'three';

/** Belly first, the crest's lip last: centre x, height y, radius, and how far it is stretched from front to back. */
const SPINE: readonly (readonly [x: number, y: number, r: number, zs: number])[] = [
  [0, 0.045, 0, 0.96],
  [0, 0.07, 0.24, 0.96],
  [0, 0.13, 0.385, 0.96],
  [0, 0.22, 0.475, 0.96],
  [0, 0.34, 0.537, 0.96],
  [0, 0.47, 0.56, 0.96],
  [0, 0.6, 0.553, 0.95],
  [-0.005, 0.73, 0.52, 0.94],
  [-0.02, 0.85, 0.45, 0.93],
  [-0.04, 0.96, 0.355, 0.95],
  [-0.06, 1.06, 0.272, 1.02],
  [-0.075, 1.16, 0.218, 1.12],
  [-0.08, 1.27, 0.182, 1.22],
  [-0.07, 1.38, 0.156, 1.3],
  [-0.03, 1.48, 0.136, 1.35],
  [0.05, 1.57, 0.116, 1.36],
  [0.16, 1.62, 0.096, 1.36],
  [0.28, 1.6, 0.077, 1.34],
  [0.37, 1.53, 0.06, 1.3],
  [0.41, 1.44, 0.043, 1.25],
  [0.39, 1.36, 0.028, 1.2],
  [0.33, 1.32, 0, 1],
];
export const SEGMENTS = SPINE.length - 1;

/** The shoulder line; what is above it is pressed together. */
const NECK_Y = 0.96;
const NECK_K = 0.84;
const BELLY_K = 1.04;

/** From the spine's own measures to the character's. */
export const placeOf = (x: number, y: number, z: number): Vector3 =>
  y > NECK_Y ? new Vector3(x * 0.92, NECK_Y + (y - NECK_Y) * NECK_K, z) : new Vector3(x, y, z);

const curve = (points: Vector3[]) => new CatmullRomCurve3(points, false, 'catmullrom', 0.5);
const spine = curve(SPINE.map(([x, y]) => placeOf(x, y, 0)));
const girth = curve(SPINE.map(([, y, r, zs]) => new Vector3(y < 0.9 ? r * BELLY_K : r, zs, 0)));

export interface SpineFrame {
  centre: Vector3;
  /** Towards the inside of the curl */
  side: Vector3;
  r: number;
  zs: number;
}

/** 0 at the belly's underside, 1 at the crest's lip */
export function frameAt(t: number): SpineFrame {
  const along = spine.getTangent(t);
  const { x: r, y: zs } = girth.getPoint(t);
  return {
    centre: spine.getPoint(t),
    side: new Vector3(along.y, -along.x, 0).normalize(),
    r: Math.max(0, r),
    zs,
  };
}

/** One unbroken skin from the belly through the neck into the crest. */
export function sweepBody(rings: number, sides: number): BufferGeometry {
  const places: number[] = [];
  const faces: number[] = [];
  for (let ring = 0; ring <= rings; ring++) {
    const { centre, side, r, zs } = frameAt(ring / rings);
    for (let at = 0; at <= sides; at++) {
      const angle = (at / sides) * 2 * Math.PI;
      const across = Math.cos(angle) * r;
      places.push(centre.x + side.x * across, centre.y + side.y * across, Math.sin(angle) * r * zs);
      if (ring === rings || at === sides) continue;
      const here = ring * (sides + 1) + at;
      const above = here + sides + 1;
      faces.push(here, above, here + 1, above, above + 1, here + 1);
    }
  }
  const body = new BufferGeometry();
  body.setAttribute('position', new Float32BufferAttribute(places, 3));
  body.setIndex(faces);
  body.computeVertexNormals();
  closeSeam(body, sides);
  return body;
}

/** The first and the last corner of a ring are one place: with two normals, a line would show. */
function closeSeam(body: BufferGeometry, sides: number): void {
  const normals = body.getAttribute('normal');
  const sum = new Vector3();
  const other = new Vector3();
  for (let first = 0; first < normals.count; first += sides + 1) {
    sum
      .fromBufferAttribute(normals, first)
      .add(other.fromBufferAttribute(normals, first + sides))
      .normalize();
    for (const at of [first, first + sides]) normals.setXYZ(at, sum.x, sum.y, sum.z);
  }
}

const LOWER = Array.from({ length: 201 }, (_, index) => frameAt(index / 200));
LOWER.length = LOWER.findIndex(({ centre }) => centre.y > 1.15);

/** The body at a height, for whatever sits on it. */
function lowerAt(y: number) {
  const found = LOWER.findIndex(({ centre }, index) => index > 0 && centre.y >= y);
  const [above, below] = [LOWER.at(found), LOWER.at(found < 0 ? -1 : found - 1)];
  if (!above || !below) throw new Error('The body has no frames');
  const share = (y - below.centre.y) / Math.max(1e-6, above.centre.y - below.centre.y);
  const mix = (from: number, to: number) => from + (to - from) * (found < 0 ? 1 : share);
  return {
    r: mix(below.r, above.r),
    x: mix(below.centre.x, above.centre.x),
    zs: mix(below.zs, above.zs),
  };
}
export const lean = (y: number): number => lowerAt(y).x;

/** A point on the skin, or so far off it; the angle is 0 straight ahead and grows to the viewer's right. */
export function surface(y: number, angle: number, out: number): { point: Vector3; normal: Vector3 } {
  const { r, x, zs } = lowerAt(y);
  const slope = (lowerAt(y + 0.01).r - lowerAt(y - 0.01).r) / 0.02;
  const normal = new Vector3(Math.sin(angle), -slope, Math.cos(angle) / zs).normalize();
  const point = new Vector3(Math.sin(angle) * r + x, y, Math.cos(angle) * r * zs);
  return { point: point.addScaledVector(normal, out), normal };
}

const UP = new Vector3(0, 1, 0);
/** Seats a part on the skin, looking outwards. */
export function seat<Part extends Object3D>(part: Part, y: number, angle: number, out: number): Part {
  const { point, normal } = surface(y, angle, out);
  part.position.copy(point);
  part.quaternion.setFromRotationMatrix(new Matrix4().lookAt(normal, new Vector3(), UP));
  return part;
}
