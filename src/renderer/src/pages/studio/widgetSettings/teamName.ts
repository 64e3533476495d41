import type { Translator } from '../../../i18n/index.ts';

/** Tells the two halves of a pair of actions apart, which are called the same. */
export const teamName = (t: Translator, side: 0 | 1): string =>
  t(side === 0 ? 'actions.panel.team.a' : 'actions.panel.team.b');
