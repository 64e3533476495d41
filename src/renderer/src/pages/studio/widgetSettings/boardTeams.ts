import { actionBoard } from '../../../../../shared/widgets/actionBoard.ts';

const { colorA, colorB } = actionBoard.settings;

/** What each team is called and painted by. */
export const TEAMS = [
  { name: 'teamA', color: 'colorA', usualColor: colorA.def, okey: 'action_board.teamA' },
  { name: 'teamB', color: 'colorB', usualColor: colorB.def, okey: 'action_board.teamB' },
] as const;
