/*
 * Finds where a line along z meets a toy's front, by testing triangles that were prepared once.
 * Creation converts every mesh's vertices to the toy's coordinates and files the triangles under
 * grid cells in x and y. The returned function keeps this grid, reads one cell per call and picks
 * the hit with the largest z. The grid is a snapshot: meshes that move within the toy or change
 * later need a new lookup.
 */
import { type BufferGeometry, Mesh, type Object3D, Vector3 } from 'three';

/** A point on a toy's surface. */
export interface SurfacePoint {
  position: Vector3;
  normal: Vector3;
}

/**
 * Returns the point of a toy's front at x and y, in the toy's own coordinates. The front is what a viewer
 * sees from +z. Undefined beside the toy.
 */
export type FrontSurface = (x: number, y: number) => SurfacePoint | undefined;

const CELL_SIZE = 0.12;

/**
 * Creates the lookup. It first sorts all front triangles into a grid, because drawing a face needs some
 * thousand lookups.
 */
export function createFrontSurface(toy: Object3D): FrontSurface {
  // Parents and children are both updated, since the matrices read below would otherwise be stale.
  toy.updateWorldMatrix(true, true);
  const worldToToy = toy.matrixWorld.clone().invert();
  const grid = new Map<string, Vertex[][]>();
  toy.traverse((node) => {
    if (!(node instanceof Mesh)) return;
    const { geometry } = node as Mesh<BufferGeometry>;
    const meshToToy = worldToToy.clone().multiply(node.matrixWorld);
    const positions = geometry.getAttribute('position');
    const normals = geometry.getAttribute('normal');
    const vertices = Array.from({ length: positions.count }, (_, i): Vertex => ({
      position: new Vector3().fromBufferAttribute(positions, i).applyMatrix4(meshToToy),
      normal: new Vector3().fromBufferAttribute(normals, i).transformDirection(meshToToy),
    }));
    const indexCount = geometry.index?.count ?? positions.count;
    for (let i = 0; i < indexCount; i += 3) {
      const triangle = [0, 1, 2].flatMap(
        (corner) => vertices[geometry.index?.getX(i + corner) ?? i + corner] ?? [],
      );
      // One corner that faces +z is enough to keep a triangle, so the surface reaches the toy's
      // outline.
      if (triangle.every((corner) => corner.normal.z <= 0)) continue;
      const cellColumns = triangle.map((corner) => Math.floor(corner.position.x / CELL_SIZE));
      const cellRows = triangle.map((corner) => Math.floor(corner.position.y / CELL_SIZE));
      // Files the triangle under each cell that its bounding box touches, so that a lookup needs
      // only one cell. For x from 0.1 to 0.3, these are columns 0 to 2.
      for (let x = Math.min(...cellColumns); x <= Math.max(...cellColumns); x++) {
        for (let y = Math.min(...cellRows); y <= Math.max(...cellRows); y++) {
          const cell = grid.get(`${x},${y}`);
          if (cell) cell.push(triangle);
          else grid.set(`${x},${y}`, [triangle]);
        }
      }
    }
  });
  return (x, y) => {
    let nearestPoint: SurfacePoint | undefined;
    for (const triangle of grid.get(`${Math.floor(x / CELL_SIZE)},${Math.floor(y / CELL_SIZE)}`) ?? []) {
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
  // Seen from +z, an edge-on triangle has no area, and the divisions below would fail.
  if (Math.abs(area) < 1e-12) return undefined;
  // The corners' weights, which add up to 1. For corners (0, 0), (1, 0), (0, 1) and the point
  // (0.25, 0.25), they are 0.5, 0.25 and 0.25.
  const u = ((q.y - r.y) * (x - r.x) + (r.x - q.x) * (y - r.y)) / area;
  const v = ((r.y - p.y) * (x - r.x) + (p.x - r.x) * (y - r.y)) / area;
  const w = 1 - u - v;
  // The small tolerance keeps rounding from opening gaps along edges that triangles share.
  if (u < -1e-6 || v < -1e-6 || w < -1e-6) return undefined;
  const interpolate = (first: Vector3, second: Vector3, third: Vector3) =>
    new Vector3().addScaledVector(first, u).addScaledVector(second, v).addScaledVector(third, w);
  return {
    position: new Vector3(x, y, interpolate(p, q, r).z),
    normal: interpolate(a.normal, b.normal, c.normal).normalize(),
  };
}
