import { prefersReducedMotion, replay, createElement } from '../../kit/kit.ts';

const HALF_FLIP_MS = 170;
const QUICK_HALF_FLIP_MS = 90;

export interface DigitCard {
  element: HTMLElement;
  /**
   * Turns the card to this digit. If it is still turning, it continues to the new digit afterwards, at a
   * higher speed.
   */
  set(digit: string, isAnimated: boolean): void;
}

/**
 * A digit of a flip clock. Its upper and lower half stand still. Two more halves are only visible while the
 * card turns.
 */
export const createDigitCard = (): DigitCard => {
  const createHalf = (className: string): [HTMLElement, HTMLElement] => {
    const digit = createElement('b', '');
    return [createElement('span', className, digit), digit];
  };
  const [upper, upperDigit] = createHalf('upper');
  const [lower, lowerDigit] = createHalf('lower');
  const [oldFlap, oldFlapDigit] = createHalf('upper flap');
  const [newFlap, newFlapDigit] = createHalf('lower flap');
  const element = createElement('span', 'card', upper, lower, oldFlap, newFlap);
  let shownDigit = '';
  let targetDigit = '';
  let isFlipping = false;

  const writeDigit = (digit: string, ...elements: HTMLElement[]): void => {
    for (const part of elements) part.textContent = digit;
  };

  const flip = (digit: string, halfMs: number): void => {
    writeDigit(shownDigit, oldFlapDigit, lowerDigit);
    writeDigit(digit, upperDigit, newFlapDigit);
    shownDigit = digit;
    isFlipping = true;
    element.style.setProperty('--half', `${halfMs}ms`);
    replay(element, 'turns');
    setTimeout(
      () => {
        writeDigit(digit, lowerDigit);
        element.classList.remove('turns');
        isFlipping = false;
        if (targetDigit !== shownDigit) flip(targetDigit, QUICK_HALF_FLIP_MS);
      },
      2 * halfMs + 24,
    );
  };

  return {
    element,
    set(digit, isAnimated) {
      if (digit === targetDigit) return;
      targetDigit = digit;
      if (isFlipping) return;
      if (isAnimated && shownDigit && !prefersReducedMotion()) {
        flip(digit, HALF_FLIP_MS);
        return;
      }
      shownDigit = digit;
      writeDigit(digit, upperDigit, lowerDigit, oldFlapDigit, newFlapDigit);
    },
  };
};
