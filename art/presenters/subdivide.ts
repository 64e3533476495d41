export type Triangle = readonly [number, number, number];
/** Of which points a new point is made, and how much of each. */
type Mix = readonly (readonly [point: number, share: number])[];

export interface Finer {
  triangles: Triangle[];
  /** For whatever the points hold: places, colours, weights */
  spread(values: readonly number[], size: number): number[];
}

const keyOf = (one: number, other: number) => (one < other ? `${one} ${other}` : `${other} ${one}`);

/** Four triangles for each, smoothed after Loop; open edges stay where they are. */
export function subdivide(triangles: readonly Triangle[], count: number): Finer {
  const edges = new Map<string, { ends: [number, number]; across: number[]; point: number }>();
  for (const triangle of triangles) {
    for (const [at, from] of triangle.entries()) {
      const to = triangle[(at + 1) % 3] ?? 0;
      const key = keyOf(from, to);
      const edge = edges.get(key) ?? { ends: [from, to], across: [], point: count + edges.size };
      edge.across.push(triangle[(at + 2) % 3] ?? 0);
      edges.set(key, edge);
    }
  }
  const around = Array.from({ length: count }, () => new Set<number>());
  const rim = Array.from({ length: count }, () => new Set<number>());
  for (const { ends, across } of edges.values()) {
    for (const [one, other] of [ends, ends.toReversed()] as [number, number][]) {
      around[one]?.add(other);
      if (across.length === 1) rim[one]?.add(other);
    }
  }
  const mixes: Mix[] = around.map((near, point) => {
    const open = [...(rim[point] ?? [])];
    if (open.length > 0) return [[point, 0.75], ...open.map((other) => [other, 0.25 / open.length] as const)];
    const share = near.size === 3 ? 3 / 16 : 3 / (8 * Math.max(1, near.size));
    return [[point, 1 - near.size * share], ...[...near].map((other) => [other, share] as const)];
  });
  for (const { ends, across } of edges.values()) {
    const isOpen = across.length === 1;
    mixes.push([
      ...ends.map((end) => [end, isOpen ? 1 / 2 : 3 / 8] as const),
      ...(isOpen ? [] : across.map((point) => [point, 1 / 4 / across.length] as const)),
    ]);
  }
  const middle = (one: number, other: number) => edges.get(keyOf(one, other))?.point ?? 0;
  return {
    triangles: triangles.flatMap(([a, b, c]): Triangle[] => {
      const [ab, bc, ca] = [middle(a, b), middle(b, c), middle(c, a)];
      return [
        [a, ab, ca],
        [ab, b, bc],
        [ca, bc, c],
        [ab, bc, ca],
      ];
    }),
    spread: (values, size) =>
      mixes.flatMap((mix) =>
        Array.from({ length: size }, (_, at) =>
          mix.reduce((sum, [point, share]) => sum + (values[point * size + at] ?? 0) * share, 0),
        ),
      ),
  };
}
