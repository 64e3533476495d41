import { createRateLimit, find, fitText, onLayout, replay, shot } from '../../kit/kit.ts';

/** How the bar gets to a new amount, and how long that takes, ms */
export const MOVES = { snap: 0, grow: 500, surge: 240, drain: 650 } as const;
export type Move = keyof typeof MOVES;

/** From this share of the target on, one event makes the bar glow. A like is far below. */
export const HOT_SHARE = 0.03;

/**
 * The bar of a goal: a `goal-bar` with its `wk-track`. The stylesheet moves it to `--at` within `--move`: in px, because the
 * browser works shares out anew with every frame.
 */
export const goalBar = (bar: HTMLElement) => {
  const track = find('.wk-track', bar);
  let whole = -1;
  let shown = 0;
  let wobble = { strength: 0, at: -Infinity };

  const place = (move: Move): void => {
    bar.style.setProperty('--move', `${MOVES[move]}ms`);
    bar.style.setProperty('--at', `${(shown * whole).toFixed(1)}px`);
    bar.classList.toggle('empty', shown === 0);
  };
  onLayout(() => {
    if (track.clientWidth === whole) return;
    whole = track.clientWidth;
    bar.style.setProperty('--whole', `${whole}px`);
    place('snap');
  });

  return {
    /** Both are shares of the target: where it ends, and what the event added */
    move(to: number, move: Move, heat: number): void {
      if (to === shown) return;
      if (to > shown && heat >= HOT_SHARE) shot(bar, 'hot', MOVES[move]);
      shown = to;
      place(move);
    },
    /** A gift is felt by its share of the target. A like right after it doesn't cut its wobble short */
    squash(share: number): void {
      if (share < 0.01) return;
      const strength = Math.min(1, Math.max(0.12, share * 3.2));
      const now = performance.now();
      if (now - wobble.at < 300 && wobble.strength * 0.8 > strength) return;
      wobble = { strength, at: now };
      bar.style.setProperty('--squash', strength.toFixed(2));
      replay(bar, 'squash');
    },
  };
};

/** The count pops with each event, but in a storm of likes only now and then. */
export const countPunch = (
  count: HTMLElement,
  { gapMs, calmMs }: { gapMs: number; calmMs: number },
): ((share: number) => boolean) => {
  const mayPunch = createRateLimit(gapMs);
  return (share) => {
    if (!mayPunch(share >= 0.005 ? gapMs : calmMs)) return false;
    replay(count, 'punch');
    return true;
  };
};

/** Fits the label when a round begins, or a number beside it gets longer: to measure at every like would cost more than all the rest. */
export const goalLabel = (label: HTMLElement): ((move: Move, count: number) => void) => {
  const number = find('.count > b');
  let length = 0;
  return (move, count) => {
    const written = number.textContent;
    const coming = count.toLocaleString();
    const now = (label.parentElement?.textContent.length ?? 0) - written.length + coming.length;
    if (now === length && (move === 'grow' || move === 'surge')) return;
    length = now;
    // It still climbs there, and needs its room in the end.
    number.textContent = coming;
    fitText(label, 0.64);
    number.textContent = written;
  };
};
