import { type Mesh, TorusGeometry } from 'three';
import { type Colour, gloss, striped } from '../studio/paint.ts';
import { solid, type Placement } from '../studio/solids.ts';

/** A ring lying flat, so that stripes can run round it: swim rings, lifebelts, tyres. */
export function hoop(colour: Colour, radius: number, thickness: number, where: Placement = {}): Mesh {
  return solid(colour, new TorusGeometry(radius, thickness, 20, 56).rotateX(Math.PI / 2), where);
}

export const swimRing = (colour = '#ff4d5a', where: Placement = {}): Mesh =>
  hoop(striped(gloss(colour), '#ffffff', 'rays', 4), 0.78, 0.27, where);
