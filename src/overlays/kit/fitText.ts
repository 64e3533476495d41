import { onLayout } from './onLayout.ts';

const fitted = new Map<HTMLElement, number>();
let listening = false;

/** Widths come rounded: a pixel too much is a fit. */
const isTooWide = (element: HTMLElement): boolean => element.scrollWidth > element.clientWidth + 1;

/** An ellipsis would eat letters for a fraction of that pixel, so a text that fits goes without. */
const endText = (element: HTMLElement): void => {
  element.style.textOverflow = isTooWide(element) ? '' : 'clip';
};

const fit = (element: HTMLElement, min: number): void => {
  shrink(element, min);
  endText(element);
};

const shrink = (element: HTMLElement, min: number): void => {
  element.style.fontSize = '';
  const fits = () => !isTooWide(element);
  if (element.clientWidth === 0 || fits()) return;
  const base = Number.parseFloat(getComputedStyle(element).fontSize);
  for (let px = base - 1; px >= base * min; px--) {
    element.style.fontSize = `${px}px`;
    if (fits()) return;
  }
};

/**
 * Shrinks a one-line label into its box, down to `min` times its size in the stylesheet, before an ellipsis has to
 * cut it: translations and typed titles run longer than the English that the box was drawn for.
 */
export const fitText = (element: HTMLElement | null | undefined, min = 0.7): void => {
  if (!element?.style) return;
  keepFitting();
  fitted.set(element, min);
  fit(element, min);
};

const refitLabels = (): void => {
  for (const [element, min] of fitted) {
    if (element.isConnected) fit(element, min);
    else fitted.delete(element);
  }
};

export interface ShrinkOptions {
  /** The size that every call starts from, px */
  start: number;
  /** The size at which it stops, px; the last step may end just under it */
  floor: number;
  /** Each step's share of the last size */
  factor?: number;
  steps?: number;
  /** What counts as too wide; by default content wider than its box */
  overflows?: (element: HTMLElement) => boolean;
}

/** Shrinks a headline of any length step by step. Where a stylesheet sets the size, use `fitText`. */
export const shrinkToFit = (
  element: HTMLElement,
  { start, floor, factor = 0.93, steps = 30, overflows = isTooWide }: ShrinkOptions,
): number => {
  let size = start;
  element.style.fontSize = `${size}px`;
  for (let step = 0; step < steps && size > floor && overflows(element); step++) {
    size *= factor;
    element.style.fontSize = `${size.toFixed(1)}px`;
  }
  endText(element);
  return size;
};

/** A label set at boot was measured in the fallback face, and a resized frame has other boxes. */
const keepFitting = (): void => {
  if (listening) return;
  listening = true;
  onLayout(refitLabels);
};
