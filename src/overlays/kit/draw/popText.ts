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
 * In a rush of gifts, there would be too many texts: use `createThrottledSums`, and set `maxTexts`.
 */
export const popText = (
  container: HTMLElement | null | undefined,
  content: string | Node | readonly (string | Node)[],
  {
    x = 50,
    y = 50,
    unit = 'px',
    color,
    size: fontSize,
    rise: risePx = 64,
    drift: driftPx = 0,
    dur: durationMs = 1100,
    cls: className = '',
    maxTexts = Infinity,
  }: PopTextOptions = {},
): HTMLElement | null => {
  if (!container || !isOnScreen()) return null;
  const element = document.createElement('div');
  element.className = `wk-poptext ink-text ${className}`.trim();
  element.append(...(Array.isArray(content) ? content : [content as string | Node]));
  element.style.left = `${x}${unit}`;
  element.style.top = `${y}${unit}`;
  if (color) element.style.color = color;
  if (fontSize) element.style.fontSize = `${fontSize}px`;
  element.style.setProperty('--rise', `${risePx}px`);
  element.style.setProperty('--drift', `${driftPx}px`);
  element.style.animationDuration = `${durationMs}ms`;
  container.append(element);
  const texts = container.querySelectorAll(':scope > .wk-poptext');
  for (let i = 0; i < texts.length - maxTexts; i++) texts[i]?.remove();
  setTimeout(() => element.remove(), durationMs + 60);
  return element;
};
