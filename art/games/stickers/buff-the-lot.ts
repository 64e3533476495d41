/*
 * Builds sticker models on an ice and snow theme, one for each function in the exported table. An
 * entry combines solids with imported props or characters and returns the finished model; where a
 * vehicle prop is used, the load is built as a group first and handed to it. The helpers for the
 * ice tile, the spark and the skate are built around their own origin and then placed by the
 * caller. Two finishes are made once when the module loads and shared between solids, so they
 * should be treated as read-only.
 */
import { figure, headOf } from '../../figure/figure.ts';
import { rollerBrush, rideOnMachine } from '../../props/machines.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { penguinTraits, seal, penguinFront } from '../../props/seaAnimals.ts';
import { star } from '../../props/shapes.ts';
import { flame } from '../../props/things.ts';
import { snowflake } from '../../props/tools.ts';
import { trophy } from '../../props/treasures.ts';
import { tornado } from '../../props/weather.ts';
import { face } from '../../studio/face.ts';
import { felt, gloss, glow, gold, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, pill, post, ring, tube, type Placement } from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { Stickers } from '../Stickers.ts';

/**
 * A ready finish and not a colour string, so it goes straight to a solid without another wrapper.
 */
const ICE = gloss('#5fc4f5');
const FROST = felt('#eaf6ff');
/** A tile of clean ice, lying flat. */
const ice = (width: number, depth: number, where: Placement = {}) =>
  group(
    [
      box(ICE, width, 0.5, depth, { edgeRadius: 0.2 }),
      ...[-0.3, 0.25].map((x) =>
        box(glow('#dff6ff', 0.3), 0.16, 0.1, depth * 0.6, {
          at: [x * width, 0.24, 0],
          turn: [0, 24, 0],
          edgeRadius: 0.04,
        }),
      ),
    ],
    where,
  );
const spark = (where: Placement = {}) => star(glow('#fff6b0', 0.4), where);
/**
 * The parts overlap in height to leave no gaps: the two mounts reach down to y -0.85, while the
 * blade spans -1.04 to -0.76. The cuff ring is turned by 90 so that it lies flat round the top of
 * the boot.
 */
const skate = (colour: string, where: Placement = {}) =>
  group(
    [
      post(gloss(colour), 0.62, 0.7, 1.5, { at: [-0.45, -0.1, 0], edgeRadius: 0.18 }),
      ball(gloss(colour), [1.05, 0.52, 0.58], { at: [0.2, 0, 0] }),
      ring('#ffffff', 0.66, 0.17, { at: [-0.45, 1.35, 0], turn: [90, 0, 0] }),
      ...[-0.6, 0.6].map((x) => box(metal(), 0.24, 0.5, 0.24, { at: [x, -0.6, 0], edgeRadius: 0.06 })),
      box(metal('#e6edf8'), 2.5, 0.28, 0.24, { at: [0.1, -0.9, 0], edgeRadius: 0.1 }),
    ],
    where,
  );

export const stickers: Stickers = {
  // The splash has seven arms, 0.9 radians apart. The last is at 5.4, which leaves about 0.88 to
  // the full circle, so the spacing looks even. Sine and cosine need radians here, while turn
  // takes degrees. Each arm has three points and three widths, thinning from 0.5 to 0.3, and the
  // large ball covers the place where they meet.
  snowball: () =>
    group([
      ice(3.4, 3.2, { turn: [62, 0, -8] }),
      ...[0, 1, 2, 3, 4, 5, 6].map((i) =>
        tube(
          FROST,
          [
            [0, 0, 0.5],
            [Math.cos(i * 0.9) * 0.8, Math.sin(i * 0.9) * 0.7, 0.5],
            [Math.cos(i * 0.9) * 1.45, Math.sin(i * 0.9) * 1.2, 0.4],
          ],
          [0.5, 0.34, 0.3],
        ),
      ),
      ball(FROST, 0.85, { at: [0, 0, 0.75] }),
    ]),
  // The size of 0.6 in depth flattens the round pill into a mitten shape, and the second pill is
  // its thumb. The white cuff is the same kind of solid laid on its side by a turn of 90.
  welcome: () =>
    group(
      [
        pill(gloss('#ff9a2f'), 0.95, 2.9, { at: [0, 0.35, 0], size: [1, 1, 0.6] }),
        pill(gloss('#ff9a2f'), 0.42, 1.7, { at: [1.15, 0.05, 0.1], turn: [0, 0, -40] }),
        pill(felt('#ffffff'), 0.45, 2.3, { at: [0, -1.2, 0], turn: [0, 0, 90] }),
        ball(FROST, 0.85, { at: [1.45, 1.55, 0.3] }),
        ball(FROST, [0.4, 0.34, 0.3], { at: [1.1, 1.85, 0.95] }),
      ],
      { turn: [0, 0, -12] },
    ),
  // The traits are spread first, so dress, pose and face given here win over any in them, and
  // extraObjects replaces a list instead of adding to it. The pink cushion repeats the tile's
  // forward tilt of 14 so that it appears to lie on the ice.
  penguin: () =>
    group([
      ice(3.6, 2.2, { at: [0.1, -1.75, 0.2], turn: [14, -8, 0] }),
      figure(
        {
          ...penguinTraits,
          extraObjects: [penguinFront],
          dress: 'scarf',
          dressColour: '#ff9a2f',
          pose: 'push',
          face: { mood: 'glad', eyes: 'white' },
        },
        { at: [-0.55, -1.5, 0], turn: [0, 40, -6] },
      ),
      box(felt('#ff5a8a'), 1.3, 0.42, 1, { at: [1, -1.2, 1], turn: [14, 20, 8], edgeRadius: 0.18 }),
      spark({ at: [1.45, 0.1, 0.9], turn: [0, 0, 14], size: 0.7 }),
    ]),
  // The tile shows how the glints scale with it: at width 2.4 they are at x -0.72 and 0.6, and at
  // depth 4.4 they are 2.64 long. The seal shares a group with its tile, so the turn of 48 moves
  // both.
  seal: () =>
    group(
      [
        ice(2.4, 4.4, { at: [0, -0.3, -0.6] }),
        seal(undefined, { mood: 'glad' }, { at: [0, 0, 0], size: 1.05 }),
      ],
      { at: [0, -0.6, 0], turn: [16, 48, 0] },
    ),
  // The barrel is an upright post tipped by -78. The ring and the dark disc at its mouth are
  // turned by 12, since 90 - 78 = 12, which keeps them square to the barrel; change one angle and
  // the others must follow. The flakes are scaled twice as much in depth as in width, which gives
  // the flat shape more body.
  snowcannon: () =>
    group(
      [
        post(gloss('#2f6dff'), 1.2, 1.35, 1.6, {
          at: [-0.9, 0.35, 0],
          turn: [0, 0, -78],
          edgeRadius: 0.24,
        }),
        ring(gloss('#ffffff'), 1.3, 0.2, { at: [0.72, 0.7, 0], turn: [0, 90, 12] }),
        ball(matte('#1f2f5f'), [0.2, 1.15, 1.15], { at: [0.7, 0.7, 0], turn: [0, 0, 12] }),
        pill(metal(), 0.2, 1.6, { at: [-0.3, -0.9, 0] }),
        ...[-0.9, 0.4].map((x) =>
          pill(metal(), 0.17, 1.3, { at: [x, -1.5, 0], turn: [0, 0, x < 0 ? -40 : 40] }),
        ),
        ...(
          [
            [1.6, 1, 0.75],
            [2.35, 0.5, 0.66],
            [2.3, 1.6, 0.75],
          ] as const
        ).map(([x, y, size]) =>
          group([snowflake(gloss('#8fdcff'))], {
            at: [x, y, 0.6],
            size: [size, size, size * 2],
            turn: [0, 0, x * 40],
          }),
        ),
      ],
      { turn: [0, -28, 0] },
    ),
  fox: () =>
    group([
      headOf({
        colour: felt('#ff8a3a'),
        ears: 'fox',
        innerEarColour: '#fff0dc',
        snout: 'dog',
        snoutColour: '#ffffff',
        face: { mood: 'sly' },
      }),
      skate('#ffffff', { at: [1.1, -1.15, 0.9], turn: [0, -14, 14], size: 0.78 }),
    ]),
  // The load is three balls that shrink upwards and overlap: the lowest reaches y 1.5 and the next
  // begins at 0.8. The drip has one width per point, 0.4, 0.34 and 0.42, so it narrows and then
  // ends in a heavier drop.
  slushtruck: () =>
    pickupTruck(
      '#ff4b5c',
      { mood: 'glad' },
      group([
        ball(gloss('#3fa8ff'), [1.25, 0.8, 1.3], { at: [0, 0.7, 0] }),
        ball(gloss('#6fc4ff'), [0.95, 0.7, 0.95], { at: [0, 1.5, 0] }),
        ball(gloss('#a8e0ff'), [0.55, 0.6, 0.55], { at: [0, 2.2, 0] }),
        tube(
          gloss('#3fa8ff'),
          [
            [1, 0.8, 0],
            [1.4, 0.2, 0],
            [1.45, -0.7, 0],
          ],
          [0.4, 0.34, 0.42],
        ),
      ]),
      { at: [0, -1.7, 0], turn: [10, -46, 0], size: 0.84 },
    ),
  // The hair keys follow the spread and so replace the hero's own. In the mop, the white pad is
  // wider than the blue head, 1.05 against 0.95, and a little lower, so it shows as a rim below
  // it. The handle needs no placement because the group is centred on it.
  polishcrew: () =>
    group([
      headOf({ ...heroes.yuki, hair: 'tail', hairColour: '#a8552f', face: { mood: 'proud' } }),
      group(
        [
          pill(matte('#ffd23f'), 0.17, 3),
          post(gloss('#2f6dff'), 0.95, 0.7, 0.5, { at: [0, -1.85, 0], edgeRadius: 0.16 }),
          post(felt('#ffffff'), 1.05, 1.05, 0.34, { at: [0, -2.1, 0], edgeRadius: 0.14 }),
        ],
        { at: [1.7, 0.5, 0.3], turn: [0, 0, 14], size: 0.85 },
      ),
      spark({ at: [2.1, -0.2, 0.8], size: 0.55 }),
    ]),
  // The visor's front is at z 1.48 and the eyes are centred at 1.5, so about half of each eye
  // shows. The orange skirt is wider than the shell, 1.75 against 1.55, and stays visible around
  // its base.
  robots: () => {
    const shell = group([post(gloss('#ffffff'), 1.55, 1.35, 0.85, { at: [0, -0.4, 0], edgeRadius: 0.3 })]);
    return group(
      [
        post(felt('#ff9a2f'), 1.75, 1.7, 0.42, { at: [0, -0.85, 0], edgeRadius: 0.18 }),
        shell,
        box(gloss('#1d1838'), 1.5, 0.56, 0.4, { at: [0, 0.02, 1.28], edgeRadius: 0.18 }),
        ...[-0.38, 0.38].map((x) => ball(gloss('#7dfcff'), [0.17, 0.19, 0.1], { at: [x, 0.03, 1.5] })),
        ball(gloss('#2f6dff'), [0.6, 0.25, 0.6], { at: [0, 0.45, 0] }),
        spark({ at: [1.6, 0.75, 0.6], size: 0.75, turn: [0, 0, 10] }),
      ],
      { turn: [20, -14, 0] },
    );
  },
  blizzard: () =>
    group([
      tornado('#7fb4f0', { mood: 'angry', mouth: 'round', cheeks: false }, { size: 1.15 }),
      ...(
        [
          [-1.45, -0.85, 0.8],
          [1.45, -0.55, 1],
        ] as const
      ).map(([x, y, size]) =>
        group([snowflake(gloss('#e4f6ff'))], {
          at: [x, y, 0.5],
          size: [size, size, size * 2],
          turn: [0, 0, x * 14],
        }),
      ),
    ]),
  // The index alternates the icicle lengths: i % 2 gives 0.5, 0.8, 0.5, 0.8. The turn of 180 flips
  // the tapered posts so that they hang from the block instead of standing up. The snow lumps move
  // back to front by 0.1 each, which keeps the row from looking flat.
  bigfreeze: () => {
    const cube = group([box(gloss('#8fdcff'), 2.7, 2.6, 2, { edgeRadius: 0.3 })]);
    return group(
      [
        cube,
        face(cube, { mood: 'scared', size: 1.5, eyesCentre: [0, 0.1], cheeks: '#5fa8f0' }),
        ...[-1, -0.35, 0.3, 0.95].map((x, i) =>
          post('#e4f8ff', 0.34, 0.05, 0.5 + (i % 2) * 0.3, {
            at: [x, -1.15, 0.8],
            turn: [180, 0, 0],
            edgeRadius: 0.06,
          }),
        ),
        ...[-0.95, -0.2, 0.65].map((x, i) => ball(FROST, [0.7, 0.4, 0.85], { at: [x, 1.35, 0.1 * i] })),
      ],
      { turn: [8, -20, 4] },
    );
  },
  // Each track gets four cross bars whose depth follows its rounded front: a middle bar is at z
  // 1.644 and an outer one at 1.572. The bars are a little wider than the track, 1 against 0.95,
  // so their ends show. The nested lists need flatMap to become one flat list of solids. The
  // trophy is outside the vehicle's group and keeps its own turn.
  snowcat: () =>
    group([
      group(
        [
          ...[-1, 1].map((side) =>
            box(matte('#2f2b40'), 0.95, 0.95, 3.4, { at: [side * 1.15, -0.75, 0], edgeRadius: 0.44 }),
          ),
          ...[-1, 1].flatMap((side) =>
            [-0.9, -0.3, 0.3, 0.9].map((y) =>
              box(matte('#5a5570'), 1, 0.2, 0.3, {
                at: [side * 1.15, -0.75 + y * 0.38, 1.68 - Math.abs(y) * 0.12],
                edgeRadius: 0.08,
              }),
            ),
          ),
          box(gloss('#e8333f'), 1.9, 1, 3, { at: [0, -0.1, 0], edgeRadius: 0.3 }),
          box(gloss('#e8333f'), 1.9, 1.35, 1.6, { at: [0, 0.9, 0.2], edgeRadius: 0.32 }),
          box(gloss('#8fe0ff'), 1.55, 0.75, 0.2, { at: [0, 1.05, 0.98], edgeRadius: 0.09 }),
          ball(gloss('#ffb52e'), 0.28, { at: [0, 1.7, 0.3] }),
        ],
        { at: [-0.5, 0.45, -0.6], turn: [12, 34, 0], size: 0.9 },
      ),
      trophy(gold(), { at: [0.75, -1.35, 1.6], turn: [0, 0, -72], size: 1.15 }),
    ]),
  // The flame is stretched to 1.9 along its own height first, and the outer group then tips it by
  // -90, so the long side lies front to back behind the machine. Putting size and turn on separate
  // levels keeps the two steps apart. The brush is at z 2, at the opposite end.
  jetresurfacer: () =>
    rideOnMachine(
      '#ffc21f',
      rollerBrush('#2f6dff', '#ffffff', 2.6, 0.5, { at: [0, 0.5, 2] }),
      group([
        trophy(gold('#ffdf5a'), { at: [0, 1.2, 0.1], size: 1.25 }),
        group([flame({ size: [1.3, 1.9, 1.3] })], { at: [0, 0.4, -0.9], turn: [-90, 0, 0] }),
      ]),
      { at: [0, -1.4, 0], turn: [14, 50, 0], size: 0.95 },
    ),
};
