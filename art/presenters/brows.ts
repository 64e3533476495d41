import { type Body, mix, step } from './body.ts';
import { chances } from './curves.ts';
import type { Skin } from './face.ts';
import type { Points } from './human.ts';
import type { Triangle } from './mesh.ts';
import type { Model } from './model.ts';
import type { Person } from './people.ts';

const [WIDE, HIGH] = [512, 128];
/** On the free model: from the nose outwards, and how much higher and lower than its middle the strip reaches */
const [FROM, TO, REACH] = [0.12, 0.585, 0.075];
const [COLUMNS, ROWS] = [22, 4];

/** Hair by hair, from the nose outwards: upright at first, then along the brow */
function paintBrow({ full, inner, outer, soft = 0 }: Person['brows'], colour: readonly number[]): ImageData {
  const pen = new OffscreenCanvas(WIDE, HIGH).getContext('2d', { willReadFrequently: true });
  if (!pen) throw new Error('No canvas can be had');
  const next = chances(3);
  pen.lineCap = 'round';
  for (let hair = 0; hair < 700 * (1 + 1.6 * soft); hair++) {
    const along = next() ** 0.9;
    const half =
      ((full * HIGH) / REACH / 2) *
      mix(1, outer, step(0.4, 1, along)) *
      mix(0.7 - 0.3 * soft, 1, step(0, 0.2, along));
    const aside = next() + next() - 1;
    const [x, y] = [WIDE * (0.04 + 0.84 * along), HIGH / 2 + half * aside];
    // Those below grow up, those above down: they meet in the middle.
    const rise = mix(mix(1.1, 0.3, step(0, 0.3, along)), -0.2, step(0.4, -0.9, aside));
    const length = mix(22, 36, next());
    const light = mix(0.8, 1.25, next());
    const strength =
      mix(inner, 1, step(0, 0.3, along)) *
      mix(0.3, 0.7, next()) *
      (1 - 0.4 * Math.abs(aside)) *
      mix(1, 0.7 * step(-0.02, 0.27, along - 0.1 * Math.abs(aside)), soft) *
      mix(1, 0.55, step(0.6, 1, along));
    pen.strokeStyle = `rgb(${colour.map((value) => value * light).join(' ')} / ${strength})`;
    pen.lineWidth = mix(1.6, 2.8, next()) * (1 - 0.25 * soft);
    pen.beginPath();
    pen.moveTo(x, y);
    pen.quadraticCurveTo(x + 0.5 * length, y - 0.6 * rise * length, x + length, y - 0.7 * rise * length);
    pen.stroke();
  }
  const image = pen.getImageData(0, 0, WIDE, HIGH);
  // What is blended takes on the colour beside it.
  for (let at = 0; at < image.data.length; at += 4) if (image.data[at + 3] < 30) image.data.set(colour, at);
  return image;
}

/** Where a place on the free model's face lies: in which triangle of the skin, and each corner's part in it */
function findOn({ base, triangles }: Skin) {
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

/** Two strips that lie on the skin and go with it: over their whole height alike, or brows would swell. */
export async function addBrows(model: Model, body: Body, skin: Skin, { brows, hair }: Person) {
  const find = findOn(skin);
  const triangles: Triangle[] = [];
  const uvs: [number, number][][] = [];
  const spots: ReturnType<typeof find>[] = [];
  const [first, arch, last] = brows.high;
  for (const side of [1, -1])
    for (let column = 0; column <= COLUMNS; column++)
      for (let row = 0; row <= ROWS; row++) {
        const along = column / COLUMNS;
        const middle = mix(first, last, along) + arch * Math.sin(Math.PI * along ** 1.25);
        const up = (2 * row) / ROWS - 1;
        spots.push(find(side * mix(FROM, TO, along), middle + REACH * up));
        if (column === COLUMNS || row === ROWS) continue;
        const at = spots.length - 1;
        const corners = [
          [at, 0, 0],
          [at + ROWS + 1, 1, 0],
          [at + ROWS + 2, 1, 1],
          [at + 1, 0, 1],
        ] as const;
        for (const half of [
          [0, 1, 2],
          [0, 2, 3],
        ]) {
          const turned = side > 0 ? half : half.toReversed();
          triangles.push(turned.map((k) => corners[k][0]) as unknown as Triangle);
          uvs.push(turned.map((k) => [(column + corners[k][1]) / COLUMNS, 1 - (row + corners[k][2]) / ROWS]));
        }
      }
  const spread = (values: ArrayLike<number>, size = 3) =>
    Float64Array.from({ length: size * spots.length }, (_, i) => {
      const { at, parts } = spots[Math.floor(i / size)];
      return parts.reduce((sum, part, k) => sum + part * values[size * at[k] + (i % size)], 0);
    });
  const stiff = (by: Points): Points =>
    by.map((value, i) => {
      if (i % 3 === 2) return value;
      const first = 3 * (ROWS + 1) * Math.floor(i / 3 / (ROWS + 1)) + (i % 3);
      return (by[first + 3] + by[first + 6] + by[first + 9]) / 3;
    });
  const normals = spread(skin.normals);
  model.add('brows', {
    points: spread(skin.points).map((value, i) => value + 0.012 * normals[i]),
    normals,
    triangles,
    uvs,
    shares: spread(skin.shares, 4),
    moves: Object.fromEntries(
      Object.entries(body.moves).map(([morph, by]) => [morph, stiff(spread(skin.fine.spread(by)))]),
    ) as Body['moves'],
    isSteady: true,
    materials: [
      model.material('brows', {
        colour: [0.4, 0.4, 0.4],
        picture: await model.picture(
          paintBrow(
            brows,
            hair.colour.map((value) => value * brows.tone),
          ),
          0.9,
        ),
        alpha: brows.strength,
        mode: 'BLEND',
        roughness: 1,
        gloss: 0,
      }),
    ],
  });
}
