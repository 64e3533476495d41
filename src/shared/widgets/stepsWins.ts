import { defineWidget } from './widget.ts';

export const stepsWins = defineWidget({
  kind: 'steps_wins',
  width: 300,
  height: 172,
  accent: '#e8b93a',
  settings: {
    wins: { type: 'number', def: 0, min: 0, hidden: true },
    target: { type: 'number', def: 10, min: 1, hidden: true },
    autowin: { type: 'switch', def: true, off: ['off'], hidden: true },
    color: { type: 'color', def: '#E8B93A', hidden: true },
  },
});
