import { BufferGeometry, CatmullRomCurve3, Float32BufferAttribute, type Mesh, Vector3 } from 'three';
import type { Colour } from '../studio/paint.ts';
import { type Point, solid, type Where } from '../studio/solids.ts';

/** A strip that lies on the ground along a line: paths, lanes, tracks. `wide` may change from start to end. */
export function ribbon(
  colour: Colour,
  line: readonly Point[],
  wide: number | readonly [number, number],
  where: Where = {},
): Mesh {
  const curve = new CatmullRomCurve3(
    line.map((point) => new Vector3(...point)),
    false,
    'centripetal',
  );
  const steps = line.length * 12;
  const [first, last] = typeof wide === 'number' ? [wide, wide] : wide;
  const places: number[] = [];
  const faces: number[] = [];
  for (let i = 0; i <= steps; i++) {
    const share = i / steps;
    const spot = curve.getPointAt(share);
    const along = curve.getTangentAt(share);
    const half = (first + (last - first) * share) / 2;
    const side = new Vector3(-along.z, 0, along.x).normalize().multiplyScalar(half);
    places.push(spot.x - side.x, spot.y, spot.z - side.z, spot.x + side.x, spot.y, spot.z + side.z);
    const a = (i - 1) * 2;
    if (i > 0) faces.push(a, a + 2, a + 1, a + 1, a + 2, a + 3);
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  // The strip lies on the ground and is only seen from above. So all normals point upwards, whatever the
  // direction of the line.
  geometry.setAttribute(
    'normal',
    new Float32BufferAttribute(
      places.map((_, i) => (i % 3 === 1 ? 1 : 0)),
      3,
    ),
  );
  geometry.setIndex(faces);
  return solid(colour, geometry, where);
}
