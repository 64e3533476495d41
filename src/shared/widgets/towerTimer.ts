import { defineWidget } from './widget.ts';

export const towerTimer = defineWidget({
  kind: 'tower_timer',
  width: 320,
  height: 320,
  accent: '#ffffff',
  settings: {
    secs: { type: 'number', def: 10, min: 1, max: 300 },
    auto: { type: 'switch', def: true, off: ['off'] },
    color: { type: 'color', def: '#ffffff' },
  },
});
