import type { Translator } from '../../../i18n/index.ts';

/**
 * The label of an action's team. It is shown beside the action's name, because both teams have an action with
 * this name.
 */
export const getTeamLabel = (t: Translator, side: 0 | 1): string =>
  t(side === 0 ? 'actions.panel.team.a' : 'actions.panel.team.b');
