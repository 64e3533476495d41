import type { Situation } from '../filmWidget.ts';
import type { Thumbnail } from '../createThumbnail.ts';

const doNothing = async () => {};

export const situations: readonly Situation[] = [
  {
    name: 'a tower reaches its goal',
    query: { wins: 9 },
    playEvents: ({ sendEvent }) => sendEvent('onTowerGoal', null),
    screenshotTimes: [0, 480, 560, 700, 1200],
  },
  { name: 'large numbers', query: { wins: 120, target: 150 }, playEvents: doNothing, screenshotTimes: [100] },
  { name: 'in a tall frame', width: 200, height: 900, playEvents: doNothing, screenshotTimes: [100] },
  {
    name: 'a red box',
    query: { color: '#ff4b4b', wins: 3 },
    playEvents: doNothing,
    screenshotTimes: [100],
    backdrop: '#fff',
  },
];

export const thumbnail: Thumbnail = { query: { wins: 3 } };
