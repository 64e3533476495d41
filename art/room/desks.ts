/*
 * Builds two desks whose tops end exactly at the shared desk height, while the floor is y 0. Parts
 * that must meet the top are measured down from that constant, but the lower ones have fixed
 * heights, so a changed constant also means checking those. The front of a desk is +z, where the
 * drawers are.
 */
import type { Group } from 'three';
import { book } from '../props/tools.ts';
import { darker, gloss, glow, matte } from '../studio/paint.ts';
import { ball, box, group, pill, post, tube } from '../studio/solids.ts';

/**
 * The height of the desks' tops. They are 4.6 wide. Nothing may be higher than the top, because the room
 * places computers on a desk's highest point.
 */
const DESK_HEIGHT = 1.95;

/**
 * The two legs stand only on the left, since the drawer cabinet carries the right side. Legs and
 * cabinet end slightly inside the top, at 1.75 and 1.73 against its underside at 1.67, which hides
 * the joints.
 */
export const basicDesk = (): Group => {
  const wood = matte('#f6cf93');
  // This is also the fallback for a drawer's colour. It satisfies the type of an indexed access,
  // and with three heights and three colours it isn't reached.
  const white = '#fff8ec';
  // A box is placed by its middle, so the top is lowered by half its thickness: 1.95 - 0.14, with
  // a thickness of 0.28, ends at 1.95.
  return group([
    box(wood, 4.6, 0.28, 2.2, { at: [0, DESK_HEIGHT - 0.14, 0], edgeRadius: 0.12 }),
    ...[-0.82, 0.82].map((z) =>
      post(wood, 0.13, 0.19, DESK_HEIGHT - 0.2, { at: [-1.95, 0, z], turn: [0, 0, 3], edgeRadius: 0.08 }),
    ),
    pill(wood, 0.09, 1.5, { at: [-1.95, 0.5, 0], turn: [90, 0, 0] }),
    box(white, 1.3, 1.62, 1.9, { at: [1.5, 0.92, 0], edgeRadius: 0.14 }),
    ...[0.46, 0.94, 1.42].flatMap((y, i) => [
      box(['#ff8a73', '#5cc9b6', '#ffc95c'][i] ?? white, 1.06, 0.4, 0.14, {
        at: [1.5, y, 0.94],
        edgeRadius: 0.06,
      }),
      ball(white, 0.09, { at: [1.5, y, 1.04] }),
    ]),
    ...[-1, 1].map((side) => ball(wood, [0.16, 0.14, 0.16], { at: [1.5 + side * 0.45, 0.08, 0.7] })),
    // Two books under the desk.
    book('#5a7bf0', { at: [-1.15, 0.17, -0.2], turn: [90, 0, 12], size: 0.62 }),
    book('#ff7a8f', { at: [-1.1, 0.5, -0.2], turn: [90, 0, -14], size: 0.58 }),
  ]);
};

export const gamingDesk = (): Group => {
  const dark = '#5b4bb0';
  const leg = darker(dark, 0.25);
  // Gives the desk's lights one common strength, so that they differ in colour only.
  const light = (colour: string) => glow(colour, 0.9);
  // The drawers are centred on the cabinet's front at z 0.7, and their lit edges lie at 0.78, just
  // before the drawers' own front at 0.76. The headset's highest point is about 1.72, so it keeps
  // below the desk's top, as the room requires.
  return group([
    box(gloss(dark), 4.6, 0.26, 2.25, { at: [0, DESK_HEIGHT - 0.13, 0], edgeRadius: 0.12 }),
    pill(light('#ff4fa0'), 0.07, 4.3, { at: [0, DESK_HEIGHT - 0.2, 1.12], turn: [0, 0, 90] }),
    ...[-1, 1].flatMap((side) => [
      tube(
        leg,
        [
          [side * 1.95, 0.12, -0.95],
          [side * 1.95, 0.12, 0.95],
        ],
        0.13,
      ),
      tube(
        leg,
        [
          [side * 1.95, 0.15, 0.75],
          [side * 1.95, 1, -0.25],
          [side * 1.95, DESK_HEIGHT - 0.25, 0.7],
        ],
        0.16,
      ),
      pill(light('#3ee6d6'), 0.05, 0.9, { at: [side * 2.12, 0.6, 0.25], turn: [-50, 0, 0] }),
    ]),
    pill(leg, 0.1, 3.8, { at: [0, 1.05, -0.3], turn: [0, 0, 90] }),
    // A headset on a hook, and drawers with a lit edge.
    box(leg, 1.05, 1.2, 1.6, { at: [1.2, DESK_HEIGHT - 0.85, -0.1], edgeRadius: 0.13 }),
    ...[0, 1].map((i) =>
      box(gloss(i ? '#6b55c9' : '#7d66e0'), 0.86, 0.44, 0.12, {
        at: [1.2, DESK_HEIGHT - 1.12 + i * 0.54, 0.7],
        edgeRadius: 0.05,
      }),
    ),
    ...[0, 1].map((i) =>
      pill(light('#3ee6d6'), 0.045, 0.4, {
        at: [1.2, DESK_HEIGHT - 1.12 + i * 0.54, 0.78],
        turn: [0, 0, 90],
      }),
    ),
    group(
      [
        tube(
          '#ff5fa8',
          [
            [-0.34, -0.35, 0],
            [-0.3, 0.1, 0],
            [0, 0.28, 0],
            [0.3, 0.1, 0],
            [0.34, -0.35, 0],
          ],
          0.07,
        ),
        ...[-1, 1].map((side) => ball('#f4f0ff', [0.13, 0.22, 0.22], { at: [side * 0.35, -0.42, 0] })),
      ],
      { at: [-1.25, DESK_HEIGHT - 0.58, 1.02], turn: [0, 12, 0] },
    ),
  ]);
};
