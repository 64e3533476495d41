import { bellCurve, type Body, mix, smoothstep } from './body.ts';
import { createRandom } from './curves.ts';
import type { SkinMesh } from './skinMesh.ts';
import { getEyelidEdgeHeights, getEyelidRimDepth } from './features.ts';
import type { Vector } from './human.ts';
import { getGridCellCorners, createSurface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { PresenterAppearance } from './people.ts';

const [WIDE, HIGH] = [512, 64];
const [COLUMNS, ROWS] = [20, 4];
/** Where the lashes begin and end: the distance from the middle of the base model's face, in decimetres. */
const [INNER_END, OUTER_END] = [0.215, 0.436];

/** Paints the lashes as single hairs on a dark line. They lean outwards and get thinner. */
function paintLashes(): ImageData {
  const context = new OffscreenCanvas(WIDE, HIGH).getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('No canvas can be had');
  const random = createRandom(7);
  context.lineCap = 'round';
  const getInk = (strength: number) => `rgb(18 12 11 / ${strength})`;
  for (let high = 1; high <= 36; high++) {
    context.fillStyle = getInk(0.12);
    context.fillRect(8, HIGH - high, WIDE - 16, high);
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
      context.strokeStyle = getInk(0.5);
      context.lineWidth = wide;
      context.beginPath();
      context.moveTo(x, HIGH);
      context.quadraticCurveTo(x, HIGH - 0.6 * share * long, x + lean * share ** 2, HIGH - share * long);
      context.stroke();
    }
  }
  const image = context.getImageData(0, 0, WIDE, HIGH);
  // Transparent pixels need the lashes' colour too: at the edges, the graphics card mixes them with their
  // neighbours.
  for (let at = 0; at < image.data.length; at += 4) image.data.set([18, 12, 11], at);
  return image;
}

/** Finds the points of the skin that are near a point of the base model's face, with a weight for each. */
function findRoot({ baseModelPoints }: SkinMesh, [x, y, z]: Vector): [point: number, weight: number][] {
  const nearPoints: [number, number][] = [];
  for (let i = 0; i < baseModelPoints.length / 3; i++) {
    const distance = Math.hypot(
      x - baseModelPoints[3 * i],
      2 * (y - baseModelPoints[3 * i + 1]),
      0.4 * (z - baseModelPoints[3 * i + 2]),
    );
    if (distance < 0.025) nearPoints.push([i, bellCurve(distance, 0.008)]);
  }
  const sum = nearPoints.reduce((all, [, weight]) => all + weight, 0);
  return nearPoints.map(([point, weight]) => [point, weight / sum]);
}

/**
 * Adds the lashes: strips that grow from the eyelids' edges. When the eye closes, the upper ones turn down.
 */
export async function addLashes(
  presenterModel: PresenterModel,
  body: Body,
  skin: SkinMesh,
  { lashes }: PresenterAppearance,
) {
  const roots: ReturnType<typeof findRoot>[] = [];
  const offsets: Vector[] = [];
  const blinkDrops: number[] = [];
  const triangles: Triangle[] = [];
  const uvs: [number, number][][] = [];
  for (const side of [1, -1])
    for (const lidIndex of lashes.isUpperOnly ? [0] : [0, 1])
      for (let column = 0; column <= COLUMNS; column++) {
        const share = column / COLUMNS;
        const distanceFromFaceMiddle = mix(INNER_END, OUTER_END, share);
        const root = findRoot(skin, [
          side * distanceFromFaceMiddle,
          getEyelidEdgeHeights(distanceFromFaceMiddle)[lidIndex] + (lidIndex ? 0.003 : -0.003),
          getEyelidRimDepth(distanceFromFaceMiddle) + 0.035,
        ]);
        const length =
          lashes.length * mix(0.25, 1, smoothstep(0, 0.7, share)) * mix(1, 0.8, smoothstep(0.8, 1, share));
        for (let row = 0; row <= ROWS; row++) {
          const tipShare = row / ROWS;
          const rise = lidIndex ? -0.6 * tipShare : 0.75 * tipShare ** 2;
          roots.push(root);
          offsets.push([
            side * length * mix(-0.25, 0.65, share) * tipShare * (lidIndex ? 0.5 : 1),
            length * rise,
            0.002 + length * (lidIndex ? 0.6 : 1.5) * tipShare * (1 - 0.35 * tipShare),
          ]);
          blinkDrops.push(lidIndex ? 0 : -length * (rise + 0.8 * tipShare));
          if (column === COLUMNS || row === ROWS) continue;
          const corners = getGridCellCorners(roots.length - 1, ROWS);
          // Leave out the dark line on the lower eyelid: it would look like make-up.
          const pictureStart = lidIndex ? 0.45 : 0.04;
          // Add both sides of each triangle: closed eyelids show the other side.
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
                1 - mix(pictureStart, 0.96, (row + corners[k][2]) / ROWS),
              ]),
            );
          }
        }
      }
  const interpolate = (values: ArrayLike<number>, size = 3) =>
    Float64Array.from({ length: size * roots.length }, (_, i) =>
      roots[Math.floor(i / size)].reduce(
        (sum, [point, weight]) => sum + weight * values[size * point + (i % size)],
        0,
      ),
    );
  const points = interpolate(skin.points).map((value, i) => value + offsets[Math.floor(i / 3)][i % 3]);
  const getBlinkOffset = (morph: string, i: number) =>
    i % 3 === 1 && morph === (points[i - 1] > 0 ? 'blink_L' : 'blink_R') ? blinkDrops[Math.floor(i / 3)] : 0;
  presenterModel.addMesh('lashes', {
    ...createSurface(points, triangles),
    uvs,
    boneWeights: interpolate(skin.boneWeights, 4),
    morphOffsets: Object.fromEntries(
      Object.entries(body.morphOffsets).map(([morph, by]) => [
        morph,
        interpolate(skin.subdividedMesh.interpolate(by)).map((value, i) => value + getBlinkOffset(morph, i)),
      ]),
    ) as Body['morphOffsets'],
    hasBakedLight: true,
    materials: [
      presenterModel.addMaterial('lashes', {
        colour: [0.4, 0.4, 0.4],
        texture: await presenterModel.addTexture(paintLashes(), 0.9, true),
        alpha: lashes.opacity,
        mode: 'BLEND',
        hasBakedLight: true,
      }),
    ],
  });
}
