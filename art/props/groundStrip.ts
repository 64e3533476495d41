import { BufferGeometry, CatmullRomCurve3, Float32BufferAttribute, type Mesh, Vector3 } from 'three';
import type { Colour } from '../studio/paint.ts';
import { type Point, solid, type Placement } from '../studio/solids.ts';

/**
 * A strip that lies on the ground along a line, such as a path or a lane. `width` is one number, or the
 * widths at the start and at the end.
 */
export function groundStrip(
  colour: Colour,
  line: readonly Point[],
  width: number | readonly [number, number],
  where: Placement = {},
): Mesh {
  const curve = new CatmullRomCurve3(
    line.map((point) => new Vector3(...point)),
    false,
    'centripetal',
  );
  const steps = line.length * 12;
  const [startWidth, endWidth] = typeof width === 'number' ? [width, width] : width;
  const positions: number[] = [];
  const triangleIndices: number[] = [];
  for (let i = 0; i <= steps; i++) {
    const share = i / steps;
    const point = curve.getPointAt(share);
    const direction = curve.getTangentAt(share);
    const halfWidth = (startWidth + (endWidth - startWidth) * share) / 2;
    const toEdge = new Vector3(-direction.z, 0, direction.x).normalize().multiplyScalar(halfWidth);
    positions.push(
      point.x - toEdge.x,
      point.y,
      point.z - toEdge.z,
      point.x + toEdge.x,
      point.y,
      point.z + toEdge.z,
    );
    const firstIndex = (i - 1) * 2;
    if (i > 0)
      triangleIndices.push(
        firstIndex,
        firstIndex + 2,
        firstIndex + 1,
        firstIndex + 1,
        firstIndex + 2,
        firstIndex + 3,
      );
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(positions, 3));
  // The strip lies on the ground and is only seen from above. So all normals point upwards, whatever the
  // direction of the line.
  geometry.setAttribute(
    'normal',
    new Float32BufferAttribute(
      positions.map((_, i) => (i % 3 === 1 ? 1 : 0)),
      3,
    ),
  );
  geometry.setIndex(triangleIndices);
  return solid(colour, geometry, where);
}
