/*
 * Sets up three screenshots in a barber shop, where the amount of orange hair on the customer
 * tells how the game is going. The place supplies the shop and an empty chair, and each scene puts
 * a head of its own above that chair, in the hero part or in the action part. Bruno and the tools
 * are placed around the head by hand, so a head that moves or grows needs new positions for them.
 */
import { figure, type FigureTraits, headOf } from '../../figure/figure.ts';
import { hairClippers } from '../../props/hairClippers.ts';
import { scissors } from '../../props/scissors.ts';
import { ladder } from '../../props/things.ts';
import { felt, glow, gloss, matte } from '../../studio/paint.ts';
import { ball, box, group, pill, type Point, tube } from '../../studio/solids.ts';
import {
  barberChair,
  hairClippings,
  barberPole,
  longHairedCustomerHead,
  barberShop,
} from '../covers/trim-the-lot.ts';
import { heroes } from '../heroes.ts';
import { fromSide, type GameScreenshotScenes } from '../GameScreenshotScenes.ts';

const bruno = (at: Point, turn: number, traits: FigureTraits) =>
  figure({ ...heroes.bruno, pose: 'push', ...traits }, { at, turn: [0, turn, 0], size: 1.05 });
/**
 * The root is at `at`, and the tube runs out to x = 1.3 before it curls back to 0.8, getting
 * thinner from 0.36 to 0.1. It turns around z alone, so the curl stays flat to the viewer.
 */
const lock = (at: Point, turn: number) =>
  tube(
    felt('#ff8a1f'),
    [
      [0, 0, 0],
      [0.7, 0.5, 0],
      [1.3, -0.1, 0],
      [0.8, -0.6, 0],
    ],
    [0.36, 0.3, 0.1],
    {
      at,
      turn: [0, 0, turn],
    },
  );

/**
 * The third scene continues the second: 60,000 - 46,000 = 14,000.
 */
export const shots: GameScreenshotScenes = {
  view: fromSide(13, [0, 3.6, 0]),
  drawPlace: () => [
    ...barberShop(),
    barberPole([-8.4, -1, -2]),
    barberPole([8.4, -1, -2]),
    barberChair([0, -1.1, -0.4]),
    pill('#ffffff', 0.1, 0.1, { at: [0, -9, 0] }),
    box(matte('#fff6e6'), 40, 0.5, 0.5, { at: [0, 0.2, -4.6] }),
  ],
  // The lock is 1.3 wide and starts at its root, so a shift of -0.6 roughly centres it.
  drawCounterIcon: () => lock([-0.6, 0, 0], 10),
  helps: {
    counterValue: 900,
    counterChange: -2000,
    sticker: 'scissors',
    bubbleSide: 'right',
    // `translateY` returns the head itself, so the call can stand inside the list. The tuft has
    // the same orange as `lock`; keep the two colours equal.
    drawHero: () => [
      // Most of the hair is cut, and the client's face appears.
      headOf({
        colour: felt('#ffffff'),
        ears: 'dog',
        innerEarColour: '#ffb8c8',
        snout: 'dog',
        snoutColour: '#ffffff',
        face: { mood: 'wow' },
        hair: 'tuft',
        hairColour: '#ff8a1f',
        headSize: 1.7,
      }).translateY(2.6),
      bruno([-3.6, -1.1, 1], 40, { face: { mood: 'proud' } }),
      hairClippers({ at: [-1.9, 1.3, 1.6], turn: [0, 0, -70], size: 0.75 }),
      ...hairClippings(3, -0.9),
    ],
    drawAction: () => [
      scissors('#ff4b5c', 20, { at: [3.3, 3, 1.6], turn: [0, 0, 66], size: 1.15 }),
      lock([1.4, 4.2, 1.2], 40),
      lock([2.2, 1.2, 1.2], -30),
    ],
    bubbleTarget: [3.3, 3.2, 1.6],
  },
  hurts: {
    counterValue: 14_000,
    counterChange: 10_000,
    sticker: 'ray',
    drawHero: () => [
      longHairedCustomerHead(2.3, 2.1, { at: [0.8, 2.3, 0] }),
      bruno([4.5, -1.1, 1.4], -40, { pose: 'shrug', face: { mood: 'wow' } }),
      hairClippers({ at: [3.3, -0.6, 2], turn: [0, 0, 80], size: 0.75 }),
    ],
    // The barrel lies along x and ends in a glowing ball at 2.3. With the group turned by 32
    // degrees, that ball is at about [-1.95, 2.72]. The beam is outside the group and upright
    // before its turn, so -58 degrees gives it the same slope (90 - 58 = 32). Move or turn the two
    // together.
    drawAction: () => [
      group(
        [
          ball(gloss('#8a5cf0'), [1.2, 0.85, 0.8]),
          box(matte('#3a3454'), 0.65, 1.5, 0.65, {
            at: [-0.4, -1.1, 0],
            turn: [0, 0, -14],
            edgeRadius: 0.24,
          }),
          pill(gloss('#2fbf9b'), 0.3, 1.7, { at: [1.4, 0, 0], turn: [0, 0, 90] }),
          ball(glow('#9dff5a', 0.7), 0.5, { at: [2.3, 0, 0] }),
        ],
        { at: [-3.9, 1.5, 1.8], turn: [0, 0, 32] },
      ),
      pill(glow('#9dff5a', 0.8), 0.24, 2.6, { at: [-0.9, 3.35, 1.6], turn: [0, 0, -58] }),
    ],
    bubbleTarget: [-3.6, 2, 1.8],
  },
  strongest: {
    counterValue: 60_000,
    counterChange: 46_000,
    sticker: 'miracle',
    // The ladder leans by 6 degrees towards the customer. At Bruno's height, 2.7 above its foot,
    // that shifts it by about 0.28 to x = 4.12, close to his x of 4.
    drawHero: () => [
      ladder(6, '#ffcf33', { at: [4.4, -1.1, 1.6], turn: [0, 0, 6] }),
      bruno([4, 1.6, 2.2], -30, { pose: 'climb', face: { mood: 'scared' } }),
    ],
    drawAction: () => longHairedCustomerHead(3.6, 3.1, { at: [-0.2, 2.4, 0] }),
    bubbleTarget: [-1.8, 4, 1],
  },
};
