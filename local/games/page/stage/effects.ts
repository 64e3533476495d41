import type { GameAction } from '../gameFacts.ts';
import type { Mood } from './hero.ts';
import type { Burst } from './particles.ts';

type EffectKind = GameAction['effect'];

const CONFETTI = ['#ff5d7a', '#ffcf3f', '#4cd6a5', '#4aa8ff', '#b27bff', '#ffffff'];
const GOLD = ['#ffe27a', '#ffc32e', '#fff6d0'];
const SMOKE = ['#ffffff', '#f3e6ff', '#ffd9c7'];

/** What one effect does to the tower and to everybody's eyes. */
export interface Effect {
  /** Blocks won or lost for one amount; null brings the tower down. */
  blocks: 1 | 0 | -1 | null;
  wins: 1 | 0 | -1;
  defaultAmount: number;
  mood: Mood;
  /** Pushes the hero up, in pixels a second. */
  jump: number;
  shake: number;
  flash: string | null;
  /** What falls from the sky before it happens. */
  herald: 'none' | 'bomb' | 'comet' | 'trophy' | 'balloons';
  bursts: readonly Omit<Burst, 'x' | 'y'>[];
}

const joy: Effect = {
  blocks: 1,
  wins: 0,
  defaultAmount: 5,
  mood: 'happy',
  jump: 760,
  shake: 0,
  flash: null,
  herald: 'balloons',
  bursts: [
    { shape: 'star', count: 26, colours: GOLD, speed: 620, size: 12, life: 1.1 },
    { shape: 'puff', count: 10, colours: ['#ffffff'], speed: 260, size: 20, life: 0.7 },
  ],
};

const harm: Effect = {
  blocks: -1,
  wins: 0,
  defaultAmount: 5,
  mood: 'ouch',
  jump: 900,
  shake: 20,
  flash: 'rgb(255 236 200 / .55)',
  herald: 'bomb',
  bursts: [
    { shape: 'puff', count: 20, colours: SMOKE, speed: 480, size: 32, life: 0.9 },
    { shape: 'star', count: 14, colours: ['#ff8a3c', '#ffd23f'], speed: 820, size: 14, life: 0.6 },
  ],
};

const party: Effect = {
  ...joy,
  blocks: 0,
  defaultAmount: 0,
  mood: 'wow',
  herald: 'none',
  bursts: [
    {
      shape: 'confetti',
      count: 90,
      colours: CONFETTI,
      speed: 1150,
      size: 7,
      life: 2.4,
      towards: -Math.PI / 2,
      fan: 2,
    },
  ],
};

export const EFFECTS: Record<EffectKind, Effect> = {
  heal: {
    ...joy,
    bursts: [
      ...joy.bursts,
      { shape: 'heart', count: 12, colours: ['#ff5d8a', '#ff9dbb'], speed: 420, size: 13, life: 1.5 },
    ],
  },
  up: { ...joy, defaultAmount: 1, jump: 980 },
  build: { ...joy, defaultAmount: 3 },
  rewind: { ...party, blocks: 1, defaultAmount: 10, flash: 'rgb(190 150 255 / .5)' },
  damage: harm,
  down: { ...harm, defaultAmount: 1 },
  destroy: { ...harm, defaultAmount: 3, shake: 26 },
  steal: { ...harm, defaultAmount: 5, mood: 'wow' },
  reset: {
    ...harm,
    blocks: null,
    defaultAmount: 0,
    mood: 'dizzy',
    jump: 1500,
    shake: 55,
    flash: 'rgb(255 255 255 / .96)',
    herald: 'comet',
    bursts: [
      { shape: 'puff', count: 60, colours: SMOKE, speed: 980, size: 46, life: 1.5 },
      {
        shape: 'star',
        count: 40,
        colours: ['#ff8a3c', '#ffd23f', '#ffffff'],
        speed: 1300,
        size: 18,
        life: 1.1,
      },
    ],
  },
  winplus: { ...party, wins: 1, herald: 'trophy', bursts: [...party.bursts, ...joy.bursts] },
  winminus: { ...harm, blocks: 0, defaultAmount: 0, wins: -1 },
  trigger: party,
};
