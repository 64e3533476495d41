/*
 * Turns the name of a garment into a group of solids that fits around a figure's torso. The
 * positions are in the figure's standing coordinates, with the ground at height 0 and the front
 * towards +z, so the result can be added beside the torso without a placement. Sizes are fixed
 * numbers, slightly larger than the `pear` torso, and a change to that torso's profile needs
 * matching changes here.
 */
import type { Group } from 'three';
import { type Colour, darker, felt, gold, gloss, lighter, matte, metal } from '../studio/paint.ts';
import { ball, box, group, lathe, pill, ring, slab, tube } from '../studio/solids.ts';

/**
 * Each name needs its own case in `clothing`. The switch has no default, so with strict null
 * checks the compiler reports a name that was added only here.
 */
export type Clothing =
  | 'scarf'
  | 'cape'
  | 'tie'
  | 'bowtie'
  | 'overalls'
  | 'apron'
  | 'belt'
  | 'skirt'
  | 'vest'
  | 'medal'
  | 'armour'
  | 'pack'
  | 'buttons';

/** Clothes for a figure whose body has the default shape, `pear`. */
export function clothing(kind: Clothing, colour: Colour): Group {
  // The cases that derive a second shade need a colour string, while the others pass on `colour`
  // as it is, with any paint settings it has.
  const cssColour = typeof colour === 'string' ? colour : colour.colour;
  switch (kind) {
    // The ring is turned by 90 degrees to lie flat around the neck. The tube is the loose end,
    // which hangs down in front of the chest.
    case 'scarf':
      return group([
        ring(felt(colour), 0.42, 0.17, { at: [0, 1.36, 0], turn: [90, 0, 0] }),
        tube(
          felt(colour),
          [
            [0.3, 1.3, 0.42],
            [0.42, 1, 0.6],
            [0.4, 0.75, 0.62],
          ],
          [0.14, 0.17],
        ),
      ]);
    // The profile runs down the outside and back up the inside, which gives the cloth a thickness
    // of about 0.1 at the hem. The shift to z = -0.26 moves it towards the back, and the clasp
    // sits at the front of the neck.
    case 'cape':
      return group([
        lathe(
          matte(colour),
          [
            [0.42, 1.42],
            [0.72, 1],
            [1, 0.25],
            [0.9, 0.22],
            [0.6, 1],
            [0.36, 1.38],
          ],
          { at: [0, 0, -0.26], size: [1, 1, 0.7] },
        ),
        ball(gold(), 0.11, { at: [0, 1.36, 0.44] }),
      ]);
    // The turn of -10 degrees leans the upper end back, because the torso becomes narrower towards
    // the neck.
    case 'tie':
      return group([
        ball(colour, [0.12, 0.1, 0.08], { at: [0, 1.28, 0.44] }),
        slab(
          colour,
          [
            [-0.07, 0.25],
            [0.07, 0.25],
            [0.15, -0.25],
            [0, -0.4],
            [-0.15, -0.25],
          ],
          0.09,
          { at: [0, 0.98, 0.55], turn: [-10, 0, 0] },
        ),
      ]);
    case 'bowtie':
      return group([
        ...[-1, 1].map((side) => ball(colour, [0.2, 0.15, 0.1], { at: [side * 0.18, 1.26, 0.48] })),
        ball(darker(cssColour, 0.2), 0.09, { at: [0, 1.26, 0.53] }),
      ]);
    // The trousers have a radius of 0.645 at height 0.6, where the torso has 0.6. This margin
    // keeps the shirt from showing through. The straps run from the bib over the shoulders to the
    // back.
    case 'overalls':
      return group([
        lathe(colour, [
          [0, 0.28],
          [0.46, 0.33],
          [0.645, 0.6],
          [0.6, 0.88],
          [0.54, 0.93],
        ]),
        box(colour, 0.62, 0.42, 0.2, { at: [0, 1.02, 0.43], turn: [-12, 0, 0] }),
        ...[-1, 1].flatMap((side) => [
          tube(
            colour,
            [
              [side * 0.25, 1.18, 0.48],
              [side * 0.33, 1.46, 0.12],
              [side * 0.28, 1.3, -0.36],
            ],
            0.075,
          ),
          ball(gold(), 0.07, { at: [side * 0.24, 1.15, 0.52] }),
        ]),
      ]);
    case 'apron':
      return group([
        box(matte(colour), 0.75, 0.85, 0.14, { at: [0, 0.82, 0.56], turn: [-8, 0, 0], edgeRadius: 0.07 }),
        ring(matte(colour), 0.58, 0.05, { at: [0, 0.85, 0], turn: [90, 0, 0] }),
      ]);
    case 'belt':
      return group([
        ring(matte(colour), 0.57, 0.09, { at: [0, 0.74, 0], turn: [90, 0, 0] }),
        box(gold(), 0.26, 0.22, 0.12, { at: [0, 0.74, 0.63] }),
      ]);
    // The profile ends on the axis at height 0.5, so the skirt is closed from below and the view
    // doesn't reach into it.
    case 'skirt':
      return group([
        lathe(colour, [
          [0.4, 0.95],
          [0.62, 0.75],
          [0.92, 0.4],
          [0.86, 0.33],
          [0.5, 0.45],
          [0, 0.5],
        ]),
      ]);
    case 'vest':
      return group([
        lathe(matte(colour), [
          [0.56, 0.62],
          [0.61, 0.68],
          [0.58, 1.0],
          [0.43, 1.38],
          [0.34, 1.44],
        ]),
        box(lighter(cssColour, 0.75), 0.2, 0.75, 0.1, { at: [0, 0.98, 0.52], turn: [-13, 0, 0] }),
      ]);
    case 'medal':
      return group([
        tube(
          '#4d7cff',
          [
            [-0.25, 1.38, 0.3],
            [0, 0.98, 0.56],
            [0.25, 1.38, 0.3],
          ],
          0.05,
        ),
        ball(gold(), [0.19, 0.19, 0.08], { at: [0, 0.86, 0.6] }),
      ]);
    // Unlike the vest, this profile starts and ends on the axis, so it is a closed shell over the
    // whole chest.
    case 'armour':
      return group([
        lathe(metal(colour), [
          [0, 0.6],
          [0.6, 0.62],
          [0.63, 0.75],
          [0.59, 1.08],
          [0.42, 1.42],
          [0, 1.5],
        ]),
        ...[-1, 1].map((side) => ball(metal(colour), [0.3, 0.24, 0.28], { at: [side * 0.54, 1.36, 0] })),
      ]);
    // The bag is at negative z, behind the figure, and the straps come over the shoulders to the
    // front.
    case 'pack':
      return group([
        box(colour, 0.85, 0.95, 0.42, { at: [0, 0.98, -0.62], edgeRadius: 0.18 }),
        ...[-1, 1].map((side) =>
          tube(
            darker(cssColour, 0.2),
            [
              [side * 0.3, 1.42, -0.2],
              [side * 0.36, 1.32, 0.35],
              [side * 0.42, 0.85, 0.44],
            ],
            0.07,
          ),
        ),
      ]);
    // The depth falls with the height, from 0.61 at the lowest button to 0.5 at the highest, to
    // follow the torso's slope. The fallback of 0.5 only satisfies the type of an array access.
    case 'buttons':
      return group(
        [0.62, 0.88, 1.14].map((y, i) =>
          pill(gloss(colour), 0.075, 0.151, { at: [0, y, [0.61, 0.58, 0.5][i] ?? 0.5] }),
        ),
      );
  }
}
