import { find, fitText, replay } from '../../kit/kit.ts';

const TIP_MS = 150;
/** The share of the half that the number may take */
const ROOM = 0.84;

/** One team's half of the slab: its name over a number that turns like a scoreboard's card. */
export const teamHalf = (element: HTMLElement, turned: () => void) => {
  const [name, tally, card] = ['.name', '.tally', '.card'].map((part) => element.querySelector(part)) as [
    HTMLElement,
    HTMLElement,
    HTMLElement,
  ];
  let turn = 0;
  let share = 1;

  const fit = (): void => {
    share = Math.min(1, (element.clientWidth * ROOM) / Math.max(1, tally.offsetWidth));
    tally.style.transform = `scale(${share.toFixed(3)})`;
  };

  return {
    fit,
    paint(text: string, color: string): void {
      name.textContent = text;
      fitText(name);
      element.style.background = color;
    },
    write(wins: number): void {
      card.textContent = String(wins);
      fit();
    },
    turnTo(wins: number): void {
      clearTimeout(turn);
      card.classList.remove('in');
      replay(card, 'out');
      turn = window.setTimeout(() => {
        card.classList.remove('out');
        card.textContent = String(wins);
        fit();
        replay(card, 'in');
        turned();
      }, TIP_MS);
    },
    /** The number's place on the board, in design pixels and without its motion */
    numberBox() {
      const board = find('.board');
      const isRight = element.previousElementSibling !== null;
      return {
        width: tally.offsetWidth * share,
        height: Math.max(1, tally.offsetHeight * share),
        x: board.clientWidth * (isRight ? 0.75 : 0.25),
        y: (board.clientHeight + name.offsetHeight) / 2,
      };
    },
  };
};
