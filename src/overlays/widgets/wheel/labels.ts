import { animate, type PrizeEntry } from '../../kit/kit.ts';
import { createSvgElement } from './svgElement.ts';
import { WHEEL_RADIUS } from './face.ts';

/** Where each label starts: just inside the edge of the wheel. It runs towards the hub. */
const OUTER_RADIUS = 0.88 * WHEEL_RADIUS;
/**
 * How many letters of a text may be shown at most. Longer texts never fit, and measuring them letter by
 * letter would freeze the page.
 */
const MAX_LETTERS = 60;
/** Where each label must end. The hub has a radius of 8.4, and its shadow needs some space, too. */
const INNER_RADIUS = 0.26 * WHEEL_RADIUS;
/**
 * A text may be squeezed if it is at most this many times as long as its space. Longer texts get a smaller
 * font or are cut.
 */
const MAX_SQUEEZE = 1.35;

export interface WheelLabels {
  /** Fits every text into its wedge. Call it again when the size of the frame or the font changes. */
  fit(): void;
  /** Turns each label so that it is upright when the wheel stands at this rotation. */
  turnUpright(rotation: number, isAnimated?: boolean): void;
}

export const createWheelLabels = (host: SVGGElement, prizes: readonly PrizeEntry[]): WheelLabels => {
  const wedgeAngle = 360 / prizes.length;
  const maxFontSize = Math.max(2.6, Math.min(6.4, 46 / prizes.length + 1.6));
  const wedgeWidthPerRadius = 2 * Math.sin((wedgeAngle * Math.PI) / 360);
  const labels = prizes.map(({ text }) => ({ text, element: createSvgElement('text'), isFlipped: false }));
  host.append(...labels.map((label) => label.element));

  /** Returns the length of the text in units of the drawing. */
  const getTextLength = (element: SVGTextElement): number => {
    try {
      return element.getComputedTextLength();
    } catch {
      // The page has no layout yet. `fit` runs again after the next resize, or when a font has loaded.
      return 0;
    }
  };

  /** Reduces the font size first. If the text is still too long, it is cut, and then squeezed a little. */
  const fitLabel = (element: SVGTextElement, text: string): void => {
    let fontSize = maxFontSize;
    const applyText = (shownText: string): { length: number; maxLength: number } => {
      element.textContent = shownText;
      element.style.fontSize = `${fontSize}px`;
      // Near the hub, a wedge is narrower than the text is high.
      return {
        length: getTextLength(element),
        maxLength: OUTER_RADIUS - Math.max(INNER_RADIUS, fontSize / wedgeWidthPerRadius),
      };
    };
    element.removeAttribute('textLength');
    let { length, maxLength } = applyText(text);
    while (length > maxLength && fontSize > 0.62 * maxFontSize) {
      fontSize *= 0.92;
      ({ length, maxLength } = applyText(text));
    }
    while (length > MAX_SQUEEZE * maxLength && fontSize > 0.5 * maxFontSize) {
      fontSize *= 0.96;
      ({ length, maxLength } = applyText(text));
    }
    // Split the text into characters as people see them, so that an emoji is never cut in half.
    const letters = Array.from(new Intl.Segmenter().segment(text.slice(0, 8 * MAX_LETTERS)))
      .slice(0, MAX_LETTERS)
      .map(({ segment }) => segment);
    while (length > MAX_SQUEEZE * maxLength && letters.length > 4) {
      letters.pop();
      ({ length, maxLength } = applyText(`${letters.join('').trimEnd()}…`));
    }
    if (length > maxLength) {
      element.setAttribute('textLength', maxLength.toFixed(2));
      element.setAttribute('lengthAdjust', 'spacingAndGlyphs');
    }
  };

  const placeLabel = (i: number, isFlipped: boolean): void => {
    const element = labels[i]?.element;
    if (!element) return;
    element.setAttribute('transform', `rotate(${(i + 0.5) * wedgeAngle - 90 + (isFlipped ? 180 : 0)})`);
    element.setAttribute('x', String(isFlipped ? -OUTER_RADIUS : OUTER_RADIUS));
    element.setAttribute('text-anchor', isFlipped ? 'start' : 'end');
  };
  for (const i of labels.keys()) placeLabel(i, false);

  return {
    fit() {
      for (const { element, text } of labels) fitLabel(element, text);
    },
    turnUpright(rotation, isAnimated = true) {
      for (const [i, label] of labels.entries()) {
        const shownAngle = ((((i + 0.5) * wedgeAngle + rotation) % 360) + 360) % 360;
        if (shownAngle > 180 === label.isFlipped) continue;
        label.isFlipped = !label.isFlipped;
        placeLabel(i, label.isFlipped);
        if (isAnimated) animate(label.element, [{ opacity: 0 }, { opacity: 1 }], { duration: 240 });
      }
    },
  };
};
