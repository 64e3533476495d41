import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const doNothing = async () => {};

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a tower reaches its goal',
    query: { wins: 9 },
    playEvents: ({ sendEvent }) => sendEvent('onTowerGoal', null),
    screenshotTimesMs: [0, 480, 560, 700, 1200],
  },
  {
    name: 'large numbers',
    query: { wins: 120, target: 150 },
    playEvents: doNothing,
    screenshotTimesMs: [100],
  },
  { name: 'in a tall frame', width: 200, height: 900, playEvents: doNothing, screenshotTimesMs: [100] },
  {
    name: 'a red box',
    query: { color: '#ff4b4b', wins: 3 },
    playEvents: doNothing,
    screenshotTimesMs: [100],
    backdrop: '#fff',
  },
];

export const thumbnail: ThumbnailOptions = { query: { wins: 3 } };
