import { createSoundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const throne = defineWidget({
  kind: 'throne',
  width: 460,
  height: 560,
  accent: '#ffc23d',
  library: {
    order: 29,
    group: 'viewers',
    name: 'King of the Hill',
    desc: 'One throne, one king. Outgive the king to take the crown; the price drops while nobody does.',
  },
  settings: {
    title: { type: 'text', def: '', okey: 'throne.title' },
    /** The price of the throne at the start, in coins. */
    start: { type: 'number', def: 1, min: 1, max: 100000 },
    /** The next king must give this percentage more than the last one. */
    raise: { type: 'number', def: 10, min: 0, max: 200 },
    /** How much the price falls each minute, in percent. */
    decay: { type: 'number', def: 10, min: 0, max: 100 },
    /** The lowest price, in coins. */
    floor: { type: 'number', def: 1, min: 1, max: 100000000 },
    /** A king wins when he has reigned for this many seconds; 0 if nobody can win. */
    reign: { type: 'number', def: 0, min: 0, max: 7200 },
    wg: { type: 'game', label: 'common.game' },
    /** The game runs this action when a king wins. */
    ka: { type: 'action' },
    /** The game runs this action when a viewer takes the throne. */
    ta: { type: 'action' },
    color: { type: 'color', def: '#ffc23d', accent: true, label: 'common.color' },
    ...createSoundSettings(true),
  },
});
