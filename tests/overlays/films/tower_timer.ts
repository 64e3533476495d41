import type { Situation } from '../filmWidget.ts';
import type { Thumbnail } from '../createThumbnail.ts';

const reachGoal: Situation['playEvents'] = ({ sendEvent }) => sendEvent('onTowerGoal', null);

export const situations: readonly Situation[] = [
  {
    name: 'a tower holds its goal to the end',
    query: { secs: 3 },
    playEvents: reachGoal,
    screenshotTimes: [60, 250, 900, 1100, 2900, 3150, 3300, 4000],
  },
  {
    name: 'a round of five minutes',
    query: { secs: 300 },
    playEvents: reachGoal,
    screenshotTimes: [900],
    backdrop: '#fff',
  },
  {
    name: 'in a tall frame',
    width: 200,
    height: 900,
    query: { color: '#ffc800' },
    playEvents: reachGoal,
    screenshotTimes: [900],
  },
];

export const thumbnail: Thumbnail = { playEvents: reachGoal, screenshotTime: 900 };
