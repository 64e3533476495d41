import { defineWidget } from './widget.ts';

export const towerWins = defineWidget({
  kind: 'tower_wins',
  width: 300,
  height: 172,
  accent: '#1cb0f6',
  settings: {
    wins: { type: 'number', def: 0, min: 0 },
    target: { type: 'number', def: 10, min: 1 },
    autowin: { type: 'switch', def: true, off: ['off'] },
    color: { type: 'color', def: '#1cb0f6' },
  },
});
