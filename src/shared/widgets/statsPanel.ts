import { defineWidget } from './widget.ts';

export const statsPanel = defineWidget({
  kind: 'stats_panel',
  width: 660,
  height: 130,
  accent: '#1cb0f6',
  library: {
    order: 10,
    group: 'stats',
    name: 'Session Stats',
    desc: 'Viewers, likes, gifts and diamonds for this broadcast.',
  },
  settings: {
    /** The numbers in their order, separated by commas: `viewers`, `likes`, `gifts`, `diamonds`. */
    show: { type: 'text', def: 'viewers,likes,diamonds' },
    layout: { type: 'choice', def: 'row', options: ['row', 'column'] },
    /** The largest font size, in px. */
    size: { type: 'number', def: 26, min: 10, max: 140 },
    color: { type: 'color', def: '#1cb0f6', accent: true },
  },
});
