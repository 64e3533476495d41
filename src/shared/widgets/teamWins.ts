import { defineWidget } from './widget.ts';

export const teamWins = defineWidget({
  kind: 'team_wins',
  width: 420,
  height: 180,
  accent: '#e8382f',
  settings: {
    a: { type: 'number', def: 0, min: 0 },
    b: { type: 'number', def: 0, min: 0 },
    autowin: { type: 'switch', def: true, off: ['off'] },
    live: { type: 'switch', def: true, off: ['off'] },
    nameA: { type: 'text', short: true, def: '', okey: 'team_wins.teamA' },
    colorA: { type: 'color', def: '#e8382f' },
    nameB: { type: 'text', short: true, def: '', okey: 'team_wins.teamB' },
    colorB: { type: 'color', def: '#2a6cf0' },
    names: { type: 'switch', def: true, off: ['off'] },
    lead: { type: 'switch', def: true, off: ['off'] },
    streak: { type: 'switch', def: true, off: ['off'] },
  },
});
