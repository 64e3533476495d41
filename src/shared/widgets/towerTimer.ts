import { defineWidget } from './widget.ts';

export const towerTimer = defineWidget({
  kind: 'tower_timer',
  width: 320,
  height: 320,
  accent: '#ffffff',
  settings: {
    /** How long the tower must stand to win, in seconds. */
    secs: { type: 'number', def: 10, min: 1, max: 300 },
    /** Whether the timer starts when the tower reaches the goal. */
    auto: { type: 'switch', def: true, offValues: ['off'] },
    color: { type: 'color', def: '#ffffff' },
  },
});
