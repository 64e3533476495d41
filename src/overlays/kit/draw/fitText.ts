import { runNowAndOnResize } from './runNowAndOnResize.ts';

/** Browsers round both widths, so allow a difference of one pixel. */
const isTooWide = (element: HTMLElement): boolean => element.scrollWidth > element.clientWidth + 1;

/**
 * Prepares an element for measuring. With `overflow: clip`, `scrollWidth` doesn't contain the padding at the
 * end of the text, so replace it by `hidden`.
 */
const startMeasuring = (element: HTMLElement): void => {
  if (getComputedStyle(element).overflowX === 'clip') element.style.overflow = 'hidden';
};

/**
 * Returns whether the text fits. If it does, this also turns off the ellipsis: browsers would replace whole
 * letters by it if the text were too wide by a fraction of a pixel.
 */
const endMeasuring = (element: HTMLElement): boolean => {
  const doesFit = !isTooWide(element);
  element.style.textOverflow = doesFit ? 'clip' : '';
  element.style.overflow = '';
  return doesFit;
};

/**
 * Returns whether a part of the text is invisible. A text of several lines can also be too high
 * (`line-clamp`).
 */
const isCutOff = (element: HTMLElement): boolean =>
  isTooWide(element) ||
  (getComputedStyle(element).webkitLineClamp !== 'none' && element.scrollHeight > element.clientHeight + 2);

const fit = (element: HTMLElement, minSizeShare: number): boolean => {
  element.style.fontSize = '';
  element.style.textOverflow = '';
  // A hidden element can't be measured, so assume that its text fits.
  if (element.clientWidth === 0) return true;
  startMeasuring(element);
  // First try smaller letters without breaking any word.
  element.style.overflowWrap = 'normal';
  if (isCutOff(element)) {
    const fullSize = Number.parseFloat(getComputedStyle(element).fontSize);
    for (let size = fullSize - 1; size >= fullSize * minSizeShare && isCutOff(element); size--)
      element.style.fontSize = `${size}px`;
  }
  // If the text is still too wide, allow the browser to break words.
  element.style.overflowWrap = isTooWide(element) ? '' : 'normal';
  return endMeasuring(element);
};

/**
 * Reduces an element's font size until its text fits, but at most to `minSizeShare` of the size in the
 * stylesheet. If the text still doesn't fit, it ends with an ellipsis. Needed because translations and the
 * streamer's own texts may be longer than the English ones. Returns whether all of the text is visible.
 */
export const fitText = (element: HTMLElement | null | undefined, minSizeShare = 0.7): boolean => {
  if (!element?.style) return true;
  // Mark the element for `refitAll`. A list of all elements would be a memory leak: it would also keep the
  // rows that a widget has removed.
  element.dataset.wkFit = String(minSizeShare);
  refitOnLayout();
  return fit(element, minSizeShare);
};

const refitAll = (): void => {
  for (const element of document.querySelectorAll<HTMLElement>('[data-wk-fit]')) {
    fit(element, Number(element.dataset.wkFit));
  }
};

let isListening = false;

/** Fits all texts again after a resize, and when a web font has loaded. */
const refitOnLayout = (): void => {
  if (isListening) return;
  isListening = true;
  runNowAndOnResize(refitAll);
};

export interface ShrinkToFitOptions {
  /** The largest font size, in px. */
  start: number;
  /** The smallest font size, in px. The last step may go slightly below it. */
  floor: number;
  /** Each step multiplies the font size by this. */
  factor?: number;
  /** The largest number of steps. */
  steps?: number;
  /**
   * Returns whether the text is still too large. The default function checks whether it is wider than its
   * element.
   */
  overflows?: (element: HTMLElement) => boolean;
}

/**
 * Reduces the font size of a headline until it fits, and returns that size in px. If the stylesheet sets the
 * font size, use `fitText` instead.
 */
export const shrinkToFit = (
  element: HTMLElement,
  {
    start: maxFontSize,
    floor: minFontSize,
    factor: stepFactor = 0.93,
    steps: maxSteps = 30,
    overflows = isTooWide,
  }: ShrinkToFitOptions,
): number => {
  let size = maxFontSize;
  startMeasuring(element);
  element.style.fontSize = `${size}px`;
  for (let step = 0; step < maxSteps && size > minFontSize && overflows(element); step++) {
    size *= stepFactor;
    element.style.fontSize = `${size.toFixed(1)}px`;
  }
  endMeasuring(element);
  return size;
};
