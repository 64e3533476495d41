import { onLayout } from './onLayout.ts';

/** Widths come rounded: a pixel too much is a fit. */
const isTooWide = (element: HTMLElement): boolean => element.scrollWidth > element.clientWidth + 1;

/** A box that only clips leaves the padding at its end out of its width. */
const beginFit = (element: HTMLElement): void => {
  if (getComputedStyle(element).overflowX === 'clip') element.style.overflow = 'hidden';
};

/** An ellipsis would eat letters for a fraction of that pixel, so a text that fits goes without. */
const endFit = (element: HTMLElement): boolean => {
  const isWhole = !isTooWide(element);
  element.style.textOverflow = isWhole ? 'clip' : '';
  element.style.overflow = '';
  return isWhole;
};

/** A caption of several lines also ends at the last of them. */
const isCut = (element: HTMLElement): boolean =>
  isTooWide(element) ||
  (getComputedStyle(element).webkitLineClamp !== 'none' && element.scrollHeight > element.clientHeight + 2);

const fit = (element: HTMLElement, min: number): boolean => {
  element.style.fontSize = '';
  element.style.textOverflow = '';
  // Nothing to measure while it is hidden.
  if (element.clientWidth === 0) return true;
  beginFit(element);
  // Its letters get smaller before a word is broken in two.
  element.style.overflowWrap = 'normal';
  if (isCut(element)) {
    const base = Number.parseFloat(getComputedStyle(element).fontSize);
    for (let px = base - 1; px >= base * min && isCut(element); px--) element.style.fontSize = `${px}px`;
  }
  // Nor is a word broken for a fraction of that pixel.
  element.style.overflowWrap = isTooWide(element) ? '' : 'normal';
  return endFit(element);
};

/**
 * Shrinks a label into its box, down to `min` times its size in the stylesheet, before an ellipsis has to cut it:
 * translations and typed titles run longer than the English that the box was drawn for. Answers whether its lines are whole.
 */
export const fitText = (element: HTMLElement | null | undefined, min = 0.7): boolean => {
  if (!element?.style) return true;
  // Written on the element, because a list of labels would keep every row that a feed has ever shown.
  element.dataset.wkFit = String(min);
  keepFitting();
  return fit(element, min);
};

const refitLabels = (): void => {
  for (const element of document.querySelectorAll<HTMLElement>('[data-wk-fit]')) {
    fit(element, Number(element.dataset.wkFit));
  }
};

let listening = false;

/** A label set at boot was measured in the fallback face, and a resized frame has other boxes. */
const keepFitting = (): void => {
  if (listening) return;
  listening = true;
  onLayout(refitLabels);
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
  beginFit(element);
  element.style.fontSize = `${size}px`;
  for (let step = 0; step < steps && size > floor && overflows(element); step++) {
    size *= factor;
    element.style.fontSize = `${size.toFixed(1)}px`;
  }
  endFit(element);
  return size;
};
