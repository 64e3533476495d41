import { GAMES_BY_ID } from '../games/games.ts';
import type { EffectKind } from './gameActions.ts';

export type EffectGroup = 'help' | 'hurt' | 'special';

interface Effect {
  group: EffectGroup;
  /** Before an amount. */
  sign?: '−' | '+' | '±';
  /** What a streamer's own action starts with. */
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

/** An action without an effect is special too. */
export const effectGroupOf = (effect: EffectKind | undefined): EffectGroup =>
  effect ? EFFECTS[effect].group : 'special';

/** Null: there is no amount to set. */
export const defaultAmountFor = (effect: EffectKind, animation?: { amount?: number }): number | null =>
  animation?.amount ?? EFFECTS[effect].amount ?? null;

/** In a cleaning game the number on screen is the mess: damage adds to it, healing takes away. */
export const isInvertedEffect = (gameId: string, effect: EffectKind): boolean =>
  (effect === 'damage' || effect === 'heal') && GAMES_BY_ID.get(gameId)?.invertedEffects === true;

export function effectSignFor(effect: EffectKind, gameId: string): string {
  if (isInvertedEffect(gameId, effect)) return effect === 'damage' ? '+' : '−';
  return EFFECTS[effect].sign ?? '';
}
