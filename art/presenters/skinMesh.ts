import { type Body, createHeadWeights, isEar, mix, smoothstep } from './body.ts';
import type { Quad, PointValues, HumanModel, Points } from './human.ts';
import { computeNormals, type Surface, createSurface, type Triangle, toTriangles } from './mesh.ts';
import { type PresenterModel, getUvs } from './model.ts';
import { createNormalMap, toLinear, noise } from './paint.ts';
import type { Person } from './people.ts';
import { isChestFace, toSkinPicture, paintSkin } from './skinPicture.ts';
import { getHairDepth } from './hairStyles.ts';
import { subdivide } from './subdivide.ts';
import type { Neckline } from './garment.ts';

/** The number of corners of the disc behind each eye. */
const SOCKET_CORNERS = 24;

/** Creates the skin of head, neck and chest. What clothes cover is left out. */
export function buildSkin(human: HumanModel, { points: body, shares }: Body, neckline: Neckline) {
  const getBareDistance = (all: Points, of: ArrayLike<number>, i: number) =>
    neckline(all[3 * i], all[3 * i + 1], all[3 * i + 2]) +
    9 * smoothstep(0.02, 0.3, of[4 * i + 2] + of[4 * i + 3]);
  const fine = subdivide(
    human
      .getFaces('body')
      .filter(({ at }) => at.some((i) => getBareDistance(body, shares, i) > -0.35))
      .map((face) => ({ ...face, kind: getFaceKind(face) })),
  );
  const points = fine.spread(body);
  const ownShares = fine.spread(shares, 4);
  const triangles = toTriangles(fine.faces);
  const normals = computeNormals(points, triangles);
  for (let i = 0; i < points.length; i += 3) {
    // Move the skin near the neckline a little inwards, so that it stays under the clothes.
    const sinkDistance = 0.09 * smoothstep(0, -0.12, getBareDistance(points, ownShares, i / 3));
    for (let k = 0; k < 3; k++) points[i + k] -= sinkDistance * normals[i + k];
  }
  return { fine, points, normals, triangles, shares: ownShares, base: fine.spread(human.points) };
}
export type Skin = ReturnType<typeof buildSkin>;

/** Recognises the inside of the mouth and the eye sockets by their position on the free model's picture. */
function getFaceKind({ uv }: Quad): 'skin' | 'mouth' | 'socket' {
  const isWithin = (left: number, right: number, top: number, bottom: number) =>
    uv.every(([u, v]) => u * 512 > left && u * 512 < right && (1 - v) * 512 > top && (1 - v) * 512 < bottom);
  if (isWithin(385, 476, 440, 513)) return 'mouth';
  return isWithin(-1, 80, 185, 235) ? 'socket' : 'skin';
}

export interface SkinLight {
  /** How much light reaches each point, as if the person had no hair. */
  bare: PointValues;
  /** The same with hair, which throws shadows. */
  hairy: PointValues;
}

export async function addSkin(
  model: PresenterModel,
  human: HumanModel,
  body: Body,
  person: Person,
  skin: Skin,
  light: SkinLight,
) {
  const { fine, base } = skin;
  const picture = paintSkin(await human.loadPicture(person.skin.picture), person, {
    faces: fine.faces.filter(({ kind }) => kind === 'skin'),
    base,
    light: light.bare.map((value, i) => mix(value, light.hairy[i], person.hair.shade ?? 0.6)),
    scalp: light.bare.map((_, i) =>
      person.hair.isOverEars && isEar(base[3 * i], base[3 * i + 1], base[3 * i + 2])
        ? 1
        : getHairDepth(body, [skin.points[3 * i], skin.points[3 * i + 1], skin.points[3 * i + 2]]),
    ),
  });
  const pores = createNormalMap(128, (x, y) => 0.9 * noise(x / 2, y / 2, 64) + 0.7 * noise(x / 4, y / 4, 32));
  const moves = Object.fromEntries(
    Object.entries(body.moves).map(([name, by]) => [name, fine.spread(by)]),
  ) as Body['moves'];
  // Smooth hair covers the sides of the head. Leave them out: the camera sees them edge-on, where they would
  // be visible as light dots.
  const isHidden = (i: number) =>
    person.hair.style === 'bob' &&
    Math.abs(base[3 * i]) > 0.62 &&
    base[3 * i + 1] > 6.6 &&
    base[3 * i + 2] < 0.85;
  // Leave out the back of the head: the head never turns far enough to show it.
  const seen = fine.faces.filter(({ at }) => at.some((i) => skin.normals[3 * i + 2] > -0.35 && !isHidden(i)));
  const look = {
    picture: await model.addPicture(picture, 0.9),
    bumps: { picture: await model.addPicture(pores, 0.8), repeat: 14, strength: 0.25 },
  };
  const whole = skin.triangles;
  // The neck's part of the picture is stretched. Pores would look like stripes there.
  const smooth = { ...look, bumps: { ...look.bumps, strength: 0 } };
  for (const [name, ofChest] of [
    ['skin', false],
    ['neck', true],
  ] as const) {
    const faces = seen.filter((face) => face.kind === 'skin' && isChestFace(face) === ofChest);
    model.addMesh(name, {
      ...skin,
      triangles: toTriangles(faces),
      uvs: getUvs(faces, (mark) => toSkinPicture(mark, ofChest)),
      moves,
      whole,
      materials: [model.addMaterial('skin', ofChest ? smooth : look)],
    });
  }

  const lips = toLinear(person.skin.lips.map((value) => 0.33 * value));
  model.addMesh('lip_inner', {
    ...buildSocketBacks(skin),
    isLit: true,
    materials: [await model.addPlainMaterial('lip_inner', lips)],
  });
  model.addMesh('mouth_cavity', {
    ...buildMouthWall(skin),
    isLit: true,
    materials: [await model.addPlainMaterial('mouth_cavity', [0.005, 0.002, 0.002])],
  });
}

/**
 * Creates a flat disc behind each eye, which shows between lid and eyeball. The real sockets would be seen
 * edge-on and visible as dots on the skin.
 */
function buildSocketBacks({ fine, points: skin }: Skin): Surface & { shares: PointValues } {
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
    for (let part = 0; part < SOCKET_CORNERS; part++) {
      const round = (part / SOCKET_CORNERS) * 2 * Math.PI;
      points.push(left + wide * (1 + Math.cos(round)), low + tall * (1 + Math.sin(round)), back + wide);
      if (part > 1) triangles.push([first, first + part - 1, first + part]);
    }
  }
  return {
    ...createSurface(Float64Array.from(points), triangles),
    shares: createHeadWeights(points.length / 3),
  };
}

/**
 * Creates a dark wall behind the teeth, which bends back at the sides. The free model's own inside of the
 * mouth would flicker between the teeth.
 */
function buildMouthWall({ fine, base, points: skin }: Skin): Surface & { shares: PointValues } {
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
      // Make the wall deeper in the middle. Otherwise the chest would be visible through the open mouth of a
      // bowed head.
      const low = -0.2 - 0.12 * (1 - aside * aside);
      points.push(aside * wide, middle + mix(low, 0.2, row / rows), front - 0.55 - 0.16 * aside * aside);
      if (column === columns || row === rows) continue;
      const at = column * (rows + 1) + row;
      triangles.push([at, at + rows + 1, at + 1], [at + 1, at + rows + 1, at + rows + 2]);
    }
  return {
    ...createSurface(Float64Array.from(points), triangles),
    shares: createHeadWeights(points.length / 3),
  };
}
