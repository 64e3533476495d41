import type { Situation } from '../filmWidget.ts';
import type { Thumbnail } from '../createThumbnail.ts';

export const situations: readonly Situation[] = [
  {
    name: 'a climb reaches its goal',
    playEvents: ({ sendEvent }) => sendEvent('onTowerGoal', null),
    screenshotTimes: [0, 560, 1200],
  },
];

export const thumbnail: Thumbnail = { query: { wins: 3 } };
