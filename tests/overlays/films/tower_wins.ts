import type { Situation } from '../filmWidget.ts';
import type { Thumbnail } from '../createThumbnail.ts';

const doNothing = async () => {};

export const situations: readonly Situation[] = [
  {
    name: 'a tower reaches its goal',
    query: { wins: 9 },
    playEvents: ({ sendEvent }) => sendEvent('onTowerGoal', null),
    timesMs: [0, 480, 560, 700, 1200],
  },
  { name: 'a long tally', query: { wins: 120, target: 150 }, playEvents: doNothing, timesMs: [100] },
  { name: 'tall', width: 200, height: 900, playEvents: doNothing, timesMs: [100] },
  { name: 'a red box', query: { color: '#ff4b4b', wins: 3 }, playEvents: doNothing, timesMs: [100], backdrop: '#fff' },
];

export const thumb: Thumbnail = { query: { wins: 3 } };
