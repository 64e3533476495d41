import type { Group, Object3D } from 'three';
import { createRandom } from '../studio/random.ts';
import { type Colour, felt, glow } from '../studio/paint.ts';
import { ball, group, applyPlacement, type Point, slab, type Placement } from '../studio/solids.ts';
import { roundCorners, starOutline } from './shapes.ts';

/** An explosion: a burst of light in a ring of smoke, with a radius of about two units. It faces +z. */
export function blast(smokeColour: Colour = '#fff1dc', where: Placement = {}): Group {
  const random = createRandom('blast');
  const burst = (colour: string, size: number, z: number, points: number) =>
    slab(glow(colour, 0.55), roundCorners(starOutline(points, 0.68), 0.06), 0.3, {
      at: [0, 0, z],
      turn: [0, 0, z * 40],
      size: [size, size, 1],
    });
  return group(
    [
      ...Array.from({ length: 13 }, (_, i) => {
        const angle = (i / 13) * Math.PI * 2;
        return ball(felt(smokeColour), random(0.5, 0.8), {
          at: [Math.cos(angle) * 1.55, Math.sin(angle) * 1.55, random(-0.5, 0)],
        });
      }),
      burst('#ff5a1f', 1.9, 0.35, 11),
      burst('#ffb01f', 1.4, 0.6, 10),
      burst('#fff3a8', 0.85, 0.85, 9),
    ],
    where,
  );
}

/** Things that an explosion throws in all directions. They lie in a ring that faces +z. */
export function flungThings(
  seed: string,
  count: number,
  radius: number,
  drawThing: (i: number) => Object3D,
  where: Placement = {},
): Group {
  const random = createRandom(`flung${seed}`);
  return group(
    Array.from({ length: count }, (_, i) => {
      const angle = ((i + random(-0.25, 0.25)) / count) * Math.PI * 2;
      const distance = radius * random(0.8, 1.15);
      const at: Point = [Math.cos(angle) * distance, Math.sin(angle) * distance, random(-1, 1.5)];
      return applyPlacement(group([drawThing(i)]), {
        at,
        turn: [random(-30, 30), random(-30, 30), random(0, 360)],
      });
    }),
    where,
  );
}
