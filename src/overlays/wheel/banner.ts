import { find, shrinkToFit } from '../kit/kit.ts';

export interface WinnerBanner {
  /** Raises the plate with the prize, and who won it; "" for nobody */
  raise(prize: string, who: string): void;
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
  const plate = find('.plate');
  const chip = find('.wk-ingame');

  /** On the plate's corner, but as far out as the frame allows: it must hide neither the prize nor the viewer. */
  const placeChip = (): void => {
    const room = (window.innerWidth * 0.96 - plate.offsetWidth) / 2 - 5;
    const pastViewer = (whoText.offsetWidth - plate.offsetWidth) / 2 + chip.offsetWidth;
    chip.style.right = `${-Math.min(room, Math.max(0.75 * chip.offsetWidth, pastViewer))}px`;
  };

  const fit = (): void => {
    if (!prizeText.textContent) return;
    const start = size();
    shrinkToFit(prizeText, { start, floor: start / 2, steps: 20 });
    placeChip();
  };

  return {
    fit,
    raise(prize, who) {
      prizeText.textContent = prize;
      whoText.textContent = who;
      fit();
      banner.classList.add('up');
    },
    inGame() {
      chip.classList.add('on');
      placeChip();
    },
    lower() {
      banner.classList.remove('up');
      chip.classList.remove('on');
    },
  };
};
