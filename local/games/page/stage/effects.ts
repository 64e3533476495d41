/*
 * Defines as plain data what each kind of action does to tower and wins, and how it looks. Three
 * templates, for help, harm and party, hold the common values, and the entries of `EFFECTS` spread
 * one of them and replace what differs. Nothing here runs an effect.
 */
import type { GameAction } from '../gameConfig.ts';
import type { Mood } from './hero.ts';
import type { Burst } from './particles.ts';

/**
 * Taken from the action's own type, so a new effect there must also get an entry in `EFFECTS`, or
 * the type check fails.
 */
type EffectKind = GameAction['effect'];

const CONFETTI = ['#ff5d7a', '#ffcf3f', '#4cd6a5', '#4aa8ff', '#b27bff', '#ffffff'];
const GOLD = ['#ffe27a', '#ffc32e', '#fff6d0'];
const SMOKE = ['#ffffff', '#f3e6ff', '#ffd9c7'];

/**
 * These names stand for the plain values 1, 0, -1 and null, so that the fields below can be read
 * as words.
 */
type Adds = 1;
type Keeps = 0;
type Removes = -1;
type RemovesWholeTower = null;

/** What an action does to the tower, and how the stage shows this. */
export interface ActionEffect {
  /** Whether the action adds or removes blocks. The action's amount says how many. */
  blockDirection: Adds | Keeps | Removes | RemovesWholeTower;
  /**
   * Independent of the blocks: 'winminus' takes a win but leaves the tower as it is.
   */
  winDirection: Adds | Keeps | Removes;
  defaultBlockCount: number;
  mood: Mood;
  /** The speed with which the hero jumps, in pixels a second. */
  jumpSpeed: number;
  /** How much the picture shakes, in pixels. */
  shakePixels: number;
  /** The color in which the screen flashes. */
  flashColor: string | null;
  /** What flies to the tower together with the gift. */
  carriedObject: 'none' | 'bomb' | 'comet' | 'trophy' | 'balloons';
  /**
   * The position is left out, since this table can't know where a burst will happen.
   */
  bursts: readonly Omit<Burst, 'x' | 'y'>[];
}

/**
 * Also the base of `partyEffect`, so a change here can reach the party effects, too.
 */
const helpEffect: ActionEffect = {
  blockDirection: 1,
  winDirection: 0,
  defaultBlockCount: 5,
  mood: 'happy',
  jumpSpeed: 760,
  shakePixels: 0,
  flashColor: null,
  carriedObject: 'balloons',
  bursts: [
    { shape: 'star', count: 26, colors: GOLD, speed: 620, size: 12, lifetimeSeconds: 1.1 },
    { shape: 'puff', count: 10, colors: ['#ffffff'], speed: 260, size: 20, lifetimeSeconds: 0.7 },
  ],
};

/**
 * 'damage' uses this object itself, not a copy. Changing it at runtime would change that effect.
 */
const harmEffect: ActionEffect = {
  blockDirection: -1,
  winDirection: 0,
  defaultBlockCount: 5,
  mood: 'ouch',
  jumpSpeed: 900,
  shakePixels: 20,
  flashColor: 'rgb(255 236 200 / .55)',
  carriedObject: 'bomb',
  bursts: [
    { shape: 'puff', count: 20, colors: SMOKE, speed: 480, size: 32, lifetimeSeconds: 0.9 },
    { shape: 'star', count: 14, colors: ['#ff8a3c', '#ffd23f'], speed: 820, size: 14, lifetimeSeconds: 0.6 },
  ],
};

/**
 * Keeps the jump speed of 760, the still picture and the missing flash from `helpEffect`, but
 * moves no blocks.
 */
const partyEffect: ActionEffect = {
  ...helpEffect,
  blockDirection: 0,
  defaultBlockCount: 0,
  mood: 'wow',
  carriedObject: 'none',
  bursts: [
    {
      shape: 'confetti',
      count: 90,
      colors: CONFETTI,
      speed: 1150,
      size: 7,
      lifetimeSeconds: 2.4,
      direction: -Math.PI / 2,
      spreadAngle: 2,
    },
  ],
};

/**
 * Values after a spread replace those of the template, and a list is replaced as a whole. That is
 * why 'heal' repeats the bursts of `helpEffect` before it adds hearts, and 'winplus' joins two
 * lists. 'rewind' shows the party's confetti but adds blocks, with a default of 10. 'reset' has
 * null as its direction because it removes the whole tower, whatever its height, so its default
 * count is 0.
 */
export const EFFECTS: Record<EffectKind, ActionEffect> = {
  heal: {
    ...helpEffect,
    bursts: [
      ...helpEffect.bursts,
      {
        shape: 'heart',
        count: 12,
        colors: ['#ff5d8a', '#ff9dbb'],
        speed: 420,
        size: 13,
        lifetimeSeconds: 1.5,
      },
    ],
  },
  up: { ...helpEffect, defaultBlockCount: 1, jumpSpeed: 980 },
  build: { ...helpEffect, defaultBlockCount: 3 },
  rewind: { ...partyEffect, blockDirection: 1, defaultBlockCount: 10, flashColor: 'rgb(190 150 255 / .5)' },
  damage: harmEffect,
  down: { ...harmEffect, defaultBlockCount: 1 },
  destroy: { ...harmEffect, defaultBlockCount: 3, shakePixels: 26 },
  steal: { ...harmEffect, defaultBlockCount: 5, mood: 'wow' },
  reset: {
    ...harmEffect,
    blockDirection: null,
    defaultBlockCount: 0,
    mood: 'dizzy',
    jumpSpeed: 1500,
    shakePixels: 55,
    flashColor: 'rgb(255 255 255 / .96)',
    carriedObject: 'comet',
    bursts: [
      { shape: 'puff', count: 60, colors: SMOKE, speed: 980, size: 46, lifetimeSeconds: 1.5 },
      {
        shape: 'star',
        count: 40,
        colors: ['#ff8a3c', '#ffd23f', '#ffffff'],
        speed: 1300,
        size: 18,
        lifetimeSeconds: 1.1,
      },
    ],
  },
  winplus: {
    ...partyEffect,
    winDirection: 1,
    carriedObject: 'trophy',
    bursts: [...partyEffect.bursts, ...helpEffect.bursts],
  },
  winminus: { ...harmEffect, blockDirection: 0, defaultBlockCount: 0, winDirection: -1 },
  trigger: partyEffect,
};
