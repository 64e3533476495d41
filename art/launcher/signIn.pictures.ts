/*
 * Composes the backdrop of the sign-in page: a crowd of characters and props on a floor of pale
 * balls, with clouds, confetti and glowing dots behind them. The scene is put together anew on
 * each draw, first the fixed crowd and props, then the parts placed by random numbers. Those parts
 * share one random generator, so the order in which they are made matters. The characters stand
 * left and right of x 0 and turn towards it, which keeps the middle free.
 */
import { puddleMascot } from '../brand/puddle.ts';
import { figure, type FigureTraits } from '../figure/figure.ts';
import { heroes } from '../games/heroes.ts';
import { duck } from '../props/duck.ts';
import { jellyCube } from '../props/jellyCube.ts';
import { kiteBird } from '../props/kiteBird.ts';
import { cloud } from '../props/outdoors.ts';
import { rubberBall } from '../props/rubberBall.ts';
import { heart, star } from '../props/shapes.ts';
import { confetti } from '../props/things.ts';
import { coin, gift } from '../props/treasures.ts';
import { withoutShadow } from '../studio/mergeScene.ts';
import { createRandom } from '../studio/random.ts';
import { gloss, glow, gold, matte } from '../studio/paint.ts';
import type { Pictures } from '../studio/shot.ts';
import { ball, type Point } from '../studio/solids.ts';

/**
 * Only the turn around the vertical axis can be set. It is positive for figures on the left and
 * negative for those on the right, so that they face inwards. Callers spread a hero's traits first
 * and then give pose and face, which replace the hero's own without changing the shared object.
 */
const friend = (traits: FigureTraits, at: Point, turn: number, size: number) =>
  figure(traits, { at, turn: [0, turn, 0], size });

/** Games' heroes wait on clouds, on both sides of the sign-in form. */
const crowd = () => [
  friend({ ...heroes.ollie, pose: 'cheer', face: { mood: 'laugh' } }, [-5, -1.2, 1.4], 14, 1.32),
  friend({ ...heroes.nim, pose: 'fly', face: { mood: 'glad' } }, [-6.3, 3.1, -0.4], 22, 0.95),
  friend({ ...heroes.scribb, pose: 'wave', face: { mood: 'glad' } }, [-7.7, -1.3, 0.2], 24, 1.15),
  friend({ ...heroes.pippa, pose: 'cheer', face: { mood: 'glad' } }, [-3.4, -1.3, -2.2], 8, 1.1),
  puddleMascot(
    { face: { mood: 'glad' }, leftHand: [-1.6, 2.1, 0.3], rightHand: [1.4, 1, 0.7], hasHeadset: true },
    { at: [5, -1.2, 1.4], turn: [0, -14, 0], size: 1.2 },
  ),
  friend({ ...heroes.hopper, pose: 'jump', face: { mood: 'laugh' } }, [7.7, -1.1, 0.2], -24, 1.15),
  friend({ ...heroes.zip, pose: 'cheer', face: { mood: 'laugh' } }, [3.4, -1.3, -2.2], -8, 1.1),
  kiteBird('#8a3ff0', { face: { mood: 'glad' } }, { at: [6.6, 4.7, -0.4], turn: [0, -24, 8], size: 0.9 }),
];

export const pictures: Pictures = {
  backdrop: {
    file: 'src/renderer/src/assets/signIn.webp',
    size: [1920, 1080],
    quality: 0.8,
    // The camera stands at z 17. The clouds, at z -15 to -24, are therefore 32 to 41 away and deep
    // in the haze, which starts at 17. The 26 floor balls are 1.05 apart, from x -13.1 to 13.1,
    // and with radii of at least 1.2 neighbours overlap into one floor.
    draw: () => {
      // Created inside draw, so each drawing starts with a new generator. The floor balls, clouds
      // and dots take three numbers each, in that order. Adding a ball or one more call therefore
      // shifts the numbers for everything made after it, and the clouds and dots move as well.
      const random = createRandom('sign-in');
      return {
        sky: ['#140b33', '#3a1a72', '#b03f8f', '#ff9a7a'],
        halo: { at: [0.5, 0.42], colour: '#ffb48a', size: 0.5 },
        haze: { colour: '#c95a9a', from: 17, to: 44, most: 0.6 },
        light: {
          sun: [0.2, 0.8, 0.9],
          sunColour: '#ffe6cc',
          sunPower: 1.5,
          sky: '#d8c4ff',
          ground: '#ff9ab0',
          rim: '#ffb25e',
          rimPower: 2.4,
        },
        view: { from: [0, 1.8, 17], at: [0, 2.5, 0], lens: 30, focus: { on: [0, 2, 2], blur: 0.16 } },
        things: [
          ...crowd(),
          duck('#ffd91f', {}, { at: [-3.3, -1.2, 2.9], turn: [0, 20, 0], size: 0.75 }),
          jellyCube('#8fe03f', { mood: 'glad' }, { at: [3.2, -0.7, 2.9], turn: [0, -16, 0], size: 1.15 }),
          rubberBall('#14c4bb', { mood: 'laugh' }, { at: [7.9, 3, -2], size: 0.7 }),
          gift(gloss('#ff3d5e'), gold('#ffe27a'), { at: [-5.2, 5.9, 0], turn: [14, 28, 14], size: 0.8 }),
          gift(gloss('#2f9bff'), gold('#ffe27a'), { at: [5.3, 6.1, -0.4], turn: [10, -28, -14], size: 0.7 }),
          heart(gloss('#ff2e54'), { at: [-3.3, 4.6, -1], size: 0.45, turn: [0, 0, 12] }),
          star(gold(), { at: [3.2, 4.8, -1], size: 0.45, turn: [0, 0, -12] }),
          coin(undefined, 'star', { at: [-7.9, 5.6, 0], size: 0.45, turn: [0, -30, 12] }),
          ...Array.from({ length: 26 }, (_, i) =>
            ball(matte(i % 3 ? '#ffd9ec' : '#ffc4de'), random(1.2, 2.2), {
              at: [(i - 12.5) * 1.05, -3.1 + random(-0.2, 0.2), random(-2.5, 2.5)],
            }),
          ),
          ...Array.from({ length: 7 }, (_, i) =>
            withoutShadow(
              cloud(`door${i}`, i % 2 ? '#e79ad0' : '#c98ae0', {
                at: [(i - 3) * 6.4, random(-0.5, 4.5), random(-24, -15)],
                size: random(1.6, 2.6),
              }),
            ),
          ),
          withoutShadow(confetti('door', 46, [11, 3, 2], undefined, { at: [0, 6, -3] })),
          ...Array.from({ length: 40 }, () =>
            withoutShadow(
              ball(glow('#ffffff', 1), random(0.03, 0.08), { at: [random(-16, 16), random(4, 14), -20] }),
            ),
          ),
        ],
      };
    },
  },
};
