import { type ActionStatusDisplay, find, shrinkToFit, tInto, createElement } from '../../kit/kit.ts';

export interface WinnerBanner {
  /**
   * Shows the prize and the handle of the viewer who has won it. Without a handle, it only shows the prize.
   */
  show(prize: string, who: string, statusDisplay: ActionStatusDisplay): void;
  hide(): void;
  fit(): void;
}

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
    const fontSize = getFontSize();
    shrinkToFit(prizeText, { start: fontSize, floor: fontSize / 2, steps: 20 });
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
