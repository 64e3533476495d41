import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const goal = defineWidget({
  kind: 'goal',
  width: 560,
  height: 140,
  accent: '#ff5a8a',
  library: {
    order: 1,
    group: 'goals',
    name: 'Goal',
    desc: 'Progress bar for likes, followers, gifts or diamonds.',
  },
  settings: {
    source: { type: 'choice', def: 'likes', options: ['likes', 'follows', 'gifts', 'diamonds'] },
    goal: { type: 'number', def: 1000, min: 1 },
    /** When the goal is reached: start again from 0, stop, or continue to a higher goal. */
    mode: { type: 'choice', def: 'restart', options: ['restart', 'static', 'grow'] },
    label: { type: 'text', def: '' },
    /** The count at the beginning of a stream. */
    start: { type: 'number', def: 0, min: 0 },
    color: { type: 'color', def: '#ff5a8a', accent: true },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the goal is reached. */
    act: { type: 'action' },
    ...createSoundSettings(false),
  },
});
