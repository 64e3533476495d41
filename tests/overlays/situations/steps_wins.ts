/*
 * Sends one goal event with a null payload for the climb, while the thumbnail sends nothing and
 * only sets wins to 3.
 */
import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a climb reaches its goal',
    playEvents: ({ sendEvent }) => sendEvent('onTowerGoal', null),
    screenshotTimesMs: [0, 560, 1200],
  },
];

export const thumbnail: ThumbnailOptions = { query: { wins: 3 } };
