import { POSES, running, type Stance } from '../../figure/poses.ts';
import { jet } from '../../props/jet.ts';
import { dust, spray } from '../../props/spray.ts';
import { firework } from '../../props/things.ts';
import { far } from '../../studio/bake.ts';
import { blend, hop, squash, steps, swing, thrown, track } from '../../studio/motion.ts';
import type { Mood } from '../../studio/face.ts';
import { felt, gloss, glow } from '../../studio/paint.ts';
import { ball, type Point } from '../../studio/solids.ts';
import { lantern, shots, street, zip } from '../shots/quick-spark.ts';
import type { Trailer } from '../Trailer.ts';
import { quickSpark as times } from './times.ts';

const { jump, splash, lands, rocket, falls, lit } = times;
const flight = times.lantern;

/** How far Zip has run. There is a barrel at each level. */
const passed = track(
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
const ridden = (second: number): Point => {
  const [x, y, z] = balloon(second);
  return [x + 0.1, y - 0.55 * swing(second - flight.from, 2, 5), z];
};
const seat = (second: number): Point => {
  const [x, y, z] = ridden(second);
  return [x + 0.1, y + 0.95, z + 0.1];
};

const bob = track(
  [splash, 0.9],
  [splash + 0.1, -1.5, 'fall'],
  [splash + 0.36, 0.5, 'over'],
  [1.6, 0.2],
  [1.85, -0.1],
  [2, 0.5],
);
const shot = track([rocket.starts, 0], [rocket.starts + 0.55, 15, 'fall']);

function where(second: number): Point {
  if (second < jump) return [0, 0, 0];
  if (second < splash) return thrown([0, 0, 0], [0, 0.9, 0], 3, (second - jump) / (splash - jump));
  if (second < 1.9) return [0, bob(second), 0];
  if (second < flight.from)
    return thrown([0, 0.2, 0], seat(flight.from), 1.5, (second - 1.9) / (flight.from - 1.9));
  if (second < flight.to) return seat(second);
  if (second < lands)
    return thrown(seat(flight.to), [0.9, 0, 1.2], 0.8, (second - flight.to) / (lands - flight.to));
  if (second < 6.3) {
    const tremble = second > 5 && second < rocket.starts ? Math.sin(second * 110) * 0.07 : 0;
    return [0.9 + tremble, shot(second), 1.2];
  }
  if (second < falls) return [0.9, track([6.45, 14], [falls, 0, 'fall'])(second), 1.2];
  const [x, z] = track([lit, [0.9, 1.2]], [8, [0, 0]])(second);
  return [x ?? 0, hop(second - lit, 0.22, 0.9), z ?? 0];
}

const PANIC: Stance = { ...POSES.cheer, leftFoot: [-0.3, 0, 0], rightFoot: [0.3, 0, 0] };
function stance(second: number): Stance {
  const run = running(second * 3);
  if (second < jump - 0.1) return run;
  // Zip runs on the spot in panic, with his arms up.
  const stamping: Stance = { ...running(second * 5), left: PANIC.left, right: PANIC.right, lean: PANIC.lean };
  return track<Stance>(
    [jump - 0.1, run],
    [jump - 0.01, { ...POSES.push, lean: [30, 0, 0], left: [-0.9, 0.9, -0.7], right: [0.9, 0.9, -0.7] }],
    [jump + 0.1, POSES.jump, 'over'],
    [splash, POSES.jump],
    [splash + 0.1, POSES.cheer],
    [1.85, POSES.cheer],
    [2, POSES.jump],
    [flight.from, POSES.ride, 'over'],
    [2.7, POSES.ride],
    [3, { ...POSES.ride, left: POSES.cheer.left, right: POSES.cheer.right }, 'over'],
    [3.9, { ...POSES.ride, left: POSES.cheer.left, right: POSES.cheer.right }],
    [flight.to, POSES.ride],
    [4.3, POSES.jump],
    [lands, POSES.proud, 'over'],
    [4.65, POSES.proud],
    [4.8, stamping],
    [5.1, stamping],
    [rocket.starts - 0.04, { ...POSES.stand, lean: [8, 0, 0], left: [-0.9, 1, -0.3], right: [0.9, 1, -0.3] }],
    [rocket.starts + 0.12, POSES.fall, 'over'],
    [falls, POSES.fall],
    [falls + 0.1, POSES.sit, 'over'],
    [lit, POSES.sit],
    [lit + 0.1, POSES.jump, 'over'],
    [lit + 0.28, run],
    [8, run],
  )(second);
}

const mood = steps<Mood>(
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
const fuse = track(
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
const turn = track<Point>(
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

function runner(second: number) {
  if (second > rocket.starts + 0.6 && second < 6.45) return [];
  const flat =
    0.26 * swing(second - lands, 3, 9) +
    0.4 * swing(second - falls, 3, 8) +
    0.2 * swing(second - lit - 0.22, 3, 10) +
    track([5.1, 0], [rocket.starts - 0.03, 0.3], [rocket.starts + 0.08, -0.25], [6, 0])(second) +
    track([jump - 0.12, 0], [jump - 0.02, 0.22], [jump + 0.1, -0.16], [splash, 0])(second);
  const at = where(second);
  const isOff = second >= rocket.starts - 0.12 && second < 6;
  return [
    zip(
      {
        stance: stance(second),
        face: { mood: mood(second), look: second > 4.6 && second < 5.3 ? [-1, 0] : [0.3, 0] },
      },
      fuse(second),
      { at, turn: turn(second), size: squash(flat).map((side) => side * 1.15) as unknown as Point },
      second * 8 * Math.PI,
    ),
    ...(isOff
      ? [
          jet({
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

const SPARKS = ['#ff4f8a', '#ffd21f', '#3fd0ff', '#8fe04a'];
const SKY = [
  [0, 5.2, 4.2],
  [-5.4, 6.6, 2.8],
  [5.6, 6, 3.2],
] as const;
const bursts = (second: number) =>
  SKY.flatMap(([x, y, wide], i) => {
    const since = second - (rocket.bursts[i] ?? 0);
    if (since < 0 || since > 1.1) return [];
    const size = track([0, 0.3], [0.3, wide, 'rise'], [0.8, wide * 1.08], [1.1, 0.1, 'fall'])(since);
    return [
      far(
        firework(SPARKS[i], SPARKS[i + 1], {
          at: [x, y - since * since * 1.4, -3],
          turn: [0, 0, since * 20],
          size,
        }),
      ),
    ];
  });

const drops = (at: number, count: number, up: number, second: number) =>
  spray(
    `drops${at}`,
    count,
    second - at,
    (i) => ball(gloss('#9fe8ff'), 0.16 + (i % 4) * 0.06),
    { out: 4.5, up, seconds: 0.95 },
    { at: [0, 2, 0] },
  );

export const trailer: Trailer = {
  view: shots.view,
  counts: shots.counts,
  scene: (second) => {
    const place = street(passed(second));
    return {
      ...place,
      things: [
        ...place.things,
        ...runner(second),
        ...(second > 1.5 && second < 5
          ? [
              lantern('#ff3d5e', {
                at: ridden(second),
                turn: [0, second * 60, 8 * Math.sin(second * 5)],
                size: 1.75,
              }),
            ]
          : []),
        drops(splash, 20, 10, second),
        drops(1.92, 9, 6, second),
        ...bursts(second),
        dust('#ffc8b0', second - lands, 1, { at: [0.9, 0, 1.2] }),
        dust('#ffc8b0', second - rocket.starts, 1.7, { at: [0.6, 0, 1.2] }),
        dust('#ffc8b0', second - falls, 1.4, { at: [0.9, 0, 1.2] }),
        spray(
          'lit',
          7,
          second - lit,
          (i) => ball(glow(SPARKS[i % 2] ?? '', 1), 0.12),
          { out: 3, up: 6, seconds: 0.5 },
          { at: [-1, 1, 1] },
        ),
        ...(second > falls && second < lit
          ? [
              ball(felt('#6a5a72'), 0.3 * Math.min(1, (lit - second) * 4), {
                at: blend<Point>([0.6, 4.4, 1], [0.2, 6, 1], (second - falls) / 0.6),
              }),
            ]
          : []),
      ],
    };
  },
  count: [
    [0, 0],
    [splash, 1],
    ...times.levels.map((at, i) => [at, i + 2] as const),
    ...[5, 4, 3, 2, 1, 0].map((left, i) => [(rocket.bursts[0] ?? 0) + i * 0.07, left] as const),
  ],
  acts: [
    {
      from: flight.bubble,
      to: 4.2,
      sticker: 'up5',
      isGood: true,
      change: 5,
      changesAt: flight.from + 0.3,
      strikes: (second) => ridden(second),
    },
    {
      from: rocket.bubble,
      to: 6.9,
      sticker: 'reset',
      isGood: false,
      change: -6,
      changesAt: rocket.bursts[0] ?? 0,
      strikes: (second) => {
        const [x, y, z] = where(Math.min(second, rocket.starts));
        return [x - 0.9, y + 2, z];
      },
    },
  ],
  shake: (second) => 0.16 * swing(second - rocket.starts, 7, 6) - 0.2 * swing(second - falls, 7, 9),
};
