import { bell, type Body, mix, step } from './body.ts';
import { groundOf, pointAt } from './cloth.ts';
import type { Field, Human, Place, Points } from './human.ts';
import {
  clip,
  neighboursOf,
  normalsOf,
  smooth,
  type Surface,
  surface,
  type Triangle,
  trianglesOf,
} from './mesh.ts';
import type { Model } from './model.ts';
import { bumpsOf, hex, linear, noise } from './paint.ts';
import type { Garment, Opening } from './people.ts';
import { lightTowards } from './room.ts';
import { subdivide } from './subdivide.ts';
import { TRIMS } from './trims.ts';

/** How far cloth lies above the skin, in decimetres */
const LOOSE = 0.055;

/** Above 0 where the neckline leaves the body free */
export type Neckline = (x: number, y: number, z: number) => number;

export function necklineOf({ joints }: Body, neck: Opening): Neckline {
  const front = joints['clavicle.L'][1] + neck.front;
  const back = joints.neck01[1] + neck.back;
  return (x, y, z) =>
    y - mix(back, front, step(-0.45, 0.6, z)) - neck.slope * Math.abs(x) - neck.round * x * x;
}

/** A garment's parts: each has its own colour. */
export interface Part extends Surface {
  name: string;
  colour: string;
  /** Where it lies on the picture of its threads, in decimetres */
  marks: readonly (readonly [number, number])[];
  /** What is left of the light in creases and seams */
  shade?: Field;
}
export interface Top extends Surface {
  parts: Part[];
}

/** A garment of the body's own shape, cut along the neckline */
export function buildTop(human: Human, body: Body, garment: Garment, bottom: number): Top {
  const { points, joints } = body;
  const whole = cover(human, points, bottom);
  const shoulder = human.joint('upperarm01.L', points);
  const crease = creasesAt(shoulder);
  const folded = whole.points.map((value, i) => {
    const [x, y, z] = pointAt(whole.points, Math.floor(i / 3));
    return value - whole.normals[i] * crease(x, y, z);
  });
  const over = necklineOf(body, garment.open ?? garment.neck);
  /** Beyond it is the sleeve: it runs from the shoulder's end into the armpit. */
  const seam = (x: number, y: number) =>
    Math.abs(x) -
    shoulder[0] +
    0.25 -
    0.23 * step(-0.3, 0.15, y - shoulder[1]) +
    0.19 * Math.min(0, y - shoulder[1] + 0.3);
  const piece = (name: string, side: 1 | -1, markOf: (place: Place) => [number, number]): Part => {
    const cut = clip(folded, whole.triangles, (x, y, z) =>
      Math.max(over(x, y, z), bottom - y, side * seam(x, y)),
    );
    // A seam draws both edges in.
    const sewn = cut.points.map((value, i) => {
      if (i % 3 !== 2) return value;
      return value - 0.015 * bell(seam(cut.points[i - 2], cut.points[i - 1]), 0.03) * step(0.3, 0.5, value);
    });
    const marks = Array.from({ length: sewn.length / 3 }, (_, i) => markOf(pointAt(sewn, i)));
    const shade = Float64Array.from(marks, (_, i) => {
      const [x, y, z] = pointAt(sewn, i);
      return (1 - 6 * Math.max(0, crease(x, y, z))) * (1 - 0.4 * bell(seam(x, y), 0.02) * step(0.1, 0.3, z));
    });
    return { name, colour: garment.colour, ...surface(sewn, cut.triangles), marks, shade };
  };
  const ground = groundOf(whole, [0, joints['clavicle.L'][1] + 0.15, joints.neck01[2] + 0.12]);
  const parts: Part[] = [
    piece('top', 1, onChest),
    piece('sleeves', -1, onSleeve),
    ...TRIMS[garment.style](garment, ground, over, necklineOf(body, garment.neck)),
  ];
  return { ...joined(parts), parts };
}

/** Spans the body's hollows, and never sinks into it. It goes on below the garment's end: what is worn under it lies on it. */
function cover(human: Human, points: Points, bottom: number): Surface {
  const base = human.points;
  const faces = human
    .faces('body')
    .filter(({ at }) => at.every((i) => base[3 * i + 1] < 6.45 && points[3 * i + 1] > bottom - 0.85));
  const near = neighboursOf(faces, human.count);
  // The outside of shoulders and arms keeps its shape, or it would be round.
  const [jx, jy] = human.joint('upperarm01.L', base);
  const isOutside = (i: number) => {
    const [x, y] = [Math.abs(base[3 * i]) - jx, base[3 * i + 1] - jy];
    return step(-0.2, 0.2, x + y) * step(-0.5, -0.1, x);
  };
  const share = (i: number) => 0.6 * step(6.2, 5.7, base[3 * i + 1]) * mix(1, 0.15, isOutside(i));
  const spanned = smooth(points, near, 14, share);
  const out = normalsOf(points, trianglesOf(faces));
  for (let i = 0; i < points.length; i += 3) {
    const sunk = [0, 1, 2].reduce((sum, k) => sum + (points[i + k] - spanned[i + k]) * out[i + k], 0);
    for (let k = 0; k < 3; k++) spanned[i + k] += Math.max(0, sunk) * out[i + k];
  }
  const fine = subdivide(faces);
  // Under the arms, where arm and chest meet, cloth would crumple.
  const pit = (i: number) =>
    bell(Math.abs(base[3 * i]) - jx + 0.3, 0.35) * bell(base[3 * i + 1] - jy + 0.55, 0.35);
  const close = fine.spread(smooth(smooth(spanned, near, 10, share), near, 30, pit));
  const triangles = trianglesOf(fine.faces);
  const normals = normalsOf(close, triangles);
  return surface(
    close.map((value, i) => value + LOOSE * normals[i]),
    triangles,
  );
}

/** Cloth is caught under the arms, and creases from there: how deep it lies at a place, below 0 on a crease's sides */
function creasesAt([sx, sy]: Place) {
  const [px, py] = [sx - 0.3, sy - 0.3];
  /** Where one begins, its turn, how it bends, how long, how wide and how deep it is */
  const CREASES = [
    [px, py, 2.5, 0.3, 0.75, 0.08, 0.06],
    [px, py - 0.12, 2.95, 0.3, 0.6, 0.07, 0.05],
    [px + 0.05, py + 0.05, 1.15, 0.4, 0.45, 0.07, 0.05],
    [px + 0.1, py - 0.15, 0.1, 0.5, 0.45, 0.07, 0.05],
  ] as const;
  return (x: number, y: number, z: number) =>
    step(0.1, 0.45, z) *
    CREASES.reduce((sum, [cx, cy, turn, bend, long, wide, deep]) => {
      const [dx, dy] = [Math.abs(x) - cx, y - cy];
      const along = dx * Math.cos(turn) + dy * Math.sin(turn);
      const across = (dy * Math.cos(turn) - dx * Math.sin(turn) - bend * along * along) / wide;
      return (
        sum +
        deep *
          (1 - across * across) *
          bell(across, 1.2) *
          step(-0.1, 0.1, along) *
          step(long, 0.3 * long, along)
      );
    }, 0);
}

/** Where cloth lies on the picture of its threads, which run across and down: in decimetres */
const onChest = ([x, y, z]: Place): [number, number] => [x, y - 0.8 * z];
const onSleeve = ([x, y, z]: Place): [number, number] => {
  const round = Math.abs(x) - z;
  return [Math.sign(x) * (0.98 * round + 0.2 * y), 0.98 * y - 0.2 * round];
};

function joined(parts: readonly Surface[]): Surface {
  let before = 0;
  const triangles = parts.flatMap((part) => {
    const first = before;
    before += part.points.length / 3;
    return part.triangles.map((triangle) => triangle.map((i) => i + first) as unknown as Triangle);
  });
  return {
    points: Float64Array.from(parts.flatMap(({ points }) => [...points])),
    normals: Float64Array.from(parts.flatMap(({ normals }) => [...normals])),
    triangles,
  };
}

/** The picture of the threads lies over so many decimetres of cloth, and is repeated in them. */
const SPAN = 16;

export async function addTop(
  model: Model,
  body: Body,
  { style, gauge = 1 }: Garment,
  { parts }: Top,
  light: Field,
) {
  // All of one look, which one program draws: each costs time before the first picture.
  const look = {
    picture: await model.picture(paintYarn(style === 'jumper'), 0.8),
    repeat: SPAN * 1.25 * gauge,
    isTwoSided: true,
    isLit: true,
  };
  // Through an open neckline one sees the back from within, where it faces the camera.
  const nape = body.joints.neck01[1] - 0.9;
  let before = 0;
  for (const { name, colour, marks, shade, ...part } of parts) {
    const count = part.points.length / 3;
    const own = light.subarray(before, before + count);
    before += count;
    const isSeen = (i: number) =>
      part.normals[3 * i + 2] > -0.35 ||
      (part.points[3 * i + 1] > nape && Math.abs(part.points[3 * i]) < 0.9);
    const seen = part.triangles.filter((triangle) => triangle.some(isSeen));
    model.add(name, {
      ...part,
      normals: part.normals.map((value, i) => (part.normals[i - (i % 3) + 2] < 0 ? -value : value)),
      isLit: true,
      triangles: seen,
      uvs: seen.map((triangle) => triangle.map((i) => [0.5 + marks[i][0] / SPAN, 0.5 - marks[i][1] / SPAN])),
      light: own.map((value, i) => mix(name === 'tee' ? 0.75 : 0.2, 1, value ** 1.5) * (shade?.[i] ?? 1)),
      materials: [
        // A little of the light is thrown back by the threads' ends, whatever their colour.
        model.material(name, { ...look, colour: linear(hex(colour)).map((value) => value * 0.49 + 0.04) }),
      ],
    });
  }
}

/** A knitted stitch, from 0 to 1: two strands that meet in a V. */
function stitch(x: number, y: number) {
  const aside = Math.abs((x % 1) - 0.5) * 2;
  return Math.sin(Math.PI * aside) ** 0.7 * (0.5 + 0.5 * Math.cos(2 * Math.PI * (y + 0.55 * aside)));
}

/** Stitches of a jumper, or soft cotton, in the light that falls on them; none of it is quite of one colour. */
function paintYarn(isKnit: boolean): ImageData {
  const SIZE = 128;
  const image = new ImageData(SIZE, SIZE);
  const relief = bumpsOf(SIZE, (x, y) =>
    isKnit ? 2.2 * stitch(x / 16, y / 12.8) : noise(x / 2, y / 2, SIZE / 2),
  );
  const strength = isKnit ? 0.6 : 0.25;
  const [plain] = lightTowards([0, 0, 1]);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)];
    const [right, up, out] = [0, 1, 2].map((k) => relief.data[4 * at + k] / 127.5 - 1);
    const length = Math.hypot(strength * right, strength * up, out);
    const [light] = lightTowards([(strength * right) / length, (strength * up) / length, out / length]);
    const thread = isKnit ? 46 * (stitch(x / 16, y / 12.8) - 0.6) : 12 * noise(x, y / 2, SIZE);
    const yarn = 205 + thread + 12 * noise(x, y, SIZE) + 14 * noise(x / 4, y / 4, SIZE / 4);
    const value = yarn * (light / plain) ** (1 / 2.2);
    image.data.set([value, value, value, 255], 4 * at);
  }
  return image;
}
