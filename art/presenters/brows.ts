import { type Body, mix, smoothstep } from './body.ts';
import { createRandom } from './curves.ts';
import type { SkinMesh } from './skinMesh.ts';
import type { Points } from './human.ts';
import { getGridCellCorners, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { PresenterAppearance } from './people.ts';

const [WIDE, HIGH] = [512, 128];
/**
 * Where a brow lies on the base model, in decimetres: the distance of both ends from the middle of the face,
 * and half of its height.
 */
const [INNER_END, OUTER_END, HALF_HEIGHT] = [0.1, 0.585, 0.075];
const [COLUMNS, ROWS] = [22, 4];

/**
 * Paints a brow: first a soft shadow, then single hairs. Near the nose the hairs are upright, then they
 * follow the brow.
 */
function paintBrow(
  { halfHeight, innerDensity, outerHeight, softness = 0 }: PresenterAppearance['brows'],
  colour: readonly number[],
): ImageData {
  const context = new OffscreenCanvas(WIDE, HIGH).getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('No canvas can be had');
  const random = createRandom(3);
  context.lineCap = 'round';
  const getHalfHeight = (share: number) =>
    ((halfHeight * HIGH) / HALF_HEIGHT / 2) *
    mix(1, outerHeight, smoothstep(0.45, 1, share)) *
    mix(0.72 - 0.2 * softness, 1, smoothstep(0, 0.25, share));
  const getStrength = (share: number) =>
    mix(innerDensity, 1, smoothstep(0, mix(0.2, 0.35, softness), share)) *
    mix(1, 0.5, smoothstep(0.7, 1, share));
  const getInk = (light: number, strength: number) =>
    `rgb(${colour.map((value) => Math.min(255, value * light)).join(' ')} / ${strength})`;
  const getX = (share: number) => WIDE * mix(0.05, 0.93, share);

  context.filter = 'blur(7px)';
  for (let share = 0.03; share < 0.96; share += 0.012) {
    context.fillStyle = getInk(1, 0.2 * getStrength(share));
    context.beginPath();
    context.ellipse(getX(share), HIGH / 2, 12, 0.75 * getHalfHeight(share), 0, 0, 7);
    context.fill();
  }
  context.filter = 'none';
  for (let hair = 0; hair < 420; hair++) {
    const share = random() ** 0.95;
    const offCentre = 0.95 * (random() + random() - 1);
    const [x, y] = [getX(share) - 14, HIGH / 2 + getHalfHeight(share) * offCentre];
    // The lower hairs grow upwards and the upper ones downwards, so that they meet in the middle.
    const rise = mix(
      mix(1.5, 0.35, smoothstep(0, 0.28, share)),
      -0.25,
      smoothstep(0.35, -0.9, offCentre) * smoothstep(0.05, 0.3, share),
    );
    const length =
      mix(26, 46, random()) *
      mix(0.75, 1, smoothstep(0, 0.3, share)) *
      mix(1, 0.75, smoothstep(0.6, 1, share));
    const [dx, dy] = [length / Math.hypot(1, rise), (-length * rise) / Math.hypot(1, rise)];
    const strength = getStrength(share) * mix(0.25, 0.6, random()) * (1 - 0.45 * Math.abs(offCentre));
    const wide = mix(1.3, 2.3, random());
    context.strokeStyle = getInk(mix(0.7, 1.35, random()), strength);
    // Draw each hair twice, the second time thicker and shorter: so its end is thin.
    for (const [share, width] of [
      [1, 0.55],
      [0.62, 1],
    ]) {
      context.lineWidth = wide * width;
      context.beginPath();
      context.moveTo(x, y);
      context.quadraticCurveTo(x + 0.5 * share * dx, y + 0.65 * share * dy, x + share * dx, y + share * dy);
      context.stroke();
    }
  }
  const image = context.getImageData(0, 0, WIDE, HIGH);
  // Transparent pixels need the hair's colour too: at the edges, the graphics card mixes them with their
  // neighbours.
  for (let offset = 0; offset < image.data.length; offset += 4)
    if (image.data[offset + 3] < 12) image.data.set(colour, offset);
  return image;
}

/**
 * The returned function finds the triangle of the skin at a point of the base model's face. `weights`: how
 * near the point is to each of the triangle's corners.
 */
function createSkinLookup({ baseModelPoints, triangles }: SkinMesh) {
  const browTriangles = triangles.filter((corners) =>
    corners.every(
      (i) => baseModelPoints[3 * i + 2] > 0.9 && Math.abs(baseModelPoints[3 * i + 1] - 7.4) < 0.3,
    ),
  );
  return (x: number, y: number): { corners: Triangle; weights: readonly number[] } => {
    for (const corners of browTriangles) {
      const [[ax, ay], [bx, by], [cx, cy]] = corners.map((i) => [
        baseModelPoints[3 * i],
        baseModelPoints[3 * i + 1],
      ]);
      const area = (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);
      if (area <= 0) continue;
      const second = ((x - ax) * (cy - ay) - (y - ay) * (cx - ax)) / area;
      const third = ((bx - ax) * (y - ay) - (by - ay) * (x - ax)) / area;
      if (Math.min(second, third, 1 - second - third) >= -1e-6)
        return { corners, weights: [1 - second - third, second, third] };
    }
    throw new Error(`There is no skin at ${x} ${y}`);
  };
}

/**
 * Adds the brows: two strips that follow the skin. All points of a column move alike. Otherwise the brows
 * would get thicker when they move.
 */
export async function addBrows(
  presenterModel: PresenterModel,
  body: Body,
  skin: SkinMesh,
  { brows, hair }: PresenterAppearance,
) {
  const findSkinPoint = createSkinLookup(skin);
  const triangles: Triangle[] = [];
  const uvs: [number, number][][] = [];
  const skinPoints: ReturnType<typeof findSkinPoint>[] = [];
  const [innerHeight, archHeight, outerHeight] = brows.heights;
  for (const side of [1, -1])
    for (let column = 0; column <= COLUMNS; column++)
      for (let row = 0; row <= ROWS; row++) {
        const share = column / COLUMNS;
        const centreHeight =
          mix(innerHeight, outerHeight, share) + archHeight * Math.sin(Math.PI * share ** 1.25);
        const rowHeight = (2 * row) / ROWS - 1;
        skinPoints.push(
          findSkinPoint(side * mix(INNER_END, OUTER_END, share), centreHeight + HALF_HEIGHT * rowHeight),
        );
        if (column === COLUMNS || row === ROWS) continue;
        const corners = getGridCellCorners(skinPoints.length - 1, ROWS);
        for (const half of [
          [0, 1, 2],
          [0, 2, 3],
        ]) {
          const triangle = side > 0 ? half : half.toReversed();
          triangles.push(triangle.map((k) => corners[k][0]) as unknown as Triangle);
          uvs.push(
            triangle.map((k) => [(column + corners[k][1]) / COLUMNS, 1 - (row + corners[k][2]) / ROWS]),
          );
        }
      }
  const interpolate = (values: ArrayLike<number>, size = 3) =>
    Float64Array.from({ length: size * skinPoints.length }, (_, i) => {
      const { corners, weights } = skinPoints[Math.floor(i / size)];
      return weights.reduce((sum, weight, k) => sum + weight * values[size * corners[k] + (i % size)], 0);
    });
  const moveColumns = (offsets: Points): Points =>
    offsets.map((value, i) => {
      // A raised brow slides over the forehead: move it forward too, or it would sink into the skin.
      if (i % 3 === 2) return value + 0.25 * offsets[i - 1];
      const first = 3 * (ROWS + 1) * Math.floor(i / 3 / (ROWS + 1)) + (i % 3);
      return (offsets[first + 6] + offsets[first + 9] + offsets[first + 12]) / 3;
    });
  const normals = interpolate(skin.normals);
  presenterModel.addMesh('brows', {
    points: interpolate(skin.points).map((value, i) => value + 0.012 * normals[i]),
    normals,
    triangles,
    uvs,
    boneWeights: interpolate(skin.boneWeights, 4),
    morphOffsets: Object.fromEntries(
      Object.entries(body.morphOffsets).map(([morph, by]) => [
        morph,
        moveColumns(interpolate(skin.subdividedMesh.interpolate(by))),
      ]),
    ) as Body['morphOffsets'],
    hasBakedLight: true,
    materials: [
      presenterModel.addMaterial('brows', {
        colour: [0.4, 0.4, 0.4],
        texture: await presenterModel.addTexture(
          paintBrow(
            brows,
            // Make the brows warmer than the hair: the skin shines through them, and would make them look
            // colder.
            hair.colour.map((value, k) => value * brows.brightness * [1.12, 0.95, 0.78][k]),
          ),
          0.9,
        ),
        alpha: brows.opacity,
        mode: 'BLEND',
        hasBakedLight: true,
      }),
    ],
  });
}
