import { defineWidget } from './widget.ts';

export const duelSave = defineWidget({
  kind: 'duel_save',
  width: 900,
  height: 300,
  accent: '#4fd8f5',
  settings: {
    /** How long viewers can rescue a tower, in seconds. */
    secs: { type: 'number', def: 60, min: 5, max: 300 },
    /** The text before the remaining seconds. */
    label: { type: 'text', def: '', okey: 'duel_save.save' },
    names: { type: 'switch', def: true },
    colorA: { type: 'color', def: '#ff4b4b' },
    colorB: { type: 'color', def: '#1cb0f6' },
    /** The gift that rescues the first team's tower, and the URL of its picture. */
    ga: { type: 'gift', def: 8913, hidden: true },
    ia: { type: 'text', def: '', hidden: true },
    /** The gift that rescues the second team's tower, and the URL of its picture. */
    gb: { type: 'gift', def: 5487, hidden: true },
    ib: { type: 'text', def: '', hidden: true },
  },
});
