import { SAMPLE_CARDS } from '../../../../../shared/widgets/actionBoard.ts';
import { CARD_PARAMS } from '../../../../../shared/widgets/boardCards.ts';
import { type ParamChanges, type WidgetParams, removeEntry } from './widgetParams.ts';

interface Board {
  params: WidgetParams;
  overlayT: (key: string) => string;
}

/**
 * Returns the value of a card's setting, or the default. `name` is one of `CARD_PARAMS`. The first card has
 * the number 1.
 */
export function getCardValue({ params, overlayT }: Board, name: string, cardNumber: number): string | null {
  const sample = SAMPLE_CARDS[cardNumber - 1];
  const defaults: Readonly<Record<string, string | undefined>> = {
    s: sample?.sticker,
    t: sample ? overlayT(sample.text) : '',
    c: '0',
  };
  return params.get(name + cardNumber) ?? defaults[name] ?? null;
}

/** Returns the settings that remove a card. The cards after it move up. */
export const removeCard = (board: Board, cardNumber: number, count: number): ParamChanges => ({
  n: String(count - 1),
  ...removeEntry(CARD_PARAMS, { entryNumber: cardNumber, count }, (name, position) =>
    getCardValue(board, name, position),
  ),
});
