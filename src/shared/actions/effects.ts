import { GAMES_BY_ID } from '../games/games.ts';
import type { EffectKind } from './gameActions.ts';

export type EffectGroup = 'help' | 'hurt' | 'special';

interface Effect {
  group: EffectGroup;
  /** The sign that is shown before the amount. */
  sign?: '−' | '+' | '±';
  /** The initial amount of an action that the streamer creates. */
  amount?: number;
}

const EFFECTS: Readonly<Record<EffectKind, Effect>> = {
  damage: { group: 'hurt', sign: '−', amount: 10 },
  heal: { group: 'help', sign: '+', amount: 10 },
  up: { group: 'help', sign: '+', amount: 1 },
  down: { group: 'hurt', sign: '−', amount: 1 },
  build: { group: 'help', sign: '+', amount: 3 },
  destroy: { group: 'hurt', sign: '−', amount: 3 },
  steal: { group: 'special', sign: '±', amount: 10 },
  reset: { group: 'special' },
  rewind: { group: 'special' },
  winplus: { group: 'special' },
  winminus: { group: 'special' },
  trigger: { group: 'special' },
};

export const isEffectKind = (raw: unknown): raw is EffectKind =>
  typeof raw === 'string' && Object.hasOwn(EFFECTS, raw);

/** Returns "special" for an action without an effect. */
export const effectGroupOf = (effect: EffectKind | undefined): EffectGroup =>
  effect ? EFFECTS[effect].group : 'special';

/** Returns the initial amount of a new action. Null if actions with this effect have no amount. */
export const defaultAmountFor = (effect: EffectKind, animation?: { amount?: number }): number | null =>
  animation?.amount ?? EFFECTS[effect].amount ?? null;

/**
 * Returns whether an effect changes the number on the screen in the opposite direction in this game.
 * Normally, "damage" reduces the number, and "heal" increases it. In cleaning games, the number is the amount
 * of dirt: there, "damage" increases it, and "heal" reduces it.
 */
export const isInvertedEffect = (gameId: string, effect: EffectKind): boolean =>
  (effect === 'damage' || effect === 'heal') &&
  GAMES_BY_ID.get(gameId)?.damageIncreasesNumberOnScreen === true;

export function effectSignFor(effect: EffectKind, gameId: string): string {
  if (isInvertedEffect(gameId, effect)) return effect === 'damage' ? '+' : '−';
  return EFFECTS[effect].sign ?? '';
}
