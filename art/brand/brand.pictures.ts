import { roundCorners } from '../props/shapes.ts';
import { gloss, paint } from '../studio/paint.ts';
import type { Pictures, Shot } from '../studio/shot.ts';
import { ball, type Point2D, group, slab } from '../studio/solids.ts';
import { brandMark } from './brandMark.ts';
import { puddleMascot } from './puddle.ts';

const TILE: readonly Point2D[] = [
  [-2.5, -2.5],
  [2.5, -2.5],
  [2.5, 2.5],
  [-2.5, 2.5],
];

/** The application icon: the brand mark on a soft tile. Smaller sizes have fewer details. */
function icon(size: number): Shot {
  const detail = size < 24 ? 0 : size < 48 ? 1 : 2;
  return {
    things: [
      slab(paint('#6a45ff', { lacquer: 0.8 }), roundCorners(TILE, 0.72), 1, {
        at: [0, 0, -0.9],
        edgeRadius: 0.3,
      }),
      brandMark(detail, { at: [-0.02, 0, 0.1], size: size < 48 ? 1.03 : 1 }),
    ],
    fill: size < 48 ? 1 : 0.96,
    view: { from: [0, 0, 30], at: [0, 0, 0], lens: 12 },
  };
}

function surfer() {
  return group([
    puddleMascot(
      { face: { mood: 'laugh' }, leftHand: [-1.75, 1.75, 0.3], rightHand: [1.75, 1.5, 0.4], lean: -4 },
      { turn: [0, -10, 0] },
    ),
    ball(paint('#ffffff'), [2.35, 0.2, 0.85], { at: [0, -0.14, 0.15], turn: [0, -10, 0] }),
    ball(gloss('#ff4d7b'), [2.2, 0.2, 0.5], { at: [0, -0.09, 0.2], turn: [0, -10, 0] }),
  ]);
}

const logo = (): Shot => ({
  things: [brandMark()],
  fill: 0.96,
  view: { from: [1.4, 1, 16], at: [0, 0, 0], lens: 16 },
});

export const pictures: Pictures = {
  logo: { file: 'src/renderer/src/assets/logo.webp', size: [512, 512], quality: 0.9, draw: logo },
  // The build embeds this picture in the launcher's HTML page, so that the logo appears with the first frame.
  'logo-small': {
    file: 'src/renderer/src/assets/logo-small.webp',
    size: [224, 224],
    quality: 0.8,
    draw: logo,
  },
  // For the page that a game's window shows while the game is loading.
  rider: {
    file: 'resources/splash/splash.html#rider',
    size: [460, 460],
    quality: 0.8,
    draw: () => ({ things: [surfer()], fill: 0.98, view: { from: [0, 2.6, 16], at: [0, 1.4, 0] } }),
  },
  'icon-png': { file: 'resources/icon.png', size: [512, 512], draw: icon },
  'icon-ico': {
    file: 'resources/icon.ico',
    size: [256, 256],
    sizes: [16, 20, 24, 32, 40, 48, 64, 128, 256],
    draw: icon,
  },
};
