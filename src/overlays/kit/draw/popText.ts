import { isOnScreen } from '../page/isOnScreen.ts';

export interface PopTextOptions {
  /** The position in the container, in `unit`. */
  x?: number;
  y?: number;
  /** A CSS unit, such as `px` or `%`. */
  unit?: string;
  color?: string;
  /** The font size, in px. */
  size?: number;
  /** How far the text rises, and how far it moves to the right, in px. */
  rise?: number;
  drift?: number;
  /** How long the text is visible, in ms. */
  dur?: number;
  /** A further class for the text. */
  cls?: string;
  /** How many texts the container may show at once. The oldest are removed. */
  maxTexts?: number;
}

/**
 * Shows a text that rises and fades, such as +500 or CRIT! It may contain elements, such as a gift's picture.
 * In a rush of gifts, there would be too many texts: use `createAmountBatches`, and set `most`.
 */
export const popText = (
  container: HTMLElement | null | undefined,
  content: string | Node | readonly (string | Node)[],
  {
    x = 50,
    y = 50,
    unit = 'px',
    color,
    size,
    rise = 64,
    drift = 0,
    dur = 1100,
    cls = '',
    maxTexts: most = Infinity,
  }: PopTextOptions = {},
): HTMLElement | null => {
  if (!container || !isOnScreen()) return null;
  const element = document.createElement('div');
  element.className = `wk-poptext ink-text ${cls}`.trim();
  element.append(...(Array.isArray(content) ? content : [content as string | Node]));
  element.style.left = `${x}${unit}`;
  element.style.top = `${y}${unit}`;
  if (color) element.style.color = color;
  if (size) element.style.fontSize = `${size}px`;
  element.style.setProperty('--rise', `${rise}px`);
  element.style.setProperty('--drift', `${drift}px`);
  element.style.animationDuration = `${dur}ms`;
  container.append(element);
  const texts = container.querySelectorAll(':scope > .wk-poptext');
  for (let i = 0; i < texts.length - most; i++) texts[i]?.remove();
  setTimeout(() => element.remove(), dur + 60);
  return element;
};
