import type { Group } from 'three';
import { type Face, face } from '../studio/face.ts';
import { lighter, paint } from '../studio/paint.ts';
import { ball, box, group, type Placement } from '../studio/solids.ts';

/** A cube of jelly one unit wide around the origin; with a face it is a character. */
export function jellyCube(colour: string, faceTraits: Face | false = {}, where: Placement = {}): Group {
  const jelly = paint(colour, { roughness: 0.12, lacquer: 1, glow: 0.12 });
  const body = box(jelly, 1, 1, 1, { edgeRadius: 0.24 });
  return group(
    [
      body,
      faceTraits ? face(body, { eyesCentre: [0, -0.02], size: 0.46, ...faceTraits }) : undefined,
      ball(paint(lighter(colour, 0.75), { glow: 0.25 }), [0.12, 0.05, 0.04], {
        at: [-0.26, 0.35, 0.47],
        turn: [0, 0, 14],
      }),
    ],
    where,
  );
}
