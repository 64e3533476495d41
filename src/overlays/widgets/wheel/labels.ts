import { animate, type PrizeEntry } from '../../kit/kit.ts';
import { draw } from './draw.ts';
import { R } from './face.ts';

/** Labels begin here, just inside the rim, and run towards the hub. */
const EDGE = 0.88 * R;
/** More letters fit into no wedge. Measuring a pasted page of text letter by letter would hold up the stream. */
const MOST_LETTERS = 60;
/** They end here: the hub's disc has a radius of 8.4, and its shadow needs air as well. */
const HUB = 0.26 * R;
/** How many times its room a text may be long to be squeezed into it, rather than set smaller still or cut. */
const SQUEEZED = 1.35;

export interface WheelLabels {
  /** Fits every text into its wedge: call it again when the frame or its faces change */
  fit(): void;
  /** Turns the labels so that each reads upright once the wheel stands at this rotation, with a soft change or at once */
  orient(rotation: number, isSoft?: boolean): void;
}

export const wheelLabels = (host: SVGGElement, prizes: readonly PrizeEntry[]): WheelLabels => {
  const wedge = 360 / prizes.length;
  const largest = Math.max(2.6, Math.min(6.4, 46 / prizes.length + 1.6));
  const narrowness = 2 * Math.sin((wedge * Math.PI) / 360);
  const labels = prizes.map(({ text }) => ({ text, element: draw('text'), flipped: false }));
  host.append(...labels.map((label) => label.element));

  /** The text's own length, however it was squeezed before. */
  const lengthOf = (element: SVGTextElement): number => {
    try {
      return element.getComputedTextLength();
    } catch {
      // Nothing is laid out yet; the next resize or face fits it again.
      return 0;
    }
  };

  /** Smaller first, cut only when far too long, and squeezed for the last bit. */
  const fitLabel = (element: SVGTextElement, text: string): void => {
    let size = largest;
    const apply = (shown: string): { length: number; room: number } => {
      element.textContent = shown;
      element.style.fontSize = `${size}px`;
      // A wedge is too narrow for its text long before it reaches the hub.
      return { length: lengthOf(element), room: EDGE - Math.max(HUB, size / narrowness) };
    };
    element.removeAttribute('textLength');
    let { length, room } = apply(text);
    while (length > room && size > 0.62 * largest) {
      size *= 0.92;
      ({ length, room } = apply(text));
    }
    while (length > SQUEEZED * room && size > 0.5 * largest) {
      size *= 0.96;
      ({ length, room } = apply(text));
    }
    // As people count them: an emoji is cut whole.
    const letters = Array.from(new Intl.Segmenter().segment(text.slice(0, 8 * MOST_LETTERS)))
      .slice(0, MOST_LETTERS)
      .map(({ segment }) => segment);
    while (length > SQUEEZED * room && letters.length > 4) {
      letters.pop();
      ({ length, room } = apply(`${letters.join('').trimEnd()}…`));
    }
    if (length > room) {
      element.setAttribute('textLength', room.toFixed(2));
      element.setAttribute('lengthAdjust', 'spacingAndGlyphs');
    }
  };

  const place = (i: number, flipped: boolean): void => {
    const element = labels[i]?.element;
    if (!element) return;
    element.setAttribute('transform', `rotate(${(i + 0.5) * wedge - 90 + (flipped ? 180 : 0)})`);
    element.setAttribute('x', String(flipped ? -EDGE : EDGE));
    element.setAttribute('text-anchor', flipped ? 'start' : 'end');
  };
  for (const i of labels.keys()) place(i, false);

  return {
    fit() {
      for (const { element, text } of labels) fitLabel(element, text);
    },
    orient(rotation, isSoft = true) {
      for (const [i, label] of labels.entries()) {
        const onScreen = ((((i + 0.5) * wedge + rotation) % 360) + 360) % 360;
        if (onScreen > 180 === label.flipped) continue;
        label.flipped = !label.flipped;
        place(i, label.flipped);
        if (isSoft) animate(label.element, [{ opacity: 0 }, { opacity: 1 }], { duration: 240 });
      }
    },
  };
};
