import type { Scene } from '../filmWidget.ts';
import type { Thumb } from '../photographWidget.ts';

export const scenes: readonly Scene[] = [
  {
    name: 'a climb reaches its goal',
    play: ({ say }) => say('onTowerGoal', null),
    moments: [0, 560, 1200],
  },
];

export const thumb: Thumb = { query: { wins: 3 } };
