import { compact, find, popText } from '../../kit/kit.ts';

/** "+N" beside the knob, once the bar has stopped: a run of gifts reads as one amount. */
export const floatingSum = () => {
  const host = find('.pops');
  const lane = find('.lane');
  let sum = 0;

  const show = (share: number): void => {
    const words = `+${compact(sum)}`;
    sum = 0;
    const { left, top, width, height } = lane.getBoundingClientRect();
    const size = Math.max(10, height * 0.66);
    const wide = words.length * size * 0.62;
    const gap = height * 0.62 + 4;
    const edge = left + share * width;
    // On the bar still to fill, or, where that is too short, on what is filled.
    const isAhead = left + width - edge - gap >= wide + 4;
    const x = isAhead ? edge + gap + wide / 2 : edge - gap - wide / 2;
    popText(host, words, {
      x: Math.min(window.innerWidth - wide / 2 - 2, Math.max(wide / 2 + 2, x)),
      y: top + height / 2,
      size,
      rise: Math.max(4, height * 0.2),
      drift: isAhead ? 10 : -10,
      dur: 950,
    });
  };

  return {
    add(amount: number, barMs: number, share: () => number): void {
      if (sum === 0) setTimeout(() => show(share()), Math.min(700, Math.max(260, barMs + 30)));
      sum += amount;
    },
    /** A new move of the bar would run into them */
    clear: () => host.replaceChildren(),
  };
};
