import { type Body, headOnly, isEar, mix, step } from './body.ts';
import type { Face, Field, Human, Points } from './human.ts';
import { normalsOf, type Surface, surface, type Triangle, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { bumpsOf, linear, noise } from './paint.ts';
import type { Person } from './people.ts';
import { isChestFace, onSkin, paintSkin } from './skin.ts';
import { withinHair } from './styles.ts';
import { subdivide } from './subdivide.ts';
import type { Neckline } from './top.ts';

/** Corners of what lies behind an eye */
const PARTS = 24;

/** Head, neck and chest, as far as the neckline leaves them bare */
export function buildSkin(human: Human, { points: body, shares }: Body, over: Neckline) {
  const isBare = (all: Points, of: ArrayLike<number>, i: number) =>
    over(all[3 * i], all[3 * i + 1], all[3 * i + 2]) + 9 * step(0.02, 0.3, of[4 * i + 2] + of[4 * i + 3]);
  const fine = subdivide(
    human
      .faces('body')
      .filter(({ at }) => at.some((i) => isBare(body, shares, i) > -0.35))
      .map((face) => ({ ...face, kind: kindOf(face) })),
  );
  const points = fine.spread(body);
  const ownShares = fine.spread(shares, 4);
  const triangles = trianglesOf(fine.faces);
  const normals = normalsOf(points, triangles);
  for (let i = 0; i < points.length; i += 3) {
    // What the top covers stays under it.
    const under = 0.09 * step(0, -0.12, isBare(points, ownShares, i / 3));
    for (let k = 0; k < 3; k++) points[i + k] -= under * normals[i + k];
  }
  return { fine, points, normals, triangles, shares: ownShares, base: fine.spread(human.points) };
}
export type Skin = ReturnType<typeof buildSkin>;

/** Where a face lies on the free picture tells mouth and eye sockets from skin. */
function kindOf({ uv }: Face): 'skin' | 'mouth' | 'socket' {
  const isWithin = (left: number, right: number, top: number, bottom: number) =>
    uv.every(([u, v]) => u * 512 > left && u * 512 < right && (1 - v) * 512 > top && (1 - v) * 512 < bottom);
  if (isWithin(385, 476, 440, 513)) return 'mouth';
  return isWithin(-1, 80, 185, 235) ? 'socket' : 'skin';
}

export interface SkinLight {
  bare: Field;
  /** With the hair in its way */
  hairy: Field;
}

export async function addSkin(
  model: Model,
  human: Human,
  body: Body,
  person: Person,
  skin: Skin,
  light: SkinLight,
) {
  const { fine, base } = skin;
  const picture = paintSkin(await human.picture(person.skin.picture), person, {
    faces: fine.faces.filter(({ kind }) => kind === 'skin'),
    base,
    light: light.bare.map((value, i) => mix(value, light.hairy[i], person.hair.shade ?? 0.6)),
    scalp: light.bare.map((_, i) =>
      person.hair.isOverEars && isEar(base[3 * i], base[3 * i + 1], base[3 * i + 2])
        ? 1
        : withinHair(body, [skin.points[3 * i], skin.points[3 * i + 1], skin.points[3 * i + 2]]),
    ),
  });
  const pores = bumpsOf(128, (x, y) => 0.9 * noise(x / 2, y / 2, 64) + 0.7 * noise(x / 4, y / 4, 32));
  const moves = Object.fromEntries(
    Object.entries(body.moves).map(([name, by]) => [name, fine.spread(by)]),
  ) as Body['moves'];
  // Under smooth hair, the head's sides would be light specks: they are seen edge-on.
  const isHidden = (i: number) =>
    person.hair.style === 'bob' &&
    Math.abs(base[3 * i]) > 0.62 &&
    base[3 * i + 1] > 6.6 &&
    base[3 * i + 2] < 0.85;
  // Nobody sees the back of a head that turns by so little.
  const seen = fine.faces.filter(({ at }) => at.some((i) => skin.normals[3 * i + 2] > -0.35 && !isHidden(i)));
  const look = {
    picture: await model.picture(picture, 0.9),
    bumps: { picture: await model.picture(pores, 0.8), repeat: 14, strength: 0.25 },
  };
  const whole = skin.triangles;
  // Drawn out on the neck, pores would be streaks.
  const smooth = { ...look, bumps: { ...look.bumps, strength: 0 } };
  for (const [name, ofChest] of [
    ['skin', false],
    ['neck', true],
  ] as const) {
    const faces = seen.filter((face) => face.kind === 'skin' && isChestFace(face) === ofChest);
    model.add(name, {
      ...skin,
      triangles: trianglesOf(faces),
      uvs: uvsOf(faces, (mark) => onSkin(mark, ofChest)),
      moves,
      whole,
      materials: [model.material('skin', ofChest ? smooth : look)],
    });
  }

  const lips = linear(person.skin.lips.map((value) => 0.33 * value));
  model.add('lip_inner', {
    ...buildBacks(skin),
    isLit: true,
    materials: [await model.plain('lip_inner', lips)],
  });
  model.add('mouth_cavity', {
    ...buildWall(skin),
    isLit: true,
    materials: [await model.plain('mouth_cavity', [0.005, 0.002, 0.002])],
  });
}

/** What shows between lids and eyes: flat, as a socket's sides, seen edge-on, would be specks on the skin. */
function buildBacks({ fine, points: skin }: Skin): Surface & { shares: Field } {
  const sockets = fine.faces.filter(({ kind }) => kind === 'socket').flatMap(({ at }) => at);
  const points: number[] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    const own = sockets.filter((i) => side * skin[3 * i] > 0);
    const [[left, right], [low, high], [back]] = [0, 1, 2].map((k) => {
      const all = own.map((i) => skin[3 * i + k]);
      return [Math.min(...all), Math.max(...all)];
    });
    const [wide, tall] = [(right - left) / 2, (high - low) / 2];
    const first = points.length / 3;
    for (let part = 0; part < PARTS; part++) {
      const round = (part / PARTS) * 2 * Math.PI;
      points.push(left + wide * (1 + Math.cos(round)), low + tall * (1 + Math.sin(round)), back + wide);
      if (part > 1) triangles.push([first, first + part - 1, first + part]);
    }
  }
  return { ...surface(Float64Array.from(points), triangles), shares: headOnly(points.length / 3) };
}

/** The dark behind the teeth: a wall that bends back with the cheeks. The bag itself would glitter through them. */
function buildWall({ fine, base, points: skin }: Skin): Surface & { shares: Field } {
  const lips = fine.faces
    .filter(({ kind }) => kind === 'mouth')
    .flatMap(({ at }) => at)
    .filter((i) => base[3 * i + 2] >= 1.34)
    .map((i) => [skin[3 * i], skin[3 * i + 1], skin[3 * i + 2]]);
  const wide = 1.5 * Math.max(...lips.map(([x]) => x));
  const front = Math.max(...lips.map(([, , z]) => z));
  const line = lips.filter(([, , z]) => z > front - 0.08);
  const middle = line.reduce((sum, [, y]) => sum + y, 0) / line.length;
  const [columns, rows] = [12, 4];
  const points: number[] = [];
  const triangles: Triangle[] = [];
  for (let column = 0; column <= columns; column++)
    for (let row = 0; row <= rows; row++) {
      const aside = (2 * column) / columns - 1;
      // Lower in its middle, or the chest would show through a mouth that speaks with the head bowed
      const low = -0.2 - 0.12 * (1 - aside * aside);
      points.push(aside * wide, middle + mix(low, 0.2, row / rows), front - 0.55 - 0.16 * aside * aside);
      if (column === columns || row === rows) continue;
      const at = column * (rows + 1) + row;
      triangles.push([at, at + rows + 1, at + 1], [at + 1, at + rows + 1, at + rows + 2]);
    }
  return { ...surface(Float64Array.from(points), triangles), shares: headOnly(points.length / 3) };
}
