import { bell, type Body, mix, smoothstep } from './body.ts';
import { createRandom } from './curves.ts';
import type { Skin } from './skinMesh.ts';
import { getLidHeights, getLidRimDepth } from './features.ts';
import type { Vector } from './human.ts';
import { getCellCorners, createSurface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { Person } from './people.ts';

const [WIDE, HIGH] = [512, 64];
const [COLUMNS, ROWS] = [20, 4];
/** Where the lashes begin and end: the distance from the middle of the free model's face, in decimetres. */
const [FROM, TO] = [0.215, 0.436];

/** Paints the lashes as single hairs on a dark line. They lean outwards and get thinner. */
function paintLashes(): ImageData {
  const pen = new OffscreenCanvas(WIDE, HIGH).getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('No canvas can be had');
  const random = createRandom(7);
  pen.lineCap = 'round';
  const getInk = (strength: number) => `rgb(18 12 11 / ${strength})`;
  for (let high = 1; high <= 36; high++) {
    pen.fillStyle = getInk(0.12);
    pen.fillRect(8, HIGH - high, WIDE - 16, high);
  }
  for (let hair = 0; hair < 180; hair++) {
    const x = mix(8, WIDE - 22, (hair + random()) / 180);
    const long = HIGH * mix(0.5, 0.9, random());
    const lean = mix(-2, 14, random());
    for (const [share, wide] of [
      [1, 0.8],
      [0.75, 1.8],
      [0.5, 3.2],
    ]) {
      pen.strokeStyle = getInk(0.5);
      pen.lineWidth = wide;
      pen.beginPath();
      pen.moveTo(x, HIGH);
      pen.quadraticCurveTo(x, HIGH - 0.6 * share * long, x + lean * share ** 2, HIGH - share * long);
      pen.stroke();
    }
  }
  const image = pen.getImageData(0, 0, WIDE, HIGH);
  // Transparent pixels need the lashes' colour too: at the edges, the graphics card mixes them with their
  // neighbours.
  for (let at = 0; at < image.data.length; at += 4) image.data.set([18, 12, 11], at);
  return image;
}

/** Finds the skin's points near a place of the free model's face, with a weight for each. */
function findRoot({ base }: Skin, [x, y, z]: Vector): [at: number, part: number][] {
  const near: [number, number][] = [];
  for (let i = 0; i < base.length / 3; i++) {
    const away = Math.hypot(x - base[3 * i], 2 * (y - base[3 * i + 1]), 0.4 * (z - base[3 * i + 2]));
    if (away < 0.025) near.push([i, bell(away, 0.008)]);
  }
  const sum = near.reduce((all, [, part]) => all + part, 0);
  return near.map(([at, part]) => [at, part / sum]);
}

/** Adds the lashes: strips that grow from the lids' edges. When the eye closes, the upper ones turn down. */
export async function addLashes(model: PresenterModel, body: Body, skin: Skin, { lashes }: Person) {
  const roots: ReturnType<typeof findRoot>[] = [];
  const offsets: Vector[] = [];
  const sinks: number[] = [];
  const triangles: Triangle[] = [];
  const uvs: [number, number][][] = [];
  for (const side of [1, -1])
    for (const lid of lashes.isUpperOnly ? [0] : [0, 1])
      for (let column = 0; column <= COLUMNS; column++) {
        const along = column / COLUMNS;
        const aside = mix(FROM, TO, along);
        const spot = findRoot(skin, [
          side * aside,
          getLidHeights(aside)[lid] + (lid ? 0.003 : -0.003),
          getLidRimDepth(aside) + 0.035,
        ]);
        const long =
          lashes.long * mix(0.25, 1, smoothstep(0, 0.7, along)) * mix(1, 0.8, smoothstep(0.8, 1, along));
        for (let row = 0; row <= ROWS; row++) {
          const out = row / ROWS;
          const up = lid ? -0.6 * out : 0.75 * out ** 2;
          roots.push(spot);
          offsets.push([
            side * long * mix(-0.25, 0.65, along) * out * (lid ? 0.5 : 1),
            long * up,
            0.002 + long * (lid ? 0.6 : 1.5) * out * (1 - 0.35 * out),
          ]);
          sinks.push(lid ? 0 : -long * (up + 0.8 * out));
          if (column === COLUMNS || row === ROWS) continue;
          const corners = getCellCorners(roots.length - 1, ROWS);
          // Leave out the dark line on the lower lid: it would look like make-up.
          const root = lid ? 0.45 : 0.04;
          // Add both sides of each triangle: closed lids show the other side.
          for (const half of [
            [0, 1, 2],
            [0, 2, 3],
            [2, 1, 0],
            [3, 2, 0],
          ]) {
            triangles.push(half.map((k) => corners[k][0]) as unknown as Triangle);
            uvs.push(
              half.map((k) => [
                (column + corners[k][1]) / COLUMNS,
                1 - mix(root, 0.96, (row + corners[k][2]) / ROWS),
              ]),
            );
          }
        }
      }
  const interpolate = (values: ArrayLike<number>, size = 3) =>
    Float64Array.from({ length: size * roots.length }, (_, i) =>
      roots[Math.floor(i / size)].reduce((sum, [at, part]) => sum + part * values[size * at + (i % size)], 0),
    );
  const points = interpolate(skin.points).map((value, i) => value + offsets[Math.floor(i / 3)][i % 3]);
  const getLidTurn = (morph: string, i: number) =>
    i % 3 === 1 && morph === (points[i - 1] > 0 ? 'blink_L' : 'blink_R') ? sinks[Math.floor(i / 3)] : 0;
  model.addMesh('lashes', {
    ...createSurface(points, triangles),
    uvs,
    shares: interpolate(skin.shares, 4),
    moves: Object.fromEntries(
      Object.entries(body.moves).map(([morph, by]) => [
        morph,
        interpolate(skin.fine.spread(by)).map((value, i) => value + getLidTurn(morph, i)),
      ]),
    ) as Body['moves'],
    isLit: true,
    materials: [
      model.addMaterial('lashes', {
        colour: [0.4, 0.4, 0.4],
        picture: await model.addPicture(paintLashes(), 0.9, true),
        alpha: lashes.strength,
        mode: 'BLEND',
        isLit: true,
      }),
    ],
  });
}
