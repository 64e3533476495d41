import { defineWidget } from './widget.ts';

export const teamWins = defineWidget({
  kind: 'team_wins',
  width: 420,
  height: 180,
  accent: '#e8382f',
  settings: {
    /** With how many won rounds each team starts. */
    a: { type: 'number', def: 0, min: 0 },
    b: { type: 'number', def: 0, min: 0 },
    /** Whether the board counts the rounds that the game reports. */
    autowin: { type: 'switch', def: true, offValues: ['off'] },
    /** Whether the game may change the names and colors of the teams. */
    live: { type: 'switch', def: true, offValues: ['off'] },
    nameA: { type: 'text', short: true, def: '', okey: 'team_wins.teamA' },
    colorA: { type: 'color', def: '#e8382f' },
    nameB: { type: 'text', short: true, def: '', okey: 'team_wins.teamB' },
    colorB: { type: 'color', def: '#2a6cf0' },
    names: { type: 'switch', def: true, offValues: ['off'] },
    /** Shows a crown for the leading team. */
    lead: { type: 'switch', def: true, offValues: ['off'] },
    /** Shows a flame for a team that wins several rounds in a row. */
    streak: { type: 'switch', def: true, offValues: ['off'] },
  },
});
