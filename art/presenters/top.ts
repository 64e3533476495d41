import { type Body, step } from './body.ts';
import { type Face, type Field, follow, type Human } from './human.ts';
import { clip, normalsOf, type Surface, surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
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
  const cloth = { roughness: 0.93, isTwoSided: true, gloss: 0.25 };
  const dyed = (colour: string, share: number) => linear(hex(colour)).map((value) => value * share);
  if (garment.tee) {
    const material = model.material('tee', { ...cloth, colour: dyed(garment.tee, 0.5) });
    model.add('tee', { ...buildTee(body, skin, bottom), materials: [material] });
  }
  const yarn = await model.picture(paintYarn(), 0.9);
  const folds = await model.picture(await human.picture(garment.style), 0.9);
  for (const [name, colour, isShirt] of [
    ['top', garment.colour, false],
    ['shirt', garment.shirt, true],
  ] as const) {
    if (!colour) continue;
    const faces = top.faces.filter((face) => face.isShirt === isShirt);
    model.add(name, {
      ...top,
      triangles: trianglesOf(faces),
      uvs: uvsOf(faces),
      light: light.map((value) => 0.2 + 0.8 * value),
      materials: [
        model.material(name, {
          ...cloth,
          colour: dyed(colour, 0.5),
          picture: yarn,
          repeat: 12,
          bumps: { picture: folds, strength: 1.4 },
        }),
      ],
    });
  }
}

/** It isn't quite of one colour. */
function paintYarn(): ImageData {
  const SIZE = 128;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const [x, y] = [at % SIZE, Math.floor(at / SIZE)];
    const value = 240 + 14 * noise(x, y, SIZE) + 12 * noise(x / 4, y / 4, SIZE / 4);
    image.data.set([value, value, value, 255], 4 * at);
  }
  return image;
}
