import {
  BufferGeometry,
  CatmullRomCurve3,
  Float32BufferAttribute,
  Matrix4,
  type Object3D,
  Vector3,
} from 'three';

/**
 * Points along the middle of the body, from the bottom of the belly to the tip of the crest. `r` is the
 * radius there. `zs` is how much the body is stretched from front to back.
 */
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

/** Where the shoulders are. The height of everything above them is multiplied by `NECK_K`. */
const NECK_Y = 0.96;
const NECK_K = 0.84;
/** Makes the body wider below the height 0.9. */
const BELLY_K = 1.04;

/**
 * Converts coordinates of `SPINE` into those of the finished body, whose part above the shoulders is shorter.
 */
export const movePointCloserToShoulders = (x: number, y: number, z: number): Vector3 =>
  y > NECK_Y ? new Vector3(x * 0.92, NECK_Y + (y - NECK_Y) * NECK_K, z) : new Vector3(x, y, z);

const createCurve = (points: Vector3[]) => new CatmullRomCurve3(points, false, 'catmullrom', 0.5);
const spineCurve = createCurve(SPINE.map(([x, y]) => movePointCloserToShoulders(x, y, 0)));
const radiusAndDepthCurve = createCurve(
  SPINE.map(([, y, r, depthScale]) => new Vector3(y < 0.9 ? r * BELLY_K : r, depthScale, 0)),
);

export interface BodyCrossSection {
  centre: Vector3;
  /** Points to the inner side of the curved crest. */
  side: Vector3;
  radius: number;
  depthScale: number;
}

/**
 * Returns the cross-section of the body at a point along its middle. `spinePosition` is 0 at the bottom of
 * the belly and 1 at the tip of the crest.
 */
export function getCrossSection(spinePosition: number): BodyCrossSection {
  const tangent = spineCurve.getTangent(spinePosition);
  const { x: radius, y: depthScale } = radiusAndDepthCurve.getPoint(spinePosition);
  return {
    centre: spineCurve.getPoint(spinePosition),
    side: new Vector3(tangent.y, -tangent.x, 0).normalize(),
    radius: Math.max(0, radius),
    depthScale,
  };
}

/** Creates the surface of the body, in one piece from the belly to the crest. */
export function createBodySurface(ringCount: number, cornerCount: number): BufferGeometry {
  const positions: number[] = [];
  const faces: number[] = [];
  for (let ring = 0; ring <= ringCount; ring++) {
    const { centre, side, radius, depthScale } = getCrossSection(ring / ringCount);
    for (let corner = 0; corner <= cornerCount; corner++) {
      const angle = (corner / cornerCount) * 2 * Math.PI;
      const across = Math.cos(angle) * radius;
      positions.push(
        centre.x + side.x * across,
        centre.y + side.y * across,
        Math.sin(angle) * radius * depthScale,
      );
      if (ring === ringCount || corner === cornerCount) continue;
      const index = ring * (cornerCount + 1) + corner;
      const indexAbove = index + cornerCount + 1;
      faces.push(index, indexAbove, index + 1, indexAbove, indexAbove + 1, index + 1);
    }
  }
  const body = new BufferGeometry();
  body.setAttribute('position', new Float32BufferAttribute(positions, 3));
  body.setIndex(faces);
  body.computeVertexNormals();
  closeSeam(body, cornerCount);
  return body;
}

/**
 * The first and the last point of each ring are at the same position. Give them the same normal: otherwise, a
 * line would be visible.
 */
function closeSeam(body: BufferGeometry, sides: number): void {
  const normals = body.getAttribute('normal');
  const sum = new Vector3();
  const otherNormal = new Vector3();
  for (let start = 0; start < normals.count; start += sides + 1) {
    sum
      .fromBufferAttribute(normals, start)
      .add(otherNormal.fromBufferAttribute(normals, start + sides))
      .normalize();
    for (const index of [start, start + sides]) normals.setXYZ(index, sum.x, sum.y, sum.z);
  }
}

const LOWER_SECTIONS = Array.from({ length: 201 }, (_, index) => getCrossSection(index / 200));
LOWER_SECTIONS.length = LOWER_SECTIONS.findIndex(({ centre }) => centre.y > 1.15);

/** Returns the cross-section of the body at a certain height, to place something on its surface. */
function getBodySectionAt(y: number) {
  const upperIndex = LOWER_SECTIONS.findIndex(({ centre }, index) => index > 0 && centre.y >= y);
  const [above, below] = [
    LOWER_SECTIONS.at(upperIndex),
    LOWER_SECTIONS.at(upperIndex < 0 ? -1 : upperIndex - 1),
  ];
  if (!above || !below) throw new Error('The body has no frames');
  const share = (y - below.centre.y) / Math.max(1e-6, above.centre.y - below.centre.y);
  const mix = (from: number, to: number) => from + (to - from) * (upperIndex < 0 ? 1 : share);
  return {
    radius: mix(below.radius, above.radius),
    centerX: mix(below.centre.x, above.centre.x),
    depthScale: mix(below.depthScale, above.depthScale),
  };
}
/** Returns how far the body leans to the side at this height: the x coordinate of its center. */
export const getBodyCenterX = (height: number): number => getBodySectionAt(height).centerX;

/**
 * Returns a point at a distance from the surface of the body. The angle is 0 at the front, and grows to the
 * viewer's right.
 */
export function getSurfacePoint(
  y: number,
  angle: number,
  distance: number,
): { point: Vector3; normal: Vector3 } {
  const { radius, centerX, depthScale } = getBodySectionAt(y);
  const slope = (getBodySectionAt(y + 0.01).radius - getBodySectionAt(y - 0.01).radius) / 0.02;
  const normal = new Vector3(Math.sin(angle), -slope, Math.cos(angle) / depthScale).normalize();
  const point = new Vector3(Math.sin(angle) * radius + centerX, y, Math.cos(angle) * radius * depthScale);
  return { point: point.addScaledVector(normal, distance), normal };
}

const UP = new Vector3(0, 1, 0);
/** Places an object on the surface of the body, facing outwards. */
export function placeOnBody<Part extends Object3D>(
  part: Part,
  y: number,
  angle: number,
  distance: number,
): Part {
  const { point, normal } = getSurfacePoint(y, angle, distance);
  part.position.copy(point);
  part.quaternion.setFromRotationMatrix(new Matrix4().lookAt(normal, new Vector3(), UP));
  return part;
}
