/*
 * Builds the models for a lawn and garden theme, from a seed sack and a goat to mowing machines
 * and a sprouting plant. Many of them reuse one grass helper, which makes a tuft of tapering tubes
 * that can be scaled, tilted or laid flat through its placement. Larger props such as the truck
 * and the ride-on machine take other models as arguments and carry them along. Heads are wrapped
 * in a group when they have to be moved, since headOf is given just a description here.
 */
import { headOf } from '../../figure/figure.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { house } from '../../props/outdoors.ts';
import { moneySack } from '../../props/money.ts';
import { stormCloud } from '../../props/weather.ts';
import { goatHead } from '../../props/goatHead.ts';
import { heart } from '../../props/shapes.ts';
import { trophy } from '../../props/treasures.ts';
import { rideOnMachine, wheel } from '../../props/machines.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * The shades are picked with `i % 3` in grass() and in overgrowth, so the 3 has to match the
 * length of this list. With three entries the `??` fallback is not reached; it satisfies the type
 * checker, for which an indexed read may be undefined.
 */
const GREEN = ['#4fc02f', '#37a32a', '#6fd640'];
/** A tuft of thick blades of grass. It stands on the origin and is about `height` units high. */
const grass = (height: number, count = 5, where: Placement = {}) =>
  group(
    Array.from({ length: count }, (_, i) => {
      // Distance from the middle of the tuft, so the blades spread evenly to both sides: a count
      // of 5 gives -2 to 2, and a count of 4 gives -1.5 to 1.5.
      const off = i - (count - 1) / 2;
      // The middle is the tallest and blades lose 14% of the height per step outwards. With height
      // 1.5 and 5 blades the outermost are 1.08 high. Counts above 15 would make the outer heights
      // negative.
      const tall = height * (1 - Math.abs(off) * 0.14);
      // The x factor grows from 0.34 at the root to 0.72 at the tip, so blades lean further out
      // the further they stand from the middle: for off = 2 the x runs 0.68, 0.84, 1.44. Odd
      // blades bow forward by 0.1 halfway up, which keeps neighbours from looking identical.
      return tube(
        gloss(GREEN[i % 3] ?? ''),
        [
          [off * 0.34, 0, 0],
          [off * 0.42, tall * 0.55, 0.1 * (i % 2)],
          [off * 0.72, tall, 0.1],
        ],
        [0.26, 0.25, 0.05],
      );
    }),
    where,
  );
/**
 * Its position is meant for the machine it is handed to in bigmow, not for the finished model.
 */
const deck = (colour: string) => box(gloss(colour), 2.9, 0.5, 1.5, { at: [0, 0.42, 2], edgeRadius: 0.22 });

export const stickers: Stickers = {
  // Turning the sack by -104 lays it on its side with its top pointing right and a little down,
  // towards the scattered grains. The grains turn by 50 degrees more each time so that they don't
  // all lie the same way.
  seed: () =>
    group([
      moneySack('#e8c48a', undefined, { at: [-0.7, 0.35, 0], turn: [0, 0, -104], size: 1.3 }),
      ...(
        [
          [0.95, -0.15],
          [1.35, -0.75],
          [0.6, -0.85],
          [1.85, -1.15],
          [1.1, -1.35],
          [0.3, -1.45],
        ] as const
      ).map(([x, y], i) =>
        ball(gloss('#ffc83d'), [0.24, 0.36, 0.24], { at: [x, y, 0.5], turn: [0, 0, i * 50], size: 1.15 }),
      ),
      grass(1.9, 3, { at: [2.1, -1.45, 0.2] }),
    ]),
  // The tuft grows from its own origin, so a turn of -84 lays it almost flat, with the roots at
  // the given point and the tips to the right. At z = 1.1 it lies in front of the head.
  goat: () =>
    group([
      goatHead({ mood: 'happy' }),
      grass(1.25, 3, { at: [0.42, -0.5, 1.1], turn: [0, 0, -84], size: [0.7, 1, 0.7] }),
    ]),
  // The side jets are mirrored through `side`: they rise to 1.4 at 1.05 from the middle and come
  // down to 0.1 at 2.2. Points and radii are matched one to one, so a new point needs a new
  // radius.
  sprinkler: () =>
    group([
      post(gloss('#ffe23f'), 0.95, 0.5, 0.9, { at: [0, -1.5, 0], edgeRadius: 0.2 }),
      pill(metal('#dbe3f2'), 0.26, 1.3, { at: [0, -0.35, 0] }),
      ball(gloss('#ff3f3f'), [0.72, 0.34, 0.5], { at: [0, 0.2, 0] }),
      ...[-1, 1].flatMap((side) => [
        tube(
          gloss('#3fb4ff'),
          [
            [side * 0.55, 0.35, 0],
            [side * 1.05, 1.4, 0],
            [side * 1.9, 1.2, 0],
            [side * 2.2, 0.1, 0],
          ],
          [0.2, 0.32, 0.36, 0.2],
        ),
      ]),
      tube(
        gloss('#7fd0ff'),
        [
          [0, 0.4, 0],
          [0, 1.2, 0],
          [0, 1.9, 0],
        ],
        [0.2, 0.32, 0.2],
      ),
    ]),
  goose: () => {
    // Needed twice below: as a part of the model and as the object face() works on.
    const head = group([ball(felt('#ffffff'), [0.8, 0.74, 0.74])]);
    // Head, face and beak share a group, so the 38 degree turn moves them together while the body
    // keeps its direction. The face has no mouth because two flat balls form the beak; their
    // opposite tilts, -12 and 22, hold it open.
    return group(
      [
        ball(felt('#ffffff'), [1.5, 1.05, 1], { at: [-0.7, -1.05, 0], turn: [0, 0, 12] }),
        ball(felt('#dfe6ee'), [1.05, 0.62, 0.4], { at: [-0.9, -0.95, 0.8], turn: [0, 0, 16] }),
        tube(
          felt('#ffffff'),
          [
            [0.2, -0.8, 0],
            [0.75, 0.2, 0],
            [0.7, 1.2, 0.1],
          ],
          [0.62, 0.42, 0.42],
        ),
        group(
          [
            head,
            face(head, { mood: 'angry', mouth: 'none', size: 0.8, eyesCentre: [0, 0.1], cheeks: false }),
            ball(gloss('#ff8a1f'), [0.42, 0.16, 0.6], { at: [0, -0.12, 0.95], turn: [-12, 0, 0] }),
            ball(gloss('#e8701a'), [0.36, 0.12, 0.46], { at: [0, -0.4, 0.85], turn: [22, 0, 0] }),
          ],
          { at: [0.75, 1.4, 0.2], turn: [0, 38, 0] },
        ),
      ],
      { turn: [0, 0, -6] },
    );
  },
  // The group passed as the third argument is the load and moves with the truck. The rows are
  // plain number arrays, so the `= 0` defaults are there for the type checker; the rows have all
  // four values. The balls grow from 0.55 to 0.95 as they trail up and back.
  fertilizer: () =>
    pickupTruck(
      '#ffffff',
      { mood: 'glad' },
      group([
        pill(gloss('#37a32a'), 0.95, 2.6, { at: [0, 0.6, 0], turn: [90, 0, 0] }),
        ...[
          [0, 1.7, -1.2, 0.55],
          [0.2, 2.3, -1.7, 0.75],
          [-0.2, 3, -2.3, 0.95],
        ].map(([x = 0, y = 0, z = 0, r = 0]) => ball(felt('#8fe84a'), r, { at: [x, y, z] })),
      ]),
      { at: [0, -1.6, 0], turn: [10, 52, 0], size: 0.8 },
    ),
  // The properties after the spread override the hero's hat and face. The blade begins at y =
  // 1.65, inside the upper end of the 3.6 long handle, and sharing a group keeps the two joined
  // when they tilt.
  crew: () =>
    group([
      headOf({
        ...heroes.kit,
        hatColour: '#2f6dff',
        hat: 'straw',
        hatTrim: '#2f6dff',
        face: { mood: 'laugh' },
      }),
      group(
        [
          pill(matte('#c98a4a'), 0.17, 3.6),
          tube(
            metal('#e6edf8'),
            [
              [0, 1.65, 0],
              [-0.9, 1.85, 0],
              [-1.9, 1.45, 0],
              [-2.5, 0.7, 0],
            ],
            [0.26, 0.34, 0.27, 0.06],
            { flat: 0.5 },
          ),
        ],
        { at: [1.5, 0.1, 0.5], turn: [0, 0, -6] },
      ),
    ]),
  robots: () => {
    const shell = group([ball(gloss('#2fb85a'), [1.5, 0.85, 1.2])]);
    // Depth decides what is seen: the dark box reaches to about z = 1.17, and the two bright balls
    // at 1.2 stand out from it. Moving the box forward would swallow them.
    return group(
      [
        shell,
        box(gloss('#1d1838'), 1.5, 0.62, 0.5, { at: [0, 0.02, 0.92], turn: [-12, 0, 0], edgeRadius: 0.2 }),
        ...[-0.38, 0.38].map((x) => ball(gloss('#7dfcff'), [0.17, 0.21, 0.1], { at: [x, 0.04, 1.2] })),
        ...[-1, 1].map((side) => wheel(0.62, 0.45, '#ffe23f', { at: [side * 1.45, -0.5, 0.1] })),
        pill(metal(), 0.08, 0.8, { at: [0.6, 1.05, 0] }),
        ball(gloss('#ff3f3f'), 0.22, { at: [0.6, 1.45, 0] }),
        grass(0.95, 5, { at: [0, -1.45, 1.3], size: [1.1, 1, 1] }),
      ],
      { turn: [8, -18, 4] },
    );
  },
  // With seven blades the outermost are three steps from the middle, so they reach 1.5 * 0.58 =
  // 0.87 before the 0.9 scale is applied.
  storm: () =>
    group([
      stormCloud('#4a6a8a', { at: [0, 0.7, 0] }),
      grass(1.5, 7, { at: [0, -2.1, 0.3], size: [1.1, 0.9, 1] }),
    ]),
  // The tubes run up in front of the house at z of about 1.3. Odd ones are taller, with tips at
  // 1.6 instead of 0.9, and the added 0.2 makes the tips drift to the right.
  overgrowth: () =>
    group([
      house('#7ab8ff', '#ff5a4a', { at: [0, -1.6, 0], size: 1.45 }),
      ...[-1.5, -0.75, 0, 0.75, 1.5].map((x, i) =>
        tube(
          gloss(GREEN[i % 3] ?? ''),
          [
            [x, -1.8, 1.3],
            [x * 0.9, -0.3 + (i % 2) * 0.4, 1.45],
            [x * 1.15 + 0.2, 0.9 + (i % 2) * 0.7, 1.2],
          ],
          [0.36, 0.33, 0.05],
        ),
      ),
    ]),
  // Even marks are 0.4 wide and odd ones 0.24, like the long and short marks on a ruler. They are
  // centred at z = 0.16, just beyond the bar's front at 0.15, so part of their depth shows.
  inspector: () =>
    group([
      group(
        [
          headOf({
            colour: '#ffd0aa',
            hair: 'short',
            hairColour: '#6a6f80',
            hat: 'top',
            hatColour: '#5a4a8a',
            hatTrim: '#ffe23f',
            wears: 'glasses',
            wearsColour: '#2b2440',
            face: { mood: 'angry', mouth: 'sad' },
          }),
        ],
        { at: [-0.55, 0, 0] },
      ),
      group(
        [
          box(gloss('#ffd23f'), 0.75, 3.4, 0.3, { edgeRadius: 0.1 }),
          ...[-1.2, -0.6, 0, 0.6, 1.2].map((y, i) =>
            box('#2b2440', i % 2 ? 0.24 : 0.4, 0.12, 0.1, { at: [-0.18, y, 0.16], edgeRadius: 0.03 }),
          ),
        ],
        { at: [1.1, -0.1, 0.6], turn: [0, 0, -8] },
      ),
      grass(1.7, 3, { at: [1.95, -1.75, 0.7] }),
    ]),
  // The deck and the trophy are passed in as parts, so they follow the machine; the outer group
  // places and turns the whole.
  bigmow: () =>
    group(
      [
        rideOnMachine(
          '#ffc21f',
          deck('#ff3f3f'),
          group([trophy(gold('#ffdf5a'), { at: [0, 1.2, 0], size: 1.35 })]),
        ),
      ],
      { at: [0, -1.3, 0], turn: [14, -34, 4] },
    ),
  // The two teeth are 0.2 wide with centres 0.22 apart, which leaves a gap of 0.02 between them.
  rabbit: () =>
    group([
      headOf({
        colour: felt('#d8b08a'),
        ears: 'bunny',
        snout: 'cat',
        face: { mood: 'glad' },
      }),
      ...[-0.11, 0.11].map((x) => box('#ffffff', 0.2, 0.3, 0.12, { at: [x, -0.55, 0.95], edgeRadius: 0.05 })),
      grass(1.5, 5, { at: [0, -1.75, 1] }),
    ]),
  // `side` mirrors the leaves and also picks their shade. Since the turn changes sign with it,
  // both outer ends point up.
  welcome: () =>
    group([
      ...[-0.9, 0, 0.9].map((x) => ball(matte('#8a5a3c'), [0.85, 0.55, 0.7], { at: [x, -1.35, 0] })),
      tube(
        gloss('#4fc02f'),
        [
          [0, -1.1, 0.2],
          [0.05, -0.2, 0.2],
          [0, 0.5, 0.2],
        ],
        0.2,
      ),
      ...[-1, 1].map((side) =>
        ball(gloss(side > 0 ? '#6fd640' : '#4fc02f'), [0.95, 0.48, 0.26], {
          at: [side * 0.82, 0.85, 0.2],
          turn: [0, 0, side * 28],
        }),
      ),
      heart(undefined, { at: [0, 0.35, 0.7], size: 0.5 }),
    ]),
};
