import type { GameAction } from '../gameConfig.ts';
import type { Mood } from './hero.ts';
import type { Burst } from './particles.ts';

type EffectKind = GameAction['effect'];

const CONFETTI = ['#ff5d7a', '#ffcf3f', '#4cd6a5', '#4aa8ff', '#b27bff', '#ffffff'];
const GOLD = ['#ffe27a', '#ffc32e', '#fff6d0'];
const SMOKE = ['#ffffff', '#f3e6ff', '#ffd9c7'];

/** How the stage shows an effect, and what it does to the tower. */
export interface Effect {
  /**
   * The number of blocks for an amount of 1: 1 adds a block, -1 removes one. Null removes the whole tower.
   */
  blocks: 1 | 0 | -1 | null;
  wins: 1 | 0 | -1;
  defaultAmount: number;
  mood: Mood;
  /** The speed with which the hero jumps, in pixels a second. */
  jump: number;
  /** How much the picture shakes, in pixels. */
  shake: number;
  /** The color in which the screen flashes. */
  flash: string | null;
  /** What flies to the tower together with the gift. */
  flyingObject: 'none' | 'bomb' | 'comet' | 'trophy' | 'balloons';
  bursts: readonly Omit<Burst, 'x' | 'y'>[];
}

const helpEffect: Effect = {
  blocks: 1,
  wins: 0,
  defaultAmount: 5,
  mood: 'happy',
  jump: 760,
  shake: 0,
  flash: null,
  flyingObject: 'balloons',
  bursts: [
    { shape: 'star', count: 26, colours: GOLD, speed: 620, size: 12, lifetime: 1.1 },
    { shape: 'puff', count: 10, colours: ['#ffffff'], speed: 260, size: 20, lifetime: 0.7 },
  ],
};

const harmEffect: Effect = {
  blocks: -1,
  wins: 0,
  defaultAmount: 5,
  mood: 'ouch',
  jump: 900,
  shake: 20,
  flash: 'rgb(255 236 200 / .55)',
  flyingObject: 'bomb',
  bursts: [
    { shape: 'puff', count: 20, colours: SMOKE, speed: 480, size: 32, lifetime: 0.9 },
    { shape: 'star', count: 14, colours: ['#ff8a3c', '#ffd23f'], speed: 820, size: 14, lifetime: 0.6 },
  ],
};

const partyEffect: Effect = {
  ...helpEffect,
  blocks: 0,
  defaultAmount: 0,
  mood: 'wow',
  flyingObject: 'none',
  bursts: [
    {
      shape: 'confetti',
      count: 90,
      colours: CONFETTI,
      speed: 1150,
      size: 7,
      lifetime: 2.4,
      direction: -Math.PI / 2,
      spread: 2,
    },
  ],
};

export const EFFECTS: Record<EffectKind, Effect> = {
  heal: {
    ...helpEffect,
    bursts: [
      ...helpEffect.bursts,
      { shape: 'heart', count: 12, colours: ['#ff5d8a', '#ff9dbb'], speed: 420, size: 13, lifetime: 1.5 },
    ],
  },
  up: { ...helpEffect, defaultAmount: 1, jump: 980 },
  build: { ...helpEffect, defaultAmount: 3 },
  rewind: { ...partyEffect, blocks: 1, defaultAmount: 10, flash: 'rgb(190 150 255 / .5)' },
  damage: harmEffect,
  down: { ...harmEffect, defaultAmount: 1 },
  destroy: { ...harmEffect, defaultAmount: 3, shake: 26 },
  steal: { ...harmEffect, defaultAmount: 5, mood: 'wow' },
  reset: {
    ...harmEffect,
    blocks: null,
    defaultAmount: 0,
    mood: 'dizzy',
    jump: 1500,
    shake: 55,
    flash: 'rgb(255 255 255 / .96)',
    flyingObject: 'comet',
    bursts: [
      { shape: 'puff', count: 60, colours: SMOKE, speed: 980, size: 46, lifetime: 1.5 },
      {
        shape: 'star',
        count: 40,
        colours: ['#ff8a3c', '#ffd23f', '#ffffff'],
        speed: 1300,
        size: 18,
        lifetime: 1.1,
      },
    ],
  },
  winplus: {
    ...partyEffect,
    wins: 1,
    flyingObject: 'trophy',
    bursts: [...partyEffect.bursts, ...helpEffect.bursts],
  },
  winminus: { ...harmEffect, blocks: 0, defaultAmount: 0, wins: -1 },
  trigger: partyEffect,
};
