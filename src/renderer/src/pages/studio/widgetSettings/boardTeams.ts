import { actionBoard } from '../../../../../shared/widgets/actionBoard.ts';

const { colorA, colorB } = actionBoard.settings;

/** The names of the settings that hold the name and the color of each team, with the default values. */
export const BOARD_TEAMS = [
  {
    nameParam: 'teamA',
    colorParam: 'colorA',
    defaultColor: colorA.def,
    defaultNameKey: 'action_board.teamA',
  },
  {
    nameParam: 'teamB',
    colorParam: 'colorB',
    defaultColor: colorB.def,
    defaultNameKey: 'action_board.teamB',
  },
] as const;
