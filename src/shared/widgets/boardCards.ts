import { effectGroupOf } from '../actions/effects.ts';
import type { EffectKind } from '../actions/gameActions.ts';
import { STAR_STICKER } from '../actions/stickers.ts';
import { actionBoard } from './actionBoard.ts';

/** One action of a game as a widget offers and shows it. */
export interface WidgetAction {
  id: string;
  /** Whose action it is. */
  gameId?: string;
  label: string;
  /** The gift that fires it, if one does. */
  giftId: number | null;
  giftName: string;
  coins: number;
  /** Of the gift; "" for none. */
  imageUrl: string;
  /** The game's own picture of the action, if it has one. */
  sticker: string | null;
  effect?: EffectKind;
  /** In games of two teams. */
  side?: 0 | 1;
}

export const MAX_BOARD_CARDS = actionBoard.settings.n.max;

/** What a card keeps, each followed by its number. */
export const CARD_PARAMS = ['s', 'g', 't', 'c', 'gi', 'gn', 'gc', 'a'] as const;

/** The action that a card was filled from, and whose gift it shows; null for none. */
export function readCardAction(param: string | null): { gameId: string; actionId: string } | null {
  const [, gameId, actionId] = /^([^:]+):(.+)$/s.exec(param ?? '') ?? [];
  return gameId && actionId ? { gameId, actionId } : null;
}

/** Whether viewers see the action as one against the streamer. */
export const isNegativeEffect = (effect: EffectKind | undefined): boolean =>
  effect === 'winminus' || effect === 'reset' || effectGroupOf(effect) === 'hurt';

/** 0 for those who help, or the first team; 1 for those who hurt, or the second. */
export const teamCodeOf = ({ side, effect }: Pick<WidgetAction, 'side' | 'effect'>): '0' | '1' =>
  (side ?? Number(isNegativeEffect(effect))) === 1 ? '1' : '0';

/** The gift of a card, counted from 1. */
export const giftCardParams = (
  card: number,
  { giftId, giftName, coins }: Pick<WidgetAction, 'giftId' | 'giftName' | 'coins'>,
): Record<string, string | null> => ({
  [`gi${card}`]: giftId === null ? null : String(giftId),
  [`gn${card}`]: giftName || null,
  [`gc${card}`]: coins > 0 ? String(coins) : null,
});

/** One card, counted from 1, for an action or for none yet. */
export const cardParams = (
  card: number,
  action: WidgetAction | undefined,
): Record<string, string | null> => ({
  [`s${card}`]: action?.sticker ?? STAR_STICKER,
  [`g${card}`]: action?.imageUrl || null,
  [`t${card}`]: action?.label ?? '',
  [`c${card}`]: action ? teamCodeOf(action) : '0',
  ...giftCardParams(card, action ?? { giftId: null, giftName: '', coins: 0 }),
  [`a${card}`]: action?.gameId ? `${action.gameId}:${action.id}` : null,
});

/** The cards of an action board, with null for every one that it no longer has. */
export function boardCardParams(actions: readonly WidgetAction[]): Record<string, string | null> {
  const params: Record<string, string | null> = { n: String(actions.length) };
  for (let card = 1; card <= MAX_BOARD_CARDS; card++) {
    const action = actions[card - 1];
    if (action) Object.assign(params, cardParams(card, action));
    else for (const param of CARD_PARAMS) params[param + card] = null;
  }
  return params;
}
