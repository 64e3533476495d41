import { find, fitText, replay } from '../../kit/kit.ts';

const FLIP_OUT_MS = 150;
/** How wide the number may be, as a share of the half. */
const MAX_NUMBER_SHARE = 0.84;

/**
 * One team's half of the board: its name, and below it the number of won rounds, which flips like the card of
 * a scoreboard.
 */
export const createTeamPanel = (element: HTMLElement, onFlipped: () => void) => {
  const [nameElement, numberElement, cardElement] = ['.name', '.tally', '.card'].map((part) =>
    element.querySelector(part),
  ) as [HTMLElement, HTMLElement, HTMLElement];
  let flipTimer = 0;
  let scale = 1;

  const fitNumber = (): void => {
    scale = Math.min(1, (element.clientWidth * MAX_NUMBER_SHARE) / Math.max(1, numberElement.offsetWidth));
    numberElement.style.transform = `scale(${scale.toFixed(3)})`;
  };

  return {
    fit: fitNumber,
    setTeam(teamName: string, color: string): void {
      nameElement.textContent = teamName;
      fitText(nameElement);
      element.style.background = color;
    },
    showWins(wins: number): void {
      cardElement.textContent = String(wins);
      fitNumber();
    },
    flipToWins(wins: number): void {
      clearTimeout(flipTimer);
      cardElement.classList.remove('in');
      replay(cardElement, 'out');
      flipTimer = window.setTimeout(() => {
        cardElement.classList.remove('out');
        cardElement.textContent = String(wins);
        fitNumber();
        replay(cardElement, 'in');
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
        width: numberElement.offsetWidth * scale,
        height: Math.max(1, numberElement.offsetHeight * scale),
        x: board.clientWidth * (isRight ? 0.75 : 0.25),
        y: (board.clientHeight + nameElement.offsetHeight) / 2,
      };
    },
  };
};
