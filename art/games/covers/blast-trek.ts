/*
 * Builds two scenes of a hero with a large bomb in a landscape of purple dunes and a glowing
 * crater. The layouts compose the same builders for sky, dunes, crater and bomb, and differ in
 * positions, pose and expression. Dunes that lie further back get a higher shade value, so they
 * are lighter than the near ones. Hero and bomb are separate objects, so the hands meet the bomb
 * just as far as their coordinates agree.
 */
import { figure } from '../../figure/figure.ts';
import { cloud } from '../../props/outdoors.ts';
import { bomb } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { type Face, face } from '../../studio/face.ts';
import { glow, lighter, matte, metal } from '../../studio/paint.ts';
import { ball, group, lathe, pill, type Point, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * The three sizes are radii around a centre far below the view, so what shows is the cap. The
 * nearest dune of the wide layout has its crest at -3.75 + 3 = -0.75.
 */
export const dune = (shade: number, width: number, height: number, at: Point) =>
  ball(matte(lighter('#a070e0', shade)), [width, height, width * 0.5], { at });
/**
 * The outline is a list of radius and height pairs, from the foot at height 0 over the rim at 1.5
 * and down into the bowl. The glowing disc has radius 0.85 where the bowl is about 0.81 wide, so
 * no gap shows at its edge.
 */
export const craterHill = (at: Point, size: number) =>
  group(
    [
      lathe(matte('#8a5ad0'), [
        [2.6, 0],
        [1.7, 0.9],
        [1.2, 1.5],
        [0.95, 1.45],
        [0.8, 1.1],
        [0, 0.9],
      ]),
      ball(glow('#ffb52e', 0.5), [0.85, 0.1, 0.85], { at: [0, 1.12, 0] }),
    ],
    { at, size },
  );
/** The bomb that the hero carries. It has a clock and a worried face. */
export const tickingBomb = (faceTraits: Face, where: { at: Point; turn?: Point; size: number }) => {
  // This ball is handed to face as the surface to work with and is not itself put into the group.
  const body = group([ball('#2b2d52', 0.9)]);
  // The caller's face traits are spread last, so they can replace the ink, cheeks, eye position
  // and size given here. The clock parts share one tilt of 24 degrees, and the hand sits at z 0.88
  // to stay in front of the dial at 0.78.
  return group(
    [
      bomb('#2b2d52'),
      face(body, { ink: '#ffffff', cheeks: '#ff5a6a', eyesCentre: [0, 0.16], size: 0.72, ...faceTraits }),
      ring(metal('#ffb52e'), 0.25, 0.06, { at: [0, -0.42, 0.8], turn: [24, 0, 0] }),
      ball('#fff6dc', [0.24, 0.24, 0.08], { at: [0, -0.42, 0.78], turn: [24, 0, 0] }),
      pill('#ff3b4d', 0.025, 0.2, { at: [0, -0.36, 0.88], turn: [24, 0, 0] }),
    ],
    where,
  );
};
const sky = () => [
  withoutShadow(cloud('t1', '#ffffff', { at: [-7, 4.6, -20], size: 1.8 })),
  withoutShadow(cloud('t2', '#eafff4', { at: [6, 6.4, -22], size: 2 })),
];

export const cover: Cover = {
  // The hero stands 3.9 left of the near dune's middle, where its surface has dropped to about
  // -0.86; hence the y of -0.85. Hero and bomb look towards each other, one with a positive and
  // one with a negative x.
  landscape: () => ({
    view: WIDE,
    things: [
      ...sky(),
      dune(0.42, 12, 5, [-9, -3.4, -17]),
      dune(0.3, 14, 4.2, [8, -3.6, -14]),
      dune(0.14, 13, 3, [-3, -3.4, -6]),
      dune(0, 15, 3, [2, -3.75, 0.5]),
      craterHill([4.9, 0.5, -9], 1.15),
      figure(
        {
          ...heroes.fern,
          pose: 'hold',
          stance: {
            leftHand: [-0.75, 1.35, 1.15],
            rightHand: [0.75, 1.35, 1.15],
            leftFoot: [-0.4, 0.3, 0.5],
            bodyTurn: [-10, 0, 6],
            headTurn: [6, 0, 8],
          },
          face: { mood: 'scared', lookDirection: [0.9, -0.3] },
        },
        { at: [-1.9, -0.85, 0.8], turn: [0, 42, 0], size: 1.36 },
      ),
      tickingBomb(
        { mood: 'wow', lookDirection: [-1, 0.4] },
        { at: [1, 1.65, 1.9], turn: [0, 6, -8], size: 1.42 },
      ),
    ],
  }),
  // The same reckoning puts the ground under the hero at about -0.99 here. Moving the hero means
  // moving the bomb above the raised hands as well.
  portrait: () => ({
    view: TALL,
    things: [
      ...sky(),
      dune(0.42, 9, 9, [-4, -2.6, -18]),
      dune(0.26, 9, 6.4, [4, -3, -13]),
      dune(0.12, 8, 4.4, [-3, -3.4, -7]),
      dune(0, 10, 3, [1, -3.9, 0.5]),
      craterHill([-2.4, 6, -17], 1.3),
      figure(
        {
          ...heroes.fern,
          pose: 'cheer',
          stance: {
            leftHand: [-0.8, 2.95, 0.5],
            rightHand: [0.8, 2.95, 0.5],
            leftFoot: [-0.45, 0, 0.5],
            rightFoot: [0.4, 0.1, -0.3],
            headTurn: [0, 0, 0],
          },
          face: { mood: 'strain' },
        },
        { at: [-0.1, -1, 1.6], turn: [0, -12, 0], size: 1.26 },
      ),
      tickingBomb(
        { mood: 'scared', lookDirection: [0, -1] },
        { at: [-0.1, 4.7, 2], turn: [0, 0, 6], size: 1.42 },
      ),
    ],
  }),
};
