import { type Body, clamp, headOnly, isEar, mix, SKIN, step } from './body.ts';
import { chances } from './curves.ts';
import type { Face, Field, Human, Place, Points } from './human.ts';

/** Hair as it grows: its faces lie on a picture of strands, from the root at the bottom to the tips at the top. */
export interface Grown {
  points: Points;
  faces: Face[];
  shares: Field;
  /** How many of the faces, from the first on, are the lowest layer: it hides what lies behind. */
  low?: number;
}

const DEGREE = Math.PI / 180;
const plus = (a: Place, b: Place, share = 1): Place => [
  a[0] + share * b[0],
  a[1] + share * b[1],
  a[2] + share * b[2],
];
const unit = (a: Place): Place => {
  const length = Math.hypot(...a) || 1;
  return [a[0] / length, a[1] / length, a[2] / length];
};
const dot = (a: Place, b: Place) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
const cross = (a: Place, b: Place): Place => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/**
 * Round the head from the forehead, in degrees: how high over the eyes hair begins there, in decimetres, and where it is
 * cropped, with sideburns
 */
const HAIRLINE = [
  [0, 0.62, 0.5],
  [20, 0.63, 0.51],
  [38, 0.58, 0.48],
  [50, 0.46, 0.38],
  [60, 0.36, 0.1],
  [69, 0.26, -0.12],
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
  return { centre, eyes, over };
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

/** Down over the skull from the crown, and from its widest place straight down to `low` */
function fall(
  { centre, over }: Skull,
  degrees: number,
  low: number,
  lift: readonly number[],
  turn: number,
  turnIn = 0.13,
) {
  const [x, z] = [Math.sin(degrees * DEGREE), Math.cos(degrees * DEGREE)];
  const path: Place[] = [];
  for (let at = 0; at <= 24; at++) {
    const rise = mix(Math.PI / 2, turn, at / 24);
    const flat = Math.cos(rise);
    path.push(over([x * flat, Math.sin(rise), z * flat], mix(lift[0], lift[1], step(0, 0.8, flat))));
  }
  const end = path[path.length - 1];
  for (let at = 1; at <= 10; at++) {
    // The tips turn in a little.
    const inward = 1 + 0.05 * Math.sin((at / 10) ** 0.75 * Math.PI) - turnIn * (at / 10) ** 2;
    path.push([end[0] * inward, mix(end[1], low, at / 10), centre[2] + (end[2] - centre[2]) * inward]);
  }
  return path.filter(([, y], i) => i === 0 || y >= low);
}

/** Locks side by side on the picture of each style */
export const LOCKS = 8;

/** A smooth bob to the chin: thin locks from the crown, whose soft fringe grows longer towards the temples */
function growBob(skull: Skull): Grown {
  const hair = createHair();
  const { eyes } = skull;
  const COUNT = 480;
  let low = 0;
  const next = chances(5);
  // All round the head, closer to each other in front. Those behind come first, then one layer over the other: they are
  // drawn in this order.
  const turns = Array.from({ length: COUNT }, (_, i) => 2 * ((i * 0.618034) % 1) - 1);
  const around = turns.map((turn) => 180 * turn * Math.abs(turn) ** 0.35);
  const isBack = (degrees: number) => Math.abs(degrees) > 115;
  const order = [...around.filter(isBack), ...around.filter((degrees) => !isBack(degrees))];
  const behind = around.filter(isBack).length;
  for (const [i, degrees] of order.entries()) {
    const round = Math.abs(degrees);
    const side = step(34, 58, round);
    const fringe = 1 - side;
    const full = i < behind ? next() : (i - behind) / (COUNT - behind);
    const end = mix(
      0.27 - 0.13 * step(6, 42, round) + 0.02 * Math.sin(0.3 * degrees) + 0.075 * (next() + next() - 1),
      -1.08 - 0.1 * step(60, 120, round) + 0.12 * next(),
      side ** 1.5,
    );
    const path = fall(
      skull,
      degrees,
      eyes + end,
      [0.075 + 0.15 * full, mix(0.05, 0.08, side) + mix(0.07, 0.13, side) * full],
      mix(-0.25, 0.1, side),
      0.2,
    );
    const across: Place = [Math.cos(degrees * DEGREE), 0, -Math.sin(degrees * DEGREE)];
    const sway = 0.07 * (next() - 0.5) + 0.1 * fringe * step(8, 45, round) * Math.sign(degrees);
    const aside = plus(across, [-across[2], 0, across[0]], 0.4 * (next() - 0.5));
    // Behind, only the crown is seen, and what hangs beside the neck, from within.
    const isBehind = i < behind;
    const isWithin = isBehind && i % 2 > 0;
    const wide = mix(0.05, 0.085, next()) * (isBehind && !isWithin ? 3 : 1 + 0.3 * side);
    const rows = isBehind ? 7 : fringe > 0.5 ? 11 : 14;
    // Most of the places lie where it bends, or its outline would have corners.
    const spine =
      isBehind || fringe > 0.5
        ? spaced(isWithin ? path.slice(18) : isBehind ? path.slice(0, 15) : path, rows, 1.1 + 0.4 * side)
        : [...spaced(path.slice(0, 25), rows - 5, 1.2), ...spaced(path.slice(24), 6).slice(1)];
    const lock = Math.floor(next() * LOCKS);
    const edges = [-1, 1].map((edge) =>
      spine.map((place, at) => {
        const part = at / (rows - 1);
        const half = wide * Math.min(1, 0.4 + 3 * part) * (1 - 0.4 * part ** 3);
        const [x, y, z] = plus(plus(place, across, sway * part ** 2), aside, edge * half);
        // The crown is round across, too.
        return [x, y - 0.6 * half ** 2, z] as const;
      }),
    );
    const weave = (strands: readonly (readonly Place[])[]) =>
      hair.weave(strands, lock / LOCKS, (lock + 1) / LOCKS);
    weave(isWithin ? edges.toReversed() : edges);
    if (full >= 0.18 && !isBehind) continue;
    // Along the top of the head, some turn their lower side to the camera.
    if (round > 60 && !isWithin) weave(edges.toReversed().map((strand) => strand.slice(0, 7)));
    low = hair.count;
  }
  return { ...hair.finish(), low };
}

/** Swept up and to one side from the forehead, and cropped at the sides, where it is painted: see `skin.ts` */
function growQuiff(skull: Skull, body: Body): Grown {
  const hair = createHair();
  const { centre, over } = skull;
  const COUNT = 2300;
  const STEPS = 12;
  const ROWS = 7;
  const next = chances(7);
  const locks: { root: Place; full: number; top: number; isFirst: boolean }[] = [];
  for (let i = 0; i < COUNT; i++) {
    // Evenly over a ball
    const y = 1 - (1.2 * (i + 0.5)) / COUNT;
    const angle = i * 2.399963;
    const flat = Math.sqrt(1 - y * y);
    const root = unit([flat * Math.sin(angle) + 0.05 * (next() - 0.5), y, flat * Math.cos(angle)]);
    const full = next();
    // Nobody sees the back of the head.
    if (root[2] < -0.45) continue;
    const front = Math.max(0, root[2]) * step(0.8, 0.5, Math.abs(root[0]));
    const top = step(0.36, 0.62, root[1] + 0.55 * front);
    const within = withinHair(body, over(root, 0));
    if (top < 0.12 || within < mix(0.4, 0.06, top) + 0.05 * next()) continue;
    locks.push({ root, full, top, isFirst: within < 0.14 });
  }
  // One beside the other along the forehead, or the hairline would have gaps
  for (let degrees = -50; degrees <= 50; degrees += 1.25) {
    const [x, z] = [Math.sin(degrees * DEGREE), Math.cos(degrees * DEGREE)];
    const want = 0.02 + 0.05 * next();
    let root: Place = [x, 0, z];
    while (withinHair(body, over(root, 0)) < want) root = [x, root[1] + 0.01, z];
    locks.push({ root: unit(root), full: next(), top: step(56, 40, Math.abs(degrees)), isFirst: true });
  }
  // The lowest layer first, and what lies behind before what lies in front: they are drawn in this order. The hairline is
  // soft, so it hides nothing.
  const isLow = ({ full, isFirst }: (typeof locks)[number]) => full < 0.45 && !isFirst;
  const order = locks.toSorted(
    (a, b) => Number(isLow(b)) - Number(isLow(a)) || a.root[2] + a.full - b.root[2] - b.full,
  );
  let low = 0;
  for (const lock of order) {
    const { root, full, top, isFirst } = lock;
    const front = step(-0.1, 0.75, root[2]);
    const side = step(0.3, 0.7, Math.abs(root[0]));
    const turn = 0.35 * (next() + next() - 1);
    const length =
      mix(0.16, mix(0.5, 0.62, front) * (1 - 0.4 * side), top) *
      mix(0.8 - 0.3 * side, 1.15 + 0.1 * side, next());
    const high = mix(0.025, mix(mix(0.13, 0.34, front), 0.06, side), top) * mix(0.55, 1, full);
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
      const rise = mix(Math.sin(1.3 * part), Math.sin(Math.PI * 0.68 * part ** 0.9), top);
      places.push(over(at, 0.004 + Math.min(high, mix(high, 0.09, beside)) * rise));
      across.push(unit(cross(at, along)));
      at = unit(plus(at, along, length / STEPS));
    }
    const spine = spaced(places, ROWS);
    const half = LOCKS / 2;
    const picture = Math.floor((isFirst ? 0 : half) + next() * half);
    const wide = mix(0.045, isFirst ? 0.05 : 0.075, top) * mix(0.8, 1.2, next());
    const tilt = 0.15 * (next() - 0.5) * top;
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
  return { ...hair.finish(), low };
}

/** Full curls to the shoulders, from a parting at the side: lock by lock, the outer ones shorter */
function growCurls(skull: Skull): Grown {
  const hair = createHair();
  const { centre, eyes } = skull;
  const COUNT = 1140;
  const PARTING = 8;
  const next = chances(11);
  for (let i = 0; i < COUNT; i++) {
    const degrees = 165 * (2 * next() - 1);
    const full = next() ** 0.7;
    const longer = 0.3 * (next() - 0.5);
    const top = 0.09 + 0.16 * full;
    const round = Math.abs(degrees);
    const isFringe = round < 50;
    // Over the hairline, and beside the face down to the shoulders
    const path = isFringe
      ? fall(
          skull,
          degrees,
          eyes + 0.59 - 0.36 * step(8, 55, Math.abs(degrees - PARTING)) + 0.8 * longer,
          [top, 0.02 + 0.12 * full],
          -0.35,
        )
      : fall(
          skull,
          degrees,
          eyes - 1.62 + 0.5 * full + longer,
          [top, 0.04 + mix(0.2, 0.32, step(50, 80, round)) * full],
          -0.1,
        );
    const share = mix(0.28, 0.45, next()) * (isFringe ? 1.7 : 1);
    const places = spaced(path, 40);
    // Of those behind, only what hangs beside the neck is seen.
    const start = Math.floor(40 * (1 - share) * next() ** (round > 105 ? 0.15 : 0.6));
    const spine = spaced(places.slice(start, start + Math.round(40 * share)), 4);

    const out = unit(plus(spine[2], centre, -1));
    const across = unit(cross(out, plus(spine[3], spine[0], -1)));
    const sway = 0.3 * (next() - 0.5) + (isFringe ? 0.14 * Math.sign(degrees - PARTING) : 0);
    const lift = (isFringe ? 0.08 : 0.2) * next() ** 2;
    const lock = spine.map((place, at) =>
      plus(plus(place, across, (sway * at) / 3), out, lift * (at / 3) ** 2),
    );
    // Those at the sides turn to the camera.
    const aside = unit(plus(across, out, 0.6 * (next() - 0.5) - 0.8 * across[2]));
    const wide = mix(0.11, 0.19, next());
    const picture = Math.floor(next() * LOCKS);
    hair.weave(
      [-1, 1].map((edge) => lock.map((place) => plus(place, aside, edge * wide))),
      picture / LOCKS,
      (picture + 1) / LOCKS,
    );
  }
  return hair.finish();
}

const STYLES = { bob: growBob, curls: growCurls, quiff: growQuiff };
export type Style = keyof typeof STYLES;
export const growHair = (human: Human, body: Body, style: Style): Grown =>
  STYLES[style](skullOf(human, body), body);
