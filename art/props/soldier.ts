/*
 * Dresses the shared figure as a toy soldier with a helmet and a plunger gun. Both props are built
 * once, when the module loads, and each call of `soldier` passes on the same two objects.
 */
import { figure } from '../figure/figure.ts';
import { gloss, matte } from '../studio/paint.ts';
import { ball, group, lathe, pill, post, type Placement } from '../studio/solids.ts';

/**
 * Placed at head height already, around y 2.6, because it goes to the figure without a placement
 * of its own.
 */
export const potHelmet = group([
  ball(gloss('#ff4b4b'), [1.08, 0.86, 1.06], { at: [0, 2.62, 0.02] }),
  ball(gloss('#fff4e0'), [1.2, 0.1, 1.18], { at: [0, 2.6, 0.04] }),
  pill(matte('#2b2638'), 0.12, 1.1, { at: [1.62, 2.62, 0], turn: [0, 0, 90] }),
]);
/** A toy gun that shoots rubber plungers. They stick to things and do no harm. */
export const plungerGun = group([
  pill(gloss('#ff8a1f'), 0.26, 1.7, { turn: [90, 0, 0], at: [0, 0, 0.4] }),
  post(gloss('#ffd23f'), 0.2, 0.2, 0.5, { at: [0, -0.55, 0] }),
  pill(matte('#c98a4b'), 0.09, 1.2, { turn: [90, 0, 0], at: [0, 0, 1.6] }),
  lathe(
    gloss('#ff3b47'),
    [
      [0, 0.3],
      [0.16, 0.28],
      [0.3, 0.05],
      [0.5, -0.2],
      [0.42, -0.22],
      [0, 0],
    ],
    { at: [0, 0, 2.2], turn: [-90, 0, 0] },
  ),
]);
/**
 * Both hand positions are the same for each `pose`, and the gun goes to the right hand. The gun is
 * modelled around its own origin and points along +z.
 */
export const soldier = (pose: 'push' | 'cheer', mood: 'strain' | 'wow' | 'angry', where: Placement = {}) =>
  figure(
    {
      topColour: '#5f8a4a',
      sleeves: 'long',
      legColour: '#4a6a3a',
      dress: 'belt',
      dressColour: '#3a2a1a',
      pose,
      stance: { rightHand: [0.6, 1.45, 1.1], leftHand: [-0.3, 1.3, 1.1] },
      holds: { rightHand: plungerGun },
      face: { mood },
      extraObjects: [potHelmet],
    },
    where,
  );
