import { find, isDark, replay, shrinkToFit } from '../../kit/kit.ts';

const LEAVE_MS = 320;
const MIN_FONT_SHARE = 0.75;

/** Who has won, in the clock's place. */
export const createResultBanner = (plates: readonly [HTMLElement, HTMLElement]) => {
  const root = find('.tug');
  const banner = find('.banner');
  const textElement = find('.banner .plate');
  const clock = find('.clock');
  let hideTimer = 0;

  /** As large as the gap between the two plates allows. Answers its letters' share of the size that they should have */
  const fitText = (): number => {
    const { clientWidth: width, clientHeight: height } = root;
    const start = Math.min(0.14 * height, 0.085 * width);
    const [left, right] = getGap();
    textElement.style.maxWidth = `${Math.max(0, right - left)}px`;
    return shrinkToFit(textElement, { start, floor: 10, factor: 0.92, steps: 24 }) / start;
  };

  /** What is free between the plates, in window px */
  const getGap = (): [from: number, to: number] => {
    const [a, b] = plates.map((plate) => plate.getBoundingClientRect()) as [DOMRect, DOMRect];
    const margin = 0.015 * root.clientWidth;
    return [a.right + margin, b.left - margin];
  };

  /** In the middle, or as near to it as a long name lets it */
  const placeText = (): void => {
    const [left, right] = getGap();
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
      // Now only one name counts: the plates leave out theirs where it would be too small to read.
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
