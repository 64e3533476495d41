import { type BufferGeometry, Mesh, type Object3D, Vector3 } from 'three';

/** A point on a thing's surface. */
export interface SurfacePoint {
  position: Vector3;
  normal: Vector3;
}

/**
 * Returns the point of a thing's front at x and y, in the thing's own coordinates. The front is what one sees
 * from +z. Returns undefined beside the thing.
 */
export type FindSurfacePoint = (x: number, y: number) => SurfacePoint | undefined;

const CELL_SIZE = 0.12;

/**
 * Creates a function that finds points on the front of a thing. It first sorts all front triangles into a
 * grid, because drawing a face needs some thousand points.
 */
export function createSurfacePointFinder(thing: Object3D): FindSurfacePoint {
  thing.updateWorldMatrix(true, true);
  const worldToThing = thing.matrixWorld.clone().invert();
  const trianglesByCell = new Map<string, Vertex[][]>();
  thing.traverse((node) => {
    if (!(node instanceof Mesh)) return;
    const { geometry } = node as Mesh<BufferGeometry>;
    const meshToThing = worldToThing.clone().multiply(node.matrixWorld);
    const positions = geometry.getAttribute('position');
    const normals = geometry.getAttribute('normal');
    const vertices = Array.from({ length: positions.count }, (_, i): Vertex => ({
      position: new Vector3().fromBufferAttribute(positions, i).applyMatrix4(meshToThing),
      normal: new Vector3().fromBufferAttribute(normals, i).transformDirection(meshToThing),
    }));
    const indexCount = geometry.index?.count ?? positions.count;
    for (let i = 0; i < indexCount; i += 3) {
      const triangle = [0, 1, 2].flatMap(
        (corner) => vertices[geometry.index?.getX(i + corner) ?? i + corner] ?? [],
      );
      if (triangle.every((corner) => corner.normal.z <= 0)) continue;
      const cellColumns = triangle.map((corner) => Math.floor(corner.position.x / CELL_SIZE));
      const cellRows = triangle.map((corner) => Math.floor(corner.position.y / CELL_SIZE));
      for (let x = Math.min(...cellColumns); x <= Math.max(...cellColumns); x++) {
        for (let y = Math.min(...cellRows); y <= Math.max(...cellRows); y++) {
          const cell = trianglesByCell.get(`${x},${y}`);
          if (cell) cell.push(triangle);
          else trianglesByCell.set(`${x},${y}`, [triangle]);
        }
      }
    }
  });
  return (x, y) => {
    let nearestPoint: SurfacePoint | undefined;
    for (const triangle of trianglesByCell.get(`${Math.floor(x / CELL_SIZE)},${Math.floor(y / CELL_SIZE)}`) ??
      []) {
      const point = findPointOnTriangle(triangle, x, y);
      if (point && (!nearestPoint || point.position.z > nearestPoint.position.z)) nearestPoint = point;
    }
    return nearestPoint;
  };
}

type Vertex = SurfacePoint;

function findPointOnTriangle([a, b, c]: readonly Vertex[], x: number, y: number): SurfacePoint | undefined {
  if (!a || !b || !c) return undefined;
  const [p, q, r] = [a.position, b.position, c.position];
  const area = (q.y - r.y) * (p.x - r.x) + (r.x - q.x) * (p.y - r.y);
  if (Math.abs(area) < 1e-12) return undefined;
  const u = ((q.y - r.y) * (x - r.x) + (r.x - q.x) * (y - r.y)) / area;
  const v = ((r.y - p.y) * (x - r.x) + (p.x - r.x) * (y - r.y)) / area;
  const w = 1 - u - v;
  if (u < -1e-6 || v < -1e-6 || w < -1e-6) return undefined;
  const interpolate = (first: Vector3, second: Vector3, third: Vector3) =>
    new Vector3().addScaledVector(first, u).addScaledVector(second, v).addScaledVector(third, w);
  return {
    position: new Vector3(x, y, interpolate(p, q, r).z),
    normal: interpolate(a.normal, b.normal, c.normal).normalize(),
  };
}
