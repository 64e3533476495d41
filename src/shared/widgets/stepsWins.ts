import { defineWidget } from './widget.ts';

export const stepsWins = defineWidget({
  kind: 'steps_wins',
  width: 300,
  height: 172,
  accent: '#e8b93a',
  settings: {
    /** With how many wins the counter starts. */
    wins: { type: 'number', def: 0, min: 0, hidden: true },
    /** How many wins the streamer wants to reach. */
    target: { type: 'number', def: 10, min: 1, hidden: true },
    /** Whether the counter adds a win when the tower reaches the goal. */
    autowin: { type: 'switch', def: true, offValues: ['off'], hidden: true },
    color: { type: 'color', def: '#E8B93A', hidden: true },
  },
});
