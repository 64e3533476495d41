import type { Object3D } from 'three';
import { type Figure, figure } from '../figure/figure.ts';
import type { Stance } from '../figure/poses.ts';
import { darker, felt, gloss, lighter } from '../studio/paint.ts';
import { group } from '../studio/solids.ts';

/**
 * The figures of two teams that pull on one rope. The page changes a figure's hue to the colour of its team.
 * So everything except white and black must have the same hue.
 */
const traits = (colour: string): Figure => ({
  colour: felt(colour),
  head: 'wide',
  headSize: 0.96,
  inner: lighter(colour, 0.45),
  muzzle: lighter(colour, 0.55),
  body: 'barrel',
  belly: lighter(colour, 0.5),
  gloves: gloss('#ffffff'),
  shoes: gloss(darker(colour, 0.42)),
});

const KINDS = {
  red: { ...traits('#ee1f1b'), ears: 'cat', snout: 'cat' },
  blue: { ...traits('#0f72f2'), ears: 'bear', snout: 'bear' },
} as const satisfies Record<string, Figure>;

export type Tugger = keyof typeof KINDS;

/** The posture of a figure that leans back and pulls. */
const PULL: Partial<Stance> = {
  left: [-0.16, 0.62, 1.62],
  right: [0.16, 0.66, 1.28],
  leftFoot: [-0.36, 0, 1.2],
  rightFoot: [0.36, 0, -0.1],
  lean: [-24, 0, 0],
};

/** Draws a pulling figure. The red one looks to the right, the blue one to the left. */
export const pulling = (who: Tugger): Object3D => {
  const side = who === 'red' ? 1 : -1;
  return group([
    figure(
      {
        ...KINDS[who],
        pose: 'pull',
        stance: { ...PULL, nod: [18, side * -30, 0] },
        face: { mood: 'strain', size: 1.15, drop: 1.25, cheeks: false },
      },
      { turn: [0, side * 66, 0] },
    ),
  ]);
};

export const winning = (who: Tugger): Object3D =>
  figure(
    { ...KINDS[who], pose: 'jump', face: { mood: 'laugh', size: 1.05, cheeks: false } },
    { turn: [0, who === 'red' ? 14 : -14, 0] },
  );
