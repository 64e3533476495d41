/*
 * Builds the small scenes that serve as stickers, one function per sticker. Each function groups
 * props and basic solids, and nothing is built before somebody calls it. The helpers above the
 * table make the parts that two stickers share: the melon, the wind and the red truck. A turn on
 * the outer group tilts the finished scene as a whole.
 */
import { flyingSaucer } from '../../props/aircraft.ts';
import { boulder } from '../../props/boulder.ts';
import { monsterTruck } from '../../props/monsterTruck.ts';
import { pickupTruck } from '../../props/pickupTruck.ts';
import { cloudWithFace, tornado } from '../../props/weather.ts';
import { gloss, matte, metal, striped, paint } from '../../studio/paint.ts';
import { ball, group, pill, type Point, post, ring, tube, type Placement } from '../../studio/solids.ts';
import type { Stickers } from '../Stickers.ts';

const melon = (where: Placement) =>
  ball(striped(gloss('#2f9a4a'), '#8fdc6a', 'rays', 7), [0.85, 0.72, 0.72], where);
/** Gusts of wind that blow out of a cloud's mouth to one side. They curl at their ends. */
const wind = (side: 1 | -1, colour: string) =>
  [0.35, -0.35].map((y, i) => {
    // The sign of `y` makes the lower gust curl downwards and the upper one upwards, and `i * 0.4`
    // makes the lower one shorter. The last point lies back towards the cloud (2.3 after 2.75),
    // which forms the curl.
    const line: Point[] = [
      [side * 1.1, y * 0.6, 0.8],
      [side * 1.9, y * 1.2, 0.7],
      [side * (2.6 - i * 0.4), y * 1.6, 0.6],
      [side * (2.75 - i * 0.4), y * 3, 0.6],
      [side * (2.3 - i * 0.4), y * 2.9, 0.6],
    ];
    return tube(gloss(colour), line, [0.24, 0.26, 0.22, 0.2, 0.14]);
  });
/**
 * The position comes before the optional load here, unlike in `pickupTruck`, so that callers
 * without a load can leave it out.
 */
const otto = (
  mood: Parameters<typeof pickupTruck>[1],
  where: Placement,
  load?: Parameters<typeof pickupTruck>[2],
) => pickupTruck('#ff3d3d', mood, load, where);

export const stickers: Stickers = {
  tailwind: () =>
    group(
      [
        cloudWithFace(
          '#ffffff',
          { eyes: 'smile', mouth: 'round', lookDirection: [1, 0] },
          { at: [-0.6, 0, 0], turn: [0, 26, 0], size: 1.1 },
        ),
        ...wind(1, '#4fc3ff'),
      ],
      { turn: [0, 0, 8] },
    ),
  pothole: () =>
    group(
      [
        post(matte('#7a8296'), 1.95, 1.85, 0.6, { at: [0, -1.1, 0], edgeRadius: 0.24 }),
        post(matte('#1a1430'), 1.3, 1.35, 0.3, { at: [-0.1, -0.76, 0], edgeRadius: 0.08 }),
        post(matte('#ff6a1f'), 0.85, 0.8, 0.2, { at: [0.95, -0.5, 0.75], edgeRadius: 0.08 }),
        post(
          paint('#ff6a1f', { pattern: 'rows', patternColour: '#ffffff', patternSize: 0.5 }),
          0.62,
          0.12,
          1.9,
          {
            at: [0.95, -0.4, 0.75],
            edgeRadius: 0.1,
          },
        ),
      ],
      { turn: [30, 0, -8] },
    ),
  boulder: () =>
    group([
      boulder('#c98f5a', { mood: 'sly' }, { at: [-0.5, -0.25, 0], turn: [0, 0, 12], size: 1.05 }),
      melon({ at: [1.15, -0.85, 0.8], turn: [0, 20, 34] }),
    ]),
  // The mirror image of `tailwind`: the x position, the turn about y and the side of the wind all
  // change sign. They belong together, because the gusts must leave on the side that the cloud
  // faces.
  gust: () =>
    group(
      [
        cloudWithFace(
          '#8d94ad',
          { eyes: 'white', mouth: 'round', brows: 'cross', cheeks: false },
          { at: [0.6, 0, 0], turn: [0, -26, 0], size: 1.1 },
        ),
        ...wind(-1, '#dfe6f4'),
      ],
      { turn: [0, 0, 8] },
    ),
  ufo: () =>
    group([
      flyingSaucer('#9fe0c8', true, { at: [0, 1.4, 0], turn: [10, 0, 8], size: 1.05 }),
      otto({ mood: 'scared' }, { at: [-0.2, -1.9, 0.8], turn: [8, -24, -12], size: 0.52 }),
    ]),
  monster: () =>
    group([
      monsterTruck(
        '#a24df5',
        { mood: 'angry', eyes: 'white', size: 1.15 },
        { at: [0.35, -1.6, -0.8], turn: [2, -30, 0], size: 0.85 },
      ),
      otto({ mood: 'scared' }, { at: [-1.2, -2.1, 1.6], turn: [6, -46, 16], size: 0.5 }),
    ]),
  tornado: () =>
    group(
      [
        tornado('#8aa3b8', { mood: 'angry', cheeks: false }, { size: 1.1 }),
        melon({ at: [1.15, -0.7, 0.4], turn: [0, 0, 40], size: 0.75 }),
        melon({ at: [-1.05, -0.25, 0.4], turn: [0, 0, -30], size: 0.68 }),
      ],
      { turn: [0, 0, -8] },
    ),
  // The tube hangs from y 2.3 down to 1.4, just above the ring with radius 0.36 around y 1. An arc
  // of 290 degrees leaves a gap of 70, which turns the ring into a hook.
  tow: () =>
    pickupTruck(
      '#ffc21f',
      { mood: 'proud' },
      group([
        pill(gloss('#3a3f5a'), 0.2, 2.6, { at: [0, 1.3, -0.3], turn: [-32, 0, 0] }),
        tube(
          metal(),
          [
            [0, 2.3, -0.95],
            [0, 1.4, -1.05],
          ],
          0.1,
        ),
        ring(metal(), 0.36, 0.13, { at: [0, 1, -1.05], turn: [0, 90, 0], arc: 290 }),
      ]),
      { at: [0, -1.7, 0], turn: [8, 52, 0] },
    ),
};
