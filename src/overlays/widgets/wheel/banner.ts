import { type Outcome, find, shrinkToFit, tInto, createElement } from '../../kit/kit.ts';

export interface WinnerBanner {
  /** Raises the plate with the prize, and the handle of who won it, "" for nobody */
  show(prize: string, who: string, outcome: Outcome): void;
  hide(): void;
  fit(): void;
}

/** The strip below the wheel. `size` is the size of a prize that needs no shrinking, px. */
export const createWinnerBanner = (getFontSize: () => number): WinnerBanner => {
  const banner = find('.banner');
  const prizeText = find('.prize');
  const whoText = find('.who');
  const chip = find('.wk-ingame');

  const fit = (): void => {
    if (!prizeText.textContent) return;
    const fontSize = getFontSize();
    shrinkToFit(prizeText, { start: fontSize, floor: fontSize / 2, steps: 20 });
  };

  return {
    fit,
    show(prize, who, outcome) {
      prizeText.textContent = prize;
      whoText.textContent = '';
      if (who) tInto(whoText, 'wheel.who', { who: createElement('bdi', '', `@${who}`) });
      chip.classList.toggle('awaited', outcome.isRequested);
      outcome.attachChip(chip);
      fit();
      banner.classList.add('up');
    },
    hide() {
      banner.classList.remove('up');
    },
  };
};
