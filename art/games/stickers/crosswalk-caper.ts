/*
 * Builds six models for a road-crossing theme, most of them pairing a hazard with the character
 * described by `heroes.hopper`. The character appears either as a whole figure or, through a small
 * local helper, as a head with a chosen mood. Parts that must tilt together share a group, and the
 * outer placement is applied after the inner ones.
 */
import { figure, headOf } from '../../figure/figure.ts';
import { flyingSaucer } from '../../props/aircraft.ts';
import { bird } from '../../props/bird.ts';
import { boulder } from '../../props/boulder.ts';
import { flame } from '../../props/things.ts';
import { face, type Mood } from '../../studio/face.ts';
import { gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, post, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/**
 * The spread comes first, so `face` replaces whatever face the hero entry holds instead of merging
 * with it. headOf gets no placement here; the wrapping group supplies it.
 */
const hopper = (mood: Mood, where: Placement) => group([headOf({ ...heroes.hopper, face: { mood } })], where);

export const stickers: Stickers = {
  // The inner `bird` is the imported function: an object key does not create a name in scope, so
  // this is no recursion. The same holds for `boulder` below.
  bird: () =>
    group([
      bird(
        '#8a5230',
        { headColour: '#fff6e8', hasClaws: true, wingDegrees: 58, face: { mood: 'happy', eyeSize: 1.2 } },
        { at: [-0.5, 0.9, 0], turn: [0, 24, -14], size: 0.95 },
      ),
      figure(
        { ...heroes.hopper, pose: 'fall', face: { mood: 'laugh' } },
        { at: [0.75, -2.9, 0.4], turn: [0, -14, 26], size: 0.85 },
      ),
    ]),
  train: () => {
    const nose = group([ball(gloss('#ff3d4f'), [1.35, 1.3, 1.5])]);
    // The post is turned 90 about x to lie along z, behind the nose. The three side boxes exist at
    // x = 1.26 alone, and the -38 turn about y swings that side to the front; a turn the other way
    // would hide them.
    return group(
      [
        post(gloss('#ff3d4f'), 1.34, 1.34, 2.8, { at: [0, 0, -3], turn: [90, 0, 0], size: [1, 1, 0.97] }),
        nose,
        box(gloss('#8fe0ff'), 1.7, 0.62, 0.5, { at: [0, 0.72, 0.98], turn: [-34, 0, 0], edgeRadius: 0.22 }),
        face(nose, { mood: 'angry', eyesCentre: [0, -0.12], size: 1.25, eyes: 'white', cheeks: false }),
        box(matte('#ffffff'), 2.4, 0.34, 1.4, { at: [0, -1.05, 0.5], edgeRadius: 0.16 }),
        ...[-0.6, -1.5, -2.4].map((z) =>
          box(gloss('#fff4d8'), 0.2, 0.5, 0.62, { at: [1.26, 0.3, z], edgeRadius: 0.09 }),
        ),
      ],
      { turn: [6, -38, 6] },
    );
  },
  ufo: () =>
    group([
      flyingSaucer('#c7a4ff', true, { at: [0, 1.25, 0], turn: [10, 0, -8], size: 1.05 }),
      hopper('scared', { at: [0.25, -1.25, 0.9], turn: [0, 0, 18], size: 0.72 }),
    ]),
  // The white stripes are slightly bigger than the slab they cross, so their surfaces don't
  // coincide and flicker. The slab's top is at -1.35 + 0.25 = -1.1, the stripes' at -1.34 + 0.27 =
  // -1.07.
  boulder: () =>
    group(
      [
        box(matte('#5d6478'), 3.7, 0.5, 1.5, { at: [0, -1.35, 0], edgeRadius: 0.16 }),
        ...[-1.2, 0, 1.2].map((x) =>
          box('#ffffff', 0.62, 0.54, 1.52, { at: [x, -1.34, 0.01], edgeRadius: 0.05 }),
        ),
        boulder('#a08f86', {}, { at: [0.1, 0.05, 0.2], turn: [0, 0, -14], size: 1.05 }),
      ],
      { turn: [10, -12, 8] },
    ),
  // Flame and rock share one group, so the 34 degree turn keeps them in line with each other,
  // while the head stays outside it and has its own tilt.
  meteor: () =>
    group([
      hopper('dizzy', { at: [1.15, -1.75, 0.4], turn: [0, 0, -14], size: 0.68 }),
      group(
        [
          flame({ at: [0, -0.35, -0.8], size: [2.7, 3.4, 1.2] }),
          boulder('#6d5a66', false, { at: [0, -0.35, 0], size: 0.9 }),
        ],
        { at: [-0.25, 0.1, 0], turn: [0, 0, 34] },
      ),
    ]),

  hopper: () =>
    figure(
      { ...heroes.hopper, pose: 'jump', face: { mood: 'laugh' } },
      { at: [0, -1.7, 0], turn: [0, -18, -12] },
    ),
};
