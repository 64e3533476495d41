import type { Group, Object3D } from 'three';
import { type Colour, darker, gloss, glow, lighter, matte, metal, striped } from '../studio/paint.ts';
import { ball, box, group, pill, type Point, post, ring, tube, type Placement } from '../studio/solids.ts';

const getCssColour = (colour: Colour) => (typeof colour === 'string' ? colour : colour.colour);

/**
 * A wheel around the origin that rolls towards +z. All machines in this file drive towards +z, with their
 * wheels at height 0.
 */
export function wheel(
  radius: number,
  width: number,
  rimColour: Colour = '#ffd23f',
  where: Placement = {},
): Group {
  return group(
    [
      post(matte('#2b2638'), radius, radius, width, {
        at: [-width / 2, 0, 0],
        turn: [0, 0, -90],
        edgeRadius: radius * 0.24,
      }),
      ball(metal(rimColour), [width * 0.56, radius * 0.5, radius * 0.5]),
    ],
    where,
  );
}

const headlights = (x: number, y: number, z: number) =>
  [-1, 1].map((side) => ball(glow('#fff3b0', 0.8), [0.17, 0.17, 0.1], { at: [side * x, y, z] }));

const steeringWheel = (at: Point) =>
  group(
    [
      ring(matte('#2b2638'), 0.36, 0.07, { turn: [-50, 0, 0] }),
      pill(metal(), 0.06, 0.7, { at: [0, -0.3, 0.18], turn: [-35, 0, 0] }),
    ],
    { at },
  );

/** A small open machine with a bonnet in front of the driver, about 2.2 wide and 3 long. */
export function rideOnMachine(
  colour: Colour,
  frontTool?: Object3D,
  driver?: Object3D,
  where: Placement = {},
): Group {
  return group(
    [
      box(gloss(colour), 1.7, 0.9, 1.5, { at: [0, 0.98, 0.75], edgeRadius: 0.34 }),
      box(gloss(darker(getCssColour(colour), 0.14)), 1.9, 0.46, 3, { at: [0, 0.6, 0], edgeRadius: 0.2 }),
      box(matte('#2f2b44'), 1.1, 0.3, 0.9, { at: [0, 1, -0.75], edgeRadius: 0.12 }),
      box(matte('#2f2b44'), 1.1, 1, 0.28, { at: [0, 1.4, -1.2], turn: [-8, 0, 0], edgeRadius: 0.12 }),
      steeringWheel([0, 1.62, 0.12]),
      ...headlights(0.5, 1.06, 1.5),
      ...[-1, 1].flatMap((side) => [
        wheel(0.42, 0.4, undefined, { at: [side * 0.95, 0.42, 0.95] }),
        wheel(0.56, 0.46, undefined, { at: [side * 0.98, 0.56, -0.85] }),
      ]),
      frontTool,
      driver ? group([driver], { at: [0, 0.62, -0.72] }) : undefined,
    ],
    where,
  );
}

/** A roller brush for the front of a machine. It lies along x. */
export const rollerBrush = (
  colour: string,
  secondColour: string,
  width: number,
  radius: number,
  where: Placement = {},
): Group =>
  group(
    [
      post(striped(matte(colour), secondColour, 'rows', 0.28), radius, radius, width, {
        at: [-width / 2, 0, 0],
        turn: [0, 0, -90],
        edgeRadius: 0.14,
      }),
      ...Array.from({ length: 12 }, (_, i) =>
        pill(matte(lighter(colour, 0.2)), 0.09, width * 0.96, {
          at: [0, Math.cos(i * 0.5236) * radius, Math.sin(i * 0.5236) * radius],
          turn: [0, 0, 90],
        }),
      ),
    ],
    where,
  );

/** The curved blade in front of a snow plough, `width` units from end to end. */
export const ploughBlade = (colour: string, width: number, where: Placement = {}): Group =>
  group(
    Array.from({ length: 7 }, (_, i) => {
      const angle = -0.9 + i * 0.3;
      return box(gloss(i % 2 ? colour : lighter(colour, 0.12)), width, 0.44, 0.2, {
        at: [0, 1.05 + Math.sin(angle) * 1.05, -Math.cos(angle) * 0.9 + 0.9],
        turn: [(-angle * 180) / Math.PI, 0, 0],
        edgeRadius: 0.09,
      });
    }),
    where,
  );

/** A combine harvester, 4.4 wide and 4.6 high. The driver looks out of the cab. */
export function combineHarvester(colour: string, driver?: Object3D, where: Placement = {}): Group {
  return group(
    [
      box(gloss(colour), 2.8, 1.9, 3.4, { at: [0, 2.05, -1], edgeRadius: 0.4 }),
      ...[-1, 1].flatMap((x) =>
        [-1, 1].map((z) =>
          pill(gloss(darker(colour, 0.1)), 0.12, 2.2, { at: [x * 0.95, 3.7, 0.05 + z * 0.75] }),
        ),
      ),
      box(gloss(colour), 2.4, 0.34, 2, { at: [0, 4.75, 0.05], edgeRadius: 0.16 }),
      ball(glow('#ffb52e', 0.9), 0.22, { at: [0.7, 5.02, 0.2] }),
      ...headlights(0.95, 2.3, 0.75),
      ...[-1, 1].flatMap((side) => [
        wheel(1.05, 0.8, undefined, { at: [side * 1.75, 1.05, 0.1] }),
        wheel(0.62, 0.5, undefined, { at: [side * 1.5, 0.62, -2.2] }),
      ]),
      box(gloss(darker(colour, 0.12)), 4.6, 0.75, 0.9, { at: [0, 0.75, 1.7], edgeRadius: 0.2 }),
      ...Array.from({ length: 6 }, (_, i) =>
        pill(gloss('#ffd23f'), 0.13, 4.4, {
          at: [0, 0.95 + Math.cos(i * 1.047) * 0.72, 2.35 + Math.sin(i * 1.047) * 0.72],
          turn: [0, 0, 90],
        }),
      ),
      ...[-2.1, -0.7, 0.7, 2.1].map((x) =>
        ring(metal('#e8eefb'), 0.72, 0.08, { at: [x, 0.95, 2.35], turn: [0, 90, 0] }),
      ),
      ...Array.from({ length: 9 }, (_, i) =>
        post(metal('#e8eefb'), 0.13, 0.04, 0.7, {
          at: [(i - 4) * 0.54, 0.35, 2.7],
          turn: [90, 0, 0],
          edgeRadius: 0.04,
        }),
      ),
      tube(
        gloss(colour),
        [
          [-1, 3.2, -1.8],
          [-1.8, 4, -1.8],
          [-2.9, 4.2, -1.7],
        ],
        [0.3, 0.26],
      ),
      driver ? group([driver], { at: [0, 2.2, -0.1] }) : undefined,
    ],
    where,
  );
}
