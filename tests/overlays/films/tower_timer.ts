import type { Scene } from '../filmWidget.ts';
import type { Thumb } from '../photographWidget.ts';

const reach: Scene['play'] = ({ say }) => say('onTowerGoal', null);

export const scenes: readonly Scene[] = [
  {
    name: 'a tower holds its goal to the end',
    query: { secs: 3 },
    play: reach,
    moments: [60, 250, 900, 1100, 2900, 3150, 3300, 4000],
  },
  { name: 'five minutes', query: { secs: 300 }, play: reach, moments: [900], backdrop: '#fff' },
  { name: 'tall', width: 200, height: 900, query: { color: '#ffc800' }, play: reach, moments: [900] },
];

export const thumb: Thumb = { play: reach, moment: 900 };
