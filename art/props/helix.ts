import { ExtrudeGeometry, type Group, Shape } from 'three';
import { gloss, striped } from '../studio/paint.ts';
import { group, post, solid, type Where } from '../studio/solids.ts';

/** A floor like a cake with a slice missing: `gap` degrees wide, open towards `turn`. Its top is at 0. */
export function cakeFloor(colour: string, radius: number, gap: number, where: Where = {}): Group {
  const shape = new Shape();
  const start = ((gap / 2) * Math.PI) / 180;
  const end = Math.PI * 2 - start;
  shape.absarc(0, 0, radius, start, end, false);
  shape.absarc(0, 0, radius * 0.2, end, start, true);
  shape.closePath();
  const geometry = new ExtrudeGeometry(shape, {
    depth: 0.3,
    bevelThickness: 0.12,
    bevelSize: 0.12,
    bevelOffset: -0.12,
    bevelSegments: 4,
    curveSegments: 40,
  });
  return group([solid(gloss(colour), geometry.rotateX(Math.PI / 2), { at: [0, -0.12, 0] })], where);
}

/** The pole and its floors, `step` apart from 0 downwards, each turned a little further. */
export function helixTower(
  floors: number,
  colours: readonly string[],
  step = 2.2,
  radius = 2.6,
  where: Where = {},
): Group {
  return group(
    [
      post(striped('#ffffff', colours[0] ?? '#ff6fa8', 'rows', 0.7), 0.55, 0.55, floors * step + 2, {
        at: [0, -floors * step, 0],
      }),
      ...Array.from({ length: floors }, (_, i) =>
        cakeFloor(colours[i % colours.length] ?? '#ff6fa8', radius, 80, {
          at: [0, -i * step, 0],
          turn: [0, i * 47 - 60, 0],
        }),
      ),
    ],
    where,
  );
}
