import { defineWidget } from './widget.ts';

export const duelSave = defineWidget({
  kind: 'duel_save',
  width: 900,
  height: 300,
  accent: '#4fd8f5',
  settings: {
    secs: { type: 'number', def: 60, min: 5, max: 300 },
    label: { type: 'text', def: '', okey: 'duel_save.save' },
    names: { type: 'switch', def: true },
    colorA: { type: 'color', def: '#ff4b4b' },
    colorB: { type: 'color', def: '#1cb0f6' },
    ga: { type: 'gift', def: 8913, hidden: true },
    ia: { type: 'text', def: '', hidden: true },
    gb: { type: 'gift', def: 5487, hidden: true },
    ib: { type: 'text', def: '', hidden: true },
  },
});
