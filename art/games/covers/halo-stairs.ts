/*
 * Builds the cover scenes of a figure who runs up golden stairs to a gate in the clouds, with a
 * bomb nearby and, in the wide scene, a charging ram. The wide cover has a straight flight and the
 * tall one winds its steps around a centre, but both rise 0.62 a step. Figures and gate are placed
 * by hand at heights that suit the steps, so a change to a staircase formula means placing them
 * again.
 */
import { figure } from '../../figure/figure.ts';
import { cloud } from '../../props/outdoors.ts';
import { bomb } from '../../props/treasures.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { felt, glow, gold } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

const step = (at: Point, width: number, turn = 0) =>
  box(gold('#ffc846'), width, 0.5, 2.6, { at, turn: [0, turn, 0], edgeRadius: 0.16 });
/**
 * The tufts go round the body by 2.4 radians each, about 137.5 degrees, so neighbours in the list
 * never land side by side. Their heights repeat through five levels, from 0.7 to 1.5. They are
 * siblings of the figure in the group, so a new `stance` does not carry them along.
 */
export const woollyRam = (where: { at: Point; turn: Point; size: number }) =>
  group(
    [
      figure({
        colour: '#7a5a4a',
        ears: 'ram',
        snout: 'cow',
        snoutColour: '#e0b8a0',
        body: 'round',
        topColour: felt('#fffaf0'),
        pose: 'run',
        stance: { bodyTurn: [40, 0, 0], headTurn: [-26, 0, 0] },
        face: { mood: 'angry' },
      }),
      ...Array.from({ length: 14 }, (_, i) =>
        ball(felt('#fffaf0'), 0.36, {
          at: [Math.cos(i * 2.4) * 0.72, 0.7 + (i % 5) * 0.2, Math.sin(i * 2.4) * 0.55 + 0.1],
        }),
      ),
    ],
    where,
  );
/**
 * The half ring has radius 1.2 and starts at y 3, so its ends meet the tops of the two posts. Keep
 * the radius equal to the posts' distance from the middle, and its height equal to theirs.
 */
export const heavenGate = (at: Point, size: number) =>
  group(
    [
      ...[-1, 1].map((side) => post(gold('#ffd77a'), 0.3, 0.26, 3, { at: [side * 1.2, 0, 0] })),
      ring(gold('#ffd77a'), 1.2, 0.26, { at: [0, 3, 0], arc: 180 }),
      ball(glow('#fffbe6', 0.7), [1.05, 2, 0.1], { at: [0, 2, -0.2] }),
    ],
    { at, size },
  );
export const heavenClouds = () => [
  withoutShadow(cloud('h1', '#ffffff', { at: [-7, -1.4, -9], size: 2.6 })),
  withoutShadow(cloud('h2', '#fff4dc', { at: [1, -3, -7], size: 3 })),
  withoutShadow(cloud('h3', '#ffffff', { at: [8, 1.6, -12], size: 2.4 })),
  withoutShadow(cloud('h4', '#fff4dc', { at: [-6, 5, -18], size: 1.8 })),
];

export const cover: Cover = {
  // Steps are 1.5 wide but 1.25 apart, so they overlap by 0.25. Step 3 has its top at y 0.11, just
  // under the runner at 0.15. The last step is at x 6.1 and y 4.2, beside the gate at x 6.2.
  landscape: () => ({
    view: { ...WIDE, at: [-0.4, 2.5, 0], lens: 25 },
    things: [
      ...heavenClouds(),
      ...Array.from({ length: 11 }, (_, i) => step([-6.4 + i * 1.25, -2 + i * 0.62, -i * 0.25], 1.5)),
      heavenGate([6.2, 4, -4.5], 0.8),
      figure(
        { ...heroes.pim, pose: 'run', face: { mood: 'scared', lookDirection: [1, 0.6] } },
        { at: [-2.2, 0.15, 0.9], turn: [0, 34, 4], size: 1.32 },
      ),
      woollyRam({ at: [2.6, 2.35, 0.3], turn: [0, -52, -8], size: 0.95 }),
      bomb('#3a3357', { at: [0.9, 1.75, 1], size: 0.5, turn: [0, 0, -30] }),
    ],
  }),
  portrait: () => ({
    view: { ...TALL, at: [0, 3.7, 0] },
    halo: { at: [0.62, 0.9], colour: '#fffbe0', size: 0.5 },
    things: [
      ...heavenClouds(),
      ...Array.from({ length: 15 }, (_, i) => {
        // Fifteen steps run from 0.3 to 6.18 radians, a little less than a full turn, so the last
        // does not come back above the first.
        const angle = i * 0.42 + 0.3;
        // The minus sign before the sine matches the direction of the turn, which keeps the width
        // of each step pointing out from the centre. The turn needs degrees. Step 3 has angle
        // 1.56, so it lies at about x 0.02, y 0.26 and z -5.8, and is turned by 89.4 degrees.
        return step(
          [Math.cos(angle) * 2.2, -1.6 + i * 0.62, -3.4 - Math.sin(angle) * 2.4],
          2.1,
          (angle * 180) / Math.PI,
        );
      }),
      heavenGate([1, 6.1, -5], 0.75),
      figure(
        { ...heroes.pim, pose: 'jump', face: { mood: 'wow', lookDirection: [0.4, -1] } },
        { at: [-0.5, 1.6, 2], turn: [0, 14, 6], size: 1.38 },
      ),
      bomb('#3a3357', { at: [0.9, 0.2, 2.6], size: 0.72, turn: [0, 0, 20] }),
    ],
  }),
};
