import type { PlaygroundObject, Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { PlaygroundRule } from '../../../src/shared/playground/ruleSchemas.ts';
import type { PlaygroundSettings } from '../../../src/shared/playground/settingsSchemas.ts';
import { addObjects, changeSettings, changeRules } from './edits.ts';
import { createEmptyGame, type GameFile } from './gameFile.ts';

export interface GameTemplate {
  id: string;
  title: string;
  blurb: string;
  /** The colors of the template's card on the home screen. */
  cardColors: readonly [string, string];
  /**
   * The camera's position for the template's picture, and the point at which it looks. The lower half of the
   * picture is covered by the title.
   */
  pictureCamera: { from: Vec3; target: Vec3 };
  objects: readonly PlaygroundObject[];
  rules: readonly PlaygroundRule[];
  settings: PlaygroundSettings;
}

const ROSE_ID = 5655;
const GG_ID = 6064;
const HEART_ID = 7934;

/** Creates rules by which gifts push the player forward or back. */
const createMoveRules = (helpName: string, hurtName: string, amount: number): PlaygroundRule[] => [
  {
    id: 'help',
    name: helpName,
    when: { type: 'gift', giftId: HEART_ID, giftName: 'Heart Me' },
    do: { type: 'move', amount },
  },
  {
    id: 'hurt',
    name: hurtName,
    when: { type: 'gift', giftId: GG_ID, giftName: 'GG' },
    do: { type: 'move', amount: -amount },
  },
  {
    id: 'reset',
    name: 'Back to the start',
    when: { type: 'gift', giftId: ROSE_ID, giftName: 'Rose' },
    do: { type: 'reset' },
  },
];

export const TEMPLATES: readonly GameTemplate[] = [
  {
    id: 'staircase',
    title: 'Staircase',
    blurb: 'Climb it while your viewers push.',
    cardColors: ['#7c6cf2', '#c471ed'],
    pictureCamera: { from: [-2.6, 1.6, -3.4], target: [1.2, -0.9, 4] },
    objects: [
      {
        shape: 'platform',
        id: 'stairs',
        name: 'Stairs',
        position: [0, 0, 4],
        size: [4, 0.4, 2.6],
        behaviors: { repeat: { count: 30, offset: [0, 0.4, 2.6] } },
      },
      { shape: 'flag', id: 'top', name: 'Top', position: [0, 12, 80] },
    ],
    rules: createMoveRules('Two steps up', 'Two steps down', 5),
    settings: { world: { sky: 'candy' }, score: { mode: 'path', path: 'stairs', goal: 30, label: 'STEPS' } },
  },
  {
    id: 'coin-rush',
    title: 'Coin rush',
    blurb: 'Sixty seconds, and every coin counts.',
    cardColors: ['#f9a825', '#ff6f61'],
    pictureCamera: { from: [-2.2, 1.6, -3.2], target: [1.1, -0.9, 3.2] },
    objects: [
      {
        shape: 'coin',
        id: 'row',
        name: 'Coins',
        position: [0, 0.3, 5],
        tags: ['loot'],
        behaviors: {
          repeat: { count: 24, offset: [0, 0, 2.4], turn: 15 },
          spin: { speed: 90 },
          collectible: { points: 1 },
        },
      },
      { shape: 'block', name: 'Block', position: [4, 0, 8], behaviors: { bouncy: { strength: 14 } } },
      {
        shape: 'model',
        model: 'playground.tree',
        position: [-7, 0, 10],
        behaviors: { repeat: { count: 5, offset: [0, 0, 7] } },
      },
    ],
    rules: [
      {
        id: 'bonus',
        name: '+5 coins',
        when: { type: 'gift', giftId: HEART_ID, giftName: 'Heart Me' },
        do: { type: 'score', amount: 5 },
      },
      {
        id: 'freeze',
        name: 'Freeze',
        when: { type: 'gift', giftId: GG_ID, giftName: 'GG' },
        do: { type: 'freeze', seconds: 3 },
      },
      {
        id: 'cheer',
        name: 'A run of luck',
        when: { type: 'likes', count: 100 },
        do: { type: 'speed', scale: 1.6, seconds: 8 },
      },
      { when: { type: 'timeup' }, do: { type: 'message', text: 'Time!' } },
    ],
    settings: { score: { goal: 24, timeLimit: 60, label: 'COINS' }, hud: { timer: true } },
  },
  {
    id: 'obby',
    title: 'Sky hop',
    blurb: 'Jump from cloud to cloud. Don’t look down.',
    cardColors: ['#29b6f6', '#8ee53f'],
    pictureCamera: { from: [-2.2, 1.5, -3], target: [1.4, -0.9, 4] },
    objects: [
      { shape: 'pad', id: 'start', name: 'Start', position: [0, -0.3, 0], size: [5, 0.3, 5] },
      {
        shape: 'model',
        model: 'playground.cloud',
        id: 'clouds',
        name: 'Clouds',
        position: [0, -0.8, 5],
        behaviors: { repeat: { count: 8, offset: [0, 0.5, 4.6], turn: 8 } },
      },
      {
        shape: 'platform',
        name: 'Lift',
        position: [4, 2, 36],
        behaviors: { move: { to: [0, 3, 0], seconds: 3 } },
      },
      { shape: 'flag', id: 'goal', name: 'Goal', position: [4, 5.6, 41], behaviors: { finish: true } },
      { shape: 'platform', name: 'Landing', position: [4, 5, 41] },
    ],
    rules: createMoveRules('A push ahead', 'A pull back', 4),
    settings: { world: { sky: 'dawn', ground: false, killY: -10 }, player: { jumps: 2, lives: 5 } },
  },
  {
    id: 'hill',
    title: 'King of the hill',
    blurb: 'Hold 20 points for ten seconds, if they let you.',
    cardColors: ['#ef5350', '#7e57c2'],
    pictureCamera: { from: [-2.2, 1.2, -3.4], target: [0.7, -0.7, 4] },
    objects: [
      { shape: 'ramp', name: 'Way up', position: [0, 0, 6], size: [4, 3, 8] },
      { shape: 'platform', id: 'hill', name: 'Hill', position: [0, 2.5, 13], size: [7, 0.5, 7] },
    ],
    rules: [
      {
        id: 'up',
        name: '+5',
        when: { type: 'gift', giftId: HEART_ID, giftName: 'Heart Me' },
        do: { type: 'score', amount: 5 },
      },
      {
        id: 'down',
        name: '−5',
        when: { type: 'gift', giftId: GG_ID, giftName: 'GG' },
        do: { type: 'score', amount: -5 },
      },
      { id: 'stand', when: { type: 'every', seconds: 2 }, do: { type: 'score', amount: 1 } },
    ],
    settings: { world: { sky: 'sunset' }, score: { goal: 20, hold: 10 } },
  },
];

export function createGameFromTemplate({ title, blurb, objects, rules, settings }: GameTemplate): GameFile {
  const { game } = changeRules(addObjects(createEmptyGame(title), objects).game, { add: rules });
  return changeSettings(game, { blurb, ...settings });
}
