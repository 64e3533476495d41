/*
 * Works out, from the faces alone, how each new point is averaged from old ones, so that one set
 * of weights serves for many kinds of values. A first pass over the quads collects the edges and
 * what touches each point. New points are then numbered corners first, then edges, then centres,
 * and the smaller quads refer to them by these numbers. Edges must get their points before the
 * quads are split, which reads `newPoint`.
 */
import type { Quad, Points } from './human.ts';

interface Edge {
  ends: readonly [number, number];
  quads: number[];
  newPoint: number;
}
/** A new point: which old points it is the average of, and their weights. */
type PointWeights = Map<number, number>;

/**
 * Makes a mesh finer and rounder: each face becomes four (Catmull-Clark subdivision). The returned function
 * `interpolate` computes the new points' values from those of the old points, such as positions or bone
 * weights.
 */
export function subdivide<F extends Quad>(quads: readonly F[]) {
  const edges = new Map<string, Edge>();
  const pointNeighbours = new Map<number, { quads: number[]; edges: Edge[] }>();
  const getNeighbours = (i: number) => {
    const found = pointNeighbours.get(i) ?? { quads: [], edges: [] };
    pointNeighbours.set(i, found);
    return found;
  };
  // The smaller number goes first, as two faces may run along their shared edge in opposite
  // directions: 7 to 3 and 3 to 7 both give `3 7`.
  const getEdgeKey = (a: number, b: number) => (a < b ? `${a} ${b}` : `${b} ${a}`);
  quads.forEach(({ corners }, quad) =>
    corners.forEach((a, k) => {
      getNeighbours(a).quads.push(quad);
      const b = corners[(k + 1) % 4];
      // A quad that repeats a corner is a triangle; the side without length gets no edge.
      if (a === b) return;
      const edgeKey = getEdgeKey(a, b);
      const knownEdge = edges.get(edgeKey);
      if (knownEdge) return knownEdge.quads.push(quad);
      const edge: Edge = { ends: [a, b], quads: [quad], newPoint: -1 };
      edges.set(edgeKey, edge);
      getNeighbours(a).edges.push(edge);
      getNeighbours(b).edges.push(edge);
    }),
  );

  const newPoints: PointWeights[] = [];
  const addWeight = (weights: PointWeights, point: number, weight: number) =>
    weights.set(point, (weights.get(point) ?? 0) + weight);
  const newPointByCorner = new Map<number, number>();
  for (const [i, neighbours] of pointNeighbours) {
    const weights: PointWeights = new Map();
    // An edge is inner only with exactly two faces. On a border, faces are ignored, so that the
    // rim depends on points of the rim alone.
    const borderEdges = neighbours.edges.filter((edge) => edge.quads.length !== 2).slice(0, 2);
    if (borderEdges.length > 0) {
      addWeight(weights, i, 0.75);
      for (const { ends } of borderEdges)
        addWeight(weights, ends[0] === i ? ends[1] : ends[0], 0.25 / borderEdges.length);
    } else {
      const count = neighbours.quads.length;
      // With four quads and four edges, the point keeps 0.25 here and gains 0.0625 from the quads
      // and 0.25 from the edges: 0.5625 in all.
      addWeight(weights, i, (count - 3) / count);
      for (const quad of neighbours.quads)
        for (const j of quads[quad].corners) addWeight(weights, j, 0.25 / count / count);
      for (const { ends } of neighbours.edges)
        for (const j of ends) addWeight(weights, j, 1 / count / neighbours.edges.length);
    }
    newPointByCorner.set(i, newPoints.push(weights) - 1);
  }
  for (const edge of edges.values()) {
    const weights: PointWeights = new Map();
    const isInner = edge.quads.length === 2;
    for (const i of edge.ends) addWeight(weights, i, isInner ? 0.25 : 0.5);
    // Both quads contain the ends, so each end comes to 0.25 + 2 * 0.0625 = 0.375, and the four
    // other corners to 0.0625 each.
    if (isInner)
      for (const quad of edge.quads) for (const j of quads[quad].corners) addWeight(weights, j, 0.0625);
    edge.newPoint = newPoints.push(weights) - 1;
  }

  const getCentre = (...all: (readonly [number, number])[]) =>
    [0, 1].map((k) => all.reduce((sum, one) => sum + one[k], 0) / all.length) as [number, number];
  const smallerQuads = quads.flatMap((quad) => {
    const { corners, uv } = quad;
    // A map holds a repeated corner once, so its weight counts the repeats: corners 1, 2, 3, 3
    // give 0.25, 0.25 and 0.5.
    const centre =
      newPoints.push(new Map(corners.map((i) => [i, corners.filter((j) => j === i).length / 4]))) - 1;
    return corners.map((a, k): F => {
      const [nextCorner, previousCorner] = [(k + 1) % 4, (k + 3) % 4];
      const corner = newPointByCorner.get(a) ?? 0;
      // Where the side has no edge, the corner itself stands in, and the small quad is a triangle
      // too.
      const edgeTo = (b: number) => edges.get(getEdgeKey(a, b))?.newPoint ?? corner;
      return {
        ...quad,
        corners: [corner, edgeTo(corners[nextCorner]), centre, edgeTo(corners[previousCorner])],
        uv: [uv[k], getCentre(uv[k], uv[nextCorner]), getCentre(...uv), getCentre(uv[k], uv[previousCorner])],
      };
    });
  });

  const normalizedWeights = newPoints.map((pointWeights) => {
    let sum = 0;
    for (const weight of pointWeights.values()) sum += weight;
    return [...pointWeights].map(([i, weight]) => [i, weight / sum] as const);
  });
  return {
    quads: smallerQuads,
    count: normalizedWeights.length,
    interpolate(values: ArrayLike<number>, valuesPerPoint = 3): Points {
      // Starts at zero, which the sums below rely on.
      const result = new Float64Array(normalizedWeights.length * valuesPerPoint);
      normalizedWeights.forEach((pointWeights, i) => {
        for (const [j, weight] of pointWeights)
          for (let k = 0; k < valuesPerPoint; k++)
            result[valuesPerPoint * i + k] += weight * values[valuesPerPoint * j + k];
      });
      return result;
    },
  };
}
