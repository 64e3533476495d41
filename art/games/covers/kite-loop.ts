/*
 * Builds the cover scenes of a kite bird that flies through gaps between pipes under a morning
 * sky. Hills and clouds lie far back and cast no shadow, further pipe pairs stand in the middle
 * distance, and the bird is in front. The height of the bird has to fall within the gap of the
 * nearest pair.
 */
import { kiteBird } from '../../props/kiteBird.ts';
import { cloud, hill } from '../../props/outdoors.ts';
import { pipe } from '../../props/pipe.ts';
import { rocketFist } from '../../props/rocketFist.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { type Cover, TALL, WIDE } from '../Cover.ts';

/**
 * The heights name the edges of the gap, and the pipes extend away from it by 8 * size. For 0.6,
 * 6.2 and size 1.55, the origins are at y -11.8 and 18.6, and the gap stays 5.6 high.
 */
export const pipePair = (x: number, z: number, lowerPipeTop: number, upperPipeBottom: number, size = 1) => [
  pipe('#14a3a8', '#fff3dc', 8, { at: [x, lowerPipeTop - 8 * size, z], size }),
  pipe('#14a3a8', '#fff3dc', 8, { at: [x, upperPipeBottom + 8 * size, z], turn: [0, 0, 180], size }),
];
export const morningSky = () => [
  withoutShadow(hill('#8fe0b4', 11, 3.4, { at: [-9, -4, -22] })),
  withoutShadow(hill('#a8ebc6', 13, 3, { at: [9, -4, -25] })),
  withoutShadow(cloud('k1', '#fff6ea', { at: [-5, 3.4, -16], size: 1.7 })),
  withoutShadow(cloud('k2', '#fff6ea', { at: [7.5, 0.6, -18], size: 1.5 })),
];

export const cover: Cover = {
  // The bird at y 2.5 is level with the near gap, which runs from 0.7 to 4.9. The fist is to its
  // left at x -3.7, so it seems to chase the bird.
  landscape: () => ({
    view: { ...WIDE, at: [0, 2.7, 0], lens: 24 },
    things: [
      ...morningSky(),
      ...pipePair(3.9, -1.4, 0.7, 4.9, 1.15),
      ...pipePair(-4.4, -7, -0.4, 3, 1),
      kiteBird(
        '#9a3fd0',
        { wingDegrees: 32, face: { mood: 'wow', lookDirection: [0.4, 0] } },
        { at: [0.7, 2.5, 1], turn: [-6, 30, 10], size: 1.42 },
      ),
      rocketFist({ at: [-3.7, 1.6, 0.8], turn: [0, -12, 12], size: 0.95 }),
    ],
  }),
  portrait: () => ({
    view: TALL,
    things: [
      ...morningSky(),
      ...pipePair(0, -1.6, 0.6, 6.2, 1.55),
      ...pipePair(-4.6, -9, 0.5, 4.2, 1),
      ...pipePair(5.2, -9, 2.5, 6.2, 1),
      kiteBird(
        '#9a3fd0',
        { wingDegrees: -28, face: { mood: 'glad', lookDirection: [0, 1] } },
        { at: [-0.1, 3.2, 1.6], turn: [-24, -20, -12], size: 1.6 },
      ),
    ],
  }),
};
