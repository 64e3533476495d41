import { find, isDark, replay, shrinkToFit } from '../../kit/kit.ts';

const LEAVE_MS = 320;
const LEAST_SHARE = 0.75;

/** Who has won, in the clock's place. */
export const resultBanner = (plates: readonly [HTMLElement, HTMLElement]) => {
  const root = find('.tug');
  const banner = find('.banner');
  const words = find('.banner .plate');
  const clock = find('.clock');
  let leaving = 0;

  /** As large as the gap between the two plates allows. Answers its letters' share of the size that they should have */
  const fit = (): number => {
    const { clientWidth: width, clientHeight: height } = root;
    const start = Math.min(0.14 * height, 0.085 * width);
    const [from, to] = gap();
    words.style.maxWidth = `${Math.max(0, to - from)}px`;
    return shrinkToFit(words, { start, floor: 10, factor: 0.92, steps: 24 }) / start;
  };

  /** What is free between the plates, in window px */
  const gap = (): [from: number, to: number] => {
    const [a, b] = plates.map((plate) => plate.getBoundingClientRect()) as [DOMRect, DOMRect];
    const margin = 0.015 * root.clientWidth;
    return [a.right + margin, b.left - margin];
  };

  /** In the middle, or as near to it as a long name lets it */
  const place = (): void => {
    const [from, to] = gap();
    const middle = root.clientWidth / 2;
    const half = words.offsetWidth / 2;
    const aside = Math.min(Math.max(middle, from + half), to - half) - middle;
    banner.style.left = `${aside}px`;
    banner.style.right = `${-aside}px`;
  };

  return {
    show(text: string, color: string): void {
      clearTimeout(leaving);
      banner.hidden = false;
      banner.classList.remove('wk-out');
      banner.style.setProperty('--c', color);
      words.textContent = text;
      words.classList.toggle('dark', isDark(color));
      root.classList.remove('shouts');
      // Now only one name counts: the plates leave out theirs where it would be too small to read.
      if (fit() < LEAST_SHARE) {
        root.classList.add('shouts');
        fit();
      }
      place();
      replay(words, 'wk-slam');
      clock.classList.add('gone');
    },
    hide(): void {
      banner.classList.add('wk-out');
      clock.classList.remove('gone');
      leaving = window.setTimeout(() => {
        banner.hidden = true;
        root.classList.remove('shouts');
      }, LEAVE_MS);
    },
  };
};
