import { GAMES_BY_ID } from '../games/games.ts';

/** As much of the translator as is needed here. */
export interface Texts<Key extends string> {
  (key: Key): string;
  has(key: string): key is Key;
}

/** The catalogue of every language is laid over the English one; an action that both lack shows its id. */
const textAt = <Key extends string>(t: Texts<Key>, key: string, id: string) => (t.has(key) ? t(key) : id);

const reader =
  (group: 'games' | 'animations', field: 'label' | 'description') =>
  <Key extends string>(t: Texts<Key>, gameId: string, { id }: { id: string }): string =>
    textAt(t, `actions.${group}.${gameId}.${id}.${field}`, field === 'label' ? id : '');

export const actionLabel = reader('games', 'label');
export const actionDescription = reader('games', 'description');
export const animationLabel = reader('animations', 'label');
export const animationDescription = reader('animations', 'description');

export const isTeamGame = (gameId: string): boolean => GAMES_BY_ID.get(gameId)?.teams === true;

/** Means a team in games of two teams only: elsewhere the ending is a part of the name. */
export function teamOfActionId(actionId: string | undefined): 0 | 1 | null {
  if (actionId?.endsWith('_a')) return 0;
  return actionId?.endsWith('_b') ? 1 : null;
}

/** Tells the two halves of a pair apart, which bear the same label. */
export function teamSuffix<Key extends string>(t: Texts<Key>, gameId: string, actionId: string): string {
  const team = isTeamGame(gameId) ? teamOfActionId(actionId) : null;
  return team === null ? '' : ` · ${textAt(t, `actions.panel.team.${team === 0 ? 'a' : 'b'}`, '')}`;
}

/** A label without what its end adds in brackets, unless that is all. */
export const stripParenSuffix = (label: string): string =>
  label.replace(/\s*\([^)]*\)\s*$/, '').trim() || label;
