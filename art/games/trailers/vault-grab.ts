/*
 * Describes an eight-second loop: Silky throws bundles of money into a bag, a helper in a hole
 * shovels more after them, and a falling safe squashes the bag so that the bundles fly home.
 * `flyingBundles` is the shared schedule. `getBundlePlace`, `filledBag` and `countChanges` all
 * read it, so the flights, the filling of the bag and the counter stay in step. A bundle in
 * Silky's hands follows his turn and position. The rest of the heap never moves.
 */
import { POSES, type Stance } from '../../figure/poses.ts';
import { banknotes } from '../../props/money.ts';
import { dust, spray } from '../../props/spray.ts';
import {
  interpolate,
  getHopHeight,
  getSquashedSize,
  steps,
  getSwingAfterHit,
  getThrowPosition,
  track,
} from '../../studio/motion.ts';
import type { Mood } from '../../studio/face.ts';
import { felt } from '../../studio/paint.ts';
import { ball, group, type Point, type Placement } from '../../studio/solids.ts';
import {
  moneyBag,
  robberInHole,
  hangingSafe,
  HEAP_POSITIONS,
  shots,
  shovel,
  silkyTheRobber,
  vault,
  BUNDLE_VALUE,
} from '../shots/vault-grab.ts';
import type { Trailer } from '../Trailer.ts';
import { vaultGrab as times } from './times.ts';

const { crew, safe } = times;
const HEAPED_BUNDLES = 43;
const BAG_POSITION: Point = [3.3, 0, 0.8];
const BAG_OPENING: Point = [3.3, 2.2, 0.8];

/** The bundles of money that fly into the bag. When the safe lands, they fly back to their places. */
const flyingBundles = Array.from({ length: times.throws.length + 8 }, (_, i) => {
  // The first four bundles have a throw time. For the other eight it is undefined, and they leave
  // in two scoops of four. Bundle 4 has `scoopIndex` 0 and leaves at 3 + 0.06 = 3.06. Bundle 11
  // has 7, so it belongs to the second scoop and leaves at 3.5 + 0.06 + 3 * 0.05 = 3.71.
  const throwTime = times.throws[i];
  const scoopIndex = i - times.throws.length;
  const leaves = throwTime ?? (crew.scoops[scoopIndex < 4 ? 0 : 1] ?? 0) + 0.06 + (scoopIndex % 4) * 0.05;
  // The flying bundles take the places 42 down to 31 of the heap, and the still ones take 0 to 30,
  // so no place is used twice. For a shovelled bundle `grabbed` equals `leaves`, so it skips the
  // time in Silky's hands.
  return {
    home: HEAP_POSITIONS[HEAPED_BUNDLES - 1 - i] ?? {},
    grabbed: throwTime === undefined ? leaves : throwTime - 0.22,
    leaves,
    lands: leaves + (throwTime === undefined ? 0.42 : times.flight),
    high: throwTime === undefined ? 1.5 : 0.7,
    back: safe.lands + 0.03 + i * 0.035,
  };
});
const RETURN_SECONDS = 0.62;

const REACH: Stance = {
  ...POSES.hold,
  leftHand: [-0.45, 1.25, 1.2],
  rightHand: [0.45, 1.25, 1.2],
  bodyTurn: [16, 0, 0],
  headTurn: [-8, 0, 0],
};
const CARRY: Stance = { ...POSES.hold, bodyTurn: [-10, 0, 0] };
const FLING: Stance = {
  ...POSES.hold,
  leftHand: [-0.5, 2.1, 0.9],
  rightHand: [0.5, 2.1, 0.9],
  bodyTurn: [14, 0, 0],
  leftFoot: [-0.3, 0.25, -0.5],
};
/**
 * One throw takes half a second and starts and ends at -62, so it can be repeated four times in
 * the first two seconds. Each throw time lies 0.25 seconds into its cycle, when Silky has turned
 * to 66 degrees, towards the bag.
 */
const tossTurn = track([0, -62], [0.06, -64], [0.25, 66, 'soft'], [0.34, 72, 'rise'], [0.5, -62]);
const tossStance = track(
  [0, REACH],
  [0.1, CARRY],
  [0.19, CARRY],
  [0.27, FLING, 'over'],
  [0.38, FLING],
  [0.5, REACH],
);
/**
 * The first and last keys equal the ends of a toss: -62 degrees here, and `REACH` in
 * `laterStance`. This joins the two halves at second 2 and the loop at second 8.
 */
const laterTurn = track(
  [2, -62],
  [2.3, -24, 'over'],
  [3, -10],
  [4.6, 10],
  [5, 46, 'over'],
  [5.25, 46],
  [5.7, 8],
  [6.75, 0],
  [7.1, 0],
  [7.45, -30],
  [8, -62],
);
const laterStance = track(
  [2, REACH],
  [2.25, POSES.stand],
  [2.46, { ...POSES.stand, bodyTurn: [14, 0, 0] }],
  [2.6, POSES.fall, 'over'],
  [2.85, POSES.fall],
  [3.05, POSES.stand],
  [3.4, POSES.cheer, 'over'],
  [4.4, POSES.cheer],
  [4.7, POSES.proud],
  [4.95, { ...POSES.shrug, headTurn: [-22, 0, 0] }, 'over'],
  [5.22, { ...POSES.stand, headTurn: [-26, 0, 0], bodyTurn: [-10, 0, 0] }],
  [5.4, POSES.fall, 'over'],
  [5.75, POSES.fall],
  [5.85, POSES.sit, 'over'],
  [6.65, { ...POSES.sit, headTurn: [16, 0, 0] }],
  [6.9, POSES.jump, 'over'],
  [7.1, POSES.proud],
  [7.5, { ...POSES.proud, bodyTurn: [-12, 0, 0] }],
  [8, REACH],
);
const getMood = steps<Mood>(
  [0, 'glad'],
  [2.2, 'wow'],
  [3.2, 'laugh'],
  [4.75, 'wow'],
  [5.85, 'dizzy'],
  [6.3, 'sad'],
  [6.8, 'angry'],
  [7.45, 'glad'],
);
/** Silky's jumps. Each entry has the start and the duration in seconds, and the height. */
const JUMPS = [
  [2.5, 0.35, 0.9],
  [3.4, 0.3, 0.4],
  [3.75, 0.3, 0.4],
  [4.1, 0.3, 0.4],
  [5.27, 0.52, 1.9],
  [6.72, 0.3, 0.7],
  ...times.throws.map((at) => [at - 0.06, 0.16, 0.22]),
] as const;
const getPosition = (second: number): Point => [
  -0.35,
  JUMPS.reduce((sum, [at = 0, length = 0, height = 0]) => sum + getHopHeight(second - at, length, height), 0),
  0.9,
];
const getTurn = (second: number) => (second < 2 ? tossTurn(second % 0.5) : laterTurn(second));

function silkyInAction(second: number) {
  const flattening = JUMPS.reduce(
    (sum, [at = 0, length = 0, height = 0]) =>
      sum + 0.16 * Math.min(1, height) * getSwingAfterHit(second - at - length, 3, 11),
    0,
  );
  const stance = second < 2 ? tossStance(second % 0.5) : laterStance(second);
  return silkyTheRobber(
    {
      // Silky looks up a little. Otherwise the camera above would only see his hat.
      stance: { ...stance, headTurn: [stance.headTurn[0] - 14, stance.headTurn[1], stance.headTurn[2]] },
      face: { mood: getMood(second), ...(second > 4.75 && second < 5.3 && { lookDirection: [0.9, 0.8] }) },
    },
    {
      at: getPosition(second),
      turn: [0, getTurn(second), 0],
      size: getSquashedSize(flattening).map((side) => side * 1.12) as unknown as Point,
    },
  );
}

/** Returns a bundle's position and rotation, or nothing while the bundle is in the bag. */
function getBundlePlace(
  {
    home: homePlace,
    grabbed,
    leaves,
    lands,
    high: throwHeight,
    back: returns,
  }: (typeof flyingBundles)[number],
  second: number,
): Placement | undefined {
  const homePosition = homePlace.at ?? [0, 0, 0];
  const spin = (share: number): Point => [share * 360, (homePlace.turn?.[1] ?? 0) + share * 180, share * 360];
  // The checks follow the life of a bundle: at home, in the hands, in the air, in the bag and
  // flying back. Each one relies on the earlier ones having returned, so their order matters.
  if (second < grabbed || second >= returns + RETURN_SECONDS) return homePlace;
  if (second < leaves) {
    const angle = (getTurn(second) * Math.PI) / 180;
    const [x, y, z] = getPosition(second);
    const hands: Point = [x + Math.sin(angle) * 1.25, y + 1.45, z + Math.cos(angle) * 1.25];
    const share = Math.min(1, (second - grabbed) / 0.1);
    return {
      ...homePlace,
      at: interpolate(homePosition, hands, share),
      turn: [0, getTurn(second) * share, 0],
    };
  }
  if (second < lands) {
    const share = (second - leaves) / (lands - leaves);
    // At the throw Silky's turn is 66 degrees, so his hands are at x -0.35 + 1.25 * 0.91 = 0.79
    // and z 0.9 + 1.25 * 0.41 = 1.41. The fixed starting point fits these numbers, so it depends
    // on his position and on `tossTurn`.
    const from: Point = leaves === grabbed ? homePosition : [0.8, 2.7, 1.4];
    return { ...homePlace, at: getThrowPosition(from, BAG_OPENING, throwHeight, share), turn: spin(share) };
  }
  if (second < returns) return undefined;
  const share = (second - returns) / RETURN_SECONDS;
  return {
    ...homePlace,
    at: getThrowPosition([BAG_POSITION[0] - 0.6, 0.6, BAG_POSITION[2]], homePosition, 2.6, share),
    turn: spin(share),
  };
}

const bagSize = track<Point>(
  [safe.lands - 0.01, [1, 1, 1]],
  [safe.lands + 0.02, [1.5, 0.16, 1.5]],
  [times.bagSprings, [1.5, 0.16, 1.5]],
  [times.bagSprings + 0.22, [0.86, 1.25, 0.86], 'rise'],
  [times.bagSprings + 0.36, [1.08, 0.9, 1.08]],
  [times.bagSprings + 0.5, [1, 1, 1]],
);
function filledBag(second: number) {
  // Bundles that fly off within 0.2 seconds after the safe lands still count until then. The first
  // five (5.28 to 5.42) therefore vanish from the filling together at 5.45.
  const inside = flyingBundles.filter(
    ({ lands, back }) => second >= lands && second < Math.max(back, safe.lands + 0.2),
  );
  // Each bundle adds a twelfth over 0.12 seconds, so the bag swells smoothly and reaches 1 with
  // all twelve inside.
  const fillShare = inside.reduce(
    (sum, { lands }) => sum + Math.min(1, (second - lands) / 0.12) / flyingBundles.length,
    0,
  );
  const gulp = inside.reduce((sum, { lands }) => sum + 0.1 * getSwingAfterHit(second - lands, 3, 12), 0);
  const size = bagSize(second);
  const gulped = getSquashedSize(Math.min(0.3, gulp));
  return moneyBag(fillShare, {
    at: BAG_POSITION,
    size: [size[0] * gulped[0], size[1] * gulped[1], size[2] * gulped[2]],
  });
}

const getVisibleShare = track(
  [crew.out - 0.05, 0],
  [crew.out + 0.2, 1, 'over'],
  [4.25, 1],
  [4.38, 1.1],
  [crew.gone, 0, 'fall'],
);
const getHoleSize = track(
  [crew.out - 0.35, 0],
  [crew.out - 0.2, 0.4],
  [crew.out, 1, 'over'],
  [crew.gone, 1],
  [crew.gone + 0.2, 0, 'back'],
);
/**
 * The swings to -74 end at 3.12 and 3.62, while the bundles of each scoop are leaving.
 * `diggerLean` has the same key times with the opposite sign, so the two tracks must change
 * together.
 */
const shovelTurn = track(
  [2.6, 10],
  [2.9, 66, 'rise'],
  [3.12, -74, 'over'],
  [3.25, -66],
  [3.42, 66],
  [3.62, -74, 'over'],
  [4, 0],
);
const diggerLean = track(
  [2.6, 0],
  [2.9, 16],
  [3.12, -18, 'over'],
  [3.25, -16],
  [3.42, 16],
  [3.62, -18, 'over'],
  [4, 0],
);
function robberWithShovel(second: number) {
  const size = getHoleSize(second);
  if (size <= 0.02) return [];
  const tremble = second < crew.out ? Math.sin(second * 90) * 0.07 : 0;
  const lean = diggerLean(second);
  return [
    robberInHole(
      getVisibleShare(second),
      {
        stance: {
          ...POSES.cheer,
          leftHand: [-0.7, 3.1, 0.5],
          rightHand: [0.6, 3.2, 0.5],
          bodyTurn: [0, 0, lean],
          headTurn: [-30, 0, 0],
        },
        face: { mood: second < 2.95 ? 'glad' : 'laugh' },
        holds: { rightHand: group([shovel()], { at: [-0.4, 0, 0.2], turn: [0, 0, shovelTurn(second)] }) },
      },
      { at: [-1.9 + tremble, 0, 3], turn: [0, 8, 0], size: 1.08 * size },
    ),
    spray(
      'earth',
      12,
      second - crew.out,
      (i) => ball(felt(i % 2 ? '#a06c48' : '#8a5a3a'), 0.24 + (i % 3) * 0.07),
      { outwardSpeed: 5, upwardSpeed: 9, duration: 0.9 },
      { at: [-1.9, 0.2, 3] },
    ),
  ];
}

/**
 * The safe drops from 14 in 0.28 seconds, bounces once to 0.8 and rests at 0.42 on the flat bag.
 * It dips to 0.3 before it is pulled up at 6.5, which is 0.1 seconds before the bag springs back.
 */
const safeHeight = track(
  [safe.lands - 0.28, 14],
  [safe.lands, 0.42, 'fall'],
  [safe.lands + 0.1, 0.8, 'rise'],
  [safe.lands + 0.2, 0.42, 'fall'],
  [safe.leaves - 0.15, 0.42],
  [safe.leaves, 0.3],
  [safe.leaves + 0.5, 15, 'fall'],
);
const safeOnRope = (second: number) =>
  second < safe.lands - 0.28 || second > safe.leaves + 0.5
    ? []
    : [
        hangingSafe({
          at: [BAG_POSITION[0], safeHeight(second), BAG_POSITION[2] - 0.2],
          turn: [0, -14, -5 * getSwingAfterHit(second - safe.lands, 2, 3)],
          size: 1.02,
        }),
      ];

/**
 * The first list counts down from 42 to 31 bundles as they land in the bag, the second up from 32
 * to 43 as they start back. Both run in order of time, and the count ends where it began, so the
 * loop joins.
 */
const countChanges = [
  ...flyingBundles.map(({ lands }, i) => [lands, (HEAPED_BUNDLES - 1 - i) * BUNDLE_VALUE] as const),
  ...flyingBundles.map(
    ({ back }, i) => [back, (HEAPED_BUNDLES - flyingBundles.length + 1 + i) * BUNDLE_VALUE] as const,
  ),
];

export const trailer: Trailer = {
  view: shots.view,
  drawCounterIcon: shots.drawCounterIcon,
  drawScene: (second) => [
    ...vault(),
    ...HEAP_POSITIONS.slice(0, HEAPED_BUNDLES - flyingBundles.length).map(banknotes),
    ...flyingBundles.flatMap((each) => {
      const at = getBundlePlace(each, second);
      return at ? [banknotes(at)] : [];
    }),
    silkyInAction(second),
    filledBag(second),
    ...robberWithShovel(second),
    ...safeOnRope(second),
    dust('#fff0c8', second - safe.lands, 1.5, { at: BAG_POSITION }),
  ],
  counterValues: [[0, HEAPED_BUNDLES * BUNDLE_VALUE], ...countChanges],
  viewerActions: [
    {
      bubbleStartSecond: crew.bubble,
      bubbleEndSecond: 4.45,
      sticker: 'crew',
      isGood: true,
      counterChange: -8 * BUNDLE_VALUE,
      counterChangeSecond: 3.45,
      getBubbleTarget: () => [-1.9, 2.6, 3],
    },
    {
      bubbleStartSecond: safe.bubble,
      bubbleEndSecond: 7.3,
      sticker: 'restock',
      isGood: false,
      counterChange: flyingBundles.length * BUNDLE_VALUE,
      counterChangeSecond: safe.lands + 0.1,
      getBubbleTarget: () => [2, 2, 1],
    },
  ],
  getCameraShake: (second) =>
    -0.3 * getSwingAfterHit(second - safe.lands, 7, 8) + 0.1 * getSwingAfterHit(second - crew.out, 7, 8),
};
