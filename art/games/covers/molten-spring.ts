import { figure } from '../../figure/figure.ts';
import { lava } from '../../props/outdoors.ts';
import { spring } from '../../props/things.ts';
import { titan } from '../../props/titan.ts';
import { chance } from '../../studio/chance.ts';
import { glow, matte, metal } from '../../studio/paint.ts';
import { ball, box, group, type Point, tube } from '../../studio/solids.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';
import { heroes } from '../heroes.ts';

export const light = {
  sun: [0.3, 0.9, 1] as Point,
  sunColour: '#ffd0a0',
  sunPower: 1.9,
  sky: '#d88a7a',
  ground: '#ff6a1a',
  skyPower: 1,
  rim: '#ff7a1a',
  rimPower: 2.6,
};
/** A block of cooled rock with cracks that still glow. */
export const block = (at: Point, size: number, turn = 0, sprung = true) => {
  const any = chance(`b${at[0]}${at[1]}`);
  return group(
    [
      box(matte('#4a3a4a'), 2.2, 0.9, 1.9, { at: [0, -0.45, 0], round: 0.22 }),
      ...Array.from({ length: 3 }, () =>
        tube(
          glow('#ff8a1f', 1),
          [
            [any(-0.9, 0), any(-0.7, -0.2), 0.96],
            [any(-0.2, 0.3), any(-0.6, -0.2), 0.98],
            [any(0.3, 0.9), any(-0.7, -0.2), 0.96],
          ],
          0.055,
        ),
      ),
      sprung ? spring(metal('#ffd77a'), 0.5, { at: [0, -1.4, 0], size: [1.5, 1, 1.5] }) : undefined,
    ],
    { at, size, turn: [0, turn, turn * 0.2] },
  );
};
export const walls = (gap: number) => {
  const any = chance('crater');
  return [-1, 1].flatMap((side) =>
    Array.from({ length: 12 }, (_, i) =>
      ball(matte(i % 2 ? '#3a2430' : '#2f1c28'), [any(1.6, 2.6), any(1.6, 2.6), any(1.2, 2)], {
        at: [side * (gap + any(0, 1.4)), -2 + i * 1.1, any(-6, -2)],
      }),
    ),
  );
};
export const drops = (seed: string, wide: number, high: number) => {
  const any = chance(seed);
  return Array.from({ length: 16 }, () =>
    ball(glow('#ff9a2f', 1), any(0.05, 0.16), { at: [any(-wide, wide), any(-0.6, high), any(-1, 2)] }),
  );
};

export const cover: Cover = {
  landscape: () => ({
    view: { ...WIDE, lens: 25 },
    light,
    halo: { at: [0.5, 0.1], colour: '#ff7a1a', size: 0.8 },
    things: [
      ...walls(7.2),
      lava(40, 22, { at: [0, -1.2, -4] }),
      titan({ at: [2.7, 2.7, -5], size: 1.2 }),
      block([-4.2, 0.2, 0.4], 1.15, 8),
      block([3.7, 0.5, 1.2], 1.15, -10),
      block([0.2, -0.5, -2], 0.85, 20),
      figure(
        { ...heroes.cinder, pose: 'jump', face: { mood: 'wow', look: [1, -0.3] } },
        { at: [-2.1, 0.75, 1], turn: [0, 24, -12], size: 1.42 },
      ),
      ...drops('m', 6, 4),
    ],
  }),
  portrait: () => ({
    view: TALL,
    light,
    halo: { at: [0.5, 0.96], colour: '#ffd9a0', size: 0.34 },
    things: [
      ...walls(4),
      lava(20, 16, { at: [0, -1.9, -2] }),
      ...[0, 1, 2, 3, 4].map((i) =>
        block([i % 2 ? 1.9 : -1.9, 0.2 + i * 1.75, 0.2 - i * 0.9], 1.1 - i * 0.08, i * 12 - 20),
      ),
      figure(
        { ...heroes.cinder, pose: 'fly', face: { mood: 'glad', look: [0.4, 1] } },
        { at: [0, 1.1, 1.5], turn: [0, 12, -10], size: 1.34 },
      ),
      ...drops('n', 3, 7),
    ],
  }),
};
