/*
 * Builds a hairstyle as a three.js group, placed around a head with a radius of about 1 whose
 * centre is the origin: x runs to the viewer's right, y up and z towards the viewer. `hair` mixes
 * one material, shapes a cap and a fringe from it, and then picks the style by name. Many styles
 * add parts to the cap, while others, such as the mohawk and the mane, are built without it.
 * Mirrored parts go through `onBothSides`, so one drawing serves both sides.
 */
import type { Group } from 'three';
import { felt, lighter, paint } from '../studio/paint.ts';
import { ball, box, group, post, tube } from '../studio/solids.ts';
import { onBothSides } from './heads.ts';

/**
 * Each name has a case of its own in `hair`, which has no default. Under strict null checks, a
 * name added here without a case stops the build, because the function could then end without a
 * return.
 */
export type Hair =
  | 'short'
  | 'bowl'
  | 'bob'
  | 'long'
  | 'bun'
  | 'buns'
  | 'tail'
  | 'pigtails'
  | 'spiky'
  | 'curly'
  | 'mohawk'
  | 'quiff'
  | 'tuft'
  | 'beard'
  | 'mane';

export function hair(kind: Hair, colour: string): Group {
  const strand = paint(colour, { roughness: 0.55, lacquer: 0.25, fuzz: 0.15 });
  // Pushed up and back so that the face stays bare: the front reaches 1.02 - 0.15 = 0.87, behind
  // the 0.93 of a round head, while the top, at 1.13, and the sides, at 1.05, cover the skull.
  const cap = ball(strand, [1.05, 1, 1.02], { at: [0, 0.13, -0.15] });
  // Two lumps of unequal size overlap a little right of the middle, which gives a side parting
  // instead of a symmetrical edge.
  const fringe = group([
    ball(strand, [0.62, 0.26, 0.3], { at: [-0.3, 0.66, 0.56], turn: [25, 0, 18] }),
    ball(strand, [0.5, 0.24, 0.28], { at: [0.42, 0.66, 0.54], turn: [25, 0, -24] }),
  ]);
  switch (kind) {
    case 'short':
      return group([cap, fringe]);
    case 'bowl':
      return group([ball(strand, [1.09, 0.98, 1.06], { at: [0, 0.2, -0.06] })]);
    case 'bob':
      return group([
        cap,
        fringe,
        ...onBothSides((side) => ball(strand, [0.34, 0.72, 0.5], { at: [side * 0.88, -0.2, -0.05] })),
      ]);
    case 'long':
      return group([
        cap,
        fringe,
        box(strand, 1.9, 2.1, 0.7, { at: [0, -0.65, -0.6], edgeRadius: 0.34 }),
        ...onBothSides((side) =>
          tube(
            strand,
            [
              [side * 0.9, 0.2, 0.1],
              [side * 1.05, -0.6, 0.12],
              [side * 0.92, -1.3, 0.2],
            ],
            [0.24, 0.28, 0.14],
          ),
        ),
      ]);
    case 'bun':
      return group([cap, fringe, ball(strand, 0.42, { at: [0, 1.28, -0.2] })]);
    case 'buns':
      return group([
        cap,
        fringe,
        ...onBothSides((side) => ball(strand, 0.42, { at: [side * 0.78, 0.98, -0.15] })),
      ]);
    case 'tail':
      return group([
        cap,
        fringe,
        tube(
          strand,
          [
            [0.2, 0.75, -0.8],
            [0.95, 1, -1.05],
            [1.45, 0.2, -1],
            [1.5, -0.5, -0.9],
          ],
          [0.18, 0.36, 0.3, 0.08],
        ),
      ]);
    // The hair tie and the start of the tail share the height 0.28 and the radius 0.16, so move
    // them together.
    case 'pigtails':
      return group([
        cap,
        fringe,
        ...onBothSides((side) => [
          ball('#ff5d8f', 0.16, { at: [side * 1.02, 0.28, -0.1] }),
          tube(
            strand,
            [
              [side * 1.05, 0.28, -0.1],
              [side * 1.5, 0.1, 0],
              [side * 1.45, -0.55, 0.1],
            ],
            [0.16, 0.3, 0.08],
          ),
        ]),
      ]);
    case 'spiky':
      return group([
        cap,
        ...[-64, -38, -12, 14, 40, 66].flatMap((angle, i) =>
          [0.35, -0.35].map((z, row) => {
            // The second row is shifted by 12 degrees to fall between the spikes of the first.
            // Positions need radians, but `turn` takes degrees, so the same angle is written out
            // again below with its sign reversed, which makes each spike point away from the
            // scalp.
            const a = ((angle + row * 12) * Math.PI) / 180;
            return post(strand, 0.32, 0.05, 0.62 + (i % 2) * 0.14, {
              at: [Math.sin(a) * 0.82, 0.12 + Math.cos(a) * 0.78, z * 0.9],
              turn: [row ? -24 : 24, 0, -(angle + row * 12)],
              edgeRadius: 0.1,
            });
          }),
        ),
      ]);
    case 'curly':
      return group([
        cap,
        ...Array.from({ length: 26 }, (_, i) => {
          // Spreads the curls in a spiral from the crown, where `up` is about 0.98, to just below
          // the middle of the head, at about -0.03.
          const share = (i + 0.5) / 26;
          const up = 1 - share * 1.05;
          // 2.4 radians is close to the golden angle, so curls in successive turns don't line up
          // in columns.
          const around = i * 2.4;
          const flat = Math.sqrt(Math.max(0, 1 - up * up));
          const front = Math.sin(around) * flat;
          // A curl that would cover the face shrinks to a speck. For i = 14, `up` is 0.41 and
          // `front` about 0.74, so its radius is 0.01 instead of 0.36.
          return ball(strand, front > 0.3 && up < 0.45 ? 0.01 : 0.36, {
            at: [Math.cos(around) * flat * 1.02, 0.16 + up * 0.95, front * 0.95 - 0.12],
          });
        }),
      ]);
    case 'mohawk':
      return group(
        Array.from({ length: 7 }, (_, i) => {
          // Runs from -35 degrees, above the forehead, over the top to 109 degrees, low on the
          // back of the head. The blades are turned by the same angle, so they stand out from the
          // skull like a fan.
          const angle = (-35 + i * 24) * (Math.PI / 180);
          return post(strand, 0.22, 0.07, 0.7, {
            at: [0, Math.cos(angle) * 0.8, -Math.sin(angle) * 0.8],
            turn: [(-angle * 180) / Math.PI, 0, 0],
            edgeRadius: 0.1,
          });
        }),
      );
    case 'quiff':
      return group([
        cap,
        tube(
          strand,
          [
            [-0.75, 0.6, 0.45],
            [-0.2, 0.95, 0.72],
            [0.45, 1.15, 0.55],
            [0.75, 1.35, 0.2],
          ],
          [0.22, 0.38, 0.3, 0.08],
        ),
      ]);
    // Both strands are rooted at y 0.82, below the top of a round head at 0.93, so their lower
    // ends are hidden.
    case 'tuft':
      return group([
        tube(
          strand,
          [
            [0, 0.82, 0.1],
            [0.05, 1.2, 0.1],
            [0.35, 1.38, 0.15],
          ],
          [0.16, 0.12, 0.03],
        ),
        tube(
          strand,
          [
            [0, 0.82, 0.05],
            [-0.1, 1.15, 0.05],
            [-0.38, 1.22, 0.1],
          ],
          [0.15, 0.1, 0.03],
        ),
      ]);
    case 'beard':
      return group([
        ball(strand, [0.85, 0.72, 0.5], { at: [0, -0.72, 0.42] }),
        ...onBothSides((side) =>
          ball(strand, [0.36, 0.16, 0.2], { at: [side * 0.26, -0.32, 0.92], turn: [0, 0, side * -18] }),
        ),
      ]);
    case 'mane':
      return group(
        Array.from({ length: 16 }, (_, i) => {
          const angle = (i / 16) * Math.PI * 2;
          // Alternates two shades, beginning with the lighter one, so that neighbouring tufts stay
          // distinct. The count of 16 is even, so the shades also alternate where the ring closes.
          return ball(felt(i % 2 ? colour : lighter(colour, 0.15)), [0.46, 0.46, 0.4], {
            at: [Math.cos(angle) * 1.05, Math.sin(angle) * 1, -0.12],
          });
        }),
      );
  }
}
