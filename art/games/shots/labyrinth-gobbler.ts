import { humphTheHamster } from '../../props/humph.ts';
import { skittleGhost } from '../../props/skittleGhost.ts';
import { tornado } from '../../props/weather.ts';
import type { Face } from '../../studio/face.ts';
import { glow, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, type Point, type Placement } from '../../studio/solids.ts';
import { berry, ground, hedge, light } from '../covers/labyrinth-gobbler.ts';
import { fromTop, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

/** A ghost that leans back, so that the camera above can see its face. */
const spook = (colour: string, faceTraits: Face, [x, z]: readonly [number, number], size = 1, turn = 0) =>
  skittleGhost(colour, faceTraits, { at: [x, 0.4, z + 0.8], turn: [-56, turn, 0], size: size * 1.15 });
const hero = (x: number, z: number, turn: number, size = 1, pose: 'run' | 'jump' = 'run') =>
  humphTheHamster(pose, { at: [x, 0.3, z + 0.8], turn: [-36, turn, 0], size });
/** The gobbler with its mouth as wide as the path between the hedges. */
const gobbling = (where: Placement) =>
  group(
    [
      humphTheHamster('jump', {}),
      ball(matte('#7a1730'), [1.14, 0.72, 0.55], { at: [0, 1.5, 0.9] }),
      ball(gloss('#ff7a8f'), [0.66, 0.3, 0.3], { at: [0, 1.12, 1.24] }),
      ...[-0.19, 0.19].map((x) => box('#ffffff', 0.34, 0.46, 0.2, { at: [x, 1.98, 1.36], edgeRadius: 0.08 })),
    ],
    where,
  );
const berries = (positions: readonly (readonly [number, number])[]) =>
  positions.map(([x, z]) => berry([x, 0.5, z], 0.36));
const ALONG = [-10.2, -8.4, -6.6, -4.8, 4.8, 6.6, 8.4, 10.2];

export const shots: GameScreenshotScenes = {
  view: fromTop(15, [0, 0.4, -1.5]),
  drawPlace: () => ({
    sky: ['#4a1f5c', '#a0447a'],
    haze: { colour: '#a0447a', from: 60, to: 90 },
    light,
    things: [
      ground(),
      ...[-1, 1].flatMap((x) =>
        [-1, 1].flatMap((z) => [
          hedge([x * 6.3, 0, z * 2.9], [7.6, 1.3, 1.5], `a${x}${z}`),
          hedge([x * 2.7, 0, z * 6.2 - 0.2], [1.5, 1.3, 4.4], `b${x}${z}`),
          hedge([x * 8.6, 0, z * 6.6], [7.4, 1.3, 1.5], `c${x}${z}`),
        ]),
      ),
      hedge([0, 0, -11.4], [22, 1.4, 1.4], 'top'),
      ...[-1, 1].flatMap((z) =>
        berries([-11, -9.2, -7.4, -5.6, 5.6, 7.4, 9.2, 11].map((x) => [x, z * 4.75] as const)),
      ),
    ],
  }),
  drawCounterIcon: () => group([berry([0, -0.4, 0], 1)], { turn: [16, 0, -12] }),
  helps: {
    counterValue: 640,
    counterChange: 150,
    sticker: 'megamunch',
    drawHero: () => [
      ...berries(ALONG.slice(6).map((x) => [x, 0] as const)),
      spook('#a35cff', { mood: 'scared', lookDirection: [-1, 0] }, [4.6, -0.5], 1.1, 24),
      spook('#ff7ab8', { mood: 'scared', lookDirection: [-1, 0] }, [7.4, 0.4], 1.05, 24),
    ],
    drawAction: () => [
      gobbling({ at: [-0.9, 0.4, 2.6], turn: [-38, 26, 0], size: 1.55 }),
      ...(
        [
          [1.5, 2.6, 1.9],
          [2.3, 2.4, 1.1],
          [3, 1.8, 1.9],
          [1.9, 1.6, 2.9],
        ] as Point[]
      ).map((at) => berry(at, 0.42)),
    ],
    bubbleTarget: [-1, 3.4, 0.6],
  },
  hurts: {
    counterValue: 430,
    counterChange: -60,
    sticker: 'pack',
    drawHero: () => [
      hero(0, 0.4, 0, 1.02, 'jump'),
      ...berries([...ALONG.slice(0, 2), ...ALONG.slice(6)].map((x) => [x, 0] as const)),
    ],
    drawAction: () => [
      spook('#8a5af0', { mood: 'sly', eyes: 'white' }, [-3.6, 0], 1.15, 24),
      spook('#ff5a5a', { mood: 'angry', eyes: 'white' }, [3.6, 0], 1.15, -24),
      spook('#ff9a2f', { mood: 'laugh' }, [0.2, 4], 1.1),
    ],
    bubbleTarget: [-3.2, 1.4, 0],
  },
  strongest: {
    counterValue: 0,
    counterChange: -430,
    sticker: 'storm',
    drawHero: () => [
      humphTheHamster('jump', { at: [3, 1.6, 2.4], turn: [-30, 0, -40], size: 0.95 }),
      ...Array.from({ length: 22 }, (_, i): Point => {
        const [angle, reach] = [i * 0.86, 2.6 + i * 0.2];
        return [Math.cos(angle) * reach * 1.1, 2.4 - i * 0.04, Math.sin(angle) * reach];
      }).map((at) => ball(glow('#ffd23f', 0.55), 0.34, { at })),
    ],
    drawAction: () =>
      tornado(
        '#8f6ac4',
        { mood: 'angry', eyes: 'white', cheeks: false },
        { at: [-0.4, 2.4, 0.6], turn: [-38, 0, 6], size: 1.75 },
      ),
  },
};
