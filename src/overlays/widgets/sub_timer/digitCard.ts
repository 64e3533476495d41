import { prefersReducedMotion, replay, createElement } from '../../kit/kit.ts';

const HALF_MS = 170;
const QUICK_MS = 90;

export interface DigitCard {
  element: HTMLElement;
  /** Turns the card; one that is turning goes on to the newest digit, faster */
  set(digit: string, isAnimated: boolean): void;
}

/** One digit of a split-flap board: two still halves, and two flaps that show only while it turns. */
export const digitCard = (): DigitCard => {
  const layer = (cls: string): [HTMLElement, HTMLElement] => {
    const digit = createElement('b', '');
    return [createElement('span', cls, digit), digit];
  };
  const [upper, upperDigit] = layer('upper');
  const [lower, lowerDigit] = layer('lower');
  const [leaving, leavingDigit] = layer('upper flap');
  const [coming, comingDigit] = layer('lower flap');
  const element = createElement('span', 'card', upper, lower, leaving, coming);
  let shown = '';
  let target = '';
  let isBusy = false;

  const write = (digit: string, ...places: HTMLElement[]): void => {
    for (const place of places) place.textContent = digit;
  };

  const flip = (digit: string, half: number): void => {
    write(shown, leavingDigit, lowerDigit);
    write(digit, upperDigit, comingDigit);
    shown = digit;
    isBusy = true;
    element.style.setProperty('--half', `${half}ms`);
    replay(element, 'turns');
    setTimeout(
      () => {
        write(digit, lowerDigit);
        element.classList.remove('turns');
        isBusy = false;
        if (target !== shown) flip(target, QUICK_MS);
      },
      2 * half + 24,
    );
  };

  return {
    element,
    set(digit, isAnimated) {
      if (digit === target) return;
      target = digit;
      if (isBusy) return;
      if (isAnimated && shown && !prefersReducedMotion()) {
        flip(digit, HALF_MS);
        return;
      }
      shown = digit;
      write(digit, upperDigit, lowerDigit, leavingDigit, comingDigit);
    },
  };
};
