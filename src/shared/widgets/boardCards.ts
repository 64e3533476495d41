import { effectGroupOf } from '../actions/effects.ts';
import type { EffectKind } from '../actions/gameActions.ts';
import { STAR_STICKER } from '../actions/stickers.ts';
import { actionBoard } from './actionBoard.ts';

/** An action of a game, as widgets offer and show it. */
export interface WidgetAction {
  id: string;
  /** The id of the game that has this action. */
  gameId?: string;
  label: string;
  /** The id of the gift that fires the action; null for none. */
  giftId: number | null;
  giftName: string;
  coins: number;
  /** The URL of the gift's picture; "" for none. */
  imageUrl: string;
  /** The URL of the game's own picture of the action; null for none. */
  sticker: string | null;
  effect?: EffectKind;
  /** The action's team, in games of two teams. */
  side?: 0 | 1;
}

/** Parameters of a widget's URL. Null removes a parameter from the URL. */
type UrlParams = Record<string, string | null>;

export const MAX_BOARD_CARDS = actionBoard.settings.n.max;

/**
 * A card's parameters in the widget's URL. The card's number follows: `s1` is the first card's sticker.
 * - `s`: the URL of the sticker
 * - `g`: the URL of the gift's picture
 * - `t`: the text
 * - `c`: the team, see `teamCodeOf`
 * - `gi`, `gn`, `gc`: the gift's id, name and price in coins
 * - `a`: the action that fills the card
 */
export const CARD_PARAM_PREFIXES: readonly [
  sticker: 's',
  giftImage: 'g',
  text: 't',
  team: 'c',
  giftId: 'gi',
  giftName: 'gn',
  giftCoins: 'gc',
  action: 'a',
] = ['s', 'g', 't', 'c', 'gi', 'gn', 'gc', 'a'];

/**
 * Reads the parameter `a` of a card, for example `ollies-stack:tnt`. The card shows the gift that fires this
 * action. Null if the card shows no action.
 */
export function parseCardAction(gameAndActionId: string | null): { gameId: string; actionId: string } | null {
  const [, gameId, actionId] = /^([^:]+):(.+)$/s.exec(gameAndActionId ?? '') ?? [];
  return gameId && actionId ? { gameId, actionId } : null;
}

/** Whether the effect harms the streamer. */
export const isNegativeEffect = (effect: EffectKind | undefined): boolean =>
  effect === 'winminus' || effect === 'reset' || effectGroupOf(effect) === 'hurt';

/**
 * Returns the action's team for the action board. 0 is the first team, or an action that helps the streamer.
 * 1 is the second team, or an action that harms the streamer.
 */
export const teamCodeOf = ({ side, effect }: Pick<WidgetAction, 'side' | 'effect'>): '0' | '1' =>
  (side ?? Number(isNegativeEffect(effect))) === 1 ? '1' : '0';

/**
 * Returns the parameters for a card's gift. Cards are counted from 1.
 */
export const giftCardParams = (
  cardNumber: number,
  { giftId, giftName, coins }: Pick<WidgetAction, 'giftId' | 'giftName' | 'coins'>,
): UrlParams => ({
  [`gi${cardNumber}`]: giftId === null ? null : String(giftId),
  [`gn${cardNumber}`]: giftName || null,
  [`gc${cardNumber}`]: coins > 0 ? String(coins) : null,
});

/** Returns all parameters of a card. Without an action, the card shows a star and no text. */
export const getSingleCardParams = (cardNumber: number, action: WidgetAction | undefined): UrlParams => ({
  [`s${cardNumber}`]: action?.sticker ?? STAR_STICKER,
  [`g${cardNumber}`]: action?.imageUrl || null,
  [`t${cardNumber}`]: action?.label ?? '',
  [`c${cardNumber}`]: action ? teamCodeOf(action) : '0',
  ...giftCardParams(cardNumber, action ?? { giftId: null, giftName: '', coins: 0 }),
  [`a${cardNumber}`]: action?.gameId ? `${action.gameId}:${action.id}` : null,
});

/**
 * Returns the parameters of all cards of an action board. They are null for cards that the board no longer
 * has.
 */
export function boardCardParams(actions: readonly WidgetAction[]): UrlParams {
  const urlParams: UrlParams = { n: String(actions.length) };
  for (let cardNumber = 1; cardNumber <= MAX_BOARD_CARDS; cardNumber++) {
    const action = actions[cardNumber - 1];
    if (action) Object.assign(urlParams, getSingleCardParams(cardNumber, action));
    else for (const prefix of CARD_PARAM_PREFIXES) urlParams[prefix + cardNumber] = null;
  }
  return urlParams;
}
