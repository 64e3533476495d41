import { soundSettings } from './soundSettings.ts';
import { defineWidget } from './widget.ts';

export const subTimer = defineWidget({
  kind: 'sub_timer',
  width: 520,
  height: 200,
  accent: '#4fd8f5',
  library: {
    order: 22,
    group: 'goals',
    name: 'Subathon Timer',
    desc: 'A flip-clock countdown viewers keep alive: gifts, follows and likes add time, and TIME’S UP can fire an action.',
  },
  settings: {
    start: { type: 'number', def: 600, min: 1, max: 359999 },
    coin: { type: 'number', def: 2, min: 0, max: 3600, decimals: true },
    follow: { type: 'number', def: 15, min: 0, max: 86400, decimals: true },
    likes: { type: 'number', def: 5, min: 0, max: 86400, decimals: true },
    max: { type: 'number', def: 0, min: 0, max: 359999 },
    label: { type: 'text', def: '', okey: 'sub_timer.label', clearable: true },
    end: { type: 'text', def: '', okey: 'sub_timer.end' },
    wg: { type: 'game', label: 'common.game' },
    ea: { type: 'action' },
    hours: { type: 'choice', def: 'auto', options: ['auto', 'on', 'off'] },
    persist: { type: 'switch', def: true },
    color: { type: 'color', def: '#4fd8f5', accent: true, label: 'common.color' },
    ...soundSettings(true),
    run: { type: 'text', def: '', hidden: true },
  },
});
