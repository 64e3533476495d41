/*
 * Builds reward and keepsake models, from a wrapped gift to a bottle, by listing solids around a
 * local origin and passing `where` to the outermost group. Parts that must move or face together
 * are grouped first: the chest's lid sits in two nested groups so that it swings about a hinge,
 * and each spike of the crown is turned outwards with its jewels. The chest also calls the coin
 * function to fill itself.
 */
import type { Group } from 'three';
import { type Colour, darker, felt, gloss, gold, lighter, matte, metal, paint } from '../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../studio/solids.ts';
import { outlines, roundCorners } from './shapes.ts';

const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/** A wrapped present, one unit wide, around the origin. */
export function gift(
  colour: Colour = '#ff3d5e',
  ribbonColour: Colour = gold('#ffd34d'),
  where: Placement = {},
): Group {
  // The ribbon strips are slightly longer than the boxes they cross, 1.03 against 1 on the body
  // and 1.17 against 1.14 on the lid, so that they show on the surface. The bow's loops begin and
  // end at x = 0 near height 0.47, where the knot hides their ends.
  return group(
    [
      box(colour, 1, 0.74, 1, { at: [0, -0.12, 0], edgeRadius: 0.1 }),
      box(lighter(getCssColour(colour), 0.12), 1.14, 0.24, 1.14, { at: [0, 0.32, 0], edgeRadius: 0.09 }),
      box(ribbonColour, 0.22, 0.78, 1.03, { at: [0, -0.11, 0], edgeRadius: 0.04 }),
      box(ribbonColour, 1.03, 0.78, 0.22, { at: [0, -0.11, 0], edgeRadius: 0.04 }),
      box(ribbonColour, 0.24, 0.27, 1.17, { at: [0, 0.33, 0], edgeRadius: 0.05 }),
      box(ribbonColour, 1.17, 0.27, 0.24, { at: [0, 0.33, 0], edgeRadius: 0.05 }),
      ...[-1, 1].map((side) =>
        tube(
          ribbonColour,
          [
            [0, 0.46, 0],
            [side * 0.36, 0.62, 0.06],
            [side * 0.42, 0.86, 0.05],
            [side * 0.12, 0.74, 0.02],
            [0, 0.48, 0],
          ],
          0.085,
        ),
      ),
      ball(ribbonColour, 0.12, { at: [0, 0.5, 0.03] }),
    ],
    where,
  );
}

/** A coin with a radius of one unit, facing +z. It has a star, a heart or nothing on it. */
export function coin(
  colour: Colour = gold(),
  stamp: 'star' | 'heart' | 'none' = 'star',
  where: Placement = {},
): Group {
  const raisedPaint = gold(lighter(getCssColour(colour), 0.25));
  // With 'none' the list holds undefined in place of the stamp, so `group` has to accept empty
  // entries. Any other stamp is looked up in `outlines` by its name, so a new name needs an
  // outline there.
  return group(
    [
      post(colour, 1, 1, 0.3, { at: [0, 0, -0.15], turn: [90, 0, 0], edgeRadius: 0.12 }),
      ring(raisedPaint, 0.82, 0.09, { at: [0, 0, 0.13] }),
      stamp === 'none'
        ? undefined
        : slab(raisedPaint, roundCorners(outlines[stamp], 0.1), 0.2, {
            at: [0, stamp === 'heart' ? -0.04 : 0, 0.16],
            size: 0.5,
            edgeRadius: 0.08,
          }),
    ],
    where,
  );
}

export function trophy(colour: Colour = gold(), where: Placement = {}): Group {
  // The profile runs up the outside to the rim at 1.17 and back down to 0.5 on the axis, which
  // makes the cup hollow.
  return group(
    [
      lathe(colour, [
        [0, -0.1],
        [0.16, -0.1],
        [0.14, 0.1],
        [0.4, 0.32],
        [0.62, 0.7],
        [0.68, 1.15],
        [0.58, 1.17],
        [0.5, 0.75],
        [0, 0.5],
      ]),
      ...[-1, 1].map((side) =>
        tube(
          colour,
          [
            [side * 0.62, 0.98, 0],
            [side * 1.02, 0.98, 0],
            [side * 0.95, 0.55, 0],
            [side * 0.5, 0.42, 0],
          ],
          0.085,
        ),
      ),
      slab(lighter(getCssColour(colour), 0.45), roundCorners(outlines.star, 0.15), 0.9, {
        at: [0, 0.78, 0.64],
        size: 0.26,
        turn: [-8, 0, 0],
        edgeRadius: 0.3,
      }),
      post(colour, 0.34, 0.2, 0.2, { at: [0, -0.24, 0] }),
      box('#7a3f2c', 0.9, 0.34, 0.7, { at: [0, -0.38, 0], edgeRadius: 0.08 }),
    ],
    where,
  );
}

export function crown(
  colour: Colour = gold(),
  jewelColour: Colour = gloss('#ff3d6e'),
  where: Placement = {},
): Group {
  const spikeCount = 7;
  return group(
    [
      lathe(colour, [
        [0.78, -0.42],
        [0.84, -0.4],
        [0.86, -0.1],
        [0.8, -0.08],
        [0.76, -0.2],
        [0.76, -0.38],
      ]),
      ...Array.from({ length: spikeCount }, (_, i) => {
        // The added quarter turn puts spike 0 at +z, the front. The others follow in steps of
        // about 51.4 degrees.
        const angle = (i / spikeCount) * Math.PI * 2 + Math.PI / 2;
        // Turns a spike's own +z, the side its jewels are on, away from the crown's centre: at an
        // angle of 90 degrees the turn is 0, at 141.4 it is -51.4.
        const turn: Point = [0, 90 - (angle * 180) / Math.PI, 0];
        // The 8 degree lean moves the tip out by 0.85 × sin 8° ≈ 0.12, which matches the upper
        // jewel's z of 0.12. A different height or lean needs a new jewel position.
        return group(
          [
            post(colour, 0.36, 0.06, 0.85, { edgeRadius: 0.08, size: [1, 1, 0.32], turn: [8, 0, 0] }),
            ball(jewelColour, 0.13, { at: [0, 0.9, 0.12] }),
            ball(gloss('#4dd8ff'), [0.1, 0.13, 0.08], { at: [0, 0.02, 0.14] }),
          ],
          { at: [Math.cos(angle) * 0.8, -0.24, Math.sin(angle) * 0.8], turn },
        );
      }),
    ],
    where,
  );
}

/** A cut stone one unit in radius. */
export function gem(colour: Colour = '#35d6ff', where: Placement = {}): Group {
  const stone = paint(colour, { roughness: 0.12, lacquer: 1 });
  // Both lathes use eight sides so that their facets line up. The lighter one is a thin plate on
  // the stone's flat top at 0.62, and must rise above that height, here to 0.66, to be seen.
  return group(
    [
      lathe(
        stone,
        [
          [0, -0.95],
          [0.9, 0.18],
          [0.92, 0.24],
          [0.56, 0.62],
          [0, 0.62],
        ],
        { sharp: true, sides: 8 },
      ),
      lathe(
        lighter(getCssColour(colour), 0.35),
        [
          [0, 0.6],
          [0.5, 0.62],
          [0, 0.66],
        ],
        { sharp: true, sides: 8 },
      ),
    ],
    where,
  );
}

export function rose(colour: Colour = '#ff2e54', where: Placement = {}): Group {
  const petal = felt(colour);
  // Each row holds petal count, distance from the centre, height and petal size. Further out, the
  // petals get larger and sit lower, which opens the flower.
  const petalRings: readonly (readonly [number, number, number, number])[] = [
    [3, 0.2, 0.34, 0.3],
    [5, 0.4, 0.24, 0.36],
    [6, 0.56, 0.1, 0.4],
  ];
  return group(
    [
      ball(darker(getCssColour(colour), 0.2), 0.28, { at: [0, 0.3, 0] }),
      ...petalRings.flatMap(([count, distance, y, size]) =>
        Array.from({ length: count }, (_, i) => {
          // Adding `distance * 3` radians starts the rings at 0.6, 1.2 and 1.68, so that their
          // petals are staggered instead of starting in one line.
          const angle = (i / count) * Math.PI * 2 + distance * 3;
          return ball(
            distance > 0.3 ? petal : lighter(getCssColour(colour), 0.1),
            [size, size * 0.95, 0.13],
            {
              at: [Math.cos(angle) * distance * 0.72, y, Math.sin(angle) * distance * 0.72],
              turn: [-18, 90 - (angle * 180) / Math.PI, 0],
            },
          );
        }),
      ),
      tube(
        '#37a852',
        [
          [0, 0, 0],
          [0.06, -0.7, 0],
          [-0.04, -1.5, 0],
        ],
        0.09,
      ),
      ball('#4cc463', [0.42, 0.09, 0.2], { at: [0.38, -0.72, 0], turn: [0, 0, 32] }),
      ball('#4cc463', [0.36, 0.09, 0.18], { at: [-0.34, -1.02, 0], turn: [0, 0, -30] }),
    ],
    where,
  );
}

/** A treasure chest, 1.6 wide, standing at height 0. `openShare` ranges from 0 (closed) to 1 (open). */
export function chest(openShare = 0, colour: Colour = '#a9602f', where: Placement = {}): Group {
  const band = gold('#ffc23c');
  // The rounded lid is shifted forward by its radius, 0.52, so that its back edge lies on this
  // group's origin and can serve as the hinge.
  const lid = group(
    [
      pill(colour, 0.52, 1.56, { turn: [0, 0, 90], size: [1, 1, 1] }),
      ...[-0.5, 0.5].map((x) => ring(band, 0.52, 0.07, { at: [x, 0, 0], turn: [0, 90, 0] })),
    ],
    { at: [0, 0, 0.52] },
  );
  // The group around the lid puts that hinge at the box's upper back edge, z = -0.52, and turns
  // about it: a share of 0.5 gives -37.5 degrees, and at 0 the lid is centred over the box. Coins
  // appear for any share other than 0, in rows of four: with `i` = 5, a coin lies at x = -0.19, y
  // = 1.02, z = 0.
  return group(
    [
      box(colour, 1.6, 0.8, 1.05, { at: [0, 0.4, 0], edgeRadius: 0.12 }),
      ...[-0.5, 0.5].map((x) => box(band, 0.16, 0.84, 1.1, { at: [x, 0.4, 0], edgeRadius: 0.05 })),
      box(band, 0.3, 0.34, 0.16, { at: [0, 0.72, 0.55], edgeRadius: 0.06 }),
      ...(openShare
        ? Array.from({ length: 11 }, (_, i) =>
            coin(gold(), 'none', {
              at: [-0.55 + (i % 4) * 0.36, 0.82 + (i % 3) * 0.1, -0.25 + Math.floor(i / 4) * 0.25],
              turn: [60 + i * 20, i * 40, 0],
              size: 0.2,
            }),
          )
        : []),
      group([lid], { at: [0, 0.8, -0.52], turn: [-75 * openShare, 0, 0] }),
    ],
    where,
  );
}

export function key(colour: Colour = gold(), where: Placement = {}): Group {
  return group(
    [
      ring(colour, 0.36, 0.13, { at: [0, 0.6, 0] }),
      pill(colour, 0.11, 1.25, { at: [0, -0.3, 0] }),
      box(colour, 0.36, 0.17, 0.2, { at: [0.2, -0.75, 0] }),
      box(colour, 0.28, 0.17, 0.2, { at: [0.17, -0.45, 0] }),
    ],
    where,
  );
}

export function balloon(colour: Colour = '#ff4d6d', where: Placement = {}): Group {
  return group(
    [
      lathe(gloss(colour), [
        [0, -0.72],
        [0.3, -0.55],
        [0.72, 0.05],
        [0.62, 0.62],
        [0, 0.9],
      ]),
      post(darker(getCssColour(colour), 0.15), 0.13, 0.05, 0.16, { at: [0, -0.85, 0], edgeRadius: 0.04 }),
      tube(
        '#ffffff',
        [
          [0, -0.85, 0],
          [0.1, -1.4, 0],
          [-0.08, -2, 0],
          [0.05, -2.5, 0],
        ],
        0.025,
      ),
    ],
    where,
  );
}

export function bomb(colour: Colour = '#2b2440', where: Placement = {}): Group {
  // The six sparks are one radian apart around the fuse's end, so their angle is simply `i`.
  // Converting it to degrees and taking off 90 lays each pill along its own ray: spark 0 is on the
  // right and lies flat.
  return group(
    [
      ball(gloss(colour), 0.9),
      post(metal('#8d87a6'), 0.3, 0.27, 0.26, {
        at: [0.32, 0.78, 0],
        turn: [0, 0, -22],
        edgeRadius: 0.05,
      }),
      tube(
        '#f1d9a8',
        [
          [0.42, 1, 0],
          [0.58, 1.3, 0],
          [0.9, 1.36, 0],
        ],
        0.065,
      ),
      ball(paint('#ffd21f', { glow: 1.6 }), 0.15, { at: [0.94, 1.37, 0] }),
      ...[0, 1, 2, 3, 4, 5].map((i) =>
        pill(paint('#ff8a1f', { glow: 0.9 }), 0.05, 0.26, {
          at: [0.94 + Math.cos(i) * 0.28, 1.37 + Math.sin(i) * 0.28, 0],
          turn: [0, 0, (i * 180) / Math.PI - 90],
        }),
      ),
    ],
    where,
  );
}

export function bottle(colour: Colour = '#35c77a', where: Placement = {}): Group {
  // The label's radius of 0.425 just exceeds the 0.4 of the glass, and it fits because the
  // bottle's side is straight between -0.6 and 0.1.
  return group(
    [
      lathe(paint(colour, { roughness: 0.15, lacquer: 1 }), [
        [0, -0.9],
        [0.36, -0.88],
        [0.4, -0.6],
        [0.4, 0.1],
        [0.17, 0.5],
        [0.15, 0.85],
        [0, 0.86],
      ]),
      post(matte('#fff4df'), 0.425, 0.425, 0.46, { at: [0, -0.55, 0], edgeRadius: 0.03 }),
      post('#ffd34d', 0.19, 0.17, 0.16, { at: [0, 0.8, 0], edgeRadius: 0.04 }),
    ],
    where,
  );
}
