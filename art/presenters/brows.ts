import { type Body, mix, smoothstep } from './body.ts';
import { createRandom } from './curves.ts';
import type { Skin } from './skinMesh.ts';
import type { Points } from './human.ts';
import { getCellCorners, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { Person } from './people.ts';

const [WIDE, HIGH] = [512, 128];
/**
 * Where a brow lies on the free model, in decimetres: the distance of both ends from the middle of the face,
 * and half of its height.
 */
const [FROM, TO, REACH] = [0.1, 0.585, 0.075];
const [COLUMNS, ROWS] = [22, 4];

/**
 * Paints a brow: first a soft shadow, then single hairs. Near the nose the hairs are upright, then they
 * follow the brow.
 */
function paintBrow({ full, inner, outer, soft = 0 }: Person['brows'], colour: readonly number[]): ImageData {
  const pen = new OffscreenCanvas(WIDE, HIGH).getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('No canvas can be had');
  const random = createRandom(3);
  pen.lineCap = 'round';
  const getHalfHeight = (along: number) =>
    ((full * HIGH) / REACH / 2) *
    mix(1, outer, smoothstep(0.45, 1, along)) *
    mix(0.72 - 0.2 * soft, 1, smoothstep(0, 0.25, along));
  const getStrength = (along: number) =>
    mix(inner, 1, smoothstep(0, mix(0.2, 0.35, soft), along)) * mix(1, 0.5, smoothstep(0.7, 1, along));
  const getInk = (light: number, strength: number) =>
    `rgb(${colour.map((value) => Math.min(255, value * light)).join(' ')} / ${strength})`;
  const getX = (along: number) => WIDE * mix(0.05, 0.93, along);

  pen.filter = 'blur(7px)';
  for (let along = 0.03; along < 0.96; along += 0.012) {
    pen.fillStyle = getInk(1, 0.2 * getStrength(along));
    pen.beginPath();
    pen.ellipse(getX(along), HIGH / 2, 12, 0.75 * getHalfHeight(along), 0, 0, 7);
    pen.fill();
  }
  pen.filter = 'none';
  for (let hair = 0; hair < 420; hair++) {
    const along = random() ** 0.95;
    const aside = 0.95 * (random() + random() - 1);
    const [x, y] = [getX(along) - 14, HIGH / 2 + getHalfHeight(along) * aside];
    // The lower hairs grow upwards and the upper ones downwards, so that they meet in the middle.
    const rise = mix(
      mix(1.5, 0.35, smoothstep(0, 0.28, along)),
      -0.25,
      smoothstep(0.35, -0.9, aside) * smoothstep(0.05, 0.3, along),
    );
    const length =
      mix(26, 46, random()) *
      mix(0.75, 1, smoothstep(0, 0.3, along)) *
      mix(1, 0.75, smoothstep(0.6, 1, along));
    const [dx, dy] = [length / Math.hypot(1, rise), (-length * rise) / Math.hypot(1, rise)];
    const strength = getStrength(along) * mix(0.25, 0.6, random()) * (1 - 0.45 * Math.abs(aside));
    const wide = mix(1.3, 2.3, random());
    pen.strokeStyle = getInk(mix(0.7, 1.35, random()), strength);
    // Draw each hair twice, the second time thicker and shorter: so its end is thin.
    for (const [share, width] of [
      [1, 0.55],
      [0.62, 1],
    ]) {
      pen.lineWidth = wide * width;
      pen.beginPath();
      pen.moveTo(x, y);
      pen.quadraticCurveTo(x + 0.5 * share * dx, y + 0.65 * share * dy, x + share * dx, y + share * dy);
      pen.stroke();
    }
  }
  const image = pen.getImageData(0, 0, WIDE, HIGH);
  // Transparent pixels need the hair's colour too: at the edges, the graphics card mixes them with their
  // neighbours.
  for (let at = 0; at < image.data.length; at += 4) if (image.data[at + 3] < 12) image.data.set(colour, at);
  return image;
}

/**
 * Returns a function that finds the skin's triangle at a place of the free model's face, and the weight of
 * each of its corners there.
 */
function createSkinLookup({ base, triangles }: Skin) {
  const near = triangles.filter((corners) =>
    corners.every((i) => base[3 * i + 2] > 0.9 && Math.abs(base[3 * i + 1] - 7.4) < 0.3),
  );
  return (x: number, y: number): { at: Triangle; parts: readonly number[] } => {
    for (const at of near) {
      const [[ax, ay], [bx, by], [cx, cy]] = at.map((i) => [base[3 * i], base[3 * i + 1]]);
      const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
      if (area <= 0) continue;
      const second = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area;
      const third = ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area;
      if (Math.min(second, third, 1 - second - third) >= -1e-6)
        return { at, parts: [1 - second - third, second, third] };
    }
    throw new Error(`There is no skin at ${x} ${y}`);
  };
}

/**
 * Adds the brows: two strips that follow the skin. All points of a column move alike. Otherwise the brows
 * would get thicker when they move.
 */
export async function addBrows(model: PresenterModel, body: Body, skin: Skin, { brows, hair }: Person) {
  const findSkinPoint = createSkinLookup(skin);
  const triangles: Triangle[] = [];
  const uvs: [number, number][][] = [];
  const skinPoints: ReturnType<typeof findSkinPoint>[] = [];
  const [first, arch, last] = brows.high;
  for (const side of [1, -1])
    for (let column = 0; column <= COLUMNS; column++)
      for (let row = 0; row <= ROWS; row++) {
        const along = column / COLUMNS;
        const middle = mix(first, last, along) + arch * Math.sin(Math.PI * along ** 1.25);
        const up = (2 * row) / ROWS - 1;
        skinPoints.push(findSkinPoint(side * mix(FROM, TO, along), middle + REACH * up));
        if (column === COLUMNS || row === ROWS) continue;
        const corners = getCellCorners(skinPoints.length - 1, ROWS);
        for (const half of [
          [0, 1, 2],
          [0, 2, 3],
        ]) {
          const turned = side > 0 ? half : half.toReversed();
          triangles.push(turned.map((k) => corners[k][0]) as unknown as Triangle);
          uvs.push(turned.map((k) => [(column + corners[k][1]) / COLUMNS, 1 - (row + corners[k][2]) / ROWS]));
        }
      }
  const interpolate = (values: ArrayLike<number>, size = 3) =>
    Float64Array.from({ length: size * skinPoints.length }, (_, i) => {
      const { at, parts } = skinPoints[Math.floor(i / size)];
      return parts.reduce((sum, part, k) => sum + part * values[size * at[k] + (i % size)], 0);
    });
  const moveColumns = (by: Points): Points =>
    by.map((value, i) => {
      // A raised brow slides over the forehead: move it forward too, or it would sink into the skin.
      if (i % 3 === 2) return value + 0.25 * by[i - 1];
      const first = 3 * (ROWS + 1) * Math.floor(i / 3 / (ROWS + 1)) + (i % 3);
      return (by[first + 6] + by[first + 9] + by[first + 12]) / 3;
    });
  const normals = interpolate(skin.normals);
  model.addMesh('brows', {
    points: interpolate(skin.points).map((value, i) => value + 0.012 * normals[i]),
    normals,
    triangles,
    uvs,
    shares: interpolate(skin.shares, 4),
    moves: Object.fromEntries(
      Object.entries(body.moves).map(([morph, by]) => [
        morph,
        moveColumns(interpolate(skin.fine.spread(by))),
      ]),
    ) as Body['moves'],
    isLit: true,
    materials: [
      model.addMaterial('brows', {
        colour: [0.4, 0.4, 0.4],
        picture: await model.addPicture(
          paintBrow(
            brows,
            // Make the hair's colour colder: the skin shines through and makes it warmer.
            hair.colour.map((value, k) => value * brows.tone * [1.12, 0.95, 0.78][k]),
          ),
          0.9,
        ),
        alpha: brows.strength,
        mode: 'BLEND',
        isLit: true,
      }),
    ],
  });
}
