/*
 * Builds small three-dimensional models for stickers, each from a function in the exported table,
 * so the solids are made when an entry is called and not when the module loads. An entry collects
 * solids and ready-made props in a group, and often gives that outer group a turn that tilts the
 * whole model at once. Positions inside a group are relative to it, so parts that touch share
 * hand-matched numbers and must be moved together. The brick figure and the rope barrier are
 * helpers that take a placement from the caller, and the colour constants are plain strings that
 * each use wraps in a finish such as gloss or felt.
 */
import { headOf } from '../../figure/figure.ts';
import { bulb } from '../../props/bulb.ts';
import { mirrorBall } from '../../props/mirrorBall.ts';
import { bolt, star } from '../../props/shapes.ts';
import { sneaker } from '../../props/sneaker.ts';
import { microphone } from '../../props/tools.ts';
import { crown } from '../../props/treasures.ts';
import { type Face, face } from '../../studio/face.ts';
import { darker, felt, glow, gloss, gold, matte, metal, paint } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  pill,
  type Point,
  post,
  ring,
  slab,
  tube,
  type Placement,
} from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';
import { heroes } from '../heroes.ts';

/**
 * The names are bound by position, so reordering the list recolours the stickers. With as const
 * the values stay a fixed tuple of literals, which keeps each name a known string for the type
 * checker.
 */
const [PINK, YELLOW, TEAL, VIOLET, ORANGE] = ['#ff4fa0', '#ffd23f', '#2fd0e0', '#7a3ff2', '#ff8a3d'] as const;
/** A guest: two bricks with a face, arms up. */
const guest = (colour: string, faceTraits: Face, where: Placement = {}, arms = true) => {
  // The head has its own variable because it is used twice: as a part of the figure and as the
  // solid that face is given to work on. The face comes back as a separate object, so both must be
  // in the list below.
  const head = group([box(gloss(colour), 1.7, 1.3, 1.2, { edgeRadius: 0.24 })]);
  // Three points from the body out to the hand, mirrored by side. For side -1 they run from x
  // -0.75 over -1.3 to -1.35 and rise from y -1.1 to 0. The white hand reads index 2, so the
  // hand's end must stay the third point.
  const arm = (side: number): Point[] => [
    [side * 0.75, -1.1, 0.1],
    [side * 1.3, -0.75, 0.2],
    [side * 1.35, 0, 0.2],
  ];
  // The caller's face traits are spread after size 0.85, so a size passed in them wins. The two
  // dark balls are centred at z 0.5, exactly on the front of the lower brick, and therefore stick
  // out by 0.08. With arms false the list gets neither the tubes nor the hands.
  return group(
    [
      head,
      face(head, { size: 0.85, ...faceTraits }),
      ...[-0.34, 0.34].map((x) => ball(darker(colour, 0.35), [0.17, 0.17, 0.08], { at: [x, -1.15, 0.5] })),
      box(gloss(darker(colour, 0.2)), 1.4, 1, 1, { at: [0, -1.2, 0], edgeRadius: 0.22 }),
      ...(arms
        ? [-1, 1].flatMap((side) => [
            tube(gloss(colour), arm(side), 0.18),
            ball('#ffffff', 0.26, { at: arm(side)[2] }),
          ])
        : []),
    ],
    where,
  );
};
/**
 * The cord is a separate tube whose ends repeat the x of the posts, -1.5 and 1.5, and sags from y
 * 0.75 to 0 in the middle. Move a post and its end of the cord has to follow, or the two come
 * apart. The placement has no default here, unlike in guest.
 */
const rope = (where: Placement) =>
  group(
    [
      ...[-1.5, 1.5].flatMap((x) => [
        post(gold(), 0.42, 0.36, 0.2, { at: [x, -1, 0] }),
        pill(gold(), 0.14, 1.9, { at: [x, 0, 0] }),
        ball(gold(), 0.26, { at: [x, 1, 0] }),
      ]),
      tube(
        felt('#e0263c'),
        [
          [-1.5, 0.75, 0],
          [-0.7, 0.15, 0.1],
          [0, 0, 0.15],
          [0.7, 0.15, 0.1],
          [1.5, 0.75, 0],
        ],
        0.24,
      ),
    ],
    where,
  );

export const stickers: Stickers = {
  // The guest is at z -0.3 and the rope at z 0.5, so the cord passes in front of the raised
  // figure.
  skipline: () =>
    group([
      guest(TEAL, { mood: 'laugh' }, { at: [0.15, 0.95, -0.3], turn: [0, 0, -12], size: 0.85 }),
      rope({ at: [0, -0.85, 0.5], size: [1, 0.9, 1] }),
    ]),
  // The layers depend on small steps in depth: the violet frame ends at z -0.3 and the glowing
  // panel at -0.22, so the panel shows 0.08 in front of it. The arms are off; at size 0.85 the
  // left hand would be at x -0.2 - 1.35 * 0.85, about -1.35, beyond the panel's edge at -1.1.
  welcome: () =>
    group(
      [
        box(gloss(VIOLET), 2.9, 3.6, 0.4, { at: [0, 0, -0.5], edgeRadius: 0.2 }),
        box(glow('#ffe08a', 0.4), 2.2, 3, 0.2, { at: [0, -0.15, -0.32], edgeRadius: 0.1 }),
        box(gloss(PINK), 1.9, 3, 0.24, { at: [1.75, -0.15, 0.45], turn: [0, -66, 0], edgeRadius: 0.1 }),
        guest(YELLOW, { mood: 'glad' }, { at: [-0.2, -0.1, 0.3], size: 0.85 }, false),
      ],
      { turn: [0, -8, 6] },
    ),
  // Each row gives a lamp's x, colour and tilt, and the tilt is negated when used, so 16 becomes a
  // turn of -16. Housing and beam share one group with its origin at y 1, on the bar, and so swing
  // from there as one piece. The middle lamp hangs straight.
  scene: () =>
    group(
      [
        box(matte('#2b2440'), 3.6, 0.42, 0.6, { at: [0, 1.25, -0.2], edgeRadius: 0.16 }),
        ...(
          [
            [-1.15, PINK, 16],
            [0, YELLOW, 0],
            [1.15, TEAL, -16],
          ] as const
        ).map(([x, colour, turn]) =>
          group(
            [
              post(matte('#3d3560'), 0.42, 0.36, 0.75, { at: [0, -0.6, 0], edgeRadius: 0.12 }),
              post(glow(paint(colour), 0.4), 0.85, 0.38, 1.9, { at: [0, -2.4, 0], edgeRadius: 0.12 }),
            ],
            { at: [x, 1, 0], turn: [0, 0, -turn] },
          ),
        ),
      ],
      { turn: [0, -6, -8] },
    ),
  // The size contrast comes from scale alone: 1.15 against 0.45 is about two and a half times. The
  // small guests look inwards and up, so the sign of the first lookDirection number is the
  // opposite of the sign of their x.
  giant: () =>
    group([
      guest(ORANGE, { mood: 'proud' }, { at: [-0.25, 0.6, 0], size: 1.15 }),
      guest(TEAL, { mood: 'wow', lookDirection: [-0.5, 1] }, { at: [1.55, -1.35, 0.5], size: 0.45 }, false),
      guest(PINK, { mood: 'wow', lookDirection: [0.5, 1] }, { at: [-1.75, -1.35, 0.5], size: 0.45 }, false),
    ]),
  // The legs end at y -0.2 and the sneakers are placed below them, slightly further out. The
  // expression -90 + x * 24 gives turns of -114 and -66, which splays the pair evenly about -90.
  // The tiny guest is at z 1.6, well in front of both shoes.
  supergiant: () =>
    group(
      [
        ...[-1, 1].map((x) =>
          tube(
            gloss(ORANGE),
            [
              [x * 0.75, 2.2, -0.2],
              [x * 0.8, 0.9, -0.2],
              [x * 0.85, -0.2, -0.2],
            ],
            0.5,
          ),
        ),
        ...[-1, 1].map((x) =>
          sneaker(VIOLET, { at: [x * 0.95, -0.75, 0.3], turn: [0, -90 + x * 24, 0], size: 0.85 }),
        ),
        guest(YELLOW, { mood: 'wow', lookDirection: [0, 1] }, { at: [0, -0.85, 1.6], size: 0.32 }, false),
      ],
      { turn: [10, 0, 6] },
    ),
  // The face is fitted to body while body is still at the origin. Then the two are raised by 0.6
  // in one shared group, which keeps the face on the balloon. The string starts at the knot's
  // centre, y -1.2, so its upper end is hidden inside.
  float: () => {
    const body = group([ball(gloss(PINK), [1.4, 1.5, 1.3])]);
    return group(
      [
        group([body, face(body, { mood: 'love', size: 1.2 })], { at: [0, 0.6, 0] }),
        post(gloss('#d92f80'), 0.3, 0.12, 0.3, { at: [0, -1.2, 0], edgeRadius: 0.08 }),
        tube(
          '#ffffff',
          [
            [0, -1.2, 0],
            [0.25, -1.7, 0.1],
            [-0.15, -2.2, 0.1],
            [0.1, -2.6, 0.1],
          ],
          0.11,
        ),
      ],
      { turn: [0, -10, 14] },
    );
  },
  // The stars form an arch: the middle one is at y 1.35, and the outer ones at 1.35 - 1.25 * 0.25,
  // about 1.04, with turns of 15 and -15.
  rerate: () =>
    group([
      guest(TEAL, { mood: 'proud' }, { at: [0, -0.5, 0], size: 0.95 }, false),
      ...[-1.25, 0, 1.25].map((x) =>
        star(gold(), { at: [x, 1.35 - Math.abs(x) * 0.25, 0.4], turn: [0, 0, x * -12], size: 0.68 }),
      ),
      ...[-1, 1].map((side) =>
        ball(gloss(PINK), [0.36, 0.28, 0.2], { at: [side * 0.32, -1.35, 0.62], turn: [0, 0, side * 20] }),
      ),
    ]),
  // The parts overlap on purpose of a closed shape: the seat reaches x 1.35 and each armrest
  // begins at about 1.18, so no gap opens between them. The backrest comes from a list with a
  // single depth.
  vip: () =>
    group(
      [
        ...[-0.6].map((z) => box(felt(PINK), 3.2, 1.9, 0.8, { at: [0, 0.35, z], edgeRadius: 0.4 })),
        box(felt('#ff6fb4'), 2.7, 0.7, 1.5, { at: [0, -0.6, 0.1], edgeRadius: 0.28 }),
        ...[-1, 1].map((side) =>
          box(felt(PINK), 0.75, 1.3, 1.7, { at: [side * 1.55, -0.45, 0.05], edgeRadius: 0.34 }),
        ),
        star(gold(), { at: [0, 0.5, 0.1], size: 0.72 }),
      ],
      { turn: [8, -20, -6], size: 1 },
    ),
  // One curved arrow is built and then repeated half a turn further on, at 10 and 190. The head's
  // centre is about 1.76 from the origin, in line with the ring's radius of 1.75, and some 102
  // degrees round, just past the end of the 100 degree arc. If radius or arc changes, the head's
  // position must be worked out again.
  encore: () =>
    group([
      microphone(VIOLET, { turn: [0, 0, -20], size: 1.2 }),
      ...[0, 180].map((turn) =>
        group(
          [
            ring(gloss(YELLOW), 1.75, 0.22, { arc: 100 }),
            slab(
              gloss(YELLOW),
              [
                [-0.6, 0],
                [0.6, 0],
                [0, 0.8],
              ],
              0.45,
              { at: [-0.36, 1.72, 0], turn: [0, 0, 92], edgeRadius: 0.16 },
            ),
          ],
          { turn: [0, 0, turn + 10] },
        ),
      ),
    ]),
  // Plug and socket share the turn of 38 and the spacing of -0.3 and 0.3, so the pins stay
  // parallel to the holes. The holes are dark balls at y 0.52 in a block that ends at 0.55, which
  // leaves them visible on its upper face. The cables are placed outside both groups and do not
  // follow if a group is moved.
  powercut: () =>
    group([
      tube(
        matte('#3d3560'),
        [
          [-2, 1.5, 0],
          [-1.3, 1.2, 0],
          [-0.95, 0.75, 0],
        ],
        0.2,
      ),
      group(
        [
          box(gloss(PINK), 1.3, 1.3, 0.9, { edgeRadius: 0.3 }),
          ...[-0.3, 0.3].map((x) => pill(metal('#e4eaf6'), 0.13, 0.9, { at: [x, -0.9, 0] })),
        ],
        { at: [-0.6, 0.35, 0], turn: [0, 0, 38] },
      ),
      group(
        [
          box(gloss('#8f7ad6'), 1.4, 1.1, 0.9, { edgeRadius: 0.3 }),
          ...[-0.3, 0.3].map((x) => ball('#1d1630', [0.14, 0.14, 0.1], { at: [x, 0.52, 0.2] })),
        ],
        { at: [0.95, -1.15, 0], turn: [0, 0, 38] },
      ),
      tube(
        matte('#3d3560'),
        [
          [1.3, -1.6, 0],
          [1.7, -1.95, 0],
          [2.1, -1.8, 0],
        ],
        0.2,
      ),
    ]),
  // The handle bar is a pill laid along x by a turn of 90, meeting the two side tubes at their
  // bend, y 1.05 and z 0.7. The box ends at z 0.8, so the bolt and the dial at 0.85 and 0.82 are
  // just clear of its front.
  generator: () =>
    group(
      [
        box(gloss('#e8333f'), 2.8, 1.7, 1.6, { at: [0, -0.2, 0], edgeRadius: 0.28 }),
        ...[-1.2, 1.2].map((x) =>
          tube(
            metal('#c9d2e4'),
            [
              [x, -1.2, 0.7],
              [x, 1.05, 0.7],
              [x, 1.05, -0.7],
            ],
            0.16,
          ),
        ),
        pill(metal('#c9d2e4'), 0.16, 2.6, { at: [0, 1.05, 0.7], turn: [0, 0, 90] }),
        bolt(gold('#ffdf2e'), { at: [-0.45, -0.2, 0.85], size: 0.62 }),
        ring(matte('#2b2440'), 0.36, 0.12, { at: [0.75, -0.2, 0.82] }),
        bulb({ at: [0.1, 1.75, 0], turn: [0, 0, 0], size: 0.9 }),
      ],
      { turn: [12, -22, -6] },
    ),
  // The hero is spread first so that the keys after it win. The face is replaced as a whole, not
  // merged, and the shared hero object is left unchanged because the spread makes a new one.
  headliner: () =>
    group([headOf({ ...heroes.dott, hat: 'crown', hatColour: gold(), face: { mood: 'laugh' } })], {
      turn: [0, -14, 10],
    }),
  // The call to crown reaches the imported prop, since a key in an object literal does not hide an
  // outer name. The stones are centred by x - 0.1, giving -0.6, 0 and 0.6, but turned by the raw
  // x, so the middle one is turned by 3.4. The fallback colour satisfies index checking; three
  // positions and three colours match.
  crown: () =>
    group(
      [
        crown(gold(), gloss(PINK)),
        ...[-0.5, 0.1, 0.7].map((x, i) =>
          box(gloss([TEAL, PINK, VIOLET][i] ?? TEAL), 0.52, 0.34, 0.3, {
            at: [x - 0.1, -0.3, 0.82],
            turn: [0, x * 34, 0],
            edgeRadius: 0.09,
          }),
        ),
      ],
      { turn: [16, -12, -12] },
    ),
  // The feet are not mirrored: side * 0.5 + 0.2 puts them at x -0.3 and 0.7, a step to one side.
  // The legs start at y -1.3, inside the lower brick, which ends at -1.4, so their tops do not
  // show.
  dancer: () =>
    group(
      [
        guest(YELLOW, { mood: 'laugh' }, { at: [0, 0.3, 0] }),
        ...[-1, 1].map((side) =>
          tube(
            gloss('#d9a82f'),
            [
              [side * 0.4, -1.3, 0],
              [side * 0.85, -1.75, 0.2],
              [side * 0.5 + 0.2, -2.2, 0.2],
            ],
            0.24,
          ),
        ),
      ],
      { turn: [0, -14, 12] },
    ),
  discoball: () =>
    group([mirrorBall(0.6), ring(gold(), 0.22, 0.1, { at: [0, 1.5, 0] })], { turn: [0, 0, 10] }),
  // The pink ring is turned by 90 to lie flat around the housing, while the half ring stays
  // upright as a bracket. The outer turn of -32 aims lamp, beam and bracket together.
  spotlight: () =>
    group(
      [
        post(glow(paint('#fff3a0'), 0.55), 1.35, 0.6, 2.1, { at: [0, -2.4, 0], edgeRadius: 0.2 }),
        post(matte('#3d3560'), 0.85, 0.55, 1.3, { at: [0, -0.4, 0], edgeRadius: 0.24 }),
        ring(gloss(PINK), 0.85, 0.14, { at: [0, -0.3, 0], turn: [90, 0, 0] }),
        ring(metal('#c9d2e4'), 1, 0.16, { arc: 180, at: [0, 0.25, 0] }),
      ],
      { turn: [0, -10, -32] },
    ),
};
