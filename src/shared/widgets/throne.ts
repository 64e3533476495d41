import { soundSettings } from './soundSettings.ts';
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
    start: { type: 'number', def: 1, min: 1, max: 100000 },
    raise: { type: 'number', def: 10, min: 0, max: 200 },
    decay: { type: 'number', def: 10, min: 0, max: 100 },
    floor: { type: 'number', def: 1, min: 1, max: 100000000 },
    reign: { type: 'number', def: 0, min: 0, max: 7200 },
    wg: { type: 'game', label: 'common.game' },
    ka: { type: 'action' },
    ta: { type: 'action' },
    color: { type: 'color', def: '#ffc23d', accent: true, label: 'common.color' },
    ...soundSettings(true),
  },
});
