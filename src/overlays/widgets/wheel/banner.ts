import { find, shrinkToFit } from '../../kit/kit.ts';

export interface WinnerBanner {
  /** Raises the plate with the prize, and who won it, "" for nobody. `isFired`: the game was asked to run its action */
  raise(prize: string, who: string, isFired: boolean): void;
  /** The launcher has run the prize's action */
  inGame(): void;
  lower(): void;
  fit(): void;
}

/** The strip below the wheel. `size` is the size of a prize that needs no shrinking, px. */
export const winnerBanner = (size: () => number): WinnerBanner => {
  const banner = find('.banner');
  const prizeText = find('.prize');
  const whoText = find('.who');
  const chip = find('.wk-ingame');

  const fit = (): void => {
    if (!prizeText.textContent) return;
    const start = size();
    shrinkToFit(prizeText, { start, floor: start / 2, steps: 20 });
  };

  return {
    fit,
    raise(prize, who, isFired) {
      prizeText.textContent = prize;
      whoText.textContent = who;
      chip.classList.toggle('awaited', isFired);
      fit();
      banner.classList.add('up');
    },
    inGame() {
      chip.classList.add('on');
    },
    lower() {
      banner.classList.remove('up');
      chip.classList.remove('on');
    },
  };
};
