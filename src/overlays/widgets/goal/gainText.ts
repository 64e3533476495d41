import { compact, find, popText } from '../../kit/kit.ts';

/**
 * Shows a text such as +500 beside the bar's edge when the bar has stopped. Gifts in quick succession are
 * added up to one number.
 */
export const createGainText = () => {
  const popupLayer = find('.pops');
  const lane = find('.lane');
  let gainedAmount = 0;

  const showText = (barShare: number): void => {
    const text = `+${compact(gainedAmount)}`;
    gainedAmount = 0;
    const { left, top, width, height } = lane.getBoundingClientRect();
    const size = Math.max(10, height * 0.66);
    const textWidth = text.length * size * 0.62;
    const gap = height * 0.62 + 4;
    const edgeX = left + barShare * width;
    // Show the text on the empty part of the bar. If that is too short, use the filled part.
    const hasSpaceAhead = left + width - edgeX - gap >= textWidth + 4;
    const x = hasSpaceAhead ? edgeX + gap + textWidth / 2 : edgeX - gap - textWidth / 2;
    popText(popupLayer, text, {
      x: Math.min(window.innerWidth - textWidth / 2 - 2, Math.max(textWidth / 2 + 2, x)),
      y: top + height / 2,
      size,
      rise: Math.max(4, height * 0.2),
      drift: hasSpaceAhead ? 10 : -10,
      dur: 950,
    });
  };

  return {
    /**
     * `remainingBarMs`: how long the bar will still move, in ms. `getFilledShare`: returns how full the bar
     * is when it has stopped.
     */
    add(amount: number, remainingBarMs: number, getFilledShare: () => number): void {
      if (gainedAmount === 0)
        setTimeout(() => showText(getFilledShare()), Math.min(700, Math.max(260, remainingBarMs + 30)));
      gainedAmount += amount;
    },
    /** Removes the texts that are visible. They would be in the way when the bar moves on. */
    clear: () => popupLayer.replaceChildren(),
  };
};
