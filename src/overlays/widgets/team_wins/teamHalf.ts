import { find, fitText, replay } from '../../kit/kit.ts';

const FLIP_OUT_MS = 150;
/** How wide the number may be, as a share of the half. */
const MAX_NUMBER_SHARE = 0.84;

/**
 * One team's half of the board: its name, and below it the number of won rounds, which flips like the card of
 * a scoreboard.
 */
export const createTeamHalf = (element: HTMLElement, onFlipped: () => void) => {
  const [name, tally, card] = ['.name', '.tally', '.card'].map((part) => element.querySelector(part)) as [
    HTMLElement,
    HTMLElement,
    HTMLElement,
  ];
  let flipTimer = 0;
  let scale = 1;

  const fit = (): void => {
    scale = Math.min(1, (element.clientWidth * MAX_NUMBER_SHARE) / Math.max(1, tally.offsetWidth));
    tally.style.transform = `scale(${scale.toFixed(3)})`;
  };

  return {
    fit,
    setTeam(teamName: string, color: string): void {
      name.textContent = teamName;
      fitText(name);
      element.style.background = color;
    },
    showWins(wins: number): void {
      card.textContent = String(wins);
      fit();
    },
    flipToWins(wins: number): void {
      clearTimeout(flipTimer);
      card.classList.remove('in');
      replay(card, 'out');
      flipTimer = window.setTimeout(() => {
        card.classList.remove('out');
        card.textContent = String(wins);
        fit();
        replay(card, 'in');
        onFlipped();
      }, FLIP_OUT_MS);
    },
    /**
     * Returns the position and size of the number on the board, in design pixels. Running animations don't
     * change them.
     */
    getNumberBounds() {
      const board = find('.board');
      const isRight = element.previousElementSibling !== null;
      return {
        width: tally.offsetWidth * scale,
        height: Math.max(1, tally.offsetHeight * scale),
        x: board.clientWidth * (isRight ? 0.75 : 0.25),
        y: (board.clientHeight + name.offsetHeight) / 2,
      };
    },
  };
};
