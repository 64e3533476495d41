import { banknotes } from '../../props/money.ts';
import { coin } from '../../props/treasures.ts';
import { createRandom } from '../../studio/random.ts';
import { group, type Point } from '../../studio/solids.ts';
import { hangingLamp, office, tuftTheOwl, coinStack, cashRegister } from '../covers/coin-ledger.ts';
import { createGameCamera, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const DESK = -1;
const stacks = (growth: number) =>
  (
    [
      [3.4, 0.9, 4],
      [4.9, 0, 6],
      [4.3, 2, 3],
      [-4.4, 0.6, 6],
      [-5.9, 1.6, 4],
      [-4.3, 2.6, 2],
    ] as const
  ).map(([x, z, count], i) => coinStack(count + growth, [x, DESK, z], `s${i}`, 0.66));
/** The owl Tuft, leaning back. From above, his eyeshade would otherwise hide his eyes. */
const tuft = (look: readonly [number, number]) =>
  group([tuftTheOwl('hold', look, { at: [0, 0, 0], size: 1.3 })], {
    at: [1.4, -0.9, -1.2],
    turn: [-20, 0, 0],
  });
const flyingCoins = (positions: readonly Point[], size: number) =>
  positions.map((at, i) =>
    coin(undefined, i % 2 ? 'heart' : 'star', { at, turn: [i * 23 - 30, i * 41 - 30, i * 17], size }),
  );
const fountain = () => {
  const random = createRandom('fountain');
  return Array.from({ length: 24 }, (_, i): Point => {
    const out = (i / 23) * 2 - 1;
    return [
      -0.4 + out * 4.6 + random(-0.3, 0.3),
      4.9 - out * out * 4 + random(-0.3, 0.5),
      1.2 + random(-0.6, 1.2),
    ];
  });
};

export const shots: GameScreenshotScenes = {
  view: createGameCamera([0, 0.2, 1], 22)(11.5, [0.2, 1.6, 0]),
  drawPlace: () => ({
    light: { sunColour: '#ffe2a8', rim: '#ffd06a', ground: '#c98a4b' },
    things: [...office(), hangingLamp([-5.4, 4.6, -2.4]), cashRegister([-1.7, DESK, 1], 0.85)],
  }),
  drawCounterIcon: () => coin(undefined, 'star', { turn: [0, -24, 8] }),
  helps: {
    counterValue: 412,
    counterChange: 5,
    sticker: 'generic/star',
    drawHero: () => [...stacks(0), tuft([1, 0])],
    drawAction: () =>
      flyingCoins(
        [
          [0, 1.9, 2],
          [3.5, 3.2, 1.4],
          [3.9, 2, 1.4],
        ],
        0.72,
      ),
  },
  // No action of this game takes money away, so this screenshot shows another helpful one.
  hurts: {
    counterValue: 1260,
    counterChange: 50,
    sticker: 'generic/star',
    isGood: true,
    drawHero: () => [
      ...stacks(1),
      tuft([0.6, 0.4]),
      ...[0, 1, 2, 3, 4].map((i) =>
        banknotes({
          at: [1.9 + (i % 2) * 1.5, -0.6 + Math.floor(i / 2) * 0.62, 3.2],
          turn: [0, i * 9 - 16, 0],
          size: 1.2,
        }),
      ),
    ],
    drawAction: () =>
      (
        [
          [0.2, 1.7, 2.8],
          [4, 3, 1.8],
          [3.2, 1.3, 3],
          [-3.6, 1.8, 2.6],
        ] as Point[]
      ).map((at, i) => banknotes({ at, turn: [i * 24 - 20, i * 40, i * 26 - 30], size: 1.35 })),
    bubbleTarget: [2.2, 2.4, 2.4],
  },
  strongest: {
    counterValue: 9990,
    counterChange: 1000,
    sticker: 'generic/star',
    isGood: true,
    drawHero: () => [...stacks(3), tuft([0, 0.8])],
    drawAction: () => flyingCoins(fountain(), 0.55),
    bubbleTarget: [0.6, 3.4, 1.6],
  },
};
