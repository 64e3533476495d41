import { defineWidget } from './widget.ts';

export const towerWins = defineWidget({
  kind: 'tower_wins',
  width: 300,
  height: 172,
  accent: '#1cb0f6',
  settings: {
    /** With how many wins the counter starts. */
    wins: { type: 'number', def: 0, min: 0 },
    /** How many wins the streamer wants to reach. */
    target: { type: 'number', def: 10, min: 1 },
    /** Whether the counter adds a win when the tower reaches the goal. */
    autowin: { type: 'switch', def: true, offValues: ['off'] },
    color: { type: 'color', def: '#1cb0f6' },
  },
});
