import { find, isDark, replay, shrinkToFit } from '../../kit/kit.ts';

const LEAVE_MS = 320;
const MIN_FONT_SHARE = 0.75;

/** Announces the winner. The clock is hidden meanwhile. */
export const createResultBanner = (teamPlates: readonly [HTMLElement, HTMLElement]) => {
  const root = find('.tug');
  const banner = find('.banner');
  const textElement = find('.banner .plate');
  const clock = find('.clock');
  let hideTimer = 0;

  /**
   * Makes the text as large as the gap between the two plates allows. Returns its size as a share of the
   * intended one.
   */
  const fitText = (): number => {
    const { clientWidth: width, clientHeight: height } = root;
    const start = Math.min(0.14 * height, 0.085 * width);
    const [left, right] = getGapBetweenPlates();
    textElement.style.maxWidth = `${Math.max(0, right - left)}px`;
    return shrinkToFit(textElement, { start, floor: 10, factor: 0.92, steps: 24 }) / start;
  };

  /** Returns the free space between the teams' plates, in px of the window. */
  const getGapBetweenPlates = (): [left: number, right: number] => {
    const [a, b] = teamPlates.map((plate) => plate.getBoundingClientRect()) as [DOMRect, DOMRect];
    const margin = 0.015 * root.clientWidth;
    return [a.right + margin, b.left - margin];
  };

  /** Centers the text in the window, or as close to the center as the plates allow. */
  const placeText = (): void => {
    const [left, right] = getGapBetweenPlates();
    const center = root.clientWidth / 2;
    const halfWidth = textElement.offsetWidth / 2;
    const offset = Math.min(Math.max(center, left + halfWidth), right - halfWidth) - center;
    banner.style.left = `${offset}px`;
    banner.style.right = `${-offset}px`;
  };

  return {
    show(text: string, color: string): void {
      clearTimeout(hideTimer);
      banner.hidden = false;
      banner.classList.remove('wk-out');
      banner.style.setProperty('--c', color);
      textElement.textContent = text;
      textElement.classList.toggle('dark', isDark(color));
      root.classList.remove('shouts');
      // If the text is too small to read, hide the teams' names on their plates. This leaves more space for
      // the text.
      if (fitText() < MIN_FONT_SHARE) {
        root.classList.add('shouts');
        fitText();
      }
      placeText();
      replay(textElement, 'wk-slam');
      clock.classList.add('gone');
    },
    hide(): void {
      banner.classList.add('wk-out');
      clock.classList.remove('gone');
      hideTimer = window.setTimeout(() => {
        banner.hidden = true;
        root.classList.remove('shouts');
      }, LEAVE_MS);
    },
  };
};
