import { BufferGeometry, CatmullRomCurve3, Float32BufferAttribute, Vector3 } from 'three';

/** A skin over rings of points, open or closed at its ends. `anchors` are the places that its points hang on. */
export function skinOver(rings: readonly (readonly Vector3[])[], isClosed = true): BufferGeometry {
  const sides = rings[0]?.length ?? 0;
  const places = rings.flat().flatMap(({ x, y, z }) => [x, y, z]);
  const faces: number[] = [];
  for (let ring = 0; ring + 1 < rings.length; ring++) {
    for (let at = 0; at < sides - (isClosed ? 0 : 1); at++) {
      const [a, b] = [ring * sides + at, ring * sides + ((at + 1) % sides)];
      faces.push(a, b, a + sides, b, b + sides, a + sides);
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setIndex(faces);
  geometry.computeVertexNormals();
  return geometry;
}

export interface Lock {
  path: readonly Vector3[];
  /** Half of its width and thickness, in cm, along the way from 0 to 1 */
  width: (at: number) => number;
  thick: (at: number) => number;
  /** Which way is up on it */
  up: (place: Vector3) => Vector3;
  steps?: number;
  sides?: number;
}

/** A strand, a brow or a lash line: flat, and as thick as it is told. */
export function lockOf({ path, width, thick, up, steps = 12, sides = 8 }: Lock) {
  const curve = new CatmullRomCurve3([...path]);
  const anchors: Vector3[] = [];
  const rings = Array.from({ length: steps + 1 }, (_, index) => {
    const at = index / steps;
    const place = curve.getPoint(at);
    const along = curve.getTangent(at);
    const across = along.clone().cross(up(place)).normalize();
    const out = across.clone().cross(along).normalize();
    return Array.from({ length: sides }, (__, side) => {
      const angle = (side / sides) * 2 * Math.PI;
      anchors.push(place);
      return place
        .clone()
        .addScaledVector(across, Math.cos(angle) * width(at))
        .addScaledVector(out, Math.sin(angle) * thick(at));
    });
  });
  return { geometry: skinOver(rings), anchors };
}

/** A round of points at a height: wide in x, deep in z. `square` above 2 has shoulders. */
export const roundOf = (
  y: number,
  [rx, rz]: readonly [number, number],
  z: number,
  { sides = 40, square = 2 } = {},
): Vector3[] =>
  Array.from({ length: sides }, (_, at) => {
    const angle = (at / sides) * 2 * Math.PI;
    const bend = (value: number) => Math.sign(value) * Math.abs(value) ** (2 / square);
    return new Vector3(bend(Math.cos(angle)) * rx, y, z - bend(Math.sin(angle)) * rz);
  });
