import { type Body, clamp, headOnly, isEar, mix, SKIN, step } from './body.ts';
import { chances } from './curves.ts';
import type { Face, Field, Human, Place, Points } from './human.ts';
import { trianglesOf } from './mesh.ts';
import { cross, dot, plus, unit } from './places.ts';

/** Hair as it grows: its faces lie on a picture of strands, from the root at the bottom to the tips at the top. */
export interface Grown {
  points: Points;
  faces: Face[];
  shares: Field;
  /** How many of the faces, from the first on, are the lowest layer: it hides what lies behind. */
  low?: number;
}

const DEGREE = Math.PI / 180;

/**
 * Round the head from the forehead, in degrees: how high over the eyes hair begins there, in decimetres, and where it is
 * cropped, with sideburns
 */
const HAIRLINE = [
  [0, 0.62, 0.39],
  [20, 0.63, 0.41],
  [38, 0.58, 0.4],
  [50, 0.46, 0.28],
  [60, 0.36, 0.04],
  [69, 0.26, -0.14],
  [75, -0.08, -0.26],
  [83, -0.12, -0.26],
  [86, 0.08, 0.02],
  [112, 0.08, 0.02],
  [118, -0.3, -0.3],
  [150, -0.8, -0.8],
  [181, -0.9, -0.9],
] as const;
const MIDDLE = 0.32;

/** How far a place on the head lies within its hair: less than 0 is bare. */
export function withinHair({ joints, isCropped }: Body, [x, y, z]: Place): number {
  const round = Math.min(180, Math.abs(Math.atan2(x, z - joints.head[2] - 0.12)) / DEGREE);
  const next = HAIRLINE.findIndex(([at]) => at > round);
  const [before, after] = [HAIRLINE[next - 1], HAIRLINE[next]];
  const share = (round - before[0]) / (after[0] - before[0]);
  const column = isCropped ? 2 : 1;
  return y - joints['eye.L'][1] - mix(before[column], after[column], share);
}

/** How far the skull reaches from its middle, in any direction: ears and nose don't count. */
function skullOf(human: Human, { points, joints }: Body) {
  const eyes = joints['eye.L'][1];
  const centre: Place = [0, eyes + MIDDLE, joints.head[2] + 0.12];
  const base = human.points;
  const places: [Place, number][] = [];
  for (let i = 0; i < SKIN; i++) {
    const [x, y, z] = [base[3 * i], base[3 * i + 1], base[3 * i + 2]];
    if (y < 7.25 || isEar(x, y, z) || z > 1.5) continue;
    const out = [0, 1, 2].map((k) => points[3 * i + k] - centre[k]) as unknown as Place;
    places.push([unit(out), Math.hypot(...out)]);
  }
  /** The place over the skull in this direction */
  const over = (direction: Place, lift: number): Place => {
    const to = unit(direction);
    let [sum, weight] = [0, 1e-9];
    for (const [place, far] of places) {
      const near = dot(place, to);
      if (near < 0.93) continue;
      const part = Math.exp((near - 1) * 90);
      sum += part * far;
      weight += part;
    }
    return plus(centre, to, sum / weight + lift);
  };
  const face = trianglesOf(
    human
      .faces('body')
      .filter(({ at }) =>
        at.every((i) => base[3 * i + 2] > 0.3 && base[3 * i + 1] > 6 && base[3 * i + 1] < 8),
      ),
  ).map((corners) => corners.map((i): Place => [points[3 * i], points[3 * i + 1], points[3 * i + 2]]));
  /** In front of the face, where it would sink into it */
  const before = ([x, y, z]: Place, lift: number): Place => {
    let front = z;
    for (const [a, b, c] of face) {
      const area = (b[0] - a[0]) * (c[1] - a[1]) - (b[1] - a[1]) * (c[0] - a[0]);
      const second = ((x - a[0]) * (c[1] - a[1]) - (y - a[1]) * (c[0] - a[0])) / area;
      const third = ((b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0])) / area;
      if (area > 0 && Math.min(second, third, 1 - second - third) >= 0)
        front = Math.max(front, lift + a[2] + second * (b[2] - a[2]) + third * (c[2] - a[2]));
    }
    return [x, y, front];
  };
  return { centre, eyes, over, before };
}
type Skull = ReturnType<typeof skullOf>;

/** As many places as wanted along a path: evenly, or closer to each other at its beginning */
function spaced(path: readonly Place[], count: number, slope = 1): Place[] {
  const lengths = [0];
  for (let i = 1; i < path.length; i++)
    lengths.push(lengths[i - 1] + Math.hypot(...plus(path[i], path[i - 1], -1)));
  const whole = lengths[lengths.length - 1];
  return Array.from({ length: count }, (_, i) => {
    const want = (i / (count - 1)) ** slope * whole;
    const next = Math.max(
      1,
      lengths.findIndex((length) => length >= want - 1e-9),
    );
    const share = clamp((want - lengths[next - 1]) / (lengths[next] - lengths[next - 1] || 1));
    return plus(path[next - 1], plus(path[next], path[next - 1], -1), share);
  });
}

function createHair() {
  const points: number[] = [];
  const faces: Face[] = [];
  return {
    /** Strands side by side, all of one number of places; `left` and `right` are its edges on the picture. */
    weave(strands: readonly (readonly Place[])[], left: number, right: number) {
      const first = points.length / 3;
      const rows = strands[0].length;
      for (const strand of strands) for (const place of strand) points.push(...place);
      for (let column = 0; column < strands.length - 1; column++)
        for (let row = 0; row < rows - 1; row++) {
          const corners = [
            [0, 0],
            [0, 1],
            [1, 1],
            [1, 0],
          ].map(([c, r]) => [column + c, row + r]);
          faces.push({
            at: corners.map(([c, r]) => first + c * rows + r),
            uv: corners.map(
              ([c, r]) =>
                [mix(left, right, c / (strands.length - 1)), 0.02 + (0.95 * r) / (rows - 1)] as const,
            ),
          });
        }
    },
    get count() {
      return faces.length;
    },
    finish: (): Grown => ({
      points: Float64Array.from(points),
      faces,
      shares: headOnly(points.length / 3),
    }),
  };
}

/** Locks side by side on the picture of each style */
export const LOCKS = 8;

/** Without corners */
const smooth = (path: readonly Place[], times: number): Place[] => {
  let soft = [...path];
  for (let time = 0; time < times; time++)
    soft = soft.map((place, i) =>
      i === 0 || i === soft.length - 1
        ? place
        : plus(plus(plus([0, 0, 0], place, 0.5), soft[i - 1], 0.25), soft[i + 1], 0.25),
    );
  return soft;
};

/** In degrees: round the head from the forehead, and up */
const towards = (degrees: number, rise: number): Place => {
  const flat = Math.cos(rise * DEGREE);
  return [Math.sin(degrees * DEGREE) * flat, Math.sin(rise * DEGREE), Math.cos(degrees * DEGREE) * flat];
};

/** Where hair begins in this direction, or a little further in */
function rootAt(body: Body, { over }: Skull, degrees: number, within: number): Place {
  let root = towards(degrees, 0);
  while (withinHair(body, over(root, 0)) < within) root = plus(root, [0, 0.01, 0]);
  return unit(root);
}

/** The way from one side of the head to another, which bends towards `top` */
const arch = (from: Place, top: Place, to: Place, part: number): Place =>
  plus(plus(plus([0, 0, 0], from, (1 - part) ** 2), top, 2 * part * (1 - part)), to, part ** 2);

/** Both edges of a smooth lock; its tip is moved aside by `sway` */
function edgesOf(
  centre: Place,
  spine: readonly Place[],
  wide: number,
  sway: number,
  turn: number,
): Place[][] {
  const last = spine.length - 1;
  return [-1, 1].map((edge) =>
    spine.map((place, at) => {
      const part = at / last;
      const out = unit(plus(place, [centre[0], Math.min(centre[1], place[1]), centre[2]], -1));
      const along = plus(spine[Math.min(last, at + 1)], spine[Math.max(0, at - 1)], -1);
      const across = unit(plus(unit(cross(out, along)), out, turn * part));
      const half = wide * Math.min(1, 0.4 + 3 * part) * (1 - 0.4 * part ** 3);
      return plus(place, across, sway * part ** 2 + edge * half);
    }),
  );
}

/** To the jaw, and parted at one side: it sweeps over a corner of the forehead, and falls beside both cheeks */
function growBob(skull: Skull, body: Body): Grown {
  const hair = createHair();
  const { centre, eyes, over, before } = skull;
  const next = chances(5);
  /** Round the head, at the forehead */
  const PARTING = 24;
  const forehead = Math.asin(rootAt(body, skull, PARTING, -0.07)[1]) / DEGREE;
  /** On the parting, which begins at the forehead and ends behind the crown, or beside it */
  const parting = (back: number, aside: number) =>
    unit(plus(towards(0, mix(forehead, 128, back)), [Math.sin(PARTING * DEGREE) * (1 - back) + aside, 0, 0]));
  /** Over the skull from `from` by `top` to `to`, `high` over it, and down to `low`, where it turns in */
  const fall = (
    [from, top, to]: readonly [Place, Place, Place],
    high: (part: number) => number,
    low: number,
    out: (part: number) => number,
    soft = 6,
  ) => {
    const path = Array.from({ length: 23 }, (_, at) => over(arch(from, top, to, at / 22), high(at / 22)));
    const end = path[path.length - 1];
    for (let at = 1; at <= 12; at++) {
      const part = at / 12;
      path.push([end[0] * out(part), mix(end[1], low, part), centre[2] + (end[2] - centre[2]) * out(part)]);
    }
    return smooth(path, soft);
  };
  const weave = (edges: readonly (readonly Place[])[], picture: number) =>
    hair.weave(edges, picture / LOCKS, (picture + 1) / LOCKS);
  const inFront = (edges: readonly (readonly Place[])[]) =>
    edges.map((strand) => strand.map((place) => before(place, 0.035)));
  /** Side by side, they gather into tufts that end one after the other. */
  const tuftAt = (place: number, count: number) => {
    const tuft = Math.round(place * count);
    return { near: tuft / count - place, long: (tuft * 0.618034) % 1 };
  };
  const between = (from: Place, to: Place, by: Place) => unit(plus(plus(from, to), by));

  const locks = Array.from({ length: 270 }, (_, i) => ({
    side: i % 2 ? 1 : -1,
    back: ((i * 0.754878) % 1) ** 1.2,
    full: (i * 0.56984) % 1,
  }));
  const isLow = ({ full }: (typeof locks)[number]) => full < 0.3;
  // What lies behind before what lies in front: they are drawn in this order.
  const order = locks.toSorted((a, b) => Number(b.back > 0.6) - Number(a.back > 0.6) || a.full - b.full);
  const grow = (lock: (typeof locks)[number]) => {
    const { side, back, full } = lock;
    const isInner = isLow(lock);
    // Further up, those of the long side begin on the other one: they close the parting.
    const aside = isInner ? -0.1 : 0.01 - (side < 0 ? 0.12 * full * step(0.15, 0.35, back) : 0);
    const from = parting(isInner ? mix(0.12, 1, back) : back, side * aside);
    const to = towards(side * mix(isInner ? 61 : 58, 160, back ** 0.9), -2);
    const lift = isInner ? 0.01 : 0.035 + 0.04 * full;
    const volume = isInner ? 0.02 : 0.045;
    const { near, long } = tuftAt(back, 14);
    const turn = 0.16 + 0.2 * long;
    const path = fall(
      [from, between(from, to, [0.3 * side, 0.8, 0]), to],
      // Over the crown, the parting lies no lower than the rest.
      (part) =>
        0.02 +
        lift +
        volume * Math.sin(Math.PI * part ** 0.6) +
        0.05 * (1 - part) ** 4 * step(0.1, 0.35, back),
      eyes - 0.87 - (isInner ? 0.06 : 0.1) * next() - 0.13 * long,
      (part) => 1 + (isInner ? 0.06 : 0.12) * Math.sin(Math.PI * 0.8 * part) - turn * part ** 4,
    );
    const spine = [
      ...spaced(path.slice(0, 24), isInner ? 9 : 18, 1 + 0.4 * next()),
      ...spaced(path.slice(23), isInner ? 7 : 9, 0.7 + 0.3 * next()).slice(1),
    ];
    const wide = mix(0.055, 0.1, next()) * (isInner ? 1.7 : 1);
    const edges = edgesOf(centre, spine, wide, side * near + 0.04 * (next() - 0.5), 0.3 * (next() - 0.5));
    const picture = isInner ? 6 + Math.floor(2 * next()) : 4 + Math.floor(2 * next());
    // Of the outer ones behind, only the crown is seen.
    weave(back > 0.7 && !isInner ? edges.map((strand) => strand.slice(0, 18)) : edges, picture);
    // What hangs beside the face and the neck is seen from within, too.
    if (isInner || back < 0.25)
      weave(
        edges.toReversed().map((strand) => strand.slice(isInner ? 5 : 9)),
        picture,
      );
  };
  for (const lock of order) if (isLow(lock)) grow(lock);
  const low = hair.count;
  // From the hairline, brushed aside under the others; it begins with fine hairs.
  for (let i = 0; i < 160; i++) {
    const isFine = i >= 90;
    const degrees = mix(isFine ? -15 : -50, 74, ((i * 0.618034) % 1) ** (isFine ? 1.5 : 1));
    const side = Math.sign(degrees - PARTING + 8 * (next() - 0.5));
    const from = rootAt(body, skull, degrees, (isFine ? -0.07 : -0.03) + 0.1 * next());
    const to = towards(side * mix(62, 90, next()), 0);
    const top = between(from, to, [0.2 * side, 0.8, 0.1]);
    const path = Array.from({ length: isFine ? 7 : 14 }, (_, at) =>
      over(arch(from, top, to, at / 13), 0.01 + 0.05 * Math.sin((at / 13) * 2.5)),
    );
    weave(
      edgesOf(centre, spaced(path, isFine ? 5 : 10, 0.9), mix(0.04, 0.08, next()), 0, 0),
      isFine ? 0 : 1 + Math.floor(3 * next()),
    );
  }
  // Where it parts at the forehead, some go straight back.
  for (let i = 0; i < 24; i++) {
    const from = rootAt(body, skull, PARTING + 14 * (next() - 0.5), -0.1 + 0.07 * next());
    const path = [0, 0.25, 0.5, 0.75, 1].map((part) =>
      over(plus(plus([0, 0, 0], from, 1 - part), parting(0.3, 0), part), 0.01 + 0.03 * part),
    );
    weave(edgesOf(centre, path, 0.05, 0, 0), 1 + (i % 3));
  }
  for (const lock of order) if (!isLow(lock)) grow(lock);
  // The front sweeps over a corner of the forehead at one side, and falls in a curve beside both cheeks.
  const FRAME = 90;
  for (let i = 0; i < FRAME; i++) {
    const inner = i / FRAME;
    const side = i % 2 ? 1 : -1;
    const isLong = side < 0;
    const from =
      i % 4 < 2
        ? parting(0.2 * next(), 0)
        : rootAt(body, skull, PARTING + side * (isLong ? 30 : 20) * next(), 0.1 * next() - 0.06);
    const degrees = side * (mix(68, isLong ? 42 : 45, inner) + 8 * next());
    const { near, long } = tuftAt(inner, 5);
    const turn = mix(0.25, 0.4, next()) + 0.2 * inner;
    const top = isLong
      ? towards(degrees * mix(1, 0.6, inner), mix(55, 4, inner) + 12 * next())
      : towards(degrees * mix(1, 0.85, inner), mix(55, 8, inner) + 12 * next());
    const path = fall(
      [from, top, towards(degrees, -10)],
      (part) => 0.035 + 0.07 * Math.sin(Math.PI * mix(0.1, 0.8, part)),
      eyes - mix(0.95, 0.78, inner) - 0.1 * next() - 0.12 * long,
      (part) => 1 + 0.1 * step(0, 0.5, part) - turn * part ** 2.5,
      20,
    );
    const sway = -side * (0.35 * near + 0.03 * (next() - 0.5));
    const edges = edgesOf(centre, spaced(path, 22, 0.9), mix(0.035, 0.075, next()), sway, 0);
    weave(inFront(edges), 1 + Math.floor(3 * next()));
  }
  /** Single hairs across the forehead */
  const wisp = (from: Place, top: Place, to: Place, wide: number, sway: number) => {
    const path = Array.from({ length: 13 }, (_, at) =>
      over(arch(from, top, to, at / 12), 0.055 + 0.05 * Math.sin((Math.PI * at) / 12)),
    );
    weave(inFront(edgesOf(centre, path, wide, sway, 0)), 0);
  };
  // It ends lightly there, strand by strand,
  for (let i = 0; i < 34; i++) {
    const inner = ((i * 0.618034) % 1) ** 1.3;
    const { near, long } = tuftAt(inner, 4);
    const to = towards(-mix(54, 40, inner) - 3 * next(), mix(-2, -5, inner) - 8 * long);
    const top = towards(mix(-20, -8, inner), mix(20, 10, inner) + 4 * next());
    wisp(parting(0.1 * next(), 0), top, to, mix(0.02, 0.04, next()), 0.15 * near);
  }
  // and a few have come loose, and fall further in.
  for (let i = 0; i < 14; i++) {
    const inner = ((i * 0.618034) % 1) * 0.85;
    const to = towards(-48 + 6 * next(), mix(-5, -8, inner) - next());
    const top = towards(mix(-22, -8, inner), mix(6, -6, inner));
    wisp(parting(0.05 * next(), 0), top, to, mix(0.008, 0.016, next()), 0);
  }
  return { ...hair.finish(), low };
}

/** Swept up and to one side from the forehead, and cropped at the sides, where it ends in what `skin.ts` paints */
function growQuiff(skull: Skull, body: Body): Grown {
  const hair = createHair();
  const { centre, over } = skull;
  const COUNT = 2800;
  const STEPS = 12;
  const ROWS = 7;
  const next = chances(9);
  const locks: { root: Place; full: number; top: number; isFirst: boolean }[] = [];
  const cropped: { root: Place; within: number }[] = [];
  for (let i = 0; i < COUNT; i++) {
    // Evenly over a ball
    const y = 1 - (1.46 * (i + 0.5)) / COUNT;
    const angle = i * 2.399963;
    const flat = Math.sqrt(1 - y * y);
    const root = unit([flat * Math.sin(angle) + 0.05 * (next() - 0.5), y, flat * Math.cos(angle)]);
    const full = next();
    // Nobody sees the back of the head.
    if (root[2] < -0.45) continue;
    const front = Math.max(0, root[2]) * step(0.8, 0.5, Math.abs(root[0]));
    const top = step(0.36, 0.62, root[1] + 0.55 * front);
    const within = withinHair(body, over(root, 0));
    if (top < 0.12 || within < mix(0.4, 0.06, top) + 0.05 * next()) {
      if (within > -0.06 && root[2] < 0.62 && Math.abs(root[0]) > 0.4) cropped.push({ root, within });
      continue;
    }
    locks.push({ root, full, top, isFirst: within < 0.14 });
  }
  // One beside the other along the forehead, or the hairline would have gaps
  for (let degrees = -50; degrees <= 50; degrees += 1.25) {
    const root = rootAt(body, skull, degrees, 0.02 + 0.05 * next());
    locks.push({ root, full: next(), top: step(56, 40, Math.abs(degrees)), isFirst: true });
  }
  // The lowest layer first, and what lies behind before what lies in front: they are drawn in this order. The hairline is
  // soft, so it hides nothing.
  const isLow = ({ full, isFirst }: (typeof locks)[number]) => full < 0.55 && !isFirst;
  const order = locks.toSorted(
    (a, b) => Number(isLow(b)) - Number(isLow(a)) || a.root[2] + a.full - b.root[2] - b.full,
  );
  const crop = () => {
    for (const { root, within } of cropped) {
      const long = mix(0.09, 0.27, step(-0.1, 0.4, within));
      const along = unit([0, -1, -0.5 - 0.5 * next()]);
      const high = 0.014 + 0.04 * step(0, 0.4, within);
      const spine = [0, 0.35, 0.7, 1].map((part) =>
        over(plus(root, along, long * (part - 0.2)), high * Math.sin(Math.PI * mix(0.15, 0.92, part))),
      );
      const across = unit(cross(root, along));
      // Where they end, they are fewer.
      const picture = within < 0.22 * next() ? 7 : 3 + Math.floor(3 * next());
      hair.weave(
        [-1, 1].map((edge) => spine.map((place) => plus(place, across, edge * 0.045))),
        picture / LOCKS,
        (picture + 1) / LOCKS,
      );
    }
  };
  const above = order.findIndex((lock) => !isLow(lock));
  let low = 0;
  for (const [i, lock] of order.entries()) {
    const { root, full, top, isFirst } = lock;
    if (i === above) crop();
    const front = step(-0.1, 0.75, root[2]);
    const side = step(0.2, 0.75, Math.abs(root[0]));
    const turn = mix(0.1, 0.35, front) * (next() + next() - 1);
    const length =
      mix(0.34, mix(0.55, 0.62, front) * (1 - 0.4 * side), top) *
      mix(0.8 - 0.3 * side, 1.15 + 0.1 * side, next());
    const high = mix(0.025, mix(mix(0.19, 0.32, front), 0.06, side), top) * mix(0.72, 1, full);
    const places: Place[] = [];
    const across: Place[] = [];
    let at = root;
    for (let k = 0; k <= STEPS; k++) {
      const part = k / STEPS;
      // Over the edge it lies close to the head.
      const beside = step(0.45, 0.8, Math.abs(at[0]));
      const way: Place = [
        mix(0, (0.42 + turn * (0.4 + part)) * (1 - beside), top),
        mix(-1, -0.5 * beside, top),
        mix(-0.35, -1, top),
      ];
      const along = unit(plus(way, at, -dot(way, at)));
      const rise = mix(Math.sin(2.5 * part), Math.sin(Math.PI * 0.68 * part ** 0.9), top);
      // Behind, it lies smoothly over what grows further back.
      const lift = mix(rise, 0.75 + 0.25 * rise, top * step(0.35, 0, root[2]));
      places.push(over(at, 0.004 + Math.min(high, mix(high, 0.09, beside)) * lift));
      across.push(unit(cross(at, along)));
      at = unit(plus(at, along, length / STEPS));
    }
    const spine = spaced(places, ROWS);
    const picture = Math.floor((isFirst ? 0 : 3) + next() * 3);
    const wide = mix(0.045, isFirst ? 0.05 : 0.072, top) * mix(0.8, 1.2, next());
    const tilt = 0.4 * (next() - 0.5) * top;
    hair.weave(
      [-1, 1].map((edge) =>
        spine.map((place, row) => {
          const part = row / (ROWS - 1);
          const aside = edge * wide * (1 - 0.45 * part ** 2);
          const out = unit(plus(place, centre, -1));
          return plus(plus(place, across[Math.round(part * STEPS)], aside), out, tilt * aside * part);
        }),
      ),
      picture / LOCKS,
      (picture + 1) / LOCKS,
    );
    if (isLow(lock)) low = hair.count;
  }
  // A few strands have come loose.
  for (const [degrees, end, aside, wide] of [
    [0, -0.06, 17, 0.045],
    [1.5, -0.1, 16, 0.035],
    [3, -0.02, 19, 0.045],
  ]) {
    const places = Array.from({ length: 8 }, (_, at) => {
      const part = at / 7;
      const angle = (degrees + aside * part ** 1.5) * DEGREE;
      const rise = mix(0.2, end, part ** 1.3);
      return over([Math.sin(angle), rise, Math.cos(angle)], 0.03 + 0.11 * Math.sin(Math.PI * part ** 0.8));
    });
    hair.weave(edgesOf(centre, places, wide, 0, 0), 1 / LOCKS, 2 / LOCKS);
  }
  return { ...hair.finish(), low };
}

/** Full curls to the shoulders, which rise from a parting and fall to both sides: lock by lock, the outer ones shorter */
function growCurls(skull: Skull, body: Body): Grown {
  const hair = createHair();
  const { centre, eyes, over } = skull;
  const PARTING = 16;
  const next = chances(12);
  /** Over the head from the parting, which begins at the forehead and ends behind the crown, and down to `low` */
  const flow = (side: number, back: number, full: number, low: number) => {
    // Further up, the outer ones begin on the other side: they close the parting.
    const from = towards(
      PARTING * (1 - back) - side * (4 + 60 * full * step(-0.15, 0.25, back)),
      mix(25, 128, back),
    );
    const to = towards(side * mix(57, 158, back), -4);
    const top = unit(plus(plus(from, to), [side * 0.15, 0.75 - 0.2 * back, 0]));
    const path: Place[] = [];
    for (let at = 0; at <= 20; at++) {
      const part = at / 20;
      const way = arch(from, top, to, part);
      path.push(
        over(
          way,
          0.03 +
            mix(0.05, 0.1, part) +
            (0.08 + 0.17 * full) * mix(step(-0.1, 0.45, part), 0.8, step(0.1, 0.4, back)),
        ),
      );
    }
    const end = path[path.length - 1];
    for (let at = 1; at <= 12; at++) {
      const part = at / 12;
      const out = 1 + (0.05 + 0.17 * full) * Math.sin(Math.PI * part ** 0.8) - 0.16 * part ** 2;
      path.push([end[0] * out, mix(end[1], low, part), centre[2] + (end[2] - centre[2]) * out]);
    }
    return path;
  };
  const curl = (spine: readonly Place[], wide: number, sway: number, lift: number, isFirst = false) => {
    const last = spine.length - 1;
    const out = unit(plus(spine[last - 1], centre, -1));
    const across = unit(cross(out, plus(spine[last], spine[0], -1)));
    const lock = spine.map((place, at) =>
      plus(plus(place, across, (sway * at) / last), out, lift * (at / last) ** 2),
    );
    // Those at the sides turn to the camera.
    const aside = unit(plus(across, out, 0.6 * (next() - 0.5) - 0.8 * across[2]));
    const picture = Math.floor(isFirst ? 2 * next() : 2 + (LOCKS - 2) * next());
    hair.weave(
      [-1, 1].map((edge) => lock.map((place) => plus(place, aside, edge * wide))),
      picture / LOCKS,
      (picture + 1) / LOCKS,
    );
  };
  // Short ones rise from the hairline and go to the side under the others.
  for (let degrees = -66; degrees <= 66; degrees += 1.5) {
    const from = rootAt(body, skull, degrees, -0.03 + 0.1 * next());
    const side = Math.sign(degrees - PARTING + 24 * (next() - 0.5));
    const to = unit(plus(from, [side * (0.45 + 0.4 * next()), 0.3 + 0.4 * next(), -0.2]));
    const places = Array.from({ length: 4 }, (_, at) =>
      over(plus(plus([0, 0, 0], from, 1 - at / 3), to, at / 3), 0.01 + 0.2 * Math.sin((at / 3) * 1.6)),
    );
    curl(places, mix(0.08, 0.14, next()), 0, 0, true);
  }
  for (let i = 0; i < 1100; i++) {
    const side = next() < 0.5 ? -1 : 1;
    const back = next() ** 1.25;
    const full = next() ** 0.7;
    const low = eyes - 1.55 + 0.5 * full + 0.3 * (next() - 0.5);
    const path = flow(side, back, full, Math.max(eyes - 1.22, low));
    const share = mix(0.25, 0.42, next());
    const places = spaced(path, 40);
    // Of those behind, only what hangs beside the neck is seen.
    const start = Math.floor(40 * (1 - share) * next() ** (back > 0.6 ? 0.3 : 0.75));
    const spine = spaced(places.slice(start, start + Math.round(40 * share)), 4);
    curl(
      spine,
      mix(0.1, 0.18, next()),
      0.3 * (next() - 0.5),
      0.16 * next() ** 2 * step(-0.2, 0.3, back + 0.05 - (spine[3][1] - eyes - 1) * 0.5),
    );
  }
  // A few fall beside the face, in front of the others.
  for (let i = 0; i < 26; i++) {
    const side = i % 2 ? 1 : -1;
    const degrees = side * mix(50, 66, next());
    const from = towards(degrees - side * 14, 34);
    const end = eyes - mix(-0.1, 0.75, next());
    const path = smooth(
      [0, 0.25, 0.5, 0.75, 1].map((part) => {
        const [x, y, z] = over(
          plus(plus([0, 0, 0], from, 1 - part), towards(degrees, 2), part),
          0.05 + 0.1 * part,
        );
        return [x * (1 + 0.08 * part), mix(y, end, part ** 2), z] as const;
      }),
      1,
    );
    curl(spaced(path, 6), mix(0.07, 0.12, next()), 0.2 * (next() - 0.5), 0.05 * next());
  }
  // Others round the corners of the forehead.
  for (let i = 0; i < 24; i++) {
    const side = i % 2 ? 1 : -1;
    const from = towards(side * mix(8, 36, next()), mix(42, 32, next()));
    const to = towards(side * mix(42, 56, next()), mix(-4, 10, next()));
    const path = Array.from({ length: 6 }, (_, at) =>
      over(plus(plus([0, 0, 0], from, 1 - at / 5), to, at / 5), 0.05 + 0.05 * Math.sin((Math.PI * at) / 5)),
    );
    curl(path, mix(0.06, 0.1, next()), 0.1 * (next() - 0.5), 0.03);
  }
  return hair.finish();
}

const STYLES = { bob: growBob, curls: growCurls, quiff: growQuiff };
export type Style = keyof typeof STYLES;
export const growHair = (human: Human, body: Body, style: Style): Grown =>
  STYLES[style](skullOf(human, body), body);
