import { GAMES_BY_ID } from '../games/games.ts';

/** The part of the translator that these functions use. */
export interface Translator<Key extends string> {
  (key: Key): string;
  has(key: string): key is Key;
}

/** Returns the text for the key, or the fallback if English has no such text either. */
const translateOr = <Key extends string>(t: Translator<Key>, key: string, fallback: string) =>
  t.has(key) ? t(key) : fallback;

const createTextGetter =
  (group: 'games' | 'animations', field: 'label' | 'description') =>
  <Key extends string>(t: Translator<Key>, gameId: string, { id }: { id: string }): string =>
    translateOr(t, `actions.${group}.${gameId}.${id}.${field}`, field === 'label' ? id : '');

export const actionLabel = createTextGetter('games', 'label');
export const actionDescription = createTextGetter('games', 'description');
export const animationLabel = createTextGetter('animations', 'label');
export const animationDescription = createTextGetter('animations', 'description');

/** The label of a sticker that stands for no action. */
export const stickerLabel = <Key extends string>(t: Translator<Key>, file: string): string =>
  translateOr(t, `actions.stickers.${file}`, file);

export const isTeamGame = (gameId: string): boolean => GAMES_BY_ID.get(gameId)?.hasTwoTeams === true;

/**
 * Returns the team for an action id such as "train_a". Only call this for games with two teams: in other
 * games, "_a" may be a part of the name.
 */
export function teamOfActionId(actionId: string | undefined): 0 | 1 | null {
  if (actionId?.endsWith('_a')) return 0;
  return actionId?.endsWith('_b') ? 1 : null;
}

/**
 * Returns " · Team 1" or " · Team 2". In games with two teams, each team has an action with the same label.
 */
export function teamSuffix<Key extends string>(t: Translator<Key>, gameId: string, actionId: string): string {
  const team = isTeamGame(gameId) ? teamOfActionId(actionId) : null;
  return team === null ? '' : ` · ${translateOr(t, `actions.panel.team.${team === 0 ? 'a' : 'b'}`, '')}`;
}

/** Removes a part in brackets from the end of a label: "Bomb (large)" becomes "Bomb". */
export const stripParenSuffix = (label: string): string =>
  label.replace(/\s*\([^)]*\)\s*$/, '').trim() || label;
