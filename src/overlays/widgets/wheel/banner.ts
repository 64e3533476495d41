import { type ActionStatusDisplay, find, shrinkToFit, tInto, createElement } from '../../kit/kit.ts';

export interface WinnerBanner {
  /**
   * Shows the prize and the handle of the viewer who has won it. Without a handle, it only shows the prize.
   */
  show(prize: string, who: string, statusDisplay: ActionStatusDisplay): void;
  hide(): void;
  fit(): void;
}

/** The largest height of the letters, including accents and cedillas, as a share of the font size on the plate. */
const MAX_LETTER_HEIGHT = 0.86;
const pen = document.createElement('canvas').getContext('2d');

/**
 * Returns how far the letters reach above and below the middle of the line, as shares of the font size. Accents
 * and cedillas reach further than plain capitals: "É", "Ş".
 */
const measureLetters = (element: HTMLElement): { top: number; bottom: number } => {
  if (!pen) return { top: 0, bottom: 0 };
  const { fontWeight, fontFamily } = getComputedStyle(element);
  pen.font = `${fontWeight} 100px ${fontFamily}`;
  const letters = pen.measureText(element.innerText);
  const middle = (letters.fontBoundingBoxAscent - letters.fontBoundingBoxDescent) / 2;
  return {
    top: (letters.actualBoundingBoxAscent - middle) / 100,
    bottom: (letters.actualBoundingBoxDescent + middle) / 100,
  };
};

/**
 * The plate below the wheel that shows the prize. `getFontSize` returns the font size for a short prize, in
 * px.
 */
export const createWinnerBanner = (getFontSize: () => number): WinnerBanner => {
  const banner = find('.banner');
  const prizeText = find('.prize');
  const viewerText = find('.who');
  const chip = find('.wk-ingame');

  const fit = (): void => {
    if (!prizeText.textContent) return;
    const { top, bottom } = measureLetters(prizeText);
    const fontSize = getFontSize();
    const start = fontSize * Math.min(1, MAX_LETTER_HEIGHT / (top + bottom));
    shrinkToFit(prizeText, { start, floor: fontSize / 2, steps: 20 });
    // Center the letters, so that neither an accent nor a cedilla touches the plate's border.
    prizeText.style.transform = `translateY(${(top - bottom) / 2}em)`;
  };

  return {
    fit,
    show(prize, who, statusDisplay) {
      prizeText.textContent = prize;
      viewerText.textContent = '';
      if (who) tInto(viewerText, 'wheel.who', { who: createElement('bdi', '', `@${who}`) });
      chip.classList.toggle('awaited', statusDisplay.isActionRequested);
      statusDisplay.attachStatusChip(chip);
      fit();
      banner.classList.add('up');
    },
    hide() {
      banner.classList.remove('up');
    },
  };
};
