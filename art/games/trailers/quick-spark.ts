/*
 * Describes an eight-second loop: Zip runs, falls into a barrel, rides through the air on a
 * lantern, is shot up by a rocket, drops back and runs on. His position, stance, turn, mood and
 * fuse are separate functions of the same second, which `zipAndFlame` puts together. `drawScene`
 * adds him and the effects to the street, which moves by `getDistance`. The first and last values
 * of these functions agree, so that the video can repeat.
 */
import { POSES, getRunningStance, type Stance } from '../../figure/poses.ts';
import { jetFlame } from '../../props/jetFlame.ts';
import { dust, spray } from '../../props/spray.ts';
import { firework } from '../../props/things.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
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
import { felt, gloss, glow } from '../../studio/paint.ts';
import { ball, type Point } from '../../studio/solids.ts';
import { paperLantern, shots, festivalStreet, heroWithRocketBackpack } from '../shots/quick-spark.ts';
import type { Trailer } from '../Trailer.ts';
import { quickSpark as times } from './times.ts';

const { jump, splash, lands, rocket, falls, lit } = times;
const flight = times.lantern;

/**
 * How far Zip has run along the street at each second. There is a barrel every 8 units: he falls into the
 * first one, and later flies over the next five.
 */
const getDistance = track(
  [0, -4.9],
  [splash, 0, 'line'],
  [flight.from - 0.2, 0],
  [flight.to, 41.9],
  [lit + 0.1, 41.9],
  [8, 43.1, 'fall'],
);

const balloon = track<Point>(
  [1.5, [-11, 7.5, -1]],
  [1.95, [-2.6, 2.5, 1], 'rise'],
  [flight.from + 0.1, [0.1, 2.8, 1.5]],
  [3, [0.7, 3.3, 1.5]],
  [3.6, [-0.1, 2.8, 1.5]],
  [flight.to, [0.3, 2.4, 1.5]],
  [4.4, [2.4, 4.4, -1]],
  [5, [12, 12, -2], 'fall'],
);
const getLanternPosition = (second: number): Point => {
  const [x, y, z] = balloon(second);
  // The lantern swings up and down when Zip lands on it at `flight.from`. His seat is calculated
  // from this result, so he moves with it.
  return [x + 0.1, y - 0.55 * getSwingAfterHit(second - flight.from, 2, 5), z];
};
const getSeatPosition = (second: number): Point => {
  const [x, y, z] = getLanternPosition(second);
  return [x + 0.1, y + 0.95, z + 0.1];
};

const bobHeight = track(
  [splash, 0.9],
  [splash + 0.1, -1.5, 'fall'],
  [splash + 0.36, 0.5, 'over'],
  [1.6, 0.2],
  [1.85, -0.1],
  [2, 0.5],
);
const rocketHeight = track([rocket.starts, 0], [rocket.starts + 0.55, 15, 'fall']);

/**
 * Each branch covers the time up to the next event, so the order of the conditions matters. A
 * throw gets its progress as a share from 0 to 1: at 0.79 it is (0.79 - 0.58) / (1 - 0.58) = 0.5,
 * halfway through the first jump. The throws to and from the lantern use the seat at exactly
 * `flight.from` and `flight.to`, so they meet the ride without a gap.
 */
function getPosition(second: number): Point {
  if (second < jump) return [0, 0, 0];
  if (second < splash) return getThrowPosition([0, 0, 0], [0, 0.9, 0], 3, (second - jump) / (splash - jump));
  if (second < 1.9) return [0, bobHeight(second), 0];
  if (second < flight.from)
    return getThrowPosition(
      [0, 0.2, 0],
      getSeatPosition(flight.from),
      1.5,
      (second - 1.9) / (flight.from - 1.9),
    );
  if (second < flight.to) return getSeatPosition(second);
  if (second < lands)
    return getThrowPosition(
      getSeatPosition(flight.to),
      [0.9, 0, 1.2],
      0.8,
      (second - flight.to) / (lands - flight.to),
    );
  if (second < 6.3) {
    const tremble = second > 5 && second < rocket.starts ? Math.sin(second * 110) * 0.07 : 0;
    return [0.9 + tremble, rocketHeight(second), 1.2];
  }
  // The rocket ends at height 15 and the fall begins at 14. The difference is not visible, because
  // `zipAndFlame` returns nothing between 5.95 and 6.45.
  if (second < falls) return [0.9, track([6.45, 14], [falls, 0, 'fall'])(second), 1.2];
  // From `lit` to 8 Zip moves from the place where he fell to [0, 0], where he also is at second
  // 0. Otherwise he would jump sideways when the video repeats.
  const [x, z] = track([lit, [0.9, 1.2]], [8, [0, 0]])(second);
  return [x ?? 0, getHopHeight(second - lit, 0.22, 0.9), z ?? 0];
}

const PANIC: Stance = { ...POSES.cheer, leftFoot: [-0.3, 0, 0], rightFoot: [0.3, 0, 0] };
function getStance(second: number): Stance {
  const runningStance = getRunningStance(second * 3);
  if (second < jump - 0.1) return runningStance;
  // Zip runs on the spot in panic, with his arms up.
  const stampingStance: Stance = {
    ...getRunningStance(second * 5),
    leftHand: PANIC.leftHand,
    rightHand: PANIC.rightHand,
    bodyTurn: PANIC.bodyTurn,
  };
  // The track is made again for each second, because the running and stamping stances among its
  // keys are themselves moving. Zip can thus blend from one movement into another.
  return track<Stance>(
    [jump - 0.1, runningStance],
    [
      jump - 0.01,
      { ...POSES.push, bodyTurn: [30, 0, 0], leftHand: [-0.9, 0.9, -0.7], rightHand: [0.9, 0.9, -0.7] },
    ],
    [jump + 0.1, POSES.jump, 'over'],
    [splash, POSES.jump],
    [splash + 0.1, POSES.cheer],
    [1.85, POSES.cheer],
    [2, POSES.jump],
    [flight.from, POSES.ride, 'over'],
    [2.7, POSES.ride],
    [3, { ...POSES.ride, leftHand: POSES.cheer.leftHand, rightHand: POSES.cheer.rightHand }, 'over'],
    [3.9, { ...POSES.ride, leftHand: POSES.cheer.leftHand, rightHand: POSES.cheer.rightHand }],
    [flight.to, POSES.ride],
    [4.3, POSES.jump],
    [lands, POSES.proud, 'over'],
    [4.65, POSES.proud],
    [4.8, stampingStance],
    [5.1, stampingStance],
    [
      rocket.starts - 0.04,
      { ...POSES.stand, bodyTurn: [8, 0, 0], leftHand: [-0.9, 1, -0.3], rightHand: [0.9, 1, -0.3] },
    ],
    [rocket.starts + 0.12, POSES.fall, 'over'],
    [falls, POSES.fall],
    [falls + 0.1, POSES.sit, 'over'],
    [lit, POSES.sit],
    [lit + 0.1, POSES.jump, 'over'],
    [lit + 0.28, runningStance],
    [8, runningStance],
  )(second);
}

const getMood = steps<Mood>(
  [0, 'scared'],
  [splash, 'strain'],
  [splash + 0.3, 'laugh'],
  [4.6, 'wow'],
  [4.8, 'scared'],
  [falls, 'dizzy'],
  [lit, 'wow'],
  [lit + 0.25, 'scared'],
);
/** The length of the fuse. Water extinguishes it, and then somebody lights it again. */
const fuseLength = track(
  [0, 1.75],
  [splash - 0.02, 1.2],
  [splash, 0],
  [rocket.burns - 0.02, 0],
  [rocket.burns, 1.7],
  [5.15, 0.08],
  [5.2, 0],
  [lit - 0.01, 0],
  [lit, 1.85],
  [8, 1.75],
);
/**
 * 420 degrees is a full turn and 60 more, so Zip spins as the rocket carries him up. Nearly all of
 * the way back to 30 falls in the time when he is hidden. Otherwise he would be seen spinning
 * backwards.
 */
const getTurn = track<Point>(
  [0, [0, 52, 0]],
  [splash, [0, 40, 0]],
  [splash + 0.3, [0, 20, 0]],
  [1.9, [0, 30, 0]],
  [flight.from, [0, 56, -6]],
  [flight.to, [0, 56, 6]],
  [lands, [0, 30, 0]],
  [4.7, [0, 30, 0]],
  [4.85, [0, 52, 0]],
  [rocket.starts, [0, 52, 0]],
  [rocket.starts + 0.55, [0, 420, -16]],
  [6.4, [0, 30, 0]],
  [6.46, [0, 30, 50]],
  [falls, [0, 26, 0]],
  [lit, [0, 26, 0]],
  [lit + 0.25, [0, 52, 0]],
);

function zipAndFlame(second: number) {
  if (second > rocket.starts + 0.6 && second < 6.45) return [];
  // The effects are added up, because each belongs to its own moment. A positive value squashes
  // Zip and a negative one stretches him: he crouches before the jump and the rocket's start, and
  // is stretched just after. The third swing waits 0.22 seconds, the length of the hop that begins
  // at `lit`.
  const flattening =
    0.26 * getSwingAfterHit(second - lands, 3, 9) +
    0.4 * getSwingAfterHit(second - falls, 3, 8) +
    0.2 * getSwingAfterHit(second - lit - 0.22, 3, 10) +
    track([5.1, 0], [rocket.starts - 0.03, 0.3], [rocket.starts + 0.08, -0.25], [6, 0])(second) +
    track([jump - 0.12, 0], [jump - 0.02, 0.22], [jump + 0.1, -0.16], [splash, 0])(second);
  const at = getPosition(second);
  const isRocketBurning = second >= rocket.starts - 0.12 && second < 6;
  return [
    heroWithRocketBackpack(
      {
        stance: getStance(second),
        face: { mood: getMood(second), lookDirection: second > 4.6 && second < 5.3 ? [-1, 0] : [0.3, 0] },
      },
      fuseLength(second),
      {
        at,
        turn: getTurn(second),
        size: getSquashedSize(flattening).map((side) => side * 1.15) as unknown as Point,
      },
      second * 8 * Math.PI,
    ),
    ...(isRocketBurning
      ? [
          jetFlame({
            at: [at[0] - 0.7, at[1] + 0.9, at[2] - 0.5],
            size: [
              1,
              0.6 + 0.5 * Math.min(1, Math.max(0, second - rocket.starts) * 4) + 0.1 * Math.sin(second * 70),
              1,
            ],
          }),
        ]
      : []),
  ];
}

const SPARK_COLOURS = ['#ff4f8a', '#ffd21f', '#3fd0ff', '#8fe04a'];
const FIREWORK_POSITIONS = [
  [0, 5.2, 4.2],
  [-5.4, 6.6, 2.8],
  [5.6, 6, 3.2],
] as const;
/**
 * The third number of a position is the size of the firework, not its z, which is -3 for all
 * three. A burst opens to that size in 0.3 seconds, grows by another 8 percent and shrinks until
 * 1.1. Meanwhile it sinks by 1.4 times the square of its age.
 */
const fireworks = (second: number) =>
  FIREWORK_POSITIONS.flatMap(([x, y, width], i) => {
    const age = second - (rocket.bursts[i] ?? 0);
    if (age < 0 || age > 1.1) return [];
    const size = track([0, 0.3], [0.3, width, 'rise'], [0.8, width * 1.08], [1.1, 0.1, 'fall'])(age);
    return [
      withoutShadow(
        firework(SPARK_COLOURS[i], SPARK_COLOURS[i + 1], {
          at: [x, y - age * age * 1.4, -3],
          turn: [0, 0, age * 20],
          size,
        }),
      ),
    ];
  });

const waterDrops = (at: number, count: number, upwardSpeed: number, second: number) =>
  spray(
    `drops${at}`,
    count,
    second - at,
    (i) => ball(gloss('#9fe8ff'), 0.16 + (i % 4) * 0.06),
    { outwardSpeed: 4.5, upwardSpeed, duration: 0.95 },
    { at: [0, 2, 0] },
  );

/**
 * The counter entries are in order of time: 1 at the splash, 2 to 6 over the five barrels, then
 * down to 0 in steps of 0.07 seconds from the first burst. `createGameHud` searches for the last
 * entry that has begun, so new entries must keep this order.
 */
export const trailer: Trailer = {
  view: shots.view,
  drawCounterIcon: shots.drawCounterIcon,
  drawScene: (second) => {
    // The run ends at 43.1, which is six barrels of 8 units beyond the start at -4.9. The barrels
    // therefore stand in the same places at seconds 0 and 8.
    const place = festivalStreet(getDistance(second));
    return {
      ...place,
      things: [
        ...place.things,
        ...zipAndFlame(second),
        ...(second > 1.5 && second < 5
          ? [
              paperLantern('#ff3d5e', {
                at: getLanternPosition(second),
                turn: [0, second * 60, 8 * Math.sin(second * 5)],
                size: 1.75,
              }),
            ]
          : []),
        waterDrops(splash, 20, 10, second),
        waterDrops(1.92, 9, 6, second),
        ...fireworks(second),
        dust('#ffc8b0', second - lands, 1, { at: [0.9, 0, 1.2] }),
        dust('#ffc8b0', second - rocket.starts, 1.7, { at: [0.6, 0, 1.2] }),
        dust('#ffc8b0', second - falls, 1.4, { at: [0.9, 0, 1.2] }),
        spray(
          'lit',
          7,
          second - lit,
          (i) => ball(glow(SPARK_COLOURS[i % 2] ?? '', 1), 0.12),
          { outwardSpeed: 3, upwardSpeed: 6, duration: 0.5 },
          { at: [-1, 1, 1] },
        ),
        ...(second > falls && second < lit
          ? [
              ball(felt('#6a5a72'), 0.3 * Math.min(1, (lit - second) * 4), {
                at: interpolate<Point>([0.6, 4.4, 1], [0.2, 6, 1], (second - falls) / 0.6),
              }),
            ]
          : []),
      ],
    };
  },
  counterValues: [
    [0, 0],
    [splash, 1],
    ...times.levels.map((at, i) => [at, i + 2] as const),
    ...[5, 4, 3, 2, 1, 0].map((left, i) => [(rocket.bursts[0] ?? 0) + i * 0.07, left] as const),
  ],
  viewerActions: [
    {
      bubbleStartSecond: flight.bubble,
      bubbleEndSecond: 4.2,
      sticker: 'up5',
      isGood: true,
      counterChange: 5,
      counterChangeSecond: flight.from + 0.3,
      getBubbleTarget: (second) => getLanternPosition(second),
    },
    {
      bubbleStartSecond: rocket.bubble,
      bubbleEndSecond: 6.9,
      sticker: 'reset',
      isGood: false,
      counterChange: -6,
      counterChangeSecond: rocket.bursts[0] ?? 0,
      getBubbleTarget: (second) => {
        // The bubble stays where the rocket started. Without `Math.min` it would follow Zip up and
        // out of the picture.
        const [x, y, z] = getPosition(Math.min(second, rocket.starts));
        return [x - 0.9, y + 2, z];
      },
    },
  ],
  getCameraShake: (second) =>
    0.16 * getSwingAfterHit(second - rocket.starts, 7, 6) - 0.2 * getSwingAfterHit(second - falls, 7, 9),
};
