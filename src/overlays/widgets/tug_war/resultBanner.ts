import { find, isDark, replay, shrinkToFit } from '../../kit/kit.ts';

const LEAVE_MS = 320;

/** Who has won, in the clock's place. */
export const resultBanner = (plates: readonly [HTMLElement, HTMLElement]) => {
  const root = find('.tug');
  const banner = find('.banner');
  const words = find('.banner .plate');
  const clock = find('.clock');
  let leaving = 0;

  return {
    show(text: string, color: string): void {
      clearTimeout(leaving);
      const [a, b] = plates.map((plate) => plate.getBoundingClientRect()) as [DOMRect, DOMRect];
      const { clientWidth: width, clientHeight: height } = root;
      banner.hidden = false;
      banner.classList.remove('wk-out');
      banner.style.setProperty('--c', color);
      words.textContent = text;
      words.classList.toggle('dark', isDark(color));
      // It stands in the middle, whatever the two names leave it.
      const free = 2 * Math.min(width / 2 - a.right, b.left - width / 2);
      words.style.maxWidth = `${Math.max(0.3 * width, free - 0.03 * width)}px`;
      shrinkToFit(words, {
        start: Math.min(0.14 * height, 0.085 * width),
        floor: 10,
        factor: 0.92,
        steps: 24,
      });
      replay(words, 'wk-slam');
      clock.classList.add('gone');
    },
    hide(): void {
      banner.classList.add('wk-out');
      clock.classList.remove('gone');
      leaving = window.setTimeout(() => {
        banner.hidden = true;
      }, LEAVE_MS);
    },
  };
};
