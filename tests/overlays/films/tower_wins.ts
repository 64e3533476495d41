import type { Scene } from '../filmWidget.ts';
import type { Thumb } from '../photographWidget.ts';

const rest = async () => {};

export const scenes: readonly Scene[] = [
  {
    name: 'a tower reaches its goal',
    query: { wins: 9 },
    play: ({ say }) => say('onTowerGoal', null),
    moments: [0, 480, 560, 700, 1200],
  },
  { name: 'a long tally', query: { wins: 120, target: 150 }, play: rest, moments: [100] },
  { name: 'tall', width: 200, height: 900, play: rest, moments: [100] },
  { name: 'a red box', query: { color: '#ff4b4b', wins: 3 }, play: rest, moments: [100], backdrop: '#fff' },
];

export const thumb: Thumb = { query: { wins: 3 } };
