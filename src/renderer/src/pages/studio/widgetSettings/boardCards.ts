import { SAMPLE_CARDS } from '../../../../../shared/widgets/actionBoard.ts';
import { CARD_PARAM_PREFIXES } from '../../../../../shared/widgets/boardCards.ts';
import { type UrlParamChanges, type WidgetParams, getUrlChangesToRemoveEntry } from './widgetParams.ts';

interface ActionBoardWidget {
  params: WidgetParams;
  translateOverlayText: (key: string) => string;
}

/** The value of a card's setting `c` for the first team, whose gifts help the streamer. */
const GOOD_TEAM = '0';

/**
 * Returns the value of a card's setting, or the default. `paramPrefix` is one of `CARD_PARAM_PREFIXES`: the
 * setting's name without the card's number, such as `t` for `t1`.
 */
export function getCardSetting(
  { params, translateOverlayText }: ActionBoardWidget,
  paramPrefix: string,
  cardNumber: number,
): string | null {
  const sampleCard = SAMPLE_CARDS[cardNumber - 1];
  const defaultValues: Readonly<Record<string, string | undefined>> = {
    s: sampleCard?.sticker,
    t: sampleCard ? translateOverlayText(sampleCard.text) : '',
    c: GOOD_TEAM,
  };
  return params.get(paramPrefix + cardNumber) ?? defaultValues[paramPrefix] ?? null;
}

/** Returns all settings of each card. */
export const readCards = (board: ActionBoardWidget, count: number): (string | null)[][] =>
  Array.from({ length: count }, (_, index) =>
    CARD_PARAM_PREFIXES.map((paramPrefix) => getCardSetting(board, paramPrefix, index + 1)),
  );

/** Returns the settings that remove a card. The cards after it move up. */
export const getUrlChangesToRemoveCard = (
  board: ActionBoardWidget,
  cardNumber: number,
  count: number,
): UrlParamChanges => ({
  n: String(count - 1),
  ...getUrlChangesToRemoveEntry(
    CARD_PARAM_PREFIXES,
    { entryNumber: cardNumber, count },
    (paramPrefix, entryNumber) => getCardSetting(board, paramPrefix, entryNumber),
  ),
});
