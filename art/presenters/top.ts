import { bell, type Body, step } from './body.ts';
import { type Face, type Field, follow, type Human } from './human.ts';
import { clip, normalsOf, type Surface, surface, type Triangle, trianglesOf } from './mesh.ts';
import { type Model, type Piece, uvsOf } from './model.ts';
import { hex, linear, noise } from './paint.ts';
import type { Garment, Opening } from './people.ts';
import type { Skin } from './face.ts';
import { subdivide } from './subdivide.ts';
import { fittingScale } from './worn.ts';

/** Left, right, lower and upper edge on a garment's picture */
type Area = readonly [number, number, number, number];

/** Jackets: where the shirt below lies on their picture */
const SHIRTS: Readonly<Record<string, readonly Area[]>> = {
  male_casualsuit05: [
    [0.58, 0.69, 0.7, 0.99],
    [0.84, 0.96, 0.45, 0.75],
    [0.01, 0.21, 0.78, 0.82],
    [0.61, 0.8, 0.37, 0.44],
  ],
};

/** Above 0 where the neckline leaves the body free: above a line that falls towards the middle of the chest */
export type Neckline = (x: number, y: number, z: number) => number;

export function necklineOf({ joints }: Body, neck: Opening): Neckline {
  const front = joints['clavicle.L'][1] + neck.front;
  const back = joints.neck01[1] + neck.back;
  const middle = joints.neck01[2] + 0.12;
  return (x, y, z) =>
    Math.min(
      y - (back + (front - back) * step(-0.45, 0.6, z) + neck.slope * Math.abs(x)),
      0.8 * (1 - Math.hypot(x / neck.wide, (z - middle) / 0.95)) + 4 * step(back + 0.25, back + 0.6, y),
    );
}

/** One of the free model's garments, rounded, as far as a camera sees it */
export function buildTop(human: Human, body: Body, { style }: Garment, bottom: number) {
  const worn = human.follower(style);
  const rough = follow(worn, body.points, fittingScale(body.points));
  const isShirt = ({ uv }: Face) =>
    (SHIRTS[style] ?? []).some(([left, right, low, high]) =>
      uv.every(([u, v]) => u > left && u < right && v > low && v < high),
    );
  const fine = subdivide(
    worn.faces
      .filter(({ at }) => at.some((i) => rough[3 * i + 1] > bottom))
      .map((face) => ({ ...face, isShirt: isShirt(face) })),
  );
  const points = fine.spread(rough);
  return { ...surface(points, trianglesOf(fine.faces)), faces: fine.faces };
}

/** What shows in an open collar: the skin's own shape, a little wider, with a band along its neckline */
function buildTee(body: Body, skin: Skin, bottom: number): Surface & { light: Field } {
  const over = necklineOf(body, { front: 0.3, back: 0.1, wide: 0.95, slope: 0.25 });
  const chest = skin.triangles.filter((triangle) => triangle.every((i) => skin.base[3 * i + 1] < 6));
  const cut = clip(skin.points, chest, (x, y, z) =>
    Math.max(over(x, y, z), Math.abs(x) - 0.6, 0.1 - z, bottom - y),
  );
  const normals = normalsOf(cut.points, cut.triangles);
  const light = Float64Array.from({ length: cut.points.length / 3 }, (_, i) =>
    over(cut.points[3 * i], cut.points[3 * i + 1], cut.points[3 * i + 2]) > -0.1 ? 0.82 : 1,
  );
  return {
    ...surface(
      cut.points.map((value, i) => value + 0.045 * normals[i]),
      cut.triangles,
    ),
    light,
  };
}

const CORNER = [0.004, 0.004] as const;
const AROUND = 80;
const CROSS = 10;

/** A ribbed band along a round neckline */
function buildCollar({ points, faces }: ReturnType<typeof buildTop>, { joints }: Body): Surface {
  const edges = new Map<string, number[]>();
  for (const { at } of faces)
    at.forEach((a, k) => {
      const ends = [a, at[(k + 1) % 4]].toSorted((one, other) => one - other);
      edges.set(ends.join(' '), edges.has(ends.join(' ')) ? [] : ends);
    });
  const rim = [...edges.values()]
    .flat()
    .map((i) => [points[3 * i], points[3 * i + 1], points[3 * i + 2]])
    .filter(([x, y]) => Math.abs(x) < 1.1 && y > joints['clavicle.L'][1] - 0.5)
    // The garment's own rim is crooked.
    .flatMap(([x, y, z]) => [
      [x, y, z],
      [-x, y, z],
    ]);
  const middle = [0, 1, 2].map((k) =>
    k === 0 ? 0 : rim.reduce((sum, place) => sum + place[k], 0) / rim.length,
  );
  const ring = Array.from({ length: AROUND }, (_, part) => {
    const angle = (part / AROUND) * 2 * Math.PI;
    let weight = 1e-9;
    const sum = [0, 0, 0];
    for (const place of rim) {
      const apart = Math.atan2(place[0], place[2] - middle[2]) - angle;
      const share = bell(Math.atan2(Math.sin(apart), Math.cos(apart)), 0.2);
      weight += share;
      for (let k = 0; k < 3; k++) sum[k] += share * place[k];
    }
    return sum.map((value) => value / weight);
  });
  const band: number[] = [];
  const triangles: Triangle[] = [];
  ring.forEach((place, part) => {
    const out = [place[0], 0, place[2] - middle[2]];
    const far = Math.hypot(...out);
    for (let turn = 0; turn < CROSS; turn++) {
      const angle = (turn / CROSS) * 2 * Math.PI;
      // It stands on the rim, and leans towards the neck.
      const high = 0.09 * Math.sin(angle) + 0.02;
      const wide = 0.03 * Math.cos(angle) - 0.35 * high + 0.06;
      band.push(place[0] + (wide * out[0]) / far, place[1] + high, place[2] + (wide * out[2]) / far);
      const at = (a: number, b: number) => ((part + a) % AROUND) * CROSS + ((turn + b) % CROSS);
      triangles.push([at(0, 0), at(1, 0), at(1, 1)], [at(0, 0), at(1, 1), at(0, 1)]);
    }
  });
  return surface(Float64Array.from(band), triangles);
}

interface Dressed {
  top: ReturnType<typeof buildTop>;
  skin: Skin;
  /** On the top */
  light: Field;
  bottom: number;
}

export async function addTop(
  model: Model,
  human: Human,
  body: Body,
  garment: Garment,
  { top, skin, light, bottom }: Dressed,
) {
  // All of one look, which one program draws: each costs time before the first picture.
  const look = {
    picture: await model.picture(paintYarn(garment.isRound === true), 0.9),
    repeat: 12,
    bumps: { picture: await model.picture(await human.picture(garment.style), 0.9, 256), strength: 2 },
    roughness: 1,
    isTwoSided: true,
  };
  const add = (name: string, colour: string, share: number, piece: Surface & Pick<Piece, 'light' | 'uvs'>) =>
    model.add(name, {
      light: new Float64Array(piece.points.length / 3).fill(1),
      // In its corner the picture of the folds is flat.
      uvs: piece.triangles.map(() => [CORNER, CORNER, CORNER]),
      ...piece,
      materials: [
        model.material(name, { ...look, colour: linear(hex(colour)).map((value) => value * share) }),
      ],
    });
  if (garment.tee) add('tee', garment.tee, 0.42, buildTee(body, skin, bottom));
  if (garment.isRound) add('collar', garment.colour, 0.32, buildCollar(top, body));
  const nape = body.joints.neck01[1] - 0.2;
  const seen = top.faces.filter(({ at }) =>
    at.some((i) => top.normals[3 * i + 2] > -0.35 || top.points[3 * i + 1] > nape),
  );
  const folded = light.map((value) => 0.2 + 0.8 * value);
  for (const [name, colour, isShirt] of [
    ['top', garment.colour, false],
    ['shirt', garment.shirt, true],
  ] as const) {
    const faces = seen.filter((face) => face.isShirt === isShirt);
    if (colour)
      add(name, colour, 0.41, { ...top, triangles: trianglesOf(faces), uvs: uvsOf(faces), light: folded });
  }
}

/** Stitches of a jumper, or a twill's slanted threads; none of it is quite of one colour. */
function paintYarn(isKnit: boolean): ImageData {
  const SIZE = 128;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)];
    const aside = Math.abs((x % 8) - 3.5);
    const thread = isKnit
      ? 10 * Math.sin((2 * Math.PI * (y + aside)) / 8) - 5 * aside
      : 11 * Math.sin((2 * Math.PI * (x + y)) / 4 + 0.8);
    const value = 228 + thread + 14 * noise(x, y, SIZE) + 12 * noise(x / 4, y / 4, SIZE / 4);
    image.data.set([value, value, value, 255], 4 * at);
  }
  return image;
}
