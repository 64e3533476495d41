import { compact, find, popText } from '../../kit/kit.ts';

/**
 * Shows a text such as +500 beside the bar's edge when the bar has stopped. Gifts in quick succession are
 * added up to one number.
 */
export const createFloatingSum = () => {
  const popupLayer = find('.pops');
  const lane = find('.lane');
  let sum = 0;

  const showSum = (share: number): void => {
    const text = `+${compact(sum)}`;
    sum = 0;
    const { left, top, width, height } = lane.getBoundingClientRect();
    const size = Math.max(10, height * 0.66);
    const textWidth = text.length * size * 0.62;
    const gap = height * 0.62 + 4;
    const edgeX = left + share * width;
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
    /** `barMs`: how long the bar will still move, in ms. `share`: returns how full the bar then is. */
    add(amount: number, barMs: number, share: () => number): void {
      if (sum === 0) setTimeout(() => showSum(share()), Math.min(700, Math.max(260, barMs + 30)));
      sum += amount;
    },
    /** Removes the texts that are visible. They would be in the way when the bar moves on. */
    clear: () => popupLayer.replaceChildren(),
  };
};
