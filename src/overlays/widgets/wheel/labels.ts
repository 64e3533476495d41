import { animate, type PrizeEntry } from '../../kit/kit.ts';
import { createSvgElement } from './svgElement.ts';
import { WHEEL_RADIUS } from './face.ts';

/** Labels begin here, just inside the rim, and run towards the hub. */
const OUTER_RADIUS = 0.88 * WHEEL_RADIUS;
/** More letters fit into no wedge. Measuring a pasted page of text letter by letter would hold up the stream. */
const MAX_LETTERS = 60;
/** They end here: the hub's disc has a radius of 8.4, and its shadow needs air as well. */
const INNER_RADIUS = 0.26 * WHEEL_RADIUS;
/** How many times its room a text may be long to be squeezed into it, rather than set smaller still or cut. */
const MAX_SQUEEZE = 1.35;

export interface WheelLabels {
  /** Fits every text into its wedge: call it again when the frame or its faces change */
  fit(): void;
  /** Turns the labels so that each reads upright once the wheel stands at this rotation, with a soft change or at once */
  orient(rotation: number, isAnimated?: boolean): void;
}

export const createWheelLabels = (host: SVGGElement, prizes: readonly PrizeEntry[]): WheelLabels => {
  const wedgeAngle = 360 / prizes.length;
  const maxFontSize = Math.max(2.6, Math.min(6.4, 46 / prizes.length + 1.6));
  const wedgeWidthPerRadius = 2 * Math.sin((wedgeAngle * Math.PI) / 360);
  const labels = prizes.map(({ text }) => ({ text, element: createSvgElement('text'), isFlipped: false }));
  host.append(...labels.map((label) => label.element));

  /** The text's own length, however it was squeezed before. */
  const getTextLength = (element: SVGTextElement): number => {
    try {
      return element.getComputedTextLength();
    } catch {
      // Nothing is laid out yet; the next resize or face fits it again.
      return 0;
    }
  };

  /** Smaller first, cut only when far too long, and squeezed for the last bit. */
  const fitLabel = (element: SVGTextElement, text: string): void => {
    let fontSize = maxFontSize;
    const applyText = (shownText: string): { length: number; maxLength: number } => {
      element.textContent = shownText;
      element.style.fontSize = `${fontSize}px`;
      // A wedge is too narrow for its text long before it reaches the hub.
      return { length: getTextLength(element), maxLength: OUTER_RADIUS - Math.max(INNER_RADIUS, fontSize / wedgeWidthPerRadius) };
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
    // As people count them: an emoji is cut whole.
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
    orient(rotation, isAnimated = true) {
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
