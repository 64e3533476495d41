/*
 * Describes an eight-second loop in which a car dodges a giant's boots, speeds up, is kicked away
 * and drops back onto the road. The car stays near z 0 while the road and the boots move past it
 * by the distance from `getDrivenDistance`. Everything is calculated from the given second alone.
 * The picture at second 8 must match the one at second 0, or the loop would jump.
 */
import { POSES } from '../../figure/poses.ts';
import { dust } from '../../props/spray.ts';
import { trophy } from '../../props/treasures.ts';
import {
  getHopHeight,
  getSquashedSize,
  steps,
  getSwingAfterHit,
  getThrowPosition,
  track,
} from '../../studio/motion.ts';
import { gold } from '../../studio/paint.ts';
import { type Point } from '../../studio/solids.ts';
import { giantLeg, pippaInCar, shots, valleyAtDistance } from '../shots/giant-kicker.ts';
import { TRAILER_SECONDS, type Trailer } from '../Trailer.ts';
import { giantKicker as times } from './times.ts';

const { boost, kick, lands } = times;
/** The length of the loop, in units. It must be a multiple of 18, because the road repeats every 18 units. */
const LOOP_LENGTH = 72;
/**
 * The speed starts and ends at 11, so the loop joins smoothly. It is 0 from 4.6 to 7.2, while the
 * giant kicks the car away and the car falls back.
 */
const speed = track(
  [0, 11],
  [boost.from - 0.1, 11],
  [boost.from + 0.2, 26],
  [boost.to - 0.05, 24],
  [4.6, 0],
  [7.2, 0],
  [7.9, 11],
);
const STEP = 1 / 240;
/**
 * The distance at a moment is the sum of the speeds before it, here in 1,920 small steps.
 * `getDrivenDistance` scales that sum so that a whole loop is exactly `LOOP_LENGTH`.
 */
const stepLengths = Array.from({ length: TRAILER_SECONDS / STEP }, (_, i) => speed(i * STEP) * STEP);
const drivenLength = stepLengths.reduce((sum, part) => sum + part, 0);
/** Returns how far Pippa has driven, also before and after the trailer's eight seconds. */
function getDrivenDistance(second: number): number {
  // Second 9 is one whole loop plus 240 steps, so the result is 72 more than for second 1. For
  // -0.75 `Math.floor` gives -1, and the rest is 7.25 seconds.
  const loopCount = Math.floor(second / TRAILER_SECONDS);
  const stepCount = Math.round((second - loopCount * TRAILER_SECONDS) / STEP);
  return (
    LOOP_LENGTH *
    (loopCount + stepLengths.slice(0, stepCount).reduce((sum, part) => sum + part, 0) / drivenLength)
  );
}

/**
 * The giant's steps in front of the car. Each entry is a pair of steps, one with each boot. `down` is when
 * the boots land, `up` when they leave the ground, and `mark` their position on the road.
 */
const stepPairs = [
  { down: (times.stomps[3] ?? 0) - TRAILER_SECONDS, up: 1.12, mark: getDrivenDistance(times.passes[0] ?? 0) },
  { down: times.stomps[0] ?? 0, up: 2.68, mark: getDrivenDistance(times.passes[1] ?? 0) },
  { down: times.stomps[1] ?? 0, up: 3.58, mark: getDrivenDistance(times.passes[2] ?? 0) },
  { down: times.stomps[2] ?? 0, up: 6.45, mark: getDrivenDistance(4.7) + 9.5 },
  { down: times.stomps[3] ?? 0, up: 99, mark: getDrivenDistance(TRAILER_SECONDS + (times.passes[0] ?? 0)) },
];
const BOOT_FALL_SECONDS = 0.18;

const missedKickDegrees = track(
  [0.08, 0],
  [times.miss - 0.24, -26, 'rise'],
  [times.miss - 0.18, -26],
  [times.miss + 0.02, 24, 'fall'],
  [times.miss + 0.16, 28, 'rise'],
  [1, 4],
);
const kickDegrees = track(
  [4.45, 0],
  [4.82, -34, 'rise'],
  [4.9, -35],
  [kick.hits, 22, 'fall'],
  [5.28, 58, 'rise'],
  [5.8, 0],
  ...times.taps.flatMap((tap) => [[tap - 0.12, 9] as const, [tap, 0, 'fall'] as const]),
);
const kickingLegX = track([4.45, 3.5], [4.85, 1.7], [5.3, 0.7], [5.8, 3.3]);

function giantLegs(second: number) {
  return ([-1, 1] as const).flatMap((side) => {
    // The right boot moves a little later than the left one.
    const legTime = second - (side > 0 ? 0.06 : 0);
    const pairOfSteps = stepPairs.findLast(({ down }) => legTime >= down - BOOT_FALL_SECONDS);
    if (!pairOfSteps) return [];
    const [falls, lifts] = [
      (pairOfSteps.down - legTime) / BOOT_FALL_SECONDS,
      (legTime - pairOfSteps.up) / 0.22,
    ];
    // `falls` runs from 1 to 0 while the boot comes down, and `lifts` rises from 0 once it leaves.
    // Halfway down the height is 15 * 0.75 = 11.25, halfway up it is 15 * 0.25 = 3.75. The boot is
    // thus fastest when it hits the ground and slow when it takes off.
    const height = 15 * (falls > 0 ? 1 - (1 - falls) ** 2 : lifts > 0 ? lifts ** 2 : 0);
    // `z` is negative while the boots are ahead of the car and 0 when the car is level with them,
    // which for the first three pairs is at their `passes` time. The first and the last mark are
    // 72 apart, so the boots stand in the same place at seconds 0 and 8.
    const z = getDrivenDistance(second) - pairOfSteps.mark;
    if (height > 14 || z > 9) return [];
    const isHitting = side > 0 && second > 4.3 && second < 6.4;
    // By 1.5 the left leg has risen out of sight (1.12 + 0.22 = 1.34), so its swing can drop to 0
    // unseen.
    const isMissing = side < 0 && second < 1.5;
    const swingDegrees = isHitting ? kickDegrees(second) : isMissing ? missedKickDegrees(second) : 0;
    const x = isHitting
      ? kickingLegX(second)
      : side * 3.5 + (isMissing ? Math.max(0, swingDegrees) * 0.02 : 0);
    return [
      giantLeg([x, height, z], swingDegrees, isMissing ? Math.max(0, swingDegrees) * 0.12 : 0),
      dust('#fff3d0', legTime - pairOfSteps.down, 1.7, { at: [x, 0, z + 1.5] }),
    ];
  });
}

const carX = track(
  [0, 0],
  [times.miss - 0.26, -0.45],
  [times.miss + 0.06, 1],
  [1, 0.9],
  [1.5, 0],
  [boost.from + 0.1, 0],
  [2.5, -0.35],
  [3, 0.35],
  [3.6, 0],
);
const rollDegrees = track(
  [times.miss - 0.22, 0],
  [times.miss, 24, 'over'],
  [0.95, 18],
  [1.25, 0, 'over'],
  [boost.from + 0.2, 0],
  [2.5, 7],
  [3, -7],
  [3.6, 0],
);
const pitchDegrees = track(
  [boost.from - 0.25, 0],
  [boost.from - 0.02, -7],
  [boost.from + 0.2, 17, 'over'],
  [boost.to, 11],
  [boost.to + 0.25, -10],
  [4.5, -9],
  [4.65, 4],
  [4.8, 0],
);
const carZ = track([boost.from, 0], [boost.from + 0.35, -2.2, 'over'], [boost.to, -1.8], [4.4, 0]);
const flameLength = track(
  [boost.from - 0.02, 0],
  [boost.from + 0.12, 1.35, 'over'],
  [boost.to - 0.1, 1],
  [boost.to + 0.1, 0],
);

const OUT_OF_SIGHT_TIME = 5.82;
/** The path of the car after the giant has kicked it: over the camera, then up and away. */
const flightPath = track<Point>(
  [kick.hits, [0, 0, 0]],
  [5.28, [-0.3, 2.3, 4.4], 'rise'],
  [5.48, [0, 2.7, 4.8]],
  [OUT_OF_SIGHT_TIME, [1.6, 11, 6], 'fall'],
);
const flightTurn = track<Point>(
  [kick.hits, [0, 0, 0]],
  [5.24, [-24, 168, 18], 'rise'],
  [5.48, [-16, 186, -8]],
  [OUT_OF_SIGHT_TIME, [-60, 250, 50], 'fall'],
);

function pippasCar(second: number) {
  const [first = 0, second_ = 0, third = 0] = lands;
  if (second > OUT_OF_SIGHT_TIME && second < 6.42) return [];
  // At the kick `carX`, `carZ` and the bounce are all 0. The car therefore goes over to
  // `flightPath`, which starts at the origin, without a jump.
  const isFlying = second >= kick.hits && second <= OUT_OF_SIGHT_TIME;
  const flattening = lands.reduce(
    (sum, at, i) => sum + [0.42, 0.2, 0.1][i]! * getSwingAfterHit(second - at, 3.2, 9),
    0,
  );
  // The car bounces like a ball while it drives.
  const rolls = speed(second) / 11;
  // The sine gives four bounces a second and is 0 at seconds 0 and 8. The height stays at 0.22 for
  // speeds above 11, and a standing car does not bounce.
  const bounce = 0.22 * Math.min(1, rolls) * Math.abs(Math.sin(second * 4 * Math.PI));
  const fall = track([6.42, 14], [first, 0, 'fall'])(second);
  // After 6.3 the car drops from 14 and hops between its three landings, for 0.4 and then 0.25
  // seconds. Before that, it hops at the missed kick and rises a little as long as the flame
  // burns.
  const y =
    second > 6.3
      ? fall +
        getHopHeight(second - first, second_ - first, 1.9) +
        getHopHeight(second - second_, third - second_, 0.5) +
        bounce
      : bounce +
        getHopHeight(second - times.miss + 0.18, 0.48, 0.9) +
        (flameLength(second) > 0 ? 0.35 * Math.min(1, flameLength(second)) : 0);
  const flicker = flameLength(second) * (1 + 0.16 * Math.sin(second * 61));
  const [positionX, positionY, positionZ] = isFlying ? flightPath(second) : [carX(second), y, carZ(second)];
  const stance = steps(
    [0, POSES.ride],
    [boost.from, POSES.cheer],
    [boost.to, POSES.ride],
    [kick.hits, POSES.fall],
    [lands[1] ?? 0, POSES.ride],
  )(second);
  return [
    pippaInCar(
      { stance, face: { mood: 'wow' } },
      {
        at: [positionX, positionY, positionZ],
        turn: isFlying ? flightTurn(second) : [pitchDegrees(second), 0, rollDegrees(second)],
        size: getSquashedSize(flattening).map((side) => side * 1.3) as unknown as Point,
      },
      flicker,
    ),
    ...lands.map((at, i) => dust('#fff3d0', second - at, [1.3, 0.9, 0.6][i])),
  ];
}

const flyingCups = (second: number) => {
  const share = (second - kick.hits) / 0.9;
  // There is one cup for each of the three points that the counter loses at the kick. They exist
  // for less than 0.9 seconds, and the middle one keeps its tilt of 30 degrees because `i - 1` is
  // 0.
  if (share <= 0 || share >= 1) return [];
  return (
    [
      [-9, 3, 3],
      [-3.5, 13, -4],
      [10, 4, 2],
    ] as const
  ).map((to, i) =>
    trophy(gold(), {
      at: getThrowPosition([0, 1.5, -1], to, 3.5, share),
      turn: [share * 500, i * 50, share * (i - 1) * 400 + 30],
      size: 1.05,
    }),
  );
};

export const trailer: Trailer = {
  view: shots.view,
  drawCounterIcon: shots.drawCounterIcon,
  drawScene: (second) => [
    ...valleyAtDistance(getDrivenDistance(second)),
    ...giantLegs(second),
    ...pippasCar(second),
    ...flyingCups(second),
  ],
  counterValues: [
    [0, 0],
    ...times.passes.map((at, i) => [at + 0.06, i + 1] as const),
    [kick.hits + 0.08, 2],
    [kick.hits + 0.2, 1],
    [kick.hits + 0.32, 0],
  ],
  viewerActions: [
    {
      bubbleStartSecond: boost.bubble,
      bubbleEndSecond: 4.1,
      sticker: 'boost',
      isGood: true,
      counterChange: 2,
      counterChangeSecond: (times.passes[2] ?? 0) + 0.06,
      getBubbleTarget: (second) => [carX(second) - 0.8, 2.2, carZ(second)],
    },
    {
      bubbleStartSecond: kick.bubble,
      bubbleEndSecond: 6.9,
      sticker: 'reset',
      isGood: false,
      counterChange: -3,
      counterChangeSecond: kick.hits + 0.1,
      getBubbleTarget: (second) => [second < 5.8 ? kickingLegX(second) : 2.8, 2, -5],
    },
  ],
  getCameraShake: (second) =>
    -0.35 * getSwingAfterHit(second - kick.hits, 7, 8) -
    0.2 * getSwingAfterHit(second - (lands[0] ?? 0), 7, 9) -
    times.stomps.reduce((sum, at) => sum + 0.14 * getSwingAfterHit(second - at, 7, 10), 0),
};
