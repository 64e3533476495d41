import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const hypeMeter = defineWidget({
  kind: 'hype_meter',
  width: 640,
  height: 190,
  accent: '#ff7a1a',
  library: {
    order: 23,
    group: 'goals',
    name: 'Hype Meter',
    desc: 'Gifts, likes and follows pump a meter that drains. Filling it is HYPE MAX!, which can fire an in-game action.',
  },
  settings: {
    /** How many points fill the meter. One diamond is one point. */
    goal: { type: 'number', def: 1000, min: 10, max: 100000000, decimals: true },
    /** How many points the meter loses each second. */
    decay: { type: 'number', def: 10, min: 0, max: 10000000, decimals: true },
    /** Points for 100 likes. */
    likes: { type: 'number', def: 20, min: 0, max: 1000000, decimals: true },
    /** Points for a new follower. */
    follows: { type: 'number', def: 25, min: 0, max: 1000000, decimals: true },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when the meter is full. */
    ma: { type: 'action' },
    /** The shortest time until the meter can be full again, in ms. */
    cool: { type: 'number', def: 10000, min: 0, max: 3600000 },
    label: { type: 'text', def: '', okey: 'hype_meter.label' },
    orient: { type: 'choice', def: 'horizontal', options: ['horizontal', 'vertical'] },
    color: { type: 'color', def: '#ff7a1a', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
