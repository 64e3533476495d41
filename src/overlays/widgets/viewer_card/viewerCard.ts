import {
  createRateLimitedPulse,
  createCardFlip,
  counter,
  find,
  fitText,
  repeatShine,
  replay,
  createElement,
} from '../../kit/kit.ts';

/** The number on the card, such as ×12 or the worth of a gift. */
export interface NumberOnCard {
  /** The value from which the number counts up. */
  startValue?: number;
  value: number;
  /** `count` is shown as ×12, `diamonds` with a diamond behind the number. */
  unit: 'count' | 'diamonds';
  /** How long the number counts up, in ms. */
  countUpMs: number;
}

const formatCount = (value: number): string => `×${Math.round(value).toLocaleString()}`;

/**
 * A card that shows a viewer, for instance the one who has sent the best gift, and a number. It flips when
 * another viewer takes its place. `picture` is shown before the name.
 */
export const createViewerCard = ({
  label,
  size,
  picture,
}: {
  label: string;
  size: number;
  picture: HTMLElement;
}) => {
  const nameElement = createElement('div', 'who wk-line ink-text', '—');
  nameElement.dir = 'auto';
  const detailElement = createElement('bdi', 'what wk-line ink-text thin');
  const chip = createElement('b', 'figure wk-chip wk-num ink-text thin');
  detailElement.hidden = chip.hidden = true;
  const nameLine = createElement('div', 'line', nameElement);
  const viewerElement = createElement(
    'div',
    'holder',
    picture,
    createElement('div', 'words', nameLine, createElement('div', 'sub', detailElement, chip)),
  );
  const flash = createElement('i', 'wk-flash');
  const labelElement = createElement('span', 'wk-line ink-text', label);
  labelElement.dir = 'auto';
  const sweep = createElement('i', 'wk-sweep');
  const card = find('.card');
  card.append(createElement('div', 'label wk-chip wk-title', labelElement), viewerElement, sweep, flash);
  repeatShine(sweep, 6500);
  card.style.setProperty('--size', `${size}px`);
  fitText(labelElement);

  const flip = createCardFlip(viewerElement);
  const punch = createRateLimitedPulse();
  let showNumber: ((value: number) => void) | undefined;

  return {
    /** The line with the viewer's name. A crown can be added to it. */
    nameLine,

    /**
     * Shows a viewer without a flip. The number gets a new element, because the previous one may still be
     * counting.
     */
    showViewer(handle: string, detailText: string, numberOnCard?: NumberOnCard): void {
      nameElement.textContent = `@${handle}`;
      detailElement.textContent = detailText;
      detailElement.hidden = !detailText;
      chip.hidden = !numberOnCard;
      showNumber = undefined;
      if (numberOnCard) {
        const { startValue = 0, value: shownValue, unit, countUpMs } = numberOnCard;
        const numberElement = createElement('span', '');
        showNumber = counter(numberElement, {
          from: startValue,
          duration: countUpMs,
          ...(unit === 'count' && { format: formatCount }),
        });
        chip.replaceChildren(numberElement);
        if (unit === 'diamonds') chip.append(createElement('i', 'wk-gem'));
        showNumber(shownValue);
      }
      fitText(nameElement);
    },

    /**
     * Flips the card. `showNewSide` is called in the middle of the flip, when the card is invisible. It must
     * show the new viewer.
     */
    turnTo(showNewSide: () => void, onFlipped?: () => void): void {
      flip.flipTo(showNewSide, () => {
        replay(flash, 'go');
        if (!chip.hidden) punch(chip, 1.35);
        onFlipped?.();
      });
    },

    /**
     * Raises the number, because the viewer has given more. During a flip, nothing needs to be done:
     * `showNewSide` will show the new value.
     */
    raiseNumber(value: number): void {
      if (flip.hasPendingSide()) return;
      showNumber?.(value);
      punch(chip, 1.3);
    },

    /** Enlarges the name for a moment. */
    punchName: (): void => punch(nameElement, 1.08),
  };
};
