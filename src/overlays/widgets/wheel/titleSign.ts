import { find, shrinkToFit } from '../../kit/kit.ts';

/** The title above the wheel. With `hasAwning`, there is a striped awning behind it. */
export const createTitleSign = (title: string, hasAwning: boolean): { fitText(fontSize: number): void } => {
  const sign = find('.marquee');
  const text = find('.title', sign);
  sign.hidden = !title;
  sign.classList.toggle('bare', !hasAwning);
  text.textContent = title;

  return {
    fitText(fontSize) {
      if (!title) return;
      shrinkToFit(text, { start: 0.72 * fontSize, floor: 8, factor: 0.92 });
      // Use an odd number of stripes, so that both ends have the same color. Each stripe ends in an arc.
      const stripes = Math.max(3, 2 * Math.round((sign.clientWidth / (0.95 * fontSize) - 1) / 2) + 1);
      sign.style.setProperty('--stripe', `${(sign.clientWidth / stripes).toFixed(3)}px`);
    },
  };
};
