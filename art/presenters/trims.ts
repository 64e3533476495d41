import { type Ground, depthAt, placeAt, type Profile, sweep } from './cloth.ts';
import { bell, mix, step } from './curves.ts';
import { surface, type Triangle } from './mesh.ts';
import type { Garment } from './people.ts';
import type { Neckline, Part } from './top.ts';

/** `over` is the garment's neckline, `inner` that of what is worn under it. */
type Trim = (garment: Garment, ground: Ground, over: Neckline, inner: Neckline) => Part[];
/** Beside and behind the neck, edges sink into the body: nobody looks between them. */
const isBehind = (around: number) => step(0.8, 2.2, Math.abs(around));
/** Flat, with round edges */
const band = (around: number, wide: number, thick: number): Profile => [
  [-0.05, -0.02],
  [-0.045, thick * 0.6],
  [-0.02, thick],
  [wide * 0.5, thick * 1.1],
  [wide - 0.03, thick],
  [wide, thick * 0.5],
  [wide - 0.01, -0.03 - 0.25 * isBehind(around)],
];
export const TRIMS: Readonly<Record<Garment['style'], Trim>> = {
  jumper: ({ colour, band: wide = 0.2 }, ground, over) => [
    { name: 'collar', colour, ...sweep(ground, over, 108, (around) => band(around, wide, 0.04)) },
  ],
  hoodie: ({ colour, tee = colour }, ground, over, inner) => [
    {
      name: 'tee',
      colour: tee,
      ...sweep(ground, inner, 72, (around) =>
        [[-0.9, -0.12] as const, [-0.4, -0.03] as const, ...band(around, 0.14, 0.02)].map(
          ([along, lift]) => [along - 0.14, lift - 0.5 * step(0.95, 1.25, Math.abs(around))] as const,
        ),
      ),
    },
    { name: 'hood', colour, ...sweep(ground, over, 90, hoodAt) },
    { name: 'cords', colour: tee, ...cordsOf(ground, over) },
  ],
};

/** They come out of the hood's seam, and hang. */
function cordsOf(ground: Ground, over: Neckline) {
  const LONG = 20;
  const ROUND = 6;
  const points: number[] = [];
  const marks: [number, number][] = [];
  const triangles: Triangle[] = [];
  for (const side of [-1, 1]) {
    const first = points.length / 3;
    const start = placeAt(ground, over, side * 0.36, -0.2);
    for (let i = 0; i <= LONG; i++) {
      const part = i / LONG;
      const down = 1.15 * part;
      const x = start[0] + side * (0.05 * Math.sin(2.6 * part) - 0.02);
      const y = start[1] - down;
      const z = depthAt(ground, x, y) + 0.035 + 0.1 * bell(part, 0.18) - 0.25 * step(0.07, 0, part);
      for (let k = 0; k < ROUND; k++) {
        const angle = (2 * Math.PI * k) / ROUND;
        const thick = i === LONG ? 0 : 0.026 * (part > 0.9 ? 1.35 : 1);
        points.push(x + thick * Math.cos(angle), y, z + thick * Math.sin(angle));
        marks.push([k / ROUND / 5, down]);
        if (i === LONG) continue;
        const at = (a: number, b: number) => first + (i + a) * ROUND + ((k + b) % ROUND);
        triangles.push([at(0, 0), at(0, 1), at(1, 1)], [at(0, 0), at(1, 1), at(1, 0)]);
      }
    }
  }
  return { ...surface(Float64Array.from(points), triangles), marks };
}

/** A roll, thick in the nape and flat where it ends */
function hoodAt(around: number): Profile {
  const back = (1 - Math.cos(around)) / 2;
  const wide = mix(0.28, 0.75, back ** 0.7);
  const high = mix(0.1, 0.42, back ** 0.8);
  const arch = Array.from({ length: 12 }, (_, i) => {
    const part = i / 11;
    const up = Math.sin(Math.PI * part) ** 0.55;
    return [mix(-wide, 0.1 + 0.1 * back, part), -0.03 + high * up * mix(0.75, 1.15, part)] as const;
  });
  return [...arch, [0.1 + 0.1 * back, -0.03 - 0.3 * isBehind(around)]];
}
