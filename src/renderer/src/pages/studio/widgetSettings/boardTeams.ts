import { actionBoard } from '../../../../../shared/widgets/actionBoard.ts';
import type { EditedWidget } from './editedWidget.ts';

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

/** Returns a team's name. If the streamer hasn't changed it, it is in the launcher's language. */
export const getTeamName = (
  { params, translateOverlayText }: Pick<EditedWidget, 'params' | 'translateOverlayText'>,
  { nameParam, defaultNameKey }: Pick<(typeof BOARD_TEAMS)[number], 'nameParam' | 'defaultNameKey'>,
): string =>
  // In games with two teams, the default names are "TEAM 1" and "TEAM 2".
  [defaultNameKey, `team_wins.${nameParam}`].reduce(
    (name, key) => translateOverlayText.getTextToShow(key, name, translateOverlayText(key)),
    params.getText(nameParam, translateOverlayText(defaultNameKey)),
  );
