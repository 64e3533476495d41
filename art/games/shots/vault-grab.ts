/*
 * Builds a round bank vault with a heap of money, and three screenshots of a robbery in it. The
 * vault, heap, bag, robbers, shovel and safe are exported as separate pieces, and the scenes at
 * the end combine them. The heap is a fixed list of positions that is worked out once on loading,
 * and a scene takes the first part of it. The counter is a number of bundles times the value of a
 * bundle, so the bundles in the picture and the number beside it have to be changed together.
 */
import { figure, type FigureTraits } from '../../figure/figure.ts';
import { banknotes, safe } from '../../props/money.ts';
import { dust } from '../../props/spray.ts';
import { coin } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { felt, gloss, glow, gold, matte, metal, striped } from '../../studio/paint.ts';
import {
  ball,
  box,
  group,
  lathe,
  pill,
  type Point,
  post,
  ring,
  type Placement,
} from '../../studio/solids.ts';
import { heroes } from '../heroes.ts';
import type { GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/**
 * The distance from the middle to the blocks of deposit boxes and to the exit. The floor reaches 4
 * further, so it runs on beneath the walls. The heap and the figures have fixed positions and
 * don't follow a change of this value.
 */
const RADIUS = 10;
/** A block of deposit boxes, in four rows of two. */
const boxes = (angle: number) =>
  withoutShadow(
    group(
      [
        box(matte('#5b6b84'), 3.7, 9, 0.5, { at: [0, 4.4, 0] }),
        ...Array.from({ length: 8 }, (_, i) => {
          // The column is `i % 2` and the row is `Math.floor(i / 2)`. Box 0 is at x -0.86 and
          // height 1.2, box 7 at x 0.86 and height 7.5.
          const at: Point = [(i % 2) * 1.72 - 0.86, 1.2 + Math.floor(i / 2) * 2.1, 0.3];
          // The handle is 0.15 further forward than the door, otherwise it would be hidden inside
          // it.
          return group([
            box(matte(i % 2 ? '#8fa1bb' : '#8495b0'), 1.56, 1.9, 0.2, { at, edgeRadius: 0.06 }),
            box(gold(), 0.5, 0.2, 0.2, { at: [at[0], at[1], 0.45], edgeRadius: 0.06 }),
          ]);
        }),
      ],
      {
        at: [Math.sin((angle * Math.PI) / 180) * RADIUS, 0, -Math.cos((angle * Math.PI) / 180) * RADIUS],
        turn: [0, -angle, 0],
      },
    ),
  );
/** The exit, with the light of the siren. */
const wayOut = [
  withoutShadow(post(glow('#ffdf9a', 0.5), 2.9, 2.9, 0.3, { at: [0, 2.6, -RADIUS + 0.3], turn: [90, 0, 0] })),
  withoutShadow(ring(metal('#dfe6f2'), 2.9, 0.42, { at: [0, 2.6, -RADIUS + 0.6] })),
];

/**
 * Angle 0 points to the back, and the blocks leave a gap from -38 to 38 degrees for the exit. Each
 * block is turned by its negative angle, which makes it face the middle. `map` also passes an
 * index, so a second parameter on `boxes` would receive it. The parts of `wayOut` are created once
 * and reused by each call, while the others are built anew.
 */
export const vault = () => [
  post(matte('#d9a93c'), RADIUS + 4, RADIUS + 4, 1, { at: [0, -1, 0] }),
  withoutShadow(ring(matte('#f0c860'), 6.4, 0.22, { at: [0, -0.17, 0], turn: [90, 0, 0] })),
  ...[-80, -59, -38, 38, 59, 80].map(boxes),
  ...wayOut,
  withoutShadow(box(matte('#5b6b84'), 8, 9, 0.5, { at: [0, 4.4, -RADIUS - 0.2] })),
];

/**
 * The heap takes two draws per bundle, first the shift in x and then the turn. Because this
 * happens once on loading, a bundle lies in the same spot in all scenes. Another draw in between
 * would rearrange the whole heap.
 */
const random = createRandom('heap');
/** The position and rotation of each bundle in the heap, from the ground up. */
export const HEAP_POSITIONS: readonly Placement[] = (
  [
    [4, 4],
    [4, 3],
    [3, 3],
    [3, 2],
    [2, 2],
    [1, 1],
  ] as const
).flatMap(([width, depth], layer) =>
  Array.from({ length: width * depth }, (_, i) => ({
    at: [
      -4 + ((i % width) - (width - 1) / 2) * 1.22 + random(-0.06, 0.06),
      0.27 + layer * 0.53,
      -0.9 + (Math.floor(i / width) - (depth - 1) / 2) * 0.76,
    ] as const,
    turn: [0, random(-9, 9), 0] as const,
    size: 1.04,
  })),
);
/** The value of a bundle in thousands of dollars. The crew takes eight bundles, which is a million. */
export const BUNDLE_VALUE = 125;
/**
 * The layers hold 16, 12, 9, 6, 4 and 1 bundles, 48 in total, and a higher `count` still gives 48.
 * Since the list starts at the ground, a smaller heap loses its top first: 38 bundles are three
 * full layers and one bundle on the fourth. `banknotes` also receives the index from `map` as a
 * second argument.
 */
export const moneyHeap = (count: number) => HEAP_POSITIONS.slice(0, count).map(banknotes);

/** The bag, standing at height 0. `fillShare` ranges from 0 (empty) to 1 (bursting). */
export const moneyBag = (fillShare: number, where: Placement = {}) => {
  // A share of 0.8 gives a width of 1.35 and a height of 2.22. The belly grows with the width, but
  // the neck keeps its radius, so the ring of 0.8 fits around it at any share. The outline goes
  // from the bottom up to the rim and then back down inside, which closes the bag below its
  // opening. The coin follows the width and so stays on the belly. Bundles stick out only above a
  // share of 0.25.
  const [width, height] = [0.95 + 0.5 * fillShare, 1.5 + 0.9 * fillShare];
  return group(
    [
      lathe(felt('#e0a65c'), [
        [0, 0],
        [width * 0.8, 0.05],
        [width * 1.12, height * 0.36],
        [width * 0.95, height * 0.72],
        [0.78, height * 0.92],
        [1.02, height + 0.2],
        [0.84, height + 0.18],
        [0.6, height * 0.92],
        [0, height * 0.84],
      ]),
      ring(matte('#8a4f2a'), 0.8, 0.1, { at: [0, height * 0.92, 0], turn: [90, 0, 0] }),
      coin(undefined, 'star', { at: [0, height * 0.42, width * 1.08], size: 0.5, turn: [-6, 0, 0] }),
      ...(fillShare > 0.25
        ? [-0.34, 0.3, 0].map((x, i) =>
            banknotes({
              at: [x, height + 0.12 + i * 0.14, i * 0.16 - 0.1],
              turn: [60, i * 50, 20 - i * 25],
              size: 0.78,
            }),
          )
        : []),
    ],
    where,
  );
};

/**
 * White eyes are the default, and a scene can add a mood without losing them. The merged face
 * replaces any face in `heroes.silky`. The pose has to come from the scene.
 */
export const silkyTheRobber = (traits: FigureTraits, where: Placement) =>
  figure({ ...heroes.silky, ...traits, face: { eyes: 'white', ...traits.face } }, where);

const EARTH = ['#8a5a3a', '#a06c48'];
/**
 * A robber who looks out of the hole that he has dug. `visibleShare` is the share of him that is above the
 * ground.
 */
export const robberInHole = (visibleShare: number, traits: FigureTraits, where: Placement) =>
  group(
    [
      post(matte('#3a2216'), 1.25, 1.25, 0.1, { at: [0, 0, 0], edgeRadius: 0.04 }),
      ...Array.from({ length: 11 }, (_, i) => {
        // The 11 lumps of earth stand in a circle of 1.35, just outside the hole of 1.25, and so
        // hide its edge.
        const angle = (i / 11) * Math.PI * 2;
        // The remainder of `i / 3` varies the height between 0.34, 0.4 and 0.46, so the rim looks
        // uneven.
        return ball(felt(EARTH[i % 2] ?? ''), [0.5, 0.34 + (i % 3) * 0.06, 0.42], {
          at: [Math.cos(angle) * 1.35, 0.1, Math.sin(angle) * 1.35],
        });
      }),
      visibleShare > 0
        ? figure(
            {
              colour: '#c08a62',
              hair: 'beard',
              hairColour: '#5a3320',
              hat: 'hard',
              hatColour: '#ff7a1f',
              topColour: '#2f9fd8',
              sleeves: 'long',
              dress: 'overalls',
              dressColour: '#ff7a1f',
              ...traits,
            },
            { at: [0, (visibleShare - 1) * 3.4 - 0.75, 0] },
          )
        : undefined,
    ],
    where,
  );
/** A shovel. Its handle is at the origin, its blade points upwards. */
export const shovel = (bundleCount = 0) =>
  group([
    pill(matte('#e8a25c'), 0.12, 1.9, { at: [0, 0.4, 0] }),
    box(metal('#dbe3f2'), 1.15, 1.1, 0.2, { at: [0, 1.7, 0], edgeRadius: 0.09 }),
    ...Array.from({ length: bundleCount }, (_, i) =>
      banknotes({
        at: [(i % 2) * 0.3 - 0.15, 1.5 + i * 0.16, 0.36 + i * 0.3],
        turn: [84, 0, i * 30],
        size: 0.9,
      }),
    ),
  ]);
/** The safe that hangs on a rope. Its lower side is at height 0. */
export const hangingSafe = (where: Placement) =>
  group(
    [
      safe('#4f86d8', undefined, { at: [0, 1.55, 0.6] }),
      ring(gold(), 0.4, 0.13, { at: [0, 3.1, 0] }),
      pill(striped(matte('#fff0cf'), '#e0a65c', 'rows', 0.5), 0.12, 16, { at: [0, 11.2, 0] }),
    ],
    where,
  );

/**
 * The shield and its window are held by the right hand, so their positions count from that hand
 * and follow the pose.
 */
const raider = (where: Placement) =>
  figure(
    {
      hat: 'hard',
      hatColour: '#27407a',
      wears: 'bandana',
      wearsColour: '#27407a',
      topColour: '#27407a',
      sleeves: 'long',
      legColour: '#1d2c52',
      gloveColour: '#1d2c52',
      pose: 'push',
      face: { mood: 'angry' },
      holds: {
        rightHand: group([
          box(gloss('#3f66c0'), 1.6, 2.3, 0.3, { at: [-0.4, -0.1, 0.3], edgeRadius: 0.14 }),
          box(gloss('#bfe8ff'), 1.1, 0.5, 0.2, { at: [-0.4, 0.5, 0.42], edgeRadius: 0.08 }),
        ]),
      },
    },
    where,
  );

/**
 * Draws bundles that fly in an arc from one point to another, `height` above the straight line at
 * the middle.
 */
const flight = (count: number, from: Point, to: Point, height: number) =>
  Array.from({ length: count }, (_, i) => {
    // The bundles keep off both ends. With a count of 5 the shares run from 0.6 / 5.2 = 0.12 to
    // 4.6 / 5.2 = 0.88, and the third bundle is exactly at the top.
    const share = (i + 0.6) / (count + 0.2);
    // Each axis is interpolated by itself. `map` returns an array of unknown length, so the cast
    // is needed to get a `Point` again.
    const at = from.map((value, axis) => value + ((to[axis] ?? 0) - value) * share) as unknown as Point;
    return banknotes({
      at: [at[0], at[1] + Math.sin(share * Math.PI) * height, at[2]],
      turn: [i * 50, i * 37, i * 65],
      size: 1.05,
    });
  });

/**
 * The counter is the value after the change. The first two scenes both start from 38 bundles: 30 +
 * 8 and 41 - 3. The third starts from 54 - 26 = 28.
 */
export const shots: GameScreenshotScenes = {
  view: { from: [0, 16.1, 28.4], at: [0, 2.5, 0], lens: 20, focus: { on: [0, 2, 1], blur: 0.2 } },
  drawPlace: vault,
  // The game counts the money that is still in the vault. So a lower number is better for the robbers.
  drawCounterIcon: () => group([banknotes({ size: 1.5 })], { turn: [26, -30, 0] }),
  helps: {
    counterValue: 30 * BUNDLE_VALUE,
    counterChange: -8 * BUNDLE_VALUE,
    sticker: 'crew',
    // The heap of 30 bundles matches the counter, 30 * 125 = 3750. The flight ends just above the
    // bag, so it has to move with the bag.
    drawHero: () => [
      ...moneyHeap(30),
      silkyTheRobber(
        { pose: 'cheer', face: { mood: 'laugh' } },
        { at: [1.1, 0, -2.3], turn: [0, 4, 0], size: 1.15 },
      ),
      moneyBag(0.8, { at: [3.5, 0, 0.8] }),
      ...flight(5, [-0.9, 4, 2.4], [3.3, 2.6, 0.8], 2.6),
    ],
    // A share of 1 puts the robber at -0.75, with his feet still in the hole. Each tenth less
    // lowers him by 0.34, and at 0 only the hole is drawn. `shovel` has no placement of its own,
    // so a group tilts it.
    drawAction: () =>
      robberInHole(
        1,
        {
          pose: 'throw',
          face: { mood: 'glad' },
          holds: { rightHand: group([shovel(2)], { turn: [0, 0, -34] }) },
        },
        { at: [-1.5, 0, 2.6], turn: [0, 14, 0], size: 1.1 },
      ),
  },
  hurts: {
    counterValue: 41 * BUNDLE_VALUE,
    counterChange: 3 * BUNDLE_VALUE,
    sticker: 'swat',
    // The 38 bundles of the heap and the three in front of Silky make the 41 of the counter.
    drawHero: () => [
      ...moneyHeap(38),
      moneyBag(0.5, { at: [4.4, 0, -2.2] }),
      silkyTheRobber({ pose: 'cheer', face: { mood: 'scared' } }, { at: [0, 0, 2], size: 1.2 }),
      ...[-1, 0, 1].map((x) =>
        banknotes({
          at: [x * 1.2, 1.2 - Math.abs(x) * 0.5, 3.8],
          turn: [20, x * 40, x * 50 + 10],
          size: 1.1,
        }),
      ),
    ],
    drawAction: () => [
      raider({ at: [-3.4, 0, 1.2], turn: [0, 58, 0], size: 1.2 }),
      raider({ at: [3.4, 0, 1.2], turn: [0, -58, 0], size: 1.2 }),
    ],
    bubbleTarget: [-3.2, 3.4, 1.2],
  },
  strongest: {
    counterValue: 54 * BUNDLE_VALUE,
    counterChange: 26 * BUNDLE_VALUE,
    sticker: 'restock',
    // The 48 bundles of the full heap and the six in flight make the 54 of the counter. The flight
    // runs from the bag back to the heap. The bag is pressed to 0.3 of its height and widened, so
    // it looks squashed.
    drawHero: () => [
      ...moneyHeap(48),
      silkyTheRobber(
        { pose: 'fall', face: { mood: 'wow', lookDirection: [1, -0.2] } },
        { at: [-0.9, 0.8, 2.4], turn: [0, 26, 10], size: 1.1 },
      ),
      ...flight(6, [1.8, 1, 0], [-3.6, 3.4, -0.8], 2.6),
      dust('#fff0c8', 0.16, 1.2, { at: [3, 0, 0.8] }),
      group([moneyBag(0.9)], { at: [3, 0, 0.8], size: [1.55, 0.3, 1.5] }),
    ],
    // The safe rests on the flattened bag: a share of 0.9 gives a height of 2.31, and 2.31 * 0.3
    // is about 0.69, just below the safe's 0.72. Both are at x = 3, so move them together.
    drawAction: () => hangingSafe({ at: [3, 0.72, 0.5], turn: [0, -14, -4], size: 0.98 }),
    bubbleTarget: [2, 3, 1],
  },
};
