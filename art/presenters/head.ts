/*
 * Builds the unsmoothed head from the canonical face and a set of features. The parsed vertices
 * are tagged by lip, moved by the features, then extended ring by ring into lids, mouth and skull.
 * Triangles and loops refer to points by index, so places, half and lip grow together, and points
 * are only appended, never removed. Jaw weights come last because they read the final positions.
 */
import { Vector3 } from 'three';
import canonicalFace from './canonicalFace.obj?raw';
import type { Features } from './features.ts';
import { EYES, LIPS, OVAL } from './landmarks.ts';
import type { Triangle } from './subdivide.ts';

/** The head before it is smoothed, in cm: the face looks along z, its eyes at about y 2.6. */
export interface Cage {
  places: Vector3[];
  triangles: Triangle[];
  /** 1 for the upper lip and all above the mouth, -1 for the lower lip and the chin */
  half: number[];
  /** How far a point is lip, and how far it follows the jaw: 0 to 1 */
  lip: number[];
  jaw: number[];
}

const bell = (value: number, width: number) => Math.exp(-((value / width) ** 2));
/**
 * Eases from 0 to 1 and is flat outside the range. The bounds may run downwards: step(-1, -7, -4)
 * is 0.5, and anything above -1 gives 0. They must differ, or the division is by zero.
 */
export const step = (from: number, to: number, value: number) => {
  const share = Math.min(1, Math.max(0, (value - from) / (to - from)));
  return share * share * (3 - 2 * share);
};

function readFace() {
  const places: Vector3[] = [];
  const triangles: Triangle[] = [];
  for (const line of canonicalFace.split('\n')) {
    const [kind, ...numbers] = line.split(' ');
    const [a = 0, b = 0, c = 0] = numbers.map(Number);
    if (kind === 'v') places.push(new Vector3(a, b, c));
    // OBJ counts vertices from 1. Corners must be plain indices, since Number turns "1/1" into
    // NaN.
    if (kind === 'f') triangles.push([a - 1, b - 1, c - 1]);
  }
  return { places, triangles };
}

/** Centre of an eye: -1 is the face's right one. */
export const eyeAt = (side: number) => new Vector3(side * 3.15, 2.62, 0);

/**
 * Moves the point in place, so each step reads what the earlier ones left and their order affects
 * the result. At 1, jaw, chin, cheeks, nose and lips change nothing.
 */
function shape(place: Vector3, { jaw, chin, cheeks, nose, lips, eyes, tilt }: Features) {
  const side = Math.sign(place.x) || 1;
  const eye = eyeAt(side);
  const [ex, ey] = [place.x - eye.x, place.y - eye.y];
  const atEye = bell(ex, 2.5) * bell(ey, 1.5) * step(1.5, 3, place.z);
  // side * ex grows outwards on both sides, so a positive tilt lifts the outer corners and lowers
  // the inner ones.
  place.y += ey * (eyes * 1.15 + 0.05) * atEye + tilt * side * ex * 0.12 * atEye;
  place.x += ex * 0.16 * eyes * atEye;

  const low = step(-1, -7, place.y);
  place.x *= 1 + (jaw - 1) * low;
  place.y -= (chin - 1) * 6 * step(-5.5, -9, place.y);
  place.z += (chin - 1) * 3 * step(-6.5, -9, place.y) * bell(place.x, 2.5);
  const atCheek = bell(place.x - side * 5, 2.4) * bell(place.y + 1.2, 2.6);
  place.x += side * (cheeks - 1) * 2.2 * atCheek;
  place.z += (cheeks - 1) * 1.6 * atCheek;
  const atNose = bell(place.x, 2.1) * bell(place.y + 1.2, 2) * step(3.5, 5.5, place.z);
  place.x *= 1 + (nose - 1) * atNose;
  // Nobody rests with a straight mouth.
  const corner = bell(place.x - side * 2.4, 1.1) * bell(place.y + 4.35, 1);
  place.y += 0.34 * corner;
  place.x += side * 0.12 * corner;
  const atLips = bell(place.x, 2.6) * bell(place.y + 4.4, 1.3);
  place.y += (place.y + 4.3) * (lips - 1) * 0.6 * atLips;
  place.z += (lips - 1) * 0.8 * atLips;
}

/** The face with its holes, lids as thick as lids, a mouth that goes inwards, and the rest of the head behind. */
export function buildCage(features: Features): Cage {
  const { places, triangles: all } = readFace();
  // Taken before shaping, because -4.3 splits the unshaped face.
  const half: number[] = places.map(({ y }) => (y > -4.3 ? 1 : -1));
  const lip = places.map(() => 0);
  for (const [ring, loop] of LIPS.entries()) {
    for (const [at, point] of loop.entries()) {
      // Each loop has 20 points: corners at 0 and 10, the lower lip between them, the upper lip
      // after 10.
      half[point] = at === 0 || at === 10 ? 0 : at < 10 ? -1 : 1;
      lip[point] = ring === 3 ? 0.35 : 1;
    }
  }
  for (const place of places) shape(place, features);

  // Closed lips: the canonical ones stand apart.
  const mouth = LIPS[0];
  for (let at = 1; at < 10; at++) {
    // Point 3 of the lower lip meets point 17 of the upper. Both take the mean height and depth,
    // then overlap by 0.1 so that no slit shows.
    const [lower, upper] = [places[mouth[at] ?? 0], places[mouth[20 - at] ?? 0]];
    if (!lower || !upper) continue;
    const [y, z] = [(lower.y + upper.y) / 2, (lower.z + upper.z) / 2 + 0.12];
    lower.set(lower.x, y + 0.05, z);
    upper.set(upper.x, y - 0.05, z);
  }

  const holes = [...EYES, LIPS[0]].map((loop) => new Set<number>(loop));
  // Only triangles with all three corners on one loop go; those that merely touch a rim stay.
  const triangles = all.filter(
    (triangle) => !holes.some((hole) => triangle.every((point) => hole.has(point))),
  );

  /** Another ring of points, made from one, and the strip between them. */
  const extend = (
    loop: readonly number[],
    move: (place: Vector3, at: number) => Vector3,
    isTurned = false,
  ): number[] => {
    // New points inherit half and lip from their parents, which keeps the lists parallel. The
    // clone leaves the old ring where it was.
    const next = loop.map((point, at) => {
      places.push(move((places[point] ?? new Vector3()).clone(), at));
      half.push(half[point] ?? 0);
      lip.push(lip[point] ?? 0);
      return places.length - 1;
    });
    for (const [at, a] of loop.entries()) {
      const to = (at + 1) % loop.length;
      const [b = 0, c = 0, d = 0] = [loop[to], next[at], next[to]];
      // Turning reverses the winding, for a loop that runs the other way round.
      const pair: Triangle[] = isTurned
        ? [
            [a, c, b],
            [b, c, d],
          ]
        : [
            [a, b, c],
            [b, d, c],
          ];
      triangles.push(...pair);
    }
    return next;
  };

  for (const [at, loop] of EYES.entries()) {
    const isTurned = at === 1;
    const rim = extend(loop, (place) => place.setZ(place.z - 0.32), isTurned);
    extend(rim, (place) => place.setZ(place.z - 1), isTurned);
  }
  const inner = extend(mouth, (place, at) =>
    place.set(place.x * 0.98, place.y + (at > 10 ? 0.02 : at % 10 === 0 ? 0 : -0.02), place.z - 0.45),
  );
  // Behind the closed lips the mouth opens: the two sides end about 0.94 apart.
  extend(inner, (place, at) =>
    place.set(place.x * 0.95, place.y + (at > 10 ? 0.5 : at % 10 === 0 ? 0 : -0.5), place.z - 1.3),
  );

  let ring: readonly number[] = OVAL;
  // Every skull ring is computed from this copy of the outline, not from the ring before it, so
  // the angles don't compound.
  const rim = OVAL.map((point) => (places[point] ?? new Vector3()).clone());
  for (const angle of [14, 30, 46, 62, 78]) {
    const [back, in_] = [Math.sin((angle * Math.PI) / 180), Math.cos((angle * Math.PI) / 180)];
    ring = extend(ring, (place, at) => {
      const from = rim[at] ?? place;
      const high = step(-2, 5, from.y);
      const bulge = Math.sin((2 * angle * Math.PI) / 180);
      return place.set(
        from.x * (in_ + 0.2 * bulge),
        1 + (from.y - 1) * (in_ + 0.42 * bulge * high),
        from.z + (-11.5 - from.z) * back,
      );
    });
  }
  places.push(new Vector3(0, 1, -11.6));
  half.push(1);
  lip.push(0);
  const pole = places.length - 1;
  for (const [at, a] of ring.entries()) triangles.push([a, ring[(at + 1) % ring.length] ?? 0, pole]);

  const jaw = places.map(({ x, y, z }, point) => {
    const isLips = Math.abs(x) < 2.7 && (lip[point] ?? 0) > 0;
    // Lips follow by half, not height, or the upper lip would sink with the jaw. Lower is 1,
    // corner 0.5, upper 0, fading sideways to 0.55 of that at x 2.7.
    const below = isLips
      ? ((1 - (half[point] ?? 0)) / 2) * (1 - 0.45 * (x / 2.7) ** 4)
      : step(-3.4, -6.2, y) * step(6.6, 4.4, Math.abs(x));
    return below * step(-5, 0.5, z);
  });
  return { places, triangles, half, lip, jaw };
}
