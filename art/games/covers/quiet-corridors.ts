/*
 * Builds a lamp-lit hallway in which a big creature stands behind a small, scared figure, and
 * offers it as a wide and a tall cover. Both layouts call `corridor()` for a new set of walls,
 * doors and lamps and share one light and one outfit, so a change to any of these shows in both.
 * Solids are built when a layout is called, not on import.
 */
import { figure } from '../../figure/figure.ts';
import { bigEaredCreature } from '../../props/bigEaredCreature.ts';
import { glow, gold, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, post } from '../../studio/solids.ts';
import type { Cover } from '../Cover.ts';
import { heroes } from '../heroes.ts';

/**
 * Without the `Point` assertion `sun` would widen to `number[]` and lose its fixed three places.
 */
export const light = {
  sun: [0.3, 0.8, 1] as Point,
  sunColour: '#ffd9a0',
  sunPower: 1.75,
  sky: '#8a78d0',
  ground: '#5a2f6a',
  skyPower: 0.7,
  rim: '#ff9a4a',
  rimPower: 1.2,
};
/**
 * `side` is -1 for the left wall and 1 for the right. Multiplying by `-side` pushes the panels and
 * the knob towards the middle of the hall, while the knob's z stays at 0.85, the camera's side of
 * the door, on both walls.
 */
const door = (side: number, z: number) =>
  group(
    [
      box(matte('#8a4a3a'), 0.3, 4.4, 2.3, { at: [0, 2.2, 0], edgeRadius: 0.12 }),
      ...[1.25, 3.1].map((y) =>
        box(matte('#a35c48'), 0.2, 1.4, 1.5, { at: [-side * 0.12, y, 0], edgeRadius: 0.09 }),
      ),
      ball(gold(), 0.15, { at: [-side * 0.3, 2.1, 0.85] }),
    ],
    { at: [side * 4.45, 0, z] },
  );
const lamp = (side: number, z: number) =>
  group(
    [
      post(glow('#ffc46a', 0.9), 0.34, 0.22, 0.6),
      pill(gold(), 0.07, 0.6, { at: [side * 0.2, -0.1, 0], turn: [0, 0, 60] }),
    ],
    { at: [side * 4.05, 4.1, z] },
  );
/**
 * The floor's top lies at y 0 and the carpet's at 0.1. Doors stand at 4.45, half sunk in walls
 * whose inner faces are at 4.55. Each lamp hangs 2.7 behind its door, so the door at z -8 gets one
 * at -10.7, before the next door at -14.
 */
export const corridor = () =>
  group([
    box(matte('#4a2d63'), 10, 0.6, 50, { at: [0, -0.3, -18] }),
    box(matte('#b5304f'), 4, 0.16, 50, { at: [0, 0.02, -18], edgeRadius: 0.07 }),
    ...[-1, 1].flatMap((side) => [
      box(matte('#5d3b86'), 0.5, 12, 50, { at: [side * 4.8, 6, -18] }),
      box(matte('#6f4a9a'), 0.3, 1.3, 50, { at: [side * 4.5, 0.6, -18], edgeRadius: 0.1 }),
      pill(glow('#ffb648', 0.1), 0.08, 50, { at: [side * 1.86, 0.1, -18], turn: [90, 0, 0] }),
      ...[2.6, -2.4, -8, -14, -20].flatMap((z) => [door(side, z), lamp(side, z - 2.7)]),
    ]),
    box(matte('#2a1a4d'), 12, 14, 1, { at: [0, 6, -30] }),
  ]);
/**
 * The spread comes first so that the pyjamas replace the hero's own dress.
 */
export const tillyInPyjamas = { ...heroes.tilly, dress: 'buttons', dressColour: paint('#ffe27a') } as const;

export const cover: Cover = {
  landscape: () => ({
    view: { from: [0, 2.9, 13], at: [0, 2.2, 0], lens: 29 },
    light,
    things: [
      corridor(),
      bigEaredCreature({ at: [1.6, 0, -5.2], size: 1.95, turn: [0, -8, 0] }),
      figure(
        {
          ...tillyInPyjamas,
          pose: 'stand',
          stance: {
            rightHand: [0.3, 1.72, 1.12],
            leftHand: [-1.25, 1.2, 0.3],
            leftFoot: [-0.35, 0, 0.5],
            rightFoot: [0.5, 0.5, -0.3],
            bodyTurn: [8, 0, 4],
          },
          face: { mood: 'scared', mouth: 'none', lookDirection: [1, 0.3] },
        },
        { at: [-1.7, 0, 2], turn: [0, 16, 0], size: 1.36 },
      ),
    ],
  }),
  // The tall frame needs more height, so the creature grows to 2.35 and moves nearly behind the
  // figure, which shrinks to 1.12 and looks up.
  portrait: () => ({
    view: { from: [0, 3.2, 16], at: [0, 3.3, 0], lens: 33 },
    light,
    things: [
      corridor(),
      bigEaredCreature({ at: [0.4, 0, -3], size: 2.35 }),
      figure(
        {
          ...tillyInPyjamas,
          pose: 'stand',
          stance: {
            rightHand: [0.3, 1.72, 1.12],
            leftHand: [-1.1, 0.9, 0.4],
            leftFoot: [-0.35, 0.42, 0.7],
            rightFoot: [0.35, 0, 0],
            bodyTurn: [4, 0, -4],
          },
          face: { mood: 'wow', mouth: 'none', lookDirection: [0, 1] },
        },
        { at: [-0.5, 0, 3.6], turn: [0, -8, 0], size: 1.12 },
      ),
    ],
  }),
};
