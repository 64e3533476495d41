import type { WidgetSituation } from '../takeWidgetScreenshots.ts';
import type { ThumbnailOptions } from '../createThumbnail.ts';

const reachGoal: WidgetSituation['playEvents'] = ({ sendEvent }) => sendEvent('onTowerGoal', null);

export const situations: readonly WidgetSituation[] = [
  {
    name: 'a tower holds its goal to the end',
    query: { secs: 3 },
    playEvents: reachGoal,
    screenshotTimesMs: [60, 250, 900, 1100, 2900, 3150, 3300, 4000],
  },
  {
    name: 'a round of five minutes',
    query: { secs: 300 },
    playEvents: reachGoal,
    screenshotTimesMs: [900],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { color: '#ffc800' },
    playEvents: reachGoal,
    screenshotTimesMs: [900],
  },
];

export const thumbnail: ThumbnailOptions = { playEvents: reachGoal, screenshotTimeMs: 900 };
