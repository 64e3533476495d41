import type { Translator } from '../../../i18n/index.ts';

/** Shown beside an action's name: in a game of two teams, each team has an action of the same name. */
export const getTeamLabel = (t: Translator, side: 0 | 1): string =>
  t(side === 0 ? 'actions.panel.team.a' : 'actions.panel.team.b');
