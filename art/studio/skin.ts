/*
 * Samples the front surface of a toy at a given x and y. `skinOf` copies the triangles of its
 * meshes into the toy's own space and files them in a grid of square cells; the function it
 * returns looks up one cell, lets `meet` test the triangles there and keeps the frontmost touch.
 * The copy is made once, so later changes to the toy don't show.
 */
import { type BufferGeometry, Mesh, type Object3D, Vector3 } from 'three';

export interface Touch {
  spot: Vector3;
  normal: Vector3;
}

/** Finds what is touched at a place of a toy's front, as seen from +z, in the toy's own space. */
export type Skin = (x: number, y: number) => Touch | undefined;

const CELL = 0.12;

/** The front's triangles are sorted into a grid once: a face asks some thousand times. */
export function skinOf(toy: Object3D): Skin {
  // The matrices are read right after this; stale ones would misplace the triangles.
  toy.updateWorldMatrix(true, true);
  const inside = toy.matrixWorld.clone().invert();
  const grid = new Map<string, Corner[][]>();
  toy.traverse((node) => {
    if (!(node instanceof Mesh)) return;
    const { geometry } = node as Mesh<BufferGeometry>;
    const to = inside.clone().multiply(node.matrixWorld);
    const positions = geometry.getAttribute('position');
    const normals = geometry.getAttribute('normal');
    const corners = Array.from({ length: positions.count }, (_, i): Corner => ({
      spot: new Vector3().fromBufferAttribute(positions, i).applyMatrix4(to),
      normal: new Vector3().fromBufferAttribute(normals, i).transformDirection(to),
    }));
    const count = geometry.index?.count ?? positions.count;
    for (let i = 0; i < count; i += 3) {
      const face = [0, 1, 2].flatMap((at) => corners[geometry.index?.getX(i + at) ?? i + at] ?? []);
      // A triangle is dropped only if all its normals face away, so those that curve round the
      // outline stay.
      if (face.every((corner) => corner.normal.z <= 0)) continue;
      const across = face.map((corner) => Math.floor(corner.spot.x / CELL));
      const along = face.map((corner) => Math.floor(corner.spot.y / CELL));
      // A triangle goes into each cell that its bounding rectangle touches, so a lookup needs just
      // one cell. From x = -0.05 to 0.3, it fills columns -1 to 2.
      for (let x = Math.min(...across); x <= Math.max(...across); x++) {
        for (let y = Math.min(...along); y <= Math.max(...along); y++) {
          const cell = grid.get(`${x},${y}`);
          if (cell) cell.push(face);
          else grid.set(`${x},${y}`, [face]);
        }
      }
    }
  });
  return (x, y) => {
    let best: Touch | undefined;
    for (const face of grid.get(`${Math.floor(x / CELL)},${Math.floor(y / CELL)}`) ?? []) {
      const touch = meet(face, x, y);
      if (touch && (!best || touch.spot.z > best.spot.z)) best = touch;
    }
    return best;
  };
}

type Corner = Touch;

function meet([a, b, c]: readonly Corner[], x: number, y: number): Touch | undefined {
  if (!a || !b || !c) return undefined;
  const [p, q, r] = [a.spot, b.spot, c.spot];
  const area = (q.y - r.y) * (p.x - r.x) + (r.x - q.x) * (p.y - r.y);
  // Seen from the front, this triangle is just a line, and there is no usable area to divide by.
  if (Math.abs(area) < 1e-12) return undefined;
  const u = ((q.y - r.y) * (x - r.x) + (r.x - q.x) * (y - r.y)) / area;
  const v = ((r.y - p.y) * (x - r.x) + (p.x - r.x) * (y - r.y)) / area;
  const w = 1 - u - v;
  // The small tolerance keeps rounding from opening gaps along edges that triangles share.
  if (u < -1e-6 || v < -1e-6 || w < -1e-6) return undefined;
  const blend = (from: Vector3, by: Vector3, to: Vector3) =>
    new Vector3().addScaledVector(from, u).addScaledVector(by, v).addScaledVector(to, w);
  return {
    spot: new Vector3(x, y, blend(p, q, r).z),
    normal: blend(a.normal, b.normal, c.normal).normalize(),
  };
}
