import type { Quad, Points } from './human.ts';

interface Edge {
  ends: readonly [number, number];
  faces: number[];
  at: number;
}
/** A new point: which old points it is the average of, and their weights. */
type PointWeights = Map<number, number>;

/**
 * Makes a mesh finer and rounder: each face becomes four (Catmull-Clark subdivision). The returned `spread`
 * computes the new points' values from those of the old points. `size` is how many values each point has.
 */
export function subdivide<F extends Quad>(faces: readonly F[]) {
  const edges = new Map<string, Edge>();
  const pointNeighbours = new Map<number, { faces: number[]; edges: Edge[] }>();
  const nearTo = (i: number) => {
    const found = pointNeighbours.get(i) ?? { faces: [], edges: [] };
    pointNeighbours.set(i, found);
    return found;
  };
  const idOf = (a: number, b: number) => (a < b ? `${a} ${b}` : `${b} ${a}`);
  faces.forEach(({ at }, face) =>
    at.forEach((a, k) => {
      nearTo(a).faces.push(face);
      const b = at[(k + 1) % 4];
      if (a === b) return;
      const id = idOf(a, b);
      const known = edges.get(id);
      if (known) return known.faces.push(face);
      const edge: Edge = { ends: [a, b], faces: [face], at: -1 };
      edges.set(id, edge);
      nearTo(a).edges.push(edge);
      nearTo(b).edges.push(edge);
    }),
  );

  const newPoints: PointWeights[] = [];
  const add = (rule: PointWeights, at: number, weight: number) => rule.set(at, (rule.get(at) ?? 0) + weight);
  const corners = new Map<number, number>();
  for (const [i, around] of pointNeighbours) {
    const rule: PointWeights = new Map();
    const rim = around.edges.filter((edge) => edge.faces.length !== 2).slice(0, 2);
    if (rim.length > 0) {
      add(rule, i, 0.75);
      for (const { ends } of rim) add(rule, ends[0] === i ? ends[1] : ends[0], 0.25 / rim.length);
    } else {
      const count = around.faces.length;
      add(rule, i, (count - 3) / count);
      for (const face of around.faces) for (const j of faces[face].at) add(rule, j, 0.25 / count / count);
      for (const { ends } of around.edges)
        for (const j of ends) add(rule, j, 1 / count / around.edges.length);
    }
    corners.set(i, newPoints.push(rule) - 1);
  }
  for (const edge of edges.values()) {
    const rule: PointWeights = new Map();
    const isInner = edge.faces.length === 2;
    for (const i of edge.ends) add(rule, i, isInner ? 0.25 : 0.5);
    if (isInner) for (const face of edge.faces) for (const j of faces[face].at) add(rule, j, 0.0625);
    edge.at = newPoints.push(rule) - 1;
  }

  const middle = (...all: (readonly [number, number])[]) =>
    [0, 1].map((k) => all.reduce((sum, one) => sum + one[k], 0) / all.length) as [number, number];
  const finer = faces.flatMap((face) => {
    const { at, uv } = face;
    const centre = newPoints.push(new Map(at.map((i) => [i, at.filter((j) => j === i).length / 4]))) - 1;
    return at.map((a, k): F => {
      const [next, before] = [(k + 1) % 4, (k + 3) % 4];
      const corner = corners.get(a) ?? 0;
      const edgeTo = (b: number) => edges.get(idOf(a, b))?.at ?? corner;
      return {
        ...face,
        at: [corner, edgeTo(at[next]), centre, edgeTo(at[before])],
        uv: [uv[k], middle(uv[k], uv[next]), middle(...uv), middle(uv[k], uv[before])],
      };
    });
  });

  const list = newPoints.map((rule) => {
    let sum = 0;
    for (const weight of rule.values()) sum += weight;
    return [...rule].map(([i, weight]) => [i, weight / sum] as const);
  });
  return {
    faces: finer,
    count: list.length,
    spread(values: ArrayLike<number>, size = 3): Points {
      const result = new Float64Array(list.length * size);
      list.forEach((rule, i) => {
        for (const [j, weight] of rule)
          for (let k = 0; k < size; k++) result[size * i + k] += weight * values[size * j + k];
      });
      return result;
    },
  };
}
