import { ExtrudeGeometry, type Group, Shape } from 'three';
import { gloss, striped } from '../studio/paint.ts';
import { group, post, solid, type Placement } from '../studio/solids.ts';

/**
 * A round floor with a gap, like a cake without one of its slices. The gap is at +x and `gapDegrees` wide.
 * The floor's upper side is at height 0.
 */
export function roundFloor(colour: string, radius: number, gapDegrees: number, where: Placement = {}): Group {
  const shape = new Shape();
  const start = ((gapDegrees / 2) * Math.PI) / 180;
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

/**
 * A pole with round floors. The first floor is at height 0. Each further one is `floorDistance` units lower
 * and turned a little more.
 */
export function helixTower(
  floorCount: number,
  colours: readonly string[],
  floorDistance = 2.2,
  radius = 2.6,
  where: Placement = {},
): Group {
  return group(
    [
      post(
        striped('#ffffff', colours[0] ?? '#ff6fa8', 'rows', 0.7),
        0.55,
        0.55,
        floorCount * floorDistance + 2,
        {
          at: [0, -floorCount * floorDistance, 0],
        },
      ),
      ...Array.from({ length: floorCount }, (_, i) =>
        roundFloor(colours[i % colours.length] ?? '#ff6fa8', radius, 80, {
          at: [0, -i * floorDistance, 0],
          turn: [0, i * 47 - 60, 0],
        }),
      ),
    ],
    where,
  );
}
